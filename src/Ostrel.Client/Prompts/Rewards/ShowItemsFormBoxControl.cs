using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Prompts;

/// <summary>What the items come from, which decides how they are shown.</summary>
public enum ShowItemsFormBoxType
{
    common = 0,

    /// <summary>Accessories were merged into a better one.</summary>
    accessorySucceed = 1,

    accessoryFailed = 2,
}

/// <summary>Shows what the player has received: all items, then the ships, which deserve a look of their own.</summary>
public sealed class ShowItemsFormBoxControl : Component
{
    /// <summary>Topic: with the id of a type of ship that the player is shown as his new one.</summary>
    public const string ShipShown = "RewardShipShown";

    public RewardShelf Items = null!;
    public RewardShelf Ships = null!;
    public Label Title = null!;

    /// <summary>Seconds after which the ships take the items' place.</summary>
    public float ShipShowTime = 3;

    private List<PlayerItem> _ships = [];

    /// <summary>Fills the panel. What the catalogue does not know is left out.</summary>
    /// <param name="phylum">Where the items come from, for statistics.</param>
    public void HanderShipOrItems(IReadOnlyList<PlayerItem> list, string phylum, ShowItemsFormBoxType boxType)
    {
        var known = list.Where(item => ItemManager.GetItemProto(item.Id) is not null)
            .ToLookup(item => ItemManager.GetItemProto(item.Id)!.IsShip);
        _ships = [.. known[true]];
        if (boxType != ShowItemsFormBoxType.common)
            Title.Key = boxType == ShowItemsFormBoxType.accessorySucceed ? "reward_merged" : "reward_merge_failed";
        if (known[false].Any())
        {
            Items.Show(GameUtil.RandomSortList(known[false]));
            if (_ships.Count > 0)
                Run(ShowShipsLater());
        }
        else
        {
            ShowShips();
        }
    }

    private void ShowShips()
    {
        Items.Node.Active = false;
        Ships.Show(_ships);
        foreach (PlayerItem ship in _ships)
            NotificationCenter.DefaultCenter.Announce(ShipShown, ship.Id);
        _ships = [];
    }

    private IEnumerable<Wait> ShowShipsLater()
    {
        yield return Wait.Seconds(ShipShowTime);
        if (_ships.Count > 0)
            ShowShips();
    }

    /// <summary>Nobody misses his new ship by being quick.</summary>
    private void ConfrimButton()
    {
        if (_ships.Count > 0)
            ShowShips();
        else
            Node.Destroy();
    }
}
