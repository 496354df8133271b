using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>One thing that a crate holds.</summary>
public sealed class PackageEntry : Component
{
    public CaptionedItem Cell = null!;
    public Label Note = null!;
    public Node BlackMask = null!;
    public Node Select = null!;

    public long ItemId { get; private set; }

    /// <summary>Shows a ship in the harbour, unless the crate lets the player choose.</summary>
    public Signal Clicked => Cell.Item.Node.Need<Button>().Clicked;

    /// <param name="isGone">It cannot be drawn again until the crate is refilled.</param>
    public void Show(PlayerItem offer, string note, bool isGone = false)
    {
        if (ItemManager.GetItemProto(offer.Id) is not { } item)
            return;
        ItemId = item.Id;
        Node.Name = $"{ItemId}";
        Cell.Show(offer, item.NameKey);
        Note.Text = note;
        if (PlayerOwnedItem(item))
            Cell.Item.MarkOwned();
        BlackMask.Active = isGone;
        Clicked.Set(() => RewardedShip.Preview(item));
    }

    /// <summary>The player has one like it. Ships and components are marked as all offers are.</summary>
    private static bool PlayerOwnedItem(Item item)
    {
        UserData player = UserData.Instance;
        return item switch
        {
            { IsSailor: true } => player.PlayerSailors.Values.Any(sailor => sailor.SailorTemplateId + FixedItemIds.FirstSailor == item.Id),
            { IsAccessories: true } => player.PlayerAccessories?.Accessories.Exists(held => held.PiAccessoryId == item.Id) == true,
            { ConsumableDecoration: true } => Pattern.GetPatternCountOnItsShip(item.Id) > 0,
            _ => false,
        };
    }
}
