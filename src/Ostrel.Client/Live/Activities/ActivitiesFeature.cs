/*
 * Keeps the events, the check-in and their red dots up to date. Each connection reloads the data,
 * and entering the game asks for sign-in information and notices. Their answers, like every
 * announced change of the activities, end in RefreshDots, which first brings the extra battle
 * energy from events up to date and then has the dots evaluated again.
 */
using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Live;

/// <summary>Loads the events, and shows dots for what they have to collect.</summary>
public sealed class ActivitiesFeature : Feature
{
    public const string CheckInDot = "RefreshMainSceneTips",
        NewcomersDot = "refreshNewcomers";

    /// <summary>
    /// The conditions are functions, evaluated when a dot is refreshed and not when this list is
    /// made. The welfare dot has no menu and sums up flags kept by TipsManager, so it is only as
    /// current as those flags.
    /// </summary>
    public override IEnumerable<RedDot> RedDots =>
        [
            new(REFRESH_ACTIVITY, "Activity", () => ActivityTab.Shown.Any(tab => ActivityMenu.Of(tab.Id).Exists(entry => entry.HasNews()))),
            new(CheckInDot, "Activity", () => CheckInManager.CanSignToday || FirstDays.CanCollect),
            new(
                NewcomersDot,
                MainUIMenu.NewBieActivityPanel,
                () => ActivityMenu.Of(ActivityTab.Newcomers).Exists(entry => entry.HasNews())
            ),
            new(REFRESH_MONTHCARD, "Activity", () => Events.ShowMonthTips()),
            new(REFRESH_FIRSTRECHARGE, "Activity", () => Events.ShowFirstRechargePackage()),
            new(REFRESH_LINKAGE, "Activity", () => Events.ShowLinkageRewardTips()),
            new(
                REFRESH_WELFARE,
                null,
                () => Dots.showMonthCardTips || Dots.showLinkageTips || Dots.showFirstRechargeTips || Dots.showDailyTips
            ),
        ];

    private static ActivityManager Events => ActivityManager.Instance;

    private static TipsManager Dots => TipsManager.Instance;

    public override void OnConnected()
    {
        Events.Reload();
        CheckInManager.CatchUp();
        FirstDays.CatchUp();
    }

    public override void OnEnteringGame()
    {
        // The two requests are answered independently, so each refreshes the dots itself rather
        // than waiting for the other.
        UserData.Instance.GetPlayerSignInfo(static _ => RefreshDots());
        UserData.Instance.GetNotices(static _ => RefreshDots());
    }

    protected override void OnCreated() => this.Observe(PlayerTopics.ActivitiesChanged, RefreshDots);

    private static void ShowEnergy()
    {
        int extra = (int)Events.GetAdditionalPvpEnergy();
        // RefreshDots comes here often, so an unchanged amount is not announced. If an event that
        // gave 10 ends, 0 differs from the stored 10, and the change is stored and announced.
        if (extra == UserData.Instance.EventPvpEnergy)
            return;
        // Stored before the announcement, so that observers already read the new amount.
        UserData.Instance.EventPvpEnergy = extra;
        NotificationCenter.DefaultCenter.Announce(PlayerTopics.PvpEnergyChanged);
    }

    private static void RefreshDots()
    {
        ShowEnergy();
        foreach (string topic in (string[])[REFRESH_ACTIVITY, CheckInDot, NewcomersDot, REFRESH_MONTHCARD, REFRESH_FIRSTRECHARGE])
            Dots.Refresh(topic);
    }
}
