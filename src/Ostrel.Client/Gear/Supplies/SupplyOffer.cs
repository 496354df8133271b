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

    public SupplyState StateOn(PlayerShip ship)
    {
        long loaded = SupplyManager.GetPlayerConsumeSlot(ship, Slot).ConsumeItemId;
        return loaded == Item.Id ? SupplyState.Installed
            : !IsFree && Stock < 1 ? SupplyState.Buy
            : loaded > 0 ? SupplyState.Replace
            : SupplyState.Equip;
    }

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
