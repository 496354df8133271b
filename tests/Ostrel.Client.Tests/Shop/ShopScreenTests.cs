/*
 * Tests the shop screen and its cards against the local server. The two broad tests go through the
 * goods on sale, read the price from a card, buy, and compare what the server holds before and
 * after. The others follow links, tabs, daily gifts and a purchase whose answer gets lost.
 * Holdings reads the server's side, while Player is the client's copy and may lag behind it, so
 * tests play on until the two agree. LogIn has to come first, except where a test logs in by a
 * cable that it can cut.
 */
using System.Globalization;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Tests;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Shop;

/// <summary>A player in the shop of the local server.</summary>
public sealed class ShopScreenTests : IDisposable
{
    private const long SupplyPack = 24002,
        Hood = 23003,
        SeasonPoints = 24;

    private readonly PlayedGame _game = new();

    private static ShopGoodManager Shop => ShopGoodManager.Instance;

    private static UserData Player => UserData.Instance;

    private ShopControl Screen => _game.Shown<ShopControl>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Every_good_costs_what_its_card_says_and_brings_what_it_shows()
    {
        LogIn();
        string[] passes = [.. Enumerable.Range(1, 4).Select(number => $"season_pass_point_{number}")];
        // Fifty million of each currency, so that no purchase in the long loop fails for want of
        // money.
        foreach (string currency in (string[])["gold", "diamond", "point", "crystal", "vip_experience", .. passes])
            _game.Give(currency, 50_000_000);
        EndPromotions();
        // The items were given on the server, and what is on sale may depend on them, so the
        // client fetches its shop data anew.
        Shop.RefreshAllServerData();
        _game.AwaitServer();

        // Differences are gathered instead of failing at once, so that a single run names all the
        // goods that are wrong.
        List<string> wrong = [];
        int bought = 0;
        // The buyable goods of a category are copied to a list first, because the purchases in the
        // loop change what is buyable.
        foreach (ShopCategoryInfo category in Shop.ShopCategoryInfoList)
        foreach (GoodData good in category.Goods.OfType<ShopGoodData>().Where(Shop.IsBuyable).ToList())
        {
            // Read before the purchase, as the price may rise with the number bought.
            string card = CardPrice(good);
            long currency = ItemId.Get(good.GetCurrency());
            // Some items are handed out as others. Where there is no replacement, the item itself
            // is expected.
            IEnumerable<PlayerItem> shown = good.Delivery(1).Select(item => Replacement.For(item) ?? item);
            // An item may occur several times in one good, so its amounts are summed later. An id
            // that isn't in the lookup gives an empty group and thus 0.
            ILookup<long, long> expected = shown.ToLookup(item => item.Id, item => item.Value);
            (long purse, Dictionary<long, long> before) = _game.OnServer(player =>
                (player.Items.Count(currency), Holdings(player, expected))
            );
            Buy(good);
            (long left, Dictionary<long, long> after) = _game.OnServer(player =>
                (player.Items.Count(currency), Holdings(player, expected))
            );
            // A good may bring some of the currency it is paid with. If it costs 100 and holds 30,
            // the purse falls by 70, and adding the 30 gives the price again.
            long charged = purse - left + expected[currency].Sum();
            if (card != charged.ToString("#,0", CultureInfo.InvariantCulture))
                wrong.Add($"{good.GoodId} costs {charged}, not {card}");
            // The currency is left out here, since its change also contains the price and has been
            // checked above.
            foreach ((long id, long had) in before)
                if (id != currency && after[id] - had != expected[id].Sum())
                    wrong.Add($"{good.GoodId} brings {after[id] - had} of {id}, not {expected[id].Sum()}");
            bought++;
        }

        Assert.Empty(wrong);
        // Without a lower bound the test would also pass if hardly anything were on sale.
        Assert.True(bought > 90, $"only {bought} goods were on sale");
    }

