/*
 * Connects the shop to the client's life cycle, to its topics and to the server's order messages.
 * ShopGoodManager does the work on goods: it catches up on each connection, is initialised on
 * entering the game, and receives changed orders. The red dots are declared with checks that work
 * out their state from other classes, and the observers here ask TipsManager to refresh some of
 * them.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Live;
using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Shop;

/// <summary>Loads the goods, handles payments, and shows dots for goods and gifts.</summary>
public sealed class ShopFeature : Feature
{
    public const string VipDot = "refreshVip";

    public override IEnumerable<RedDot> RedDots =>
        [
            new(REFRESH_SHOP, MainUIMenu.ShopPrefab, ShopNews.HasUnseenGoods),
            new(VipDot, MainUIMenu.VipPrefab, () => GameDataManager.ShareManager.VipLevels.Any(VipManager.CanCollect)),
            new(REFRESH_PACKAGE, "SupplyBox", () => SupplyBagView.Held.Any()),
            new(REFRESH_DAILY, "TimeLimitGiftPanel", () => TimeLimitGiftPanel.IsUnseen(GiftType.Daily)),
            new(REFRESH_RECRUITTIMELIMIT, "TimeLimitGiftPanel", () => TimeLimitGiftPanel.IsUnseen(GiftType.Recruit)),
            new(
                REFRESH_RECRUIT,
                null,
                () => TipsManager.Instance.showRecruitTimeLimitTips || TipsManager.Instance.IsShown(ActivitiesFeature.NewcomersDot)
            ),
        ];

    private static ShopGoodManager Goods => ShopGoodManager.Instance;

    public override void OnConnected() => Goods.CatchUp();

    public override void OnEnteringGame()
    {
        Goods.Init();
        ShowVipDot();
    }

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.VipChanged, ShowVipDot);
        // Passed on without a category name, so an open goods list refreshes whichever tab it
        // shows. The observer below also hears it and refreshes the daily tips.
        this.Observe(PlayerTopics.ActivitiesChanged, () => NotificationCenter.DefaultCenter.Announce(ShopGoodManager.CategoryChanged));
        this.Observe(ShopGoodManager.CategoryChanged, () => TipsManager.Instance.RefreshDailyTips());
    }

    private static void ShowVipDot() => TipsManager.Instance.Refresh(VipDot);

    /// <summary>
    /// Called for any changed order; PayCallMallPackge ignores those not paid successfully and
    /// those whose id it has already handled.
    /// </summary>
    private void OnService_Order_OrderChanged(PlayerOrder order) => Goods.PayCallMallPackge(order);
}
