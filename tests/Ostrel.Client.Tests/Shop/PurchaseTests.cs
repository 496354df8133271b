/*
 * Plays purchases through the client's panels against a local server and compares what the panels
 * say with what the player has afterwards. A test usually opens a question through the shop
 * manager or GameUtil, presses its buttons by name, and then reads the reward box and the player's
 * items. Expected prices come from the server's tables, so they follow changes there. The server
 * and the client hold separate copies of the player: after a change made on the server, a test has
 * to play on until the client has heard of it.
 */
using System.Text.RegularExpressions;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Seasons;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;
using Ostrel.Server.Players;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Shop;

/// <summary>A new player, with 200 diamonds and 30,000 gold, buys from the local server.</summary>
public sealed class PurchaseTests : IDisposable
{
    private const long Maestrale = 23007,
        SupplyPack = 24002,
        SilverCrate = 22002,
        SeasonRudder = 28161,
        Berth = 21001,
        Energy = 27002,
        RoomCard = 27008,
        SixtyDiamonds = 10001,
        ShipPack = 24003,
        Atlanta = 23001;

    private readonly PlayedGame _game = new();

    /// <summary>
    /// The test framework makes a new object for each test, so each one starts with its own game.
    /// Waiting for the recharge goods makes sure that the shop has its data before a test uses it.
    /// </summary>
    public PurchaseTests()
    {
        _game.LogIn();
        _game.PlayUntil(() => Shop.GetFirstRechargeGood().Count > 0);
    }

    private static ShopGoodManager Shop => ShopGoodManager.Instance;

    private static UserData Player => UserData.Instance;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_player_short_of_gold_exchanges_as_many_diamonds_as_cover_what_he_types_and_points_for_diamonds()
    {
        long rate = _game.World.Tables.Number("exchange_gold_rate");
        Assert.True(GameUtil.CheckCurrencyEnough(30_000, "gold"));
        Assert.False(GameUtil.CheckCurrencyEnough(30_001, "gold"));
        _game.Press<LackResourcePanel>("Yes");
        ExchangeGoldPanel panel = _game.Shown<ExchangeGoldPanel>();
        // One gold more than two diamonds bring takes a third diamond, so the player gets 3 times
        // the rate and keeps 197 of his 200 diamonds.
        panel.Gained.Text = $"{(2 * rate) + 1}";
        _game.Press<ExchangeGoldPanel>("Yes");
        _game.Press<ShopGoodsBuyComfirmView>("Yes");

        Assert.Equal($"{3 * rate:N0}", _game.Shown<ShowItemsFormBoxControl>().Node.GetBelow<Itemicon>()!.Count.Text);
        Assert.Equal((197, 30_000 + (3 * rate)), (Player.GetItem("diamond"), Player.GetItem("gold")));
        // The panel stays open, and its upper limit has to follow the smaller purse.
        Assert.Equal(197, panel.Paid.Most);

        _game.Press<ShowItemsFormBoxControl>("Ok");
        _game.Give("point", 40);
        panel.Tabs.Current = 1;
        // The points were given on the server. \"All\" would take too few if it were pressed
        // before the panel knows of them.
        _game.PlayUntil(() => panel.Paid.Most == 40);
        _game.Press<ExchangeGoldPanel>("All");
        _game.Press<ExchangeGoldPanel>("Yes");
        _game.Press<ShopGoodsBuyComfirmView>("Yes");
        _game.Press<ShowItemsFormBoxControl>("Ok");
        long points = 40 * _game.World.Tables.Number("exchange_diamond_rate");
        Assert.Equal((197 + points, 0), (Player.GetItem("diamond"), Player.GetItem("point")));
    }

    /// <summary>
    /// Each price is one more than the new player has: 30,000 gold, 200 diamonds and no points. An
    /// empty tab stands for the exchange panel, which opens instead of the shop.
    /// </summary>
    [Theory]
    [InlineData(PriceType.gold, 30_001, "GoldNotEnoughTips", "")]
    [InlineData(PriceType.diamond, 201, "DiamondNotEnoughTips", "buy_diamond")]
    [InlineData(PriceType.season_pass_point_2, 1, "物品不足", "mall_point")]
    public void A_price_that_is_too_high_by_one_leads_to_where_there_is_more(PriceType currency, long price, string question, string tab)
    {
        string asked = "";
        // The name of the tab is noted at the moment of the change, because the shop clears it
        // once it has opened.
        MainScene.Instance!.Observe("ChangeMenu", () => asked = ShopControl.LeftTagName);
        Assert.True(GameUtil.CheckPriceToJumpShop(price - 1, currency));
        Assert.False(GameUtil.CheckPriceToJumpShop(price, currency));
        Assert.Equal(Localized.Text(question), _game.Shown<ConfirmPanel>().TextLabel.Text);
        _game.Press<ConfirmPanel>("Yes");

        Assert.Equal((tab, tab == ""), (asked, _game.Find<ExchangeGoldPanel>() is not null));
    }

