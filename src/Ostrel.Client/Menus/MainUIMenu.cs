namespace Ostrel.Client.Menus;

/// <summary>The full-screen menus of the hub. Each is named after its template in <c>content/screens/menus</c>.</summary>
public enum MainUIMenu
{
    /// <summary>The hub itself, with no menu open.</summary>
    Main = 0,
    ShipInformation = 1,
    PatternSelect = 2,
    Upgrade = 3,
    Refit = 4,
    ShipsTree = 5,
    Chat = 6,
    ResearchAndBuy = 7,
    AccessoryPanel = 8,
    SeasonTicketPanel = 9,
    SeasonTicketShop = 10,
    NewBieActivityPanel = 11,

    /// <summary>Nothing but the harbour.</summary>
    Hide = 12,
    Notice = 13,
    AccessoryMakePanel = 14,
    Archives = 15,
    Fleet = 16,
    MyFleetPanel = 17,
    Skill = 18,
    SellShipPanel = 19,
    RewardPanel = 20,
    TaskPanel = 21,
    AchievePanel = 22,
    Lottery = 23,
    BuyShipPositionPanel = 24,
    Friend = 25,
    SupplyPanel = 26,
    SailorPanel = 27,
    ShopPrefab = 28,
    PreviewShip = 29,
    BattleModeSelect = 30,
    RankPrefab = 31,
    SimulationModeSelect = 32,
    VipPrefab = 33,
    ExpeditionPanel = 34,
    BattleReportPanel = 35,
    TeamPanel = 36,
    FleetMatchPanel = 37,
    BuySeatPanel = 38,
}
