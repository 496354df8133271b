/*
 * Checks what the hub's top bar shows: its parts for each menu, the player's progress, the
 * currencies and the shop's dot. Tests change values on the server through the port, or directly
 * in the client's UserData, and then read the bar. Open switches the menu and first supplies an
 * empty tree where there is none, so the bar can be tested for menus that are not built.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Shop;
using Ostrel.Server.Players;
using static Ostrel.Client.Menus.MainUIMenu;

namespace Ostrel.Client.Tests.Hub;

public sealed class TopBarTests : IDisposable
{
    private readonly PlayedPort _port = new();

    private static MainUISwitchContrller Menus => MainUISwitchContrller.Instance;

    private static GameTopBar Bar => MainScene.Instance!.GameTopBar;

    /// <summary>
    /// The entries are named by item number and listed in the order of the bar's children, for
    /// instance "12 11" for diamond before gold.
    /// </summary>
    private static string Currencies => string.Join(' ', Bar.Currencies.Node.Children.Select(entry => entry.Name));

    public void Dispose() => _port.Dispose();

    [Fact]
    public void Each_menu_has_its_name_its_way_back_and_its_counters()
    {
        string[] parts = ["Player", "Merit", "MenuName", "Fuel", "PvpEnergy", "RoomCards", "CommonParts", "PrecisionParts"];
        (MainUIMenu Menu, string Shown, string? Name, string Icon)[] walk =
        [
            (AccessoryPanel, "MenuName CommonParts PrecisionParts", PlayedPort.TypeOf("Erie").NameKey, "ReturnSignIcon"),
            (BattleModeSelect, "Merit PvpEnergy", null, "GobackIcon"),
            (FleetMatchPanel, "MenuName RoomCards", "shipYardSceneMenuFleetMatchPanel", "GobackIcon"),
            (SeasonTicketShop, "", null, "GobackIcon"),
            (Main, "Player", null, "MenuButtonIcon"),
        ];
        foreach ((MainUIMenu menu, string shown, string? name, string icon) in walk)
        {
            Open(menu);
            // The names come in the order of the parts array, so the expected strings must keep
            // that order.
            string seen = string.Join(' ', parts.Where(part => _port.Shows($"GameTopBar/{part}")));
            Assert.Equal((menu, shown, icon), (menu, seen, Bar.LeftIcon.Name));
            if (name is not null)
                Assert.Equal(Localized.Text(name), Bar.MenuName.Text);
        }
        // A key such as shipYardSceneMenuFleetMatchPanel must not come back as its own text, so no
        // menu may lack a name.
        Assert.All(Enum.GetValues<MainUIMenu>(), menu => Assert.DoesNotContain("shipYardScene", Localized.Text(menu.NameKey())));

        // With no energy left for the day, opening the mode choice brings up a dialog that says
        // so.
        UserData.Instance.PlayerDayPvpInfo!.DayRemainPvpEnergy = 0;
        Open(BattleModeSelect);
        Assert.Equal(Localized.Text("PvpEnergyDataRunOut"), ConfirmPanel.current!.TextLabel.Text);
    }

    [Fact]
    public void The_bar_follows_the_server_and_a_new_rank_leads_back_to_the_hub()
    {
        // The thresholds are read from the server's own table, so the test holds when they change.
        Ranks ranks = _port.Game.World.Get<Ranks>();
        (long second, long third) = (ranks.ExperienceOf(2), ranks.ExperienceOf(3));
        Open(Friend);
        _port.SetItem("gold", 1_234_567);
        _port.SetItem("experience", 40);
        Assert.Equal("1,234,567", _port.TextOf("Currencies/11/Amount"));
        Assert.Equal((Friend, $"40/{second}"), (Menus.CurrentMenu, Bar.Player.Experience.Text));

        // Progress is counted within the rank, not from zero. With thresholds of 100 and 500,
        // gained is 100, the text reads "100/400" and the bar stands at a quarter. The tolerance
        // takes up what the whole-number division drops.
        long gained = (third - second) / 4;
        _port.SetItem("experience", second + gained);
        // Reaching the second rank has also moved the player from Friend to Main, which the 40
        // points before did not.
        Assert.Equal((Main, $"{gained}/{third - second}"), (Menus.CurrentMenu, Bar.Player.Experience.Text));
        Assert.Equal(0.25f, Bar.Player.Bar.Value, tolerance: 0.02f);

        // Levels[1] is the second level, hence "VIP 2". The value is written straight into
        // UserData, so the bar is told to read it.
        UserData.Instance.VIPInfo!.Experience = _port.Game.World.Vip.Levels[1].Experience;
        Bar.UpdateVIP();
        Assert.Equal("VIP 2", Bar.Player.Plate.Vip.Text);
    }

    [Fact]
    public void The_highest_rank_and_league_show_no_way_to_a_next_one()
    {
        UserData.Instance.SetItem("experience", 10_000_000, 0, "");
        Bar.Player.Show();
        Bar.Merit.Show(merit: 10_000);
        // At the top there is no next threshold to count towards, so a word takes the place of the
        // fraction and both bars are full.
        string most = Localized.Text("ui_max");
        Assert.Equal((most, 1, most, 1), (Bar.Player.Experience.Text, Bar.Player.Bar.Value, Bar.Merit.Progress.Text, Bar.Merit.Bar.Value));
    }

    [Fact]
    public void A_screen_chooses_the_currencies_and_each_leads_to_more_of_it()
    {
        // An empty list brings the usual five. A chosen list is shown with the highest number
        // first, so [11,47,12] becomes "47 12 11", and text that cannot be read leaves the
        // previous choice in place.
        foreach ((string list, string shown) in new[] { ("[]", "28 26 12 11 9"), ("[11,47,12]", "47 12 11"), ("{oops", "47 12 11") })
        {
            NotificationCenter.DefaultCenter.PostNotification("AdjustToolbar", list);
            Assert.Equal(shown, Currencies);
        }

        Open(TeamPanel);
        _port.Click("Currencies/12");
        _port.Game.AwaitNotice("Team_OpenShop");
        Open(Friend);
        // There is no way to more of item 47, so the click leaves the menu as it is, while 12
        // leads to the shop's diamond tab.
        _port.Click("Currencies/47");
        Assert.Equal(Friend, Menus.CurrentMenu);
        _port.Click("Currencies/12");
        _port.Game.PlayUntil(() => ShopControl.CurrentFouceTag == "buy_diamond");
        Assert.Equal((ShopPrefab, "28 26 12 11"), (Menus.CurrentMenu, Currencies));

        _port.Click("GameTopBar/Left");
        // The shop shows four currencies. Going back must restore the fifth along with the menu.
        Assert.Equal((Friend, "28 26 12 11 9"), (Menus.CurrentMenu, Currencies));
    }

    [Fact]
    public void The_shop_has_a_dot_until_every_new_good_was_looked_at()
    {
        Open(Chat);
        // The dot has to be seen first, or its absence at the end would prove nothing.
        _port.Game.PlayUntil(() => _port.HasDot("GameTopBar/Shop"));
        // Marks each new good as looked at under the preference key made of player, tab and good.
        // The tab is part of the key, so a good listed in two tabs needs both marks.
        foreach (ShopCategoryInfo tab in ShopGoodManager.Instance.GetOpenShopCategoryInfoList())
        foreach (GoodData good in tab.Goods.Where(good => good.NewSale > 0))
            _port.Game.Engine.Preferences.Set($"{UserData.Instance.Info!.Id}ShopGoodBrowsing{tab.KeyName}{good.GoodId}", 1);
        // The marks are written past the shop, so a change of menu gives the bar its occasion to
        // look again.
        Open(Friend);
        Assert.False(_port.HasDot("GameTopBar/Shop"));
    }

    /// <summary>An empty menu stands in for one that is not there.</summary>
    private void Open(MainUIMenu menu)
    {
        // The tree must be there before ChangeMenu, which otherwise opens nothing. A menu that has
        // its own screen keeps it.
        if (!HubMenus.Has(menu))
            _port.Game.Engine.Assets.Files.AddText($"screens/menus/{menu}.tree", $"{menu} Widget");
        Menus.ChangeMenu(menu);
        _port.Game.Engine.Play(seconds: 0.05);
    }
}