    [Fact]
    public void A_batch_stops_at_what_the_player_can_pay_and_counts_against_the_limit()
    {
        GoodData pack = Shop.GetGoodData(SupplyPack)!;
        long limit = pack.SurplusBuyCount;
        (long price, long packed) = (_game.World.PriceOf(SupplyPack), _game.World.Packed("gold", "supply_pack"));
        // Enough for three packs with 20 left over. The fourth must be out of reach, so this holds
        // only while a pack costs more than 20 diamonds and its limit allows three.
        _game.SetItem("diamond", (3 * price) + 20);
        GameUtil.LoadBatchBuyPanel()!.SetDisplayBuyGoods(pack);
        _game.Press<BatchBuyView>("All");
        Assert.Equal($"{3 * price}", _game.Shown<BatchBuyView>().Price.Price.Text);
        _game.Press<BatchBuyView>("Yes");
        _game.Press<ShopGoodsBuyComfirmView>("Yes");

        // A pack may bring other items as well, so it is enough that one cell shows the gold of
        // three packs.
        Assert.Contains(_game.Shown<ShowItemsFormBoxControl>().Node.AllBelow<Itemicon>(), cell => cell.Count.Text == $"{3 * packed:N0}");
        Assert.Equal((20, 30_000 + (3 * packed), limit - 3), (Player.GetItem("diamond"), Player.GetItem("gold"), pack.SurplusBuyCount));
        Assert.Null(_game.Find<BatchBuyView>());
    }

    [Fact]
    public void Who_is_led_to_more_diamonds_finds_no_panel_in_front_of_them()
    {
        GameUtil.LoadBatchBuyPanel()!.SetDisplayBuyGoods(Shop.GetGoodData(SupplyPack)!);
        // Four packs have to cost more than the 200 diamonds of a new player, or the purchase is
        // asked about instead of the missing diamonds.
        _game.Shown<BatchBuyView>().Count.Value = 4;
        _game.Press<BatchBuyView>("Yes");
        _game.Press<ConfirmPanel>("Yes");
        Assert.Equal("buy_diamond", _game.Shown<ShopControl>().Category?.KeyName);
        Assert.Null(_game.Find<BatchBuyView>());
    }

    [Fact]
    public void A_purse_too_small_for_an_exchange_in_the_shop_leads_to_its_diamonds_also_from_the_shop_of_a_season_pass()
    {
        _game.SetItem("diamond", 0);
        // The shop of a season pass has a single tab, without diamonds. It has to take up its
        // usual tabs before it can show the one that is asked for.
        ShopGoodManager.SwitchToShopPrefab("season_points");
        _game.Shown<ShopControl>();
        ExchangeGoldPanel.CreateExchangeGoldPanel();
        _game.Press<ExchangeGoldPanel>("Yes");
        _game.Press<ConfirmPanel>("Yes");
        // Gives the change of screens a few frames to finish before the result is read.
        _game.Engine.Play(seconds: 0.1);
        Assert.Equal("buy_diamond", _game.Shown<ShopControl>().Category?.KeyName);
        Assert.Null(_game.Find<ExchangeGoldPanel>());
    }

    [Fact]
    public void Nobody_pays_more_than_he_was_asked_for_before_a_sale_ended()
    {
        // PriceOf knows nothing of sales, as AwaitSale takes its percentage from it. So this is
        // the price that holds when the sale is over.
        long price = _game.World.PriceOf(SupplyPack);
        (long lowered, TimeSpan left) = AwaitSale(SupplyPack);
        Shop.FirstRequestBuyGood(SupplyPack);
        Assert.Equal($"{lowered}", _game.Shown<ShopGoodsBuyComfirmView>().Price.Price.Text);
        // The sale ends while the question is open. The first \"Yes\" still agrees to the lower
        // price, so the server declines it and the player is asked again at the full one.
        _game.Pass(left);
        _game.Press<ShopGoodsBuyComfirmView>("Yes");
        _game.AwaitNotice("price_changed");
        Assert.Equal($"{price}", _game.Shown<ShopGoodsBuyComfirmView>().Price.Price.Text);
        _game.Press<ShopGoodsBuyComfirmView>("Yes");
        _game.Press<ShowItemsFormBoxControl>("Ok");
        // The full price is gone just once, so the declined request took nothing.
        Assert.Equal(200 - price, Player.GetItem("diamond"));
    }