    [Fact]
    public void Every_good_for_real_money_is_ordered_at_the_price_of_its_card_and_brings_all_that_this_shows()
    {
        LogIn();
        List<MallGoodData> goods = [.. Shop.AllGoodData.Values.OfType<MallGoodData>().Where(Shop.IsBuyable)];
        Assert.True(goods.Count > 18);
        foreach (MallGoodData good in goods)
        {
            string card = CardPrice(good);
            // A good with a list brings the contents of that list. One without it brings a single
            // item, with its bonus added to the amount.
            ILookup<long, long> shown = (
                good.ItemList.Count > 0
                    ? good.Contents()
                    : [new PlayerItem { Id = good.ItemId, Value = good.ItemValue + good.GoodItem.ItemBonus }]
            ).ToLookup(item => item.Id, item => item.Value);
            Dictionary<long, long> before = _game.OnServer(player => Holdings(player, shown));
            // The order is placed and paid by direct calls to the server, so no payment panel
            // takes part.
            PlaceOrderResponse order = _game.Call<PlaceOrderResponse>(
                "Order.PlaceOrder",
                new PlaceOrderRequest { MarketChannelGoodId = good.CategoryGoodId, Data = "Data" }
            );
            // The price is kept in hundredths: 600 stands for ¥6 on the card.
            long? price = _game.OnServer(player => player.Get<Server.Shop.Orders>().All[order.OrderId!].Price);
            _game.Call<SimpleResponse>("Order.PaidOrder", new PaidOrderRequest { OrderId = order.OrderId });

            Assert.Equal($"¥{price / 100}", card);
            Dictionary<long, long> after = _game.OnServer(player => Holdings(player, shown));
            // Groups that name the same item twice are summed, and what the player had before
            // counts too.
            Assert.All(before, had => Assert.Equal(had.Value + shown[had.Key].Sum(), after[had.Key]));
        }
    }

    [Fact]
    public void A_link_opens_the_shop_at_its_good_and_what_is_bought_out_leaves_the_page()
    {
        LogIn();
        _game.Give("diamond", 5000);
        ShopGoodManager.SwitchToShopPrefab("buy_ship_package", $"{Hood}");
        _game.PlayUntil(() => Screen.Category?.KeyName == "buy_ship_package" && Screen.BottomPanel.Good.Name.Key == "ship_Hood");
        // Opening the shop uses the link up. If the two names stayed, the next opening would jump
        // to the same good again.
        Assert.Equal(("", ""), (ShopControl.LeftTagName, ShopControl.FocusGoodId));

        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.VipPrefab);
        _game.Engine.Play(seconds: 0.1);
        MainUISwitchContrller.Instance.Back();
        _game.Engine.Play(seconds: 0.1);
        // The link is gone by now, so the screen itself has to remember which good was chosen.
        Assert.Equal("ship_Hood", Screen.BottomPanel.Good.Name.Key);

        Screen.BottomPanel.BuyButton.Click();
        _game.Press<ShopGoodsBuyComfirmView>("Yes");
        _game.Press<ShowItemsFormBoxControl>("Ok");
        // The ship can be bought once, so her card has to leave the grid, and the panel at the
        // bottom has to move on to another good.
        _game.PlayUntil(() => Screen.Goods.Grid.Child($"{Hood}") is null);
        Assert.NotEqual("ship_Hood", Screen.BottomPanel.Good.Name.Key);

