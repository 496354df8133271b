using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Gear;

/// <summary>A consumable as one slot of a ship can take it.</summary>
/// <param name="IsFree">It is the slot's initial consumable.</param>
public sealed record SupplyOffer(Item Item, int Slot, bool IsFree)
{
    public long Stock => UserData.Instance.GetItem(Item.Id);

    /// <summary>Null for what is not for sale.</summary>
    public Price? Price => Item.SyntheticPrices.FirstOrDefault();

    public string Uses =>
        SupplyManager.GetSupplyProtoByName(Item, "usage-times") is >= 0 and var uses ? $"{uses}" : Localized.Text("infinite");

    public string Cooldown => Seconds("cd");

    public string Duration => Seconds("duration");

    public bool IsLoadedOn(PlayerShip ship) => SlotOn(ship).ConsumeItemId == Item.Id;

    /// <summary>What another ship has used up counts as installed only if it is bought again when this one sails.</summary>
    public SupplyState StateOn(PlayerShip ship)
    {
        bool isUsedUp = !IsFree && Stock < 1;
        return IsLoadedOn(ship) && (!isUsedUp || SlotOn(ship).AutoSupply) ? SupplyState.Installed
            : isUsedUp ? SupplyState.Buy
            : SlotOn(ship).ConsumeItemId > 0 ? SupplyState.Replace
            : SupplyState.Equip;
    }

    private PlayerShipConsumeSlot SlotOn(PlayerShip ship) => SupplyManager.GetPlayerConsumeSlot(ship, Slot);

    private string Seconds(string field) =>
        SupplyManager.GetSupplyProtoByName(Item, field) is > 0 and var seconds ? Localized.Text("TimingFormat0", seconds) : "–";
}

/// <summary>What the player can do with a <see cref="SupplyOffer"/>.</summary>
public enum SupplyState
{
    Buy,
    Equip,
    Replace,
    Installed,
}