    [Fact]
    public void Nobody_pays_for_what_was_free_until_his_request_reached_the_server()
    {
        // The client still knows an offer that the server does not.
        Activity offer = ActivityManager.Instance.sActivitiesConfig[0];
        (offer.Type, offer.BeginTime, offer.EndTime) = (2, 0, 0);
        // The pack becomes the only target of this altered offer, which makes it free in the eyes
        // of the client alone.
        offer.Levels.Clear();
        offer.Levels.Add(new ActivityLevel { Target = { SupplyPack } });
        // No question is asked here, so the request goes out at once with the price that the
        // client believes in. The server has to answer with a message and not charge its own
        // price.
        Shop.BuyGoodWithoutConfir(SupplyPack, 1);
        _game.Message("price_changed");
        Assert.Equal(200, Player.GetItem("diamond"));
    }

    [Fact]
    public void An_open_shop_shows_the_end_of_a_sale()
    {
        (long lowered, TimeSpan left) = AwaitSale(SilverCrate);
        // The second argument picks the crate, so that the panel at the bottom shows the same good
        // as the card and the two can be compared at the end.
        ShopGoodManager.SwitchToShopPrefab("buy_supply_box", $"{SilverCrate}");
        PriceLabel card = _game.Shown<ShopControl>().Goods.Grid.Child($"{SilverCrate}")!.Need<GoodFrame>().Price;
        Assert.Equal(lowered, card.Amount);
        // Nobody opens the shop again after this. The card that is held here has to change by
        // itself.
        _game.Pass(left);
        _game.PlayUntil(() => card.Amount == _game.World.PriceOf(SilverCrate));
        Assert.Equal(card.Amount, _game.Shown<ShopControl>().BottomPanel.PriceLabel.Amount);
    }

    [Fact]
    public void The_question_names_what_the_player_has_already_and_what_he_gets_on_loan()
    {
        _game.SetItem("diamond", 50_000);
        _game.Give("Hai Chi", 1);
        _game.PlayUntil(() => PlayedPort.Own("Hai Chi") is not null);
        // Noted before the purchase, as the question promises experience in place of the ship that
        // he has already, and only the difference shows how much it was.
        long experience = Player.BattleExperience;
        Shop.FirstRequestBuyGood(ShipPack);
        // The text has to be read while the question is open. It is checked after the purchase,
        // when the real gain is known.
        string owned = Terms();
        _game.Press<ShopGoodsBuyComfirmView>("Yes");
        _game.AwaitServer();
        Assert.Contains(PlayedPort.TypeOf("Hai Chi").Name, owned);
        Assert.Contains($"{Player.BattleExperience - experience:N0}", owned);

        SeasonPassProto pass = GameTables.Catalogue.SeasonPasses.Single(static pass => pass.Buyable);
        Shop.FirstRequestBuyGood(pass.GoodID);
        // Display items that are no ships drop out, and exactly one ship has to remain.
        string ship = pass.DisplayItems.Select(GameDataManager.ShareManager.GetShipProto).OfType<ShipProto>().Single().Name;
        Assert.Equal(Localized.Text("buy_lent", ship, pass.Days), Terms());

        // The open question has to go, or Terms could read its text in place of the next one's.
        _game.Shown<ShopGoodsBuyComfirmView>().Node.Destroy();
        _game.Give("season_pass_point_1", 200);
        // The rudder is paid with these points. If the client didn't know of them yet, it would
        // tell the player that they are missing instead of asking.
        _game.PlayUntil(() => Player.GetItem("season_pass_point_1") == 200);
        Shop.FirstRequestBuyGood(SeasonRudder);
        Assert.Equal(Localized.Text("buy_lent", Localized.Text("accessory_season_rudder"), 30), Terms());

        string Terms() => _game.Shown<ShopGoodsBuyComfirmView>().Terms.Node.Need<Label>().Text;
    }

    [Fact]
    public void Who_has_a_ship_on_loan_learns_in_the_shop_where_she_is_cheaper()
    {
        _game.SetItem("diamond", 50_000);
        // The ship is handed over for seven days straight on the server, so the client learns of
        // it only later and the test has to wait.
        _game.OnServer(player =>
            player.World.Harbour.Hand(player, player.World.Tables.Catalogue.ShipOf("Maestrale")!, 7 * Constants.DayMilliSeconds)
        );
        _game.PlayUntil(() => PlayedPort.Own("Maestrale") is not null);
        Shop.FirstRequestBuyGood(Maestrale);
        var lent = new ShipProgress(PlayedPort.TypeOf("Maestrale"));
        Assert.True(lent.Price < Shop.GetGoodData(Maestrale)!.GetPrice());
        Assert.Contains($"{lent.Price}", _game.Shown<ShopGoodsBuyComfirmView>().Terms.Node.Need<Label>().Text);
    }

