/*
 * Plays a customer against a running test server: each test logs a player in, gives him what he
 * needs, sends shop, order and crate commands, and compares his belongings before and after. Do
 * expects a command to succeed, Refused returns the error of one that must fail, and Call returns
 * the answer. Pushes pile up until they are taken, so tests that look for one clear the earlier
 * ones first. Time passes for sales and events by advancing the server's clock.
 */
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Live;
using Ostrel.Server.Shop;

namespace Ostrel.Server.Tests;

public sealed class ShopTests : IDisposable
{
    /// <summary>
    /// The good that most purchases here use. It can be bought five times: after two, three are
    /// left.
    /// </summary>
    private const long SupplyPack = 24002;

    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    /// <summary>
    /// The test framework creates a new instance for each test, so each has its own server and
    /// player, and purchases in one don't use up the limits of another.
    /// </summary>
    public ShopTests() => _player = _server.LogIn();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void An_event_lowers_prices_and_betters_the_gold_rate_while_it_runs()
    {
        _server.Give(_player, ("diamond", 5000));
        // Measured before the events start, as the full price to which the lowered one is
        // compared.
        long usual = Spent("Player.BuyGood", new BuyGoodRequest { GoodId = SupplyPack, Count = 1 });
        // For this type the value is a percentage of the price of the target good; for the next it
        // is the gold that one diamond brings.
        StartEvent(type: 2, target: SupplyPack, value: 33);
        StartEvent(type: 6, target: 0, value: 777);
        long gold = _player.Count(FixedItemIds.Gold);

        // The event leaves the diamonds paid as they are and changes only the gold received: 2
        // diamonds bring 2 * 777 = 1554.
        Assert.Equal(2, Spent("Player.ExchangeGold", 2L));
        Assert.Equal(gold + (2 * 777), _player.Count(FixedItemIds.Gold));
        // The lowered price is rounded down for one piece and then multiplied. At a usual price of
        // 50 that is 50 * 33 / 100 = 16 and 32 for two, while rounding the total would give 33.
        Assert.Equal(2 * (usual * 33 / 100), Spent("Player.BuyGood", new BuyGoodRequest { GoodId = SupplyPack, Count = 2 }));
        // The request was under way when the event ended.
        _server.Time.Advance(TimeSpan.FromMilliseconds(Constants.HourMilliSeconds + 1000));
        // The event ended a second ago, yet its rate must still hold for the exchange that
        // follows.
        gold = _player.Count(FixedItemIds.Gold);
        _player.Do("Player.ExchangeGold", 1L);
        Assert.Equal(gold + 777, _player.Count(FixedItemIds.Gold));
        _server.Time.Advance(TimeSpan.FromDays(1));
        // A day later the allowance for late requests is over too, and the pack costs what it did
        // at first.
        Assert.Equal(usual, Spent("Player.BuyGood", new BuyGoodRequest { GoodId = SupplyPack, Count = 1 }));

        // Returns the fall in diamonds, so it is positive for a purchase. The command must
        // succeed.
        long Spent(string command, object body)
        {
            long before = _player.Count(FixedItemIds.Diamond);
            _player.Do(command, body);
            return before - _player.Count(FixedItemIds.Diamond);
        }

        // Adds the event straight to the list in the world, with no command of a player. It begins
        // at the server's present time, but its end is given as a length, here one hour, and not
        // as a moment.
        void StartEvent(long type, long target, long value) =>
            _server
                .Server.World.Get<ActivityOffice>()
                .Events.Add(
                    new Activity
                    {
                        Type = type,
                        BeginTime = _server.Time.GetUtcNow().ToUnixTimeMilliseconds(),
                        EndTime = Constants.HourMilliSeconds,
                        Levels =
                        {
                            new ActivityLevel { Target = { target }, TargetValue = value },
                        },
                    }
                );
    }

