using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Prompts;

/// <summary>Shows what the player got in place of a ship or component that he already had.</summary>
public sealed class Replacement : Component
{
    public Sprite Icon = null!;
    public Label Value = null!;

    /// <summary>The ships that the player has now. Those on loan learn components too, and keep them if he buys them later.</summary>
    private static IEnumerable<PlayerShip> Ships => UserData.Instance.Ships?.Ships.Where(ship => ship.Status == ShipStatus.Normal) ?? [];

    /// <summary>What the server paid in place of a reward; null if it gave the reward itself.</summary>
    public static PlayerItem? For(PlayerItem reward)
    {
        if (!reward.IsReplacedSilver)
            return null;
        PlayerItem each = GameDataManager.ShareManager.AllShipProtosDic.ContainsKey(reward.Id)
            ? GameUtil.ShipExchangeToExp(reward.Id, reward.Duration)
            : GameUtil.ShipComponentToExp(reward.Id, reward.Duration);
        return new PlayerItem { Id = each.Id, Value = each.Value * reward.Value };
    }

    /// <summary>A ship that the player has for ever, or a component that none of his ships lacks: experience comes in its place.</summary>
    public static bool IsOwned(long item) =>
        ItemManager.GetItemProto(item) switch
        {
            { IsShip: true } => Ships.Any(ship => ship.IsPermanent && ship.PiShipId == item),
            { IsComponent: true } part => !Ships.Any(ship =>
                part.EquipTargetShips.Contains(ship.PiShipId)
                && ship.Components?.ResearchedComponents.Exists(known => known.ComponentId == item) == false
            ),
            _ => false,
        };

    /// <summary>A component for a ship that the player has not.</summary>
    public static bool LacksShip(long item) =>
        ItemManager.GetItemProto(item) is { IsComponent: true } part && !Ships.Any(ship => part.EquipTargetShips.Contains(ship.PiShipId));

    /// <summary>
    /// Copies rewards that are about to be claimed, for the panel that shows them afterwards: later nothing shows any more whether a ship
    /// among them was new to the player.
    /// </summary>
    public static List<PlayerItem> MarkReplaced(IEnumerable<PlayerItem> rewards) =>
        [
            .. rewards.Select(reward => new PlayerItem
            {
                Id = reward.Id,
                Value = reward.Value,
                Duration = reward.Duration,
                IsReplacedSilver = IsOwned(reward.Id),
            }),
        ];

    /// <param name="item">Null hides the line.</param>
    public void Show(PlayerItem? item)
    {
        Node.Active = item is not null;
        if (item is null)
            return;
        Icon.Name = ItemManager.GetItemProto(item.Id)?.Icon ?? "";
        Value.Text = $"+{GameUtil.ConvertToString(item.Value)}";
    }
}
