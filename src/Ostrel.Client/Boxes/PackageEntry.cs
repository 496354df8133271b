using Keel;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Boxes;

/// <summary>One thing that a crate holds.</summary>
public sealed class PackageEntry : Component
{
    public CaptionedItem Cell = null!;
    public Label Note = null!;
    public Node Owned = null!;
    public Node BlackMask = null!;
    public Node Select = null!;

    public long ItemId { get; private set; }

    /// <summary>Shows a ship in the harbour, unless the crate lets the player choose.</summary>
    public Signal Clicked => Cell.Item.Node.Need<Button>().Clicked;

    /// <param name="isGone">It cannot be drawn again until the crate is refilled.</param>
    public void Show(long itemId, long count, string note, bool isGone = false)
    {
        if (ItemManager.GetItemProto(itemId) is not { } item)
            return;
        ItemId = itemId;
        Node.Name = $"{itemId}";
        Cell.Show(itemId, count > 1 ? count : 0, item.NameKey);
        Note.Text = note;
        Owned.Active = PlayerOwnedItem(item);
        BlackMask.Active = isGone;
        Clicked.Set(() => RewardedShip.Preview(item));
    }

    private static bool PlayerOwnedItem(Item item)
    {
        UserData player = UserData.Instance;
        return item switch
        {
            { IsComponent: true } => item.EquipTargetShips.Exists(ship => UserData.HasComponent(player.GetShipByProto(ship), item.Id)),
            { IsShip: true } => player.GetShipByProto(item.Id) is not null,
            { IsSailor: true } => player.PlayerSailors.Values.Any(sailor => sailor.SailorTemplateId + ItemIds.FirstSailor == item.Id),
            { IsAccessories: true } => player.PlayerAccessories?.Accessories.Exists(held => held.PiAccessoryId == item.Id) == true,
            { ConsumableDecoration: true } => Pattern.GetPatternCountOnItsShip(item.Id) > 0,
            _ => false,
        };
    }
}