    [Fact]
    public void Nobody_pays_more_than_the_price_that_he_agreed_to()
    {
        _server.Give(_player, ("diamond", 50_000));
        long diamonds = _player.Count(FixedItemIds.Diamond);
        // The agreed price is for the whole order, not for one piece. One diamond less than two
        // packs cost is enough to have it refused.
        var pack = new BuyGoodRequest
        {
            GoodId = SupplyPack,
            Count = 2,
            AgreedPrice = (2 * _server.Server.World.PriceOf(SupplyPack)) - 1,
        };
        Assert.Equal("price_changed", _player.Refused("Player.BuyGood", pack));
        // The other tests leave the agreed price unset and their purchases go through, so 0 cannot
        // mean that the customer saw the good as free. That is what -1 tells, and a good with a
        // price must then be refused.
        var shownAsFree = new BuyGoodRequest
        {
            GoodId = SupplyPack,
            Count = 1,
            AgreedPrice = -1,
        };
        Assert.Equal("price_changed", _player.Refused("Player.BuyGood", shownAsFree));
        var ship = new ResearchRequest
        {
            Type = ResearchType.ship,
            ItemId = _server.Server.World.Tables.Catalogue.ShipOf("Atlanta")!.ShipProtoId,
            PriceType = "normal",
            AgreedPrice = 1,
        };
        // Research reports the same disagreement within its answer, as a failure, and not as a
        // refused command.
        Assert.Equal(ResearchResponse.ResearchError.Failed, _player.Call<ResearchResponse>("Player.Research", ship).Error);
        // Three refusals, and none may have taken a diamond.
        Assert.Equal(diamonds, _player.Count(FixedItemIds.Diamond));

        // Raises the agreed price by the one diamond that was lacking, so the same request now
        // matches exactly and passes.
        pack.AgreedPrice++;
        _player.Do("Player.BuyGood", pack);
    }

