/*
 * Checks the paint of a ship in three places: the scheme she wears by her record, the material on
 * the hull in the scene, and what the menus offer. A scheme that is tried on changes only the
 * material, while one that is bought or worn changes the record too. Most tests therefore remember
 * the plain material first and compare the hull with it later. Battles that end on the server wear
 * a coat off until the plain material returns.
 */
using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Models;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Ships;

namespace Ostrel.Client.Tests.Ships;

public sealed class PaintTests : IDisposable
{
    private readonly PlayedPort _port = new();

    /// <summary>
    /// The decoration in the record of the ship that the menu is about; 0 means that she wears
    /// none.
    /// </summary>
    private static long Worn => PatternSelectPanel.TargetShip!.DecorationItemId;

    /// <summary>
    /// Null as long as no ship lies in the scene. Tests that compare materials wait for it first,
    /// or they would take null for the plain one.
    /// </summary>
    private static Material? OnHull => UIBackgroundScene.Instance!.TargetShip?.GetBelow<ShipView>()!.Material;

    public void Dispose() => _port.Dispose();

    [Theory]
    [InlineData("tiger")]
    [InlineData("night_grey")]
    public void A_scheme_that_was_only_tried_leaves_the_ship_with_the_menu(string scheme)
    {
        _port.Game.PlayUntil(() => OnHull is not null);
        Material plain = OnHull!;
        Node menu = Open();
        menu.Descendant(scheme)!.Need<Button>().Click();
        _port.Game.PlayUntil(() => OnHull is { } now && now != plain);

        MainUISwitchContrller.Instance.Back();
        _port.Game.PlayUntil(() => OnHull == plain);
        Assert.Equal(0, Worn);
    }

    [Fact]
    public void A_bought_scheme_is_paid_once_and_worn()
    {
        Item tiger = ItemManager.ItemDictionaryByKey["tiger"];
        // Exactly the price and 250,000 more, so the sum that is left tells whether the scheme was
        // paid once.
        _port.SetItem("gold", tiger.SyntheticPrices[0].PriceValue + 250_000);
        Node menu = Open();
        menu.Descendant("tiger")!.Need<Button>().Click();
        Button buy = menu.Descendant("Buy")!.Need<Button>();
        buy.Click();
        _port.Game.Press<ShopGoodsBuyComfirmView>("Yes");
        _port.Game.PlayUntil(() => Worn != 0);
        // A second charge would come in a later answer, so the server is awaited again although
        // the scheme is already worn.
        _port.Game.AwaitServer();

        Assert.Equal((tiger.Id, 250_000), (Worn, UserData.Instance.GetItem("gold")));
        Assert.False(buy.Node.Active);
    }

    [Fact]
    public void Whoever_fetches_gold_for_a_scheme_finds_it_tried_on()
    {
        Node menu = Open();
        menu.Descendant("tiger")!.Need<Button>().Click();
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.ShopPrefab);
        _port.Game.Play(seconds: 0.3);
        MainUISwitchContrller.Instance.Back();
        _port.Game.Play(seconds: 0.3);
        // The node from before the visit to the shop is asked, so the menu has to keep its choice
        // on the same node.
        Assert.Equal("tiger", menu.Need<PatternSelectPanel>().FocusPattern?.KeyName);
    }

    [Fact]
    public void A_switch_whose_answer_was_lost_with_the_link_shows_what_the_server_has()
    {
        _port.Game.Logged.ExpectLostLink();
        Open();
        PatternSelectPanel menu = _port.Game.Shown<PatternSelectPanel>();
        OnlineManager.ServiceConnection.ResetConnection();
        // The server's record changes without a push after the link was cut. The switch can turn
        // on only if the client fetches the ship again once it is connected.
        _port.Change("Erie", static ship => ship.DecorationAutoSupply = true, tell: false);

        _port.Game.PlayUntil(() => menu.AutoSupply.IsOn);
    }

    [Fact]
    public void Battles_that_end_while_the_player_is_in_port_wear_the_paint_off_that_he_sees()
    {
        _port.Game.PlayUntil(() => OnHull is not null);
        Material plain = OnHull!;
        _port.SetItem("tiger", 1);
        Open();
        _port.Click("PatternSelect/tiger");
        _port.Click("PatternSelect/Wear");
        _port.Game.PlayUntil(() => Worn != 0);
        EndBattles(1);
        // One battle has taken one from the life of the coat, and the open menu has to show it.
        Assert.Equal(Localized.Text("paint_left", Pattern.BattlesPerCoat - 1), _port.TextOf("PatternSelect/Life"));

        MainUISwitchContrller.Instance.Back();
        _port.Game.Play(seconds: 0.3);
        Assert.NotSame(plain, OnHull);
        // With the battle above this makes exactly one full coat: 1 + (BattlesPerCoat - 1). One
        // battle fewer would leave her painted.
        EndBattles(Pattern.BattlesPerCoat - 1);
        Assert.Same(plain, OnHull);

        // Wears the paint off on the server, once for each battle, and returns when the client has
        // heard of it. The ship is passed by id, because the server has to find its own record of
        // her.
        void EndBattles(int count)
        {
            long id = PlayedPort.Own("Erie")!.Id;
            _port.Game.OnServer(player =>
            {
                for (int i = 0; i < count; i++)
                    player.World.Get<PaintShop>().WearOff(player, player.FindShip(id)!);
            });
            _port.Game.AwaitServer();
        }
    }

    [Fact]
    public void A_link_to_refit_leaves_the_ship_her_paint()
    {
        _port.Game.PlayUntil(() => OnHull is not null);
        Material plain = OnHull!;
        Open().Descendant("tiger")!.Need<Button>().Click();
        _port.Game.PlayUntil(() => OnHull is { } now && now != plain);
        Material painted = OnHull!;

        // Now she really wears what she had only tried on. The link leaves the paint menu for the
        // refit menu, and that must not put the plain hull back.
        _port.Change("Erie", static ship => ship.DecorationItemId = ItemManager.ItemDictionaryByKey["tiger"].Id);
        ActivityLinks.Follow($"Refit.{PlayedPort.TypeOf("Erie").ShipProtoId}", -1);
        _port.Game.Play(seconds: 0.2);
        Assert.Same(painted, OnHull);
    }

    [Fact]
    public void A_skin_that_is_tried_on_in_the_refit_menu_can_be_looked_at_without_the_menu()
    {
        _port.Give("Yamato");
        _port.Game.PlayUntil(() => OnHull is not null);
        Material plain = OnHull!;
        _port.Click("ShipButtons/Refit");
        _port.Click("Skins/golden_dragon");
        _port.Game.PlayUntil(() => OnHull is { } now && now != plain);
        Material golden = OnHull!;

        // The panorama hides the menu but does not end the trying on. Neither going there nor
        // coming back may change the hull.
        _port.Click("Refit(Clone)/Panorama");
        _port.Game.Play(seconds: 0.3);
        Assert.Same(golden, OnHull);
        MainUISwitchContrller.Instance.Back();
        _port.Game.Play(seconds: 0.3);
        Assert.Same(golden, OnHull);
        Assert.True(_port.Shows("Skins/golden_dragon/FocusFrame"));

        // Leaving for the main menu does end it: the skin was not bought, so the plain hull
        // returns.
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Main);
        _port.Game.PlayUntil(() => OnHull == plain);
    }

    private static Node Open() => MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.PatternSelect)!;
}
