/*
 * Asks for the events when the player enters the game, and pairs each dot's topic with the
 * condition that lights it. The conditions read the managers' current state, except that the check
 * for notices also starts a fetch when they are not there yet.
 */
using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Live;

/// <summary>Loads the events, and shows dots for what they have to collect.</summary>
public sealed class ActivitiesFeature : Feature
{
    public override IEnumerable<RedDot> RedDots =>
        [
            new(REFRESH_ACTIVITY, "Activity", () => Events.SetingNormalState().ContainsValue(true) || HasUnreadNotice()),
            new(REFRESH_MONTHCARD, "MonthEnforce", () => Events.ShowMonthTips()),
            new(REFRESH_FIRSTRECHARGE, "FirstRechargeEnforce", () => Events.ShowFirstRechargePackage()),
            new(REFRESH_LINKAGE, "LinkageActivity", () => Events.ShowLinkageRewardTips()),
            new(
                REFRESH_WELFARE,
                null,
                () => Dots.showMonthCardTips || Dots.showLinkageTips || Dots.showFirstRechargeTips || Dots.showDailyTips
            ),
        ];

    /// <summary>
    /// Read on each use, because ActivityManager.Clear puts a new instance in its place.
    /// </summary>
    private static ActivityManager Events => ActivityManager.Instance;

    private static TipsManager Dots => TipsManager.Instance;

    public override void OnEnteringGame() => Events.InitActivity();

    /// <summary>False while the notices are being fetched; the dot is refreshed when they arrive.</summary>
    private bool HasUnreadNotice()
    {
        UserData player = UserData.Instance;
        // A notice counts as unread until 1 is stored under its id in the preferences, so one new
        // id is enough.
        if (player is { PlayerSignInfo: not null, notices: { } notices })
            return notices.Items.Exists(notice => Engine.Preferences.GetInt(OwnPreferences.Key($"NoticeSign{notice.Id}")) != 1);
        player.GetPlayerSignInfo(_ => player.GetNotices(_ => Dots.RefreshActivityTips()));
        return false;
    }
}