    [Fact]
    public void Room_cards_are_counted_from_one_and_sold_with_one_question()
    {
        // The panel starts at one card and \"More\" is pressed once, hence two.
        long price = 2 * _game.World.PriceOf(RoomCard);
        GameUtil.BuyFleetRoomCard();
        _game.Press<BuyFleetRoomCard>("More");
        _game.Press<BuyFleetRoomCard>("Yes");
        Assert.Equal($"{price}", _game.Shown<ShopGoodsBuyComfirmView>().Price.Price.Text);
        _game.Press<ShopGoodsBuyComfirmView>("Yes");
        _game.Press<ShowItemsFormBoxControl>("Ok");
        Assert.Equal((2, 200 - price), (Player.GetRoomCardValue(), Player.GetItem("diamond")));
    }

    [Fact]
    public void Berths_get_dearer_also_after_a_restart_and_what_costs_too_much_is_not_asked_for()
    {
        ShopGoodManager.SwitchToShopPrefab("buy_seat");
        _game.Press<BuySeatPanel>("Buy");
        _game.Press<ShopGoodsBuyComfirmView>("Yes");
        _game.Shown<ShowItemsFormBoxControl>();
        // The second argument of PriceOf is the number bought before. With one berth bought, the
        // next two cost the prices for 1 and for 2.
        Assert.Equal(_game.World.PriceOf(Berth, 1) + _game.World.PriceOf(Berth, 2), Shop.GetGoodData(Berth)!.GetTotalPrice(2));

        _game.Restart();
        _game.LogIn();
        // The restarted client knows nothing of the earlier purchase. It has to get the number
        // from the server before its price can be right.
        _game.PlayUntil(() => Shop.GetGoodData(Berth)?.GetPrice() == _game.World.PriceOf(Berth, 1));
        // Atlanta costs more than the diamonds that are left, so the player is told this at once
        // and no purchase is put to him.
        Shop.FirstRequestBuyGood(Atlanta);
        Assert.Equal(Localized.Text("DiamondNotEnoughTips"), _game.Shown<ConfirmPanel>().TextLabel.Text);
        Assert.Null(_game.Find<ShopGoodsBuyComfirmView>());
    }

    [Fact]
    public void Energy_is_sold_only_when_some_is_missing_and_a_refusal_takes_none_away()
    {
        // Five purchases, each at the price for 0 to 4 earlier ones, empty the purse exactly. A
        // sixth can't be paid.
        _game.SetItem("diamond", Enumerable.Range(0, 5).Sum(bought => _game.World.PriceOf(Energy, bought)));
        Assert.False(GameUtil.BuyResourceComfirmPanel(0));
        for (int bought = 1; bought <= 5; bought++)
        {
            BuyEnergy();
            _game.Press<ShowItemsFormBoxControl>("Ok");
        }
        // The 7 was written only on the client. The server went on counting from a full store, so
        // the five purchases end 50 above the maximum.
        Assert.Equal((0, Player.GetDayMaxPvpEnergy() + 50), (Player.GetItem("diamond"), Player.GetDayRemainPvpEnergy()));

        BuyEnergy();
        _game.Shown<ConfirmPanel>();
        // The refused purchase must leave the number as BuyEnergy set it.
        Assert.Equal(7, Player.GetDayRemainPvpEnergy());

        void BuyEnergy()
        {
            // Only the client's copy is lowered. Without this nothing would be missing, and the
            // panel wouldn't open, as the first check of the test shows.
            Player.PlayerDayPvpInfo!.DayRemainPvpEnergy = 7;
            Assert.True(GameUtil.BuyResourceComfirmPanel(0));
            _game.Press<BuySingleGood>("Yes");
        }
    }

    [Fact]
    public void Cheaper_energy_is_sold_to_whoever_can_pay_just_that()
    {
        // The purse holds the sale price and no more, so a check against the full price would turn
        // the player away.
        _game.SetItem("diamond", AwaitSale(Energy).Price);
        Player.PlayerDayPvpInfo!.DayRemainPvpEnergy = 7;
        GameUtil.BuyResourceComfirmPanel(0);
        _game.Press<BuySingleGood>("Yes");
        _game.Press<ShowItemsFormBoxControl>("Ok");
        Assert.Equal(0, Player.GetItem("diamond"));
    }