    [Fact]
    public void A_purchase_costs_its_price_gives_its_contents_and_ends_at_its_limit()
    {
        _server.Give(_player, ("diamond", 5000));
        // What is expected comes from the world's own tables, so the test survives a change of
        // price or contents.
        long diamonds = _player.Count(FixedItemIds.Diamond),
            kits = _player.Count(_server.Id("repair_kit_2")),
            price = 2 * _server.Server.World.PriceOf(SupplyPack),
            packed = 2 * _server.Server.World.Packed("repair_kit_2", "supply_pack");
        // Clears what logging in and the gift have pushed, so that the change found below comes
        // from the purchase.
        _player.TakePushes();

        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = SupplyPack, Count = 2 });
        // The payment must be announced as one change of the full amount for both packs, with the
        // reason of a purchase.
        Assert.Contains(
            _player.TakePushes(),
            push =>
                push.Body is ItemChanged { Reason: ItemChangedReason.ReasonBuyGood } change
                && change.infos.Exists(info => info.alter == -price)
        );
        Assert.Equal((diamonds - price, kits + packed), (_player.Count(FixedItemIds.Diamond), _player.Count(_server.Id("repair_kit_2"))));

        // Two are bought and three are left, so an order for four is refused as a whole and not
        // filled in part.
        Assert.Equal(Constants.OrderBuyCountFull, _player.Refused("Player.BuyGood", new BuyGoodRequest { GoodId = SupplyPack, Count = 4 }));
        // A negative count must be caught, as it would otherwise turn the price into a gain. The
        // next check shows that neither refusal moved any diamonds.
        Assert.Equal(Constants.InvalidGoodCount, _player.Refused("Player.BuyGood", new BuyGoodRequest { GoodId = SupplyPack, Count = -1 }));
        Assert.Equal(diamonds - price, _player.Count(FixedItemIds.Diamond));
        PlayerMailGood standing = _player
            .Call<PlayerMailGoods>("Player.GetShopGoods", new GetShopGoodsRequest { ShopCategoryIds = { 6 } })
            .MailGoods.Single(good => good.GoodId == SupplyPack);
        // Two bought and three left: the refused orders have not been counted.
        Assert.Equal((2, 3), (standing.BuyCnt, standing.SurplusBuyCnt));
    }

    /// <summary>
    /// There are two ways to have a ship already, and each has its own error: buying it here
    /// exhausts the limit of the good, while a ship that came from elsewhere is recognised by its
    /// being owned.
    /// </summary>
    [Fact]
    public void A_ship_that_the_player_has_is_not_sold_to_him_again()
    {
        _server.Give(_player, ("diamond", 50_000));
        var hood = new BuyGoodRequest { GoodId = 23003, Count = 1 };
        _player.Do("Player.BuyGood", hood);
        Assert.Equal(Constants.OrderBuyCountFull, _player.Refused("Player.BuyGood", hood));

        _server.Give(_player, ("Atlanta", 1));
        Assert.Equal(Constants.ShipExist, _player.Refused("Player.BuyGood", new BuyGoodRequest { GoodId = 23001, Count = 1 }));
        PlayerMailGoods ships = _player.Call<PlayerMailGoods>("Player.GetShopGoods", new GetShopGoodsRequest { ShopCategoryIds = { 5 } });
        // The list still contains the ship, but marks it as not to be had.
        Assert.False(ships.MailGoods.Find(good => good.GoodId == 23001)!.IsGoodEnough);
    }

    /// <summary>
    /// Five single berths raise the price of the next ones until two more packs are worth offering.
    /// The order of the list is compared as well.
    /// </summary>
    [Fact]
    public void Packs_of_berths_are_offered_once_the_next_berths_one_by_one_are_dearer()
    {
        _server.Give(_player, ("diamond", 50_000));
        Assert.Equal([21004], Offered());
        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = 21001, Count = 5 });
        Assert.Equal([21002, 21003, 21004], Offered());

        // Asks the server anew at each call, so it shows the state after the latest purchase.
        // Goods that are listed but not available are filtered out.
        IEnumerable<long> Offered() =>
            _player
                .Call<PlayerMailGoods>("Player.GetShopGoods", new GetShopGoodsRequest { ShopCategoryIds = { 28 } })
                .MailGoods.Where(pack => pack.IsGoodEnough)
                .Select(pack => pack.GoodId);
    }

    [Fact]
    public void Packs_open_one_after_the_other_and_buying_many_pays_a_reward()
    {
        _server.Give(_player, ("diamond", 50_000));
        var second = new BuyGoodRequest { GoodId = 24005, Count = 1 };
        // The second pack does not count as a good until the first has been bought; the same
        // request passes two lines further on.
        Assert.Equal(Constants.InvalidGood, _player.Refused("Player.BuyGood", second));
        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = 24004, Count = 1 });
        _player.Do("Player.BuyGood", second);

        // Counted after the first two packs are bought, so nothing those gave enters the
        // comparison.
        long silver = _player.Count(_server.Id("silver_crate")),
            gold = _player.Count(_server.Id("gold_crate"));
        // The five packs are bought in two orders, so the reward has to follow the sum of
        // purchases and not the size of one order. Together they bring one crate of each kind.
        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = SupplyPack, Count = 2 });
        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = SupplyPack, Count = 3 });
        Assert.Equal((silver + 1, gold + 1), (_player.Count(_server.Id("silver_crate")), _player.Count(_server.Id("gold_crate"))));
    }

    [Fact]
    public void Sales_end_and_come_back_and_each_allows_the_purchases_anew()
    {
        _server.Give(_player, ("diamond", 50_000));
        // Which of the offers runs depends on the server's date, so the test looks for one instead
        // of naming it.
        long onSale = WeekOffers().Find(good => good.BeginAt <= Now() && good.EndAt > Now())!.GoodId;
        var offer = new BuyGoodRequest { GoodId = onSale, Count = 1 };
        // Asks for the remainder before each purchase, so the loop ends at whatever limit the
        // offer has.
        while (WeekOffers().Find(good => good.GoodId == onSale)!.SurplusBuyCnt > 0)
            _player.Do("Player.BuyGood", offer);
        Assert.Equal(Constants.OrderBuyCountFull, _player.Refused("Player.BuyGood", offer));

        // A week later the sale is over, and the error changes from a used-up limit to an expired
        // good.
        _server.Time.Advance(TimeSpan.FromDays(7));
        Assert.Equal(Constants.OrderGoodExpired, _player.Refused("Player.BuyGood", offer));
        _server.Time.Advance(TimeSpan.FromDays(21));
        // 7 + 21 = 28 days after the start the same offer is back, with purchases left and none
        // counted. The pattern also fails if the offer is missing from the list.
        Assert.True(WeekOffers().Find(good => good.GoodId == onSale) is { SurplusBuyCnt: > 0, BuyCnt: 0 });

        long Now() => _server.Time.GetUtcNow().ToUnixTimeMilliseconds();

        // The packs: ships can be bought only once.
        List<PlayerMailGood> WeekOffers() =>
            _player
                .Call<PlayerMailGoods>("Player.GetShopGoods", new GetShopGoodsRequest { ShopCategoryIds = { 25 } })
                .MailGoods.FindAll(good => good.GoodId is >= 32009 and <= 32012);
    }

    [Fact]
    public void Berths_bought_at_once_cost_as_much_as_one_by_one()
    {
        // The price of this good rises with the number already bought; the second argument of
        // PriceOf is that number.
        const long Berth = 21001;
        _server.Give(_player, ("diamond", 5000));
        long diamonds = _player.Count(FixedItemIds.Diamond);

        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = Berth, Count = 3 });

        // Makes sure that the prices do rise. If they were equal, three times the first price
        // would satisfy the next check as well.
        Assert.True(_server.Server.World.PriceOf(Berth, 2) > _server.Server.World.PriceOf(Berth));
        Assert.Equal(
            _server.Server.World.PriceOf(Berth) + _server.Server.World.PriceOf(Berth, 1) + _server.Server.World.PriceOf(Berth, 2),
            diamonds - _player.Count(FixedItemIds.Diamond)
        );
    }

    /// <summary>
    /// A client that names an outdated version gets the goods in full, while one that names the
    /// current version gets that version back and no goods.
    /// </summary>
    [Fact]
    public void The_catalogue_is_sent_once_for_each_version()
    {
        ShopConfig all = _player.Call<GetShopDatasResponse>("Player.GetClientShopDatas", "0").Config!;
        Assert.NotEmpty(all.ShopGoods);
        ShopConfig again = _player.Call<GetShopDatasResponse>("Player.GetClientShopDatas", all.Version).Config!;
        Assert.Equal((all.Version, 0), (again.Version, again.ShopGoods.Count));
    }

    [Fact]
    public void A_random_shop_sells_only_what_was_drawn_until_the_next_day_or_a_paid_refresh()
    {
        var request = new GetShopGoodsRequest { ShopCategoryIds = { 12 } };
        PlayerMailGoods today = _player.Call<PlayerMailGoods>("Player.GetShopGoods", request);
        Assert.True(today.ShopInfos.Single().RefreshAt > _server.Time.GetUtcNow().ToUnixTimeMilliseconds());
        // The goods of this shop are numbered 26001 to 26007. The test needs one that was not
        // drawn today, and First throws if all seven were.
        long missing = Enumerable.Range(26001, 7).First(id => !today.MailGoods.Exists(good => good.GoodId == id));
        Assert.Equal(Constants.InvalidGood, _player.Refused("Player.BuyGood", new BuyGoodRequest { GoodId = missing, Count = 1 }));

        // The draw must contain one of these four, or Find returns null and the test stops here.
        _player.Do(
            "Player.BuyGood",
            new BuyGoodRequest { GoodId = today.MailGoods.Find(good => good.GoodId is 26001 or 26002 or 26005 or 26006)!.GoodId, Count = 1 }
        );
        Category shop = _server.Server.World.Get<Assortment>().FindCategory(12)!;
        // Counted after the purchase, so the difference below is the cost of the refresh alone.
        long diamonds = _player.Count(FixedItemIds.Diamond);
        RefreshRandomShopResponse refreshed = _player.Call<RefreshRandomShopResponse>("Player.RefreshRandomShop", 12L);
        Assert.Equal((true, diamonds - shop.RefreshCosts[0].Value), (refreshed.Success, _player.Count(FixedItemIds.Diamond)));
        // Each good can be bought once after the refresh, even if the one just bought was drawn
        // again.
        Assert.All(refreshed.MailGoods, good => Assert.Equal(1, good.SurplusBuyCnt));
    }

    /// <summary>
    /// Sends the notices of payment by hand, in an order that matters: the two wrong ones come
    /// first, so the order must still be open for the right one afterwards.
    /// </summary>
    [Fact]
    public void An_order_is_delivered_once_to_its_owner_at_its_price()
    {
        TestPlayer thief = _server.LogIn("thief");
        long before = _player.Count(FixedItemIds.Diamond);
        PlaceOrderResponse order = _player.Call<PlaceOrderResponse>(
            "Order.PlaceOrder",
            new PlaceOrderRequest { MarketChannelGoodId = 10001, Data = "Data" }
        );
        Assert.True(order.Success, order.Error);

        // The notice must name the player who placed the order and the full price. Another
        // player's number or a lower price is answered with 1 and delivers nothing.
        Assert.Equal(1, Pay(thief.Id, "6"));
        Assert.Equal(1, Pay(_player.Id, "0.01"));
        Assert.Equal(before, _player.Count(FixedItemIds.Diamond));
        _player.TakePushes();
        Assert.Equal(0, Pay(_player.Id, "6"));
        Assert.Equal("successed", _player.Push<PlayerOrder>().PayResult);
        // A repeated notice is answered with 0 like the first, yet the diamonds rise by 60 and not
        // by 120.
        Assert.Equal(0, Pay(_player.Id, "6"));
        Assert.Equal(before + 60, _player.Count(FixedItemIds.Diamond));

        // The paid order itself must have brought VIP experience. The gift that follows is there
        // to reach the level whose reward can be fetched once.
        Assert.True(_player.Call<PlayerInfo>("Player.GetPlayerInfo").VipExperience > 0);
        _server.Give(_player, ("vip_experience", 1000));
        _player.Do("Player.ReceiveVipReward", new ProtoInt32 { Value = 1 });
        Assert.Equal(Constants.VipLevelGiftReceived, _player.Refused("Player.ReceiveVipReward", new ProtoInt32 { Value = 1 }));

        // Calls the address for payment notices as a web request, apart from the player's
        // commands, and returns its error code, where 0 is success.
        int Pay(long player, string price) =>
            (int)_player.Get($"ovtest/notice?orderid={order.OrderId}&userid={player}&payrealprice={price}")["errcode"]!;
    }

    [Fact]
    public void A_good_for_one_purchase_is_delivered_once_however_often_it_was_ordered()
    {
        // Both orders are placed while the good is still unbought, so both are accepted. The limit
        // has to be checked again at delivery, where the second one fails.
        string[] orders = [Order(), Order()];

        _player.Do("Order.PaidOrder", new PaidOrderRequest { OrderId = orders[0] });
        Assert.Equal(Constants.OrderBuyCountFull, _player.Refused("Order.PaidOrder", new PaidOrderRequest { OrderId = orders[1] }));

        string Order() =>
            _player
                .Call<PlaceOrderResponse>("Order.PlaceOrder", new PlaceOrderRequest { MarketChannelGoodId = 10019, Data = "Data" })
                .OrderId!;
    }

    [Fact]
    public void A_limited_box_gives_all_it_holds_before_anything_comes_too_often()
    {
        _server.Give(_player, ("accessory_crate", 20));
        OpenPackageResponse opened = _player.Call<OpenPackageResponse>(
            "Player.OpenPackage",
            new OpenPackageReq { ItemId = _server.Id("accessory_crate"), Count = 10 }
        );
        Assert.Equal(10, opened.Items.Count);
        // Ten openings give five kinds twice each: the box goes through its contents completely
        // before a kind comes again, so ten openings are two full rounds.
        Assert.All(opened.Items.GroupBy(item => item.Id), items => Assert.Equal(2, items.Count()));
        // Ten crates are left, so opening 11 fails. The error comes inside the answer, and the
        // last check shows that not even the ten were used.
        Assert.Equal(
            Constants.OpenBoxInsufficient,
            _player
                .Call<OpenPackageResponse>("Player.OpenPackage", new OpenPackageReq { ItemId = _server.Id("accessory_crate"), Count = 11 })
                .Error
        );
        Assert.Equal(10, _player.Count(_server.Id("accessory_crate")));
    }

    [Fact]
    public void Every_twentieth_gold_crate_gives_the_best_that_is_in_it()
    {
        _server.Give(_player, ("gold_crate", 20));
        long best = _server.Server.World.Tables.Catalogue.ShipOf("Ning Hai")!.ShipProtoId;
        // Uses up the openings left to chance. What they give doesn't matter, as the twentieth
        // must give the best ship whatever came before.
        for (int i = 0; i < 19; i++)
            Open();
        // Before the twentieth opening the chances shown to the player must already agree with it:
        // one entry has a weight above 0, and it is the best.
        LotteriesConfigResponse pool = _player.Call<LotteriesConfigResponse>("Player.GetPackageLotteryConfig", _server.Id("gold_crate"));
        Assert.Equal(best, Assert.Single(pool.Items, entry => entry.BaseConfig!.Weight > 0).BaseConfig!.ItemId);
        Assert.Equal(best, Assert.Single(Open().Items).Id);

        OpenPackageResponse Open() =>
            _player.Call<OpenPackageResponse>("Player.OpenPackage", new OpenPackageReq { ItemId = _server.Id("gold_crate"), Count = 1 });
    }
}