        // A tab that doesn't exist leads to the recommended goods.
        Screen.SetShopCategoryFocus("no such tab");
        Assert.Equal("recommend_goods", ShopControl.CurrentFouceTag);
    }

    [Fact]
    public void The_shop_of_a_season_pass_keeps_its_tabs_when_the_player_comes_back_and_the_next_opening_has_the_usual_ones()
    {
        LogIn();
        ShopGoodManager.SwitchToShopPrefab("season_points");
        // Assert.Single returns the only element, so this checks both the number of tabs and which
        // one it is.
        Assert.Equal(SeasonPoints, Assert.Single(Screen.ShopCategoryList).ShopCategoryId);
        Assert.False(Screen.BottomPanel.BuyButton.Node.Active);

        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.VipPrefab);
        _game.Engine.Play(seconds: 0.1);
        // Coming back is no new opening, so the shop has to keep the single tab and the hidden
        // button that it was left with.
        MainUISwitchContrller.Instance.Back();
        _game.Engine.Play(seconds: 0.1);
        Assert.Equal(SeasonPoints, Assert.Single(Screen.ShopCategoryList).ShopCategoryId);
        Assert.False(Screen.BottomPanel.BuyButton.Node.Active);

        Assert.True(ShopNews.HasUnseenGoods());
        // The button in the top bar opens the shop anew, and the season pass must no longer limit
        // its tabs.
        _game.Click("GameTopBar/Shop");
        Assert.True(Screen.ShopCategoryList.Count > 10);

        MainUISwitchContrller.Instance.Back();
        _game.Engine.Play(seconds: 0.1);
        ShopGoodManager.SwitchToShopPrefab("");
        Assert.True(Screen.ShopCategoryList.Count > 10);
        Assert.DoesNotContain(Screen.ShopCategoryList, tab => tab.ShopCategoryId == SeasonPoints);
        Assert.True(Screen.BottomPanel.BuyButton.Node.Active);
    }

    [Fact]
    public void A_crate_shows_what_it_may_hold_before_it_is_bought_in_the_shop()
    {
        LogIn();
        ShopGoodManager.SwitchToShopPrefab("buy_supply_box");
        _game.PlayUntil(() => Screen.Category?.KeyName == "buy_supply_box");
        Screen.BottomPanel.BuyButton.Click();
        // The chances come from the server after the window has opened, so the test waits for the
        // first entry with a percentage.
        _game.PlayUntil(() => _game.Shown<SupplyBoxTipView>().Node.AllBelow<PackageEntry>().Any(entry => entry.Note.Text.Contains('%')));
    }

    /// <summary>The request reaches the server, and its answer never comes.</summary>
    [Fact]
    public void A_purchase_whose_answer_is_lost_is_charged_once_and_seen_when_the_link_is_back()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.PlayUntil(() => Shop.IsBuyable(Shop.GetGoodData(SupplyPack)!));
        // Half a second of delay leaves a gap between the charge on the server and the arrival of
        // its answer. The link is cut in that gap.
        cable.Delay = TimeSpan.FromSeconds(0.5);
        Shop.BuyGoodWithoutConfir(SupplyPack, 1);
        long left = 200 - _game.World.PriceOf(SupplyPack);
        // Asks the server, not the client: the charge has been made, but the client can't have
        // been told yet.
        _game.PlayUntil(() => Purse() == left);
        cable.Cut();
        cable.Delay = TimeSpan.Zero;
        // The client needs some time without a link to notice that it is gone.
        _game.Play(seconds: 3, frameLength: 0.05);
        cable.Mend();

        _game.PlayUntil(() => Player.GetItem("diamond") == left);
        // A further call and its answer give a purchase sent twice the time to reach the server,
        // so a second charge would show in the next line.
        _game.Call<PlayerInfo>("Player.GetPlayerInfo");
        Assert.Equal(left, Purse());

        long Purse() => _game.OnServer(player => player.Items["diamond"]);
    }

    [Fact]
    public void Gifts_of_the_day_are_collected_from_the_hub_and_open_by_themselves_only_on_later_days()
    {
        LogIn();
        _game.Engine.Play(seconds: 2);
        // On the first day the gifts mustn't open by themselves, though there are some to collect,
        // as the rest of the test shows.
        Assert.Null(_game.Find<TimeLimitGiftPanel>());
        EndPromotions();
        TimeLimitGiftPanel.Show(GiftType.Daily);
        // Counted after the promotions and before the first claim, so that the claimed gift is the
        // only difference.
        int offers = TimeLimitGiftPanel.GoodsOf(GiftType.Daily).Count;
        long gold = Player.GetItem("gold");
        _game.Press<TimeLimitGiftPanel>("Claim");
        _game.Press<ShowItemsFormBoxControl>("Ok");
        Assert.Equal(gold + _game.World.Packed("gold", "day_gift"), Player.GetItem("gold"));
        Assert.Equal(offers - 1, TimeLimitGiftPanel.GoodsOf(GiftType.Daily).Count);

        _game.Give("diamond", 5000);
        foreach (GoodData pack in TimeLimitGiftPanel.GoodsOf(GiftType.Daily))
            Buy(pack);
        Assert.Empty(TimeLimitGiftPanel.GoodsOf(GiftType.Daily));

        // Who stays in port finds the next ones there.
        _game.Clock.Skip(TimeSpan.FromDays(1));
        // The client is still running, so it has to learn of the new day's gifts without another
        // login.
        _game.PlayUntil(() => Shop.GetFreeDailyTimeLimit().Count > 0);
        _game.Restart();
        LogIn();
        // The panels open one after the other, and the gifts come up only when these two are
        // closed.
        _game.Press<ActivityPanel>("Close");
        _game.Press<ActivityPopupPanel>("Close");
        Assert.Equal(GiftType.Daily, _game.Shown<TimeLimitGiftPanel>().Type);
    }

    /// <summary>Goods may hold experience, and the rewards of new ranks would mix with what is bought.</summary>
    private void EndPromotions()
    {
        _game.OnServer(player => player.Items.Set("rank", 30, ItemChangedReason.ReasonUpdateRank));
        // The client has to know the new rank as well before a test reads its items or goods.
        _game.PlayUntil(() => Player.GetItem("rank") == 30);
    }

    private void LogIn()
    {
        _game.LogIn();
        // The goods for real money and those for diamonds arrive separately. Both have to be
        // there, or a test would find a shop that is half empty.
        _game.PlayUntil(() => Shop.GetFirstRechargeGood().Count > 0 && Shop.IsBuyable(Shop.GetGoodData(SupplyPack)!));
    }

    /// <summary>All cards of the shop write their price in the same way.</summary>
    private static string CardPrice(GoodData good)
    {
        // The card is opened only to read its text, and destroyed again so that it doesn't stay on
        // the screen for the next good.
        ShopItemTemplate card = UiRoot.Open<ShopItemTemplate>("GeneralGoodCard")!;
        card.ShowData(good);
        string price = card.Node.Need<GoodFrame>().Price.Price.Text;
        card.Node.Destroy();
        return price;
    }

    private void Buy(GoodData good)
    {
        // The callback tells that the purchase went through. The reward box is then removed if
        // there is one, or the next purchase could find the old box.
        bool isBought = false;
        Shop.BuyGoodWithoutConfir(good.GoodId, 1, () => isBought = true);
        _game.PlayUntil(() => isBought, $"the purchase of {good.GoodId}");
        _game.Find<ShowItemsFormBoxControl>()?.Node.Destroy();
    }

    /// <summary>How much the player has of each item, in whatever form the server keeps it.</summary>
    private static Dictionary<long, long> Holdings(Player player, ILookup<long, long> items) =>
        items.ToDictionary(
            group => group.Key,
            group =>
            {
                // Each kind of item is kept in another place, and the first condition that fits
                // decides. Experience is divided by what one item is worth, so 500 more with items
                // of 100 count as 5. An item that no condition names is counted in the ordinary
                // store.
                Item item = player.World.Tables.Catalogue.Items[group.Key];
                return item.IsShip ? player.Ships.Count(ship => ship.PiShipId == item.Id && ship.Status == ShipStatus.Normal)
                    : item.IsSailor ? Sailors(player, item)
                    : item is Accessory ? player.Get<PlayerAccessories>().Accessories.Count(held => held.PiAccessoryId == item.Id)
                    : item.KeyName == "fuel" ? player.World.Get<Server.Players.FuelTank>().Read(player).Value
                    : item.KeyName == "day_remain_pvp_energy" ? player.World.Get<Server.Battles.BattleDay>().Read(player).DayRemainPvpEnergy
                    : item.SubFamilie.KeyName == "experience" ? player.Items["experience"] / item.value
                    // The client turns it into experience of the pass at once.
                    : item.KeyName == "season_pass_exp_1"
                        ? player.Items.Count(item.Id) + player.Items.Find(ItemId.Get("season_pass_1"))!.SeasonPassExp
                    : player.Items.Count(item.Id);
            }
        );

    /// <summary>
    /// A sailor's record carries a template number, which is the item's id less a fixed offset. A
    /// record may stand for several sailors, and one with a count of 0 still counts as one.
    /// </summary>
    private static long Sailors(Player player, Item item) =>
        player
            .Get<PlayerSailors>()
            .Sailors.Where(sailor => sailor.SailorTemplateId == item.Id - FixedItemIds.FirstSailor)
            .Sum(sailor => Math.Max(1, sailor.Count));
}
