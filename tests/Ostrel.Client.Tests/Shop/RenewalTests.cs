/*
 * Changes the goods of the shop while one of its pages or windows is open, and checks that the
 * screen follows. Stock sets the day's goods on the server and has the client fetch them. The
 * tests then move the clock, cut the link or stock something else, and play on until the client
 * has caught up. Screen looks the shop up anew at each use.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Shop;
using Ostrel.Server.Shop;

namespace Ostrel.Client.Tests.Shop;

/// <summary>The shop gets other goods while the player looks at it.</summary>
public sealed class RenewalTests : IDisposable
{
    private const long Crate = 26002,
        Supplies = 26005;

    private readonly PlayedGame _game = new();

    private static ShopGoodManager Shop => ShopGoodManager.Instance;

    private ShopControl Screen => _game.Shown<ShopControl>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_page_asks_for_new_goods_once_a_day_whatever_the_server_tells_of_the_past()
    {
        _game.LogIn();
        Stock(Crate);
        ShopGoodManager.SwitchToShopPrefab("random_shop");
        _game.PlayUntil(() => Screen.Category is { KeyName: "random_shop", Info: not null });
        _game.AwaitServer();
        int news = 0;
        // Counts the announcements for this tab alone, since the same notice is sent for other
        // ones too.
        Screen.Goods.Grid.Need<Grid>().Observe(ShopGoodManager.CategoryChanged, args => news += args is ["random_shop", ..] ? 1 : 0);

        // Noted before the clock moves, to be compared with what the server draws for the next
        // day.
        long[] today = Screen.Category!.Goods.Where(Shop.IsBuyable).Select(good => good.GoodId).ToArray();
        _game.Clock.Skip(TimeSpan.FromDays(1));
        _game.PlayUntil(() => news > 0);
        _game.AwaitServer();
        Assert.NotEqual(today, Screen.Category.Goods.Where(Shop.IsBuyable).Select(good => good.GoodId));

        news = 0;
        // A renewal time of 1 lies far in the past, so the countdown is over from the start. The
        // page mustn't ask again and again because of it.
        Screen.Category.Info = new ShopInfo { ShopCategoryId = Screen.Category.ShopCategoryId, RefreshAt = 1 };
        NotificationCenter.DefaultCenter.Announce(ShopGoodManager.CategoryChanged, "random_shop");
        _game.Play(seconds: 5, frameLength: 0.05);
        _game.AwaitServer();
        // The one announcement is the test's own. Any answer to a further request would have added
        // to it within the five seconds.
        Assert.Equal(1, news);
    }

    [Fact]
    public void An_open_tab_keeps_goods_and_countdown_when_the_server_comes_back_with_new_tables()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        ShopGoodManager.SwitchToShopPrefab("random_shop");
        _game.PlayUntil(() => Screen.Category is { KeyName: "random_shop", Info: not null });
        _game.AwaitServer();
        // The object itself is kept: new tables bring a new one, and that is how the test can tell
        // that they have been read.
        ShopCategoryInfo before = Screen.Category!;
        cable.Cut();
        _game.PlayUntil(() => LoadingScreen.Instance.InternetConnect.Active);
        // Changed while the link is down, so that the client finds another version when it comes
        // back and has to load the tables again.
        _game.World.Get<Server.Shop.ShopCatalogue>().Read("").Version = "newer";
        cable.Mend();

        _game.PlayUntil(() => Screen.Category != before && Screen.Category?.Info is not null, "the new tables");
        _game.PlayUntil(() => Screen.Goods.Grid.Children.Any() && Screen.BottomPanel.CountTime.Node.Active, "the goods");
    }

    [Fact]
    public void A_crate_that_the_black_market_no_longer_has_cannot_be_bought_from_its_open_window()
    {
        _game.LogIn();
        Stock(Crate);
        Shop.Offer(Shop.GetGoodData(Crate)!);
        Assert.True(_game.Shown<SupplyBoxTipView>().BuyButton.CanPress);
        // The window stays open meanwhile. It has to notice by itself that its crate is gone.
        Stock(Supplies);
        Assert.False(_game.Shown<SupplyBoxTipView>().BuyButton.CanPress);
    }

    /// <summary>The black market has only this good today. Tomorrow it has several.</summary>
    private void Stock(long good)
    {
        _game.OnServer(player =>
        {
            // The time of the draw is set along with the goods, so the server takes them for those
            // of today and draws none of its own before the next day.
            Purchases drawn = player.Get<Purchases>();
            (drawn.RandomGoods, drawn.RandomDrawnAt) = ([good], player.World.Clock.UnixNow);
        });
        // The change was made behind the client's back. After these two calls it knows the new
        // goods, and callers can rely on that.
        Shop.RefreshServerData("random_shop");
        _game.AwaitServer();
    }
}
