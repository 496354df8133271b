/*
 * Names the menus between which MainUISwitchContrller switches. The member names are data:
 * HubMenus builds the template path from them, "menus/Refit" for Refit, parses them from links and
 * stores them in the preferences that note opened menus, so a rename must reach all of these.
 * ShowsHarbour decides whether the hub shows its background scene, and MadeAnew has a menu
 * destroyed on leaving instead of hidden for reuse.
 */
namespace Ostrel.Client.Menus;

/// <summary>The full-screen menus of the hub. Each is named after its template in <c>content/screens/menus</c>.</summary>
public enum MainUIMenu
{
    /// <summary>The hub itself, with no menu open.</summary>
    [Menu(ShowsHarbour = true)]
    Main = 0,
    /// <summary>
    /// The hub shows its ship selection panel with this menu and hides it when another is entered.
    /// </summary>
    ShipInformation = 1,

    [Menu(ShowsHarbour = true, NamedAfterShip = true)]
    PatternSelect = 2,
    Upgrade = 3,

    [Menu(ShowsHarbour = true)]
    Refit = 4,
    ShipsTree = 5,
    Chat = 6,

    [Menu(ShowsHarbour = true)]
    ResearchAndBuy = 7,

    [Menu(NamedAfterShip = true)]
    AccessoryPanel = 8,

    [Menu(NameKey = "季票")]
    SeasonTicketPanel = 9,
    SeasonTicketShop = 10,

    [Menu(MadeAnew = true, NameKey = "新兵页面名称")]
    NewBieActivityPanel = 11,

    /// <summary>Nothing but the harbour.</summary>
    [Menu(ShowsHarbour = true)]
    Hide = 12,
    Notice = 13,
    AccessoryMakePanel = 14,

    [Menu(MadeAnew = true)]
    Archives = 15,
    Fleet = 16,

    /// <summary>The player's fleet, or another.</summary>
    [Menu(NameKey = "ui_fleet")]
    MyFleetPanel = 17,
    Skill = 18,

    [Menu(ShowsHarbour = true)]
    SellShipPanel = 19,

    [Menu(NameKey = "ui_rewards")]
    RewardPanel = 20,
    TaskPanel = 21,
    AchievePanel = 22,
    Lottery = 23,
    BuyShipPositionPanel = 24,
    Friend = 25,

    [Menu(MadeAnew = true, NamedAfterShip = true)]
    SupplyPanel = 26,

    [Menu(NamedAfterShip = true)]
    SailorPanel = 27,

    /// <summary>
    /// ChangeMenu opens it only while the ShopMall switch is open; otherwise the player reads a
    /// notice.
    /// </summary>
    [Menu(MadeAnew = true)]
    ShopPrefab = 28,

    [Menu(ShowsHarbour = true)]
    PreviewShip = 29,

    [Menu(MadeAnew = true, ShowsHarbour = true)]
    BattleModeSelect = 30,
    RankPrefab = 31,
    SimulationModeSelect = 32,
    VipPrefab = 33,
    ExpeditionPanel = 34,
    BattleReportPanel = 35,
    TeamPanel = 36,
    FleetMatchPanel = 37,

    [Menu(MadeAnew = true, ShowsHarbour = true)]
    BuySeatPanel = 38,
}
