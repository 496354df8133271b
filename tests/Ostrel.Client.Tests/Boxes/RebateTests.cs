/*
 * Plays the rebate machine through a whole day: a payment, two pulls of the arm, one percentage
 * kept, and the crystals collected. The amount expected comes from RebateRules, which the second
 * test checks by itself.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Client.Tests.Hub;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Tests.Boxes;

public sealed class RebateTests
{
    private const long SixtyCrystals = 10013;

    /// <summary>
    /// Null while no such activity is listed, so the page can be opened once the event has started.
    /// </summary>
    private static Activity? Machine =>
        ActivityManager.Instance.sActivitiesConfig.FirstOrDefault(activity =>
            activity.ShowTemplate == ActivityShowTemplate.LowRechargeRebase && ActivityManager.Instance.IsListed(activity)
        );

    [Fact]
    public void A_payment_comes_back_once_a_day_by_the_best_percentage_drawn_and_kept()
    {
        using var port = new PlayedPort();
        PlayedGame game = port.Game;
        game.AwaitEvent(static any => any.ShowTemplate == ActivityShowTemplate.LowRechargeRebase);
        GameUtil.ActivityLink($"Activity.{Machine!.Id}", -1);
        OneArmBanditTemplate page = game.Shown<OneArmBanditTemplate>();
        page.ArmButton.Click();
        game.Message("rebate_no_draws").OkButton.Click();

        ShopGoodManager.Instance.FirstRequestBuyGood(SixtyCrystals);
        game.Press<TestPaymentPanel>("Yes");
        // A payment alone raises no dot; it appears when draws are there to be used.
        Assert.False(IsCalling());
        game.Give("draw_times", 2);
        game.AwaitServer();
        Assert.True(IsCalling());
        Pull();
        page.LockRebateButton.Click();
        game.PlayUntil(() => !page.LockRebateButton.CanPress);
        // The second pull may turn out lower or higher than the kept percentage, and the larger of
        // the two counts.
        int kept = UserData.Instance.RechargeRebateData!.lock_rebate;
        Pull();

        long due = RebateRules.RebateOn(60, Math.Max(kept, UserData.Instance.RechargeRebateData!.draw_rebate)),
            before = UserData.Instance.GetItem("crystal");
        Assert.Equal($"{due}", page.Due.Text);
        page.AwardButton.Click();
        game.Press<ConfirmPanel>("Yes");
        game.PlayUntil(() => UserData.Instance.GetItem("crystal") == before + due);
        // The page follows the reply, which comes after the news of the purse.
        game.AwaitServer();
        Assert.False(page.ArmButton.CanPress || page.AwardButton.CanPress || IsCalling());
        game.PlayUntil(() => page.News.Text.EndsWith($"+{due}"), "the line that all players see");

        static bool IsCalling() => ActivityMenu.Of(Machine!.TabId).Single(entry => entry.Id == Machine.Id).HasNews();

        void Pull()
        {
            page.ArmButton.Click();
            // The arm stays disabled while the reels turn, and its return marks the end of a pull.
            Assert.False(page.ArmButton.CanPress);
            game.PlayUntil(() => page.ArmButton.CanPress);
            Assert.Equal($"{UserData.Instance.RechargeRebateData!.draw_rebate}%", page.DrawResultText.Text);
        }
    }

    /// <summary>
    /// Fractions are rounded up: 33% of 680 is 224.4 and pays 225, while 115% is exactly 782 and
    /// stays so. No payment gives no rebate.
    /// </summary>
    [Theory]
    [InlineData(680, 115, 782)]
    [InlineData(680, 33, 225)]
    [InlineData(0, 150, 0)]
    public void A_started_crystal_is_paid_as_a_whole_one(long paid, int percentage, long rebate) =>
        Assert.Equal(rebate, RebateRules.RebateOn(paid, percentage));
}
