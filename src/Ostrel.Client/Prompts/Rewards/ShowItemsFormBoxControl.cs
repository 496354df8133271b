using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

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

    /// <summary>Topics that close the windows from which rewards come, when the player leaves for his new ship.</summary>
    public const string CloseBoxes = "SupplyBoxClose",
        CloseMail = "OnDestroyMailPanel",
        CloseActivities = "DestroyActivityPrafab";

    public RewardShelf Items = null!;
    public RewardShelf Ships = null!;
    public Label Title = null!;

    /// <summary>Everything that has the colour of the occasion.</summary>
    public List<Widget> Lights = [];

    /// <summary>The button that leads to a rented ship, where she can be bought.</summary>
    public Node BuyTimeShipCon = null!;

    /// <summary>Seconds after which the ships take the items' place.</summary>
    public float ShipShowTime = 3;

    private List<PlayerItem> _ships = [];
    private ShipProto? _rented;

    /// <summary>Fills the panel. What the catalogue does not know is left out.</summary>
    /// <param name="phylum">Where the items come from, for statistics.</param>
    public void HanderShipOrItems(IReadOnlyList<PlayerItem> list, string phylum, ShowItemsFormBoxType boxType)
    {
        ILookup<bool, PlayerItem> known = list.Where(item => ItemManager.GetItemProto(item.Id) is not null)
            .ToLookup(item => ItemManager.GetItemProto(item.Id)!.IsShip);
        _ships = [.. known[true].Where(ship => GameDataManager.ShareManager.AllShipProtosDic.ContainsKey(ship.Id))];
        if (boxType != ShowItemsFormBoxType.common)
            Title.Key = boxType == ShowItemsFormBoxType.accessorySucceed ? "reward_merged" : "reward_merge_failed";
        if (boxType == ShowItemsFormBoxType.accessoryFailed)
            Tint(Engine.Assets.Style.Color("dim"));
        if (known[false].Any())
        {
            Items.Show(GameUtil.RandomSortList(known[false]));
            if (boxType != ShowItemsFormBoxType.accessoryFailed)
                Engine.Sound.Play("RewardReceived");
            if (_ships.Count > 0)
                Run(ShowShipsLater());
        }
        else if (_ships.Count > 0)
        {
            ShowShips();
        }
    }

    private void ShowShips()
    {
        (List<PlayerItem> ships, _ships) = (_ships, []);
        List<PlayerItem> gained = ships.FindAll(ship => !ship.IsReplacedSilver);
        ShipProto first = GameDataManager.ShareManager.AllShipProtosDic[ships[0].Id];
        Items.Node.Active = false;
        Ships.Show(ships);
        Title.Key = gained.Count > 0 ? "reward_new_ship" : "reward_received";
        Tint(ShipFormSupplyBoxView.LightOf(first));
        Engine.Sound.Play("ShipRevealed");

        if (ships is [{ Duration: > 0, IsReplacedSilver: false }] && first is { CanBuyByDiamond: true, NotPurchase: false })
            _rented = first;
        BuyTimeShipCon.Active = _rented is not null && MainUISwitchContrller.Instance.IsMainSceneExist;
        foreach (PlayerItem ship in gained)
            NotificationCenter.DefaultCenter.Announce(ShipShown, ship.Id);
    }

    private IEnumerable<Wait> ShowShipsLater()
    {
        yield return Wait.Seconds(ShipShowTime);
        if (_ships.Count > 0)
            ShowShips();
    }

    private void Tint(Color color)
    {
        foreach (Widget light in Lights)
            light.Color = color;
    }

    /// <summary>Nobody misses his new ship by being quick.</summary>
    private void ConfrimButton()
    {
        if (_ships.Count > 0)
            ShowShips();
        else
            Node.Destroy();
    }

    private void GotoRefit()
    {
        Node.Destroy();
        NotificationCenter topics = NotificationCenter.DefaultCenter;
        topics.Announce(CloseBoxes);
        topics.Announce(CloseMail);
        topics.Announce(CloseActivities);
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Refit)?.SendDown("FocusShip", _rented);
    }
}
