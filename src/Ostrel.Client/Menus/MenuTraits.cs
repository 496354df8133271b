namespace Ostrel.Client.Menus;

/// <summary>In what the hub's menus differ.</summary>
public static class MenuTraits
{
    /// <summary>Made anew each time; all others are kept while the hub is there, and only hidden.</summary>
    public static bool IsMadeAnew(this MainUIMenu menu) =>
        menu
            is MainUIMenu.NewBieActivityPanel
                or MainUIMenu.Archives
                or MainUIMenu.SupplyPanel
                or MainUIMenu.ShopPrefab
                or MainUIMenu.BattleModeSelect
                or MainUIMenu.BuySeatPanel;

    /// <summary>The harbour lives on behind the menu; behind all others a blurred picture of it stands still.</summary>
    public static bool ShowsHarbour(this MainUIMenu menu) =>
        menu
            is MainUIMenu.Main
                or MainUIMenu.PatternSelect
                or MainUIMenu.Refit
                or MainUIMenu.ResearchAndBuy
                or MainUIMenu.Hide
                or MainUIMenu.SellShipPanel
                or MainUIMenu.PreviewShip
                or MainUIMenu.BattleModeSelect
                or MainUIMenu.BuySeatPanel;

    /// <summary>The top bar shows the name of the current ship in place of the menu's.</summary>
    public static bool IsNamedAfterShip(this MainUIMenu menu) =>
        menu is MainUIMenu.PatternSelect or MainUIMenu.AccessoryPanel or MainUIMenu.SupplyPanel or MainUIMenu.SailorPanel;

    /// <summary>Key of the text that names the menu.</summary>
    public static string NameKey(this MainUIMenu menu) =>
        menu switch
        {
            MainUIMenu.SeasonTicketPanel => "季票",
            MainUIMenu.NewBieActivityPanel => "新兵页面名称",
            MainUIMenu.RewardPanel => "task",
            _ => $"shipYardSceneMenu{menu}",
        };
}