    [Fact]
    public void An_empty_tank_offers_fuel_tells_when_it_is_full_again_and_is_filled_for_diamonds()
    {
        Assert.True(GameUtil.CheckMultiBattleFuelEnough());
        long fuel = Player.CurrentFuel;
        // Each unit takes the same number of seconds, so an empty tank needs the product of the
        // two.
        var full = TimeSpan.FromSeconds(fuel * _game.World.Tables.Number("fuel_increase_second"));
        // Emptied on the server, so the client has to hear of it before it can offer fuel.
        _game.OnServer(player => player.World.Get<FuelTank>().Spend(player, fuel));
        _game.PlayUntil(() => Player.CurrentFuel == 0);

        Assert.False(GameUtil.CheckMultiBattleFuelEnough());
        // Takes the numbers from the text as hours, minutes and seconds. The two zeros stand in
        // for parts that the text leaves out: \"5\" and \"30\" give 5:30:00.
        int[] shown = [.. Regex.Matches(_game.Shown<BuyFuelPanel>().Time.Text, @"\d+").Select(part => int.Parse(part.Value)), 0, 0];
        // A minute of tolerance covers the time that has passed since, and seconds that the text
        // doesn't show.
        Assert.InRange(new TimeSpan(shown[0], shown[1], shown[2]), full - TimeSpan.FromMinutes(1), full);
        _game.Press<BuyFuelPanel>("Yes");
        Assert.Equal($"{fuel}", _game.Shown<ShowItemsFormBoxControl>().Node.GetBelow<Itemicon>()!.Count.Text);
        Assert.Equal((fuel, 200 - _game.World.Tables.Number("fill_fuel_diamond")), (Player.CurrentFuel, Player.GetItem("diamond")));
    }

    [Fact]
    public void A_test_payment_can_be_refused_and_goes_at_the_first_click()
    {
        // One short of the first level, so that the payment lifts the player to it. That is why
        // the panel of the new level has to be closed below before the reward is seen.
        _game.Give("vip_experience", _game.World.Vip.Levels[0].Experience - 1);
        Shop.FirstRequestBuyGood(SixtyDiamonds);
        _game.Press<TestPaymentPanel>("Cancel");
        Shop.FirstRequestBuyGood(SixtyDiamonds);
        _game.Shown<TestPaymentPanel>();
        // The order runs out while its panel is open, so \"Yes\" brings a message and no diamonds.
        _game.Clock.Skip(TimeSpan.FromHours(2));
        _game.Press<TestPaymentPanel>("Yes");
        _game.Message("shop_order_expired").OkButton.Click();
        Shop.FirstRequestBuyGood(SixtyDiamonds);
        _game.Press<TestPaymentPanel>("Yes");
        // Looked for right after the click, with no wait in between, so the panel can't stay for a
        // second one.
        Assert.Null(_game.Find<TestPaymentPanel>());
        _game.Press<VipUpgradeTipsView>("Close");
        Assert.Equal("60", _game.Shown<ShowItemsFormBoxControl>().Node.GetBelow<Itemicon>()!.Count.Text);
        _game.AwaitServer();
        // Three orders were placed and one was paid: 200 and 60. The cancelled and the expired one
        // brought nothing.
        Assert.Equal(260, Player.GetItem("diamond"));
    }

    [Fact]
    public void The_browser_lists_a_box_with_the_chances_that_the_server_tells()
    {
        GameUtil.CreateItemBrowser()!.SetPackageData(ItemManager.ItemDictionaryByKey["accessory_crate"], "Crate");
        Node browser = _game.Shown<ItemBrowserController>().Node;
        // The entries come with the server's answer, so the list is empty or incomplete at first.
        _game.PlayUntil(() => browser.AllBelow<Itemicon>().Count() == 5);
        Assert.Contains("22.5%", browser.Descendant("Caption")!.Need<Label>().Text);
    }

    /// <summary>
    /// Lets time pass until an event puts this good on sale. Returns the lowered price and the time
    /// until the sale ends, which a test can hand to Pass to get beyond it.
    /// </summary>
    private (long Price, TimeSpan Left) AwaitSale(long good)
    {
        TimeSpan left = _game.AwaitEvent(any => EventOffers.IsSaleOfGoods(any.Type) && any.Levels.Exists(level => level.Target[0] == good));
        long percent = Shop.GetGoodData(good)!.Discount;
        // Outside of 1 to 99 there would be no lower price, and the tests would compare two equal
        // ones.
        Assert.InRange(percent, 1, 99);
        // Discount is the percentage that is still to be paid. The division drops fractions: 99 at
        // 70 percent gives 69.
        return (_game.World.PriceOf(good) * percent / 100, left);
    }
}
