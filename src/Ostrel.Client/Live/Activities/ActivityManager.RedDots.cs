using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <remarks>Where something waits to be collected.</remarks>
public sealed partial class ActivityManager
{
    public const long ActivityFirstChargetReward = 100001;

    /// <summary>Types of events that are month cards.</summary>
    private static readonly long[] s_monthCards = [20, 57, 58];

    /// <summary>Something waits to be collected in an event.</summary>
    public bool HasReward(Activity activity) =>
        Player.PlayerActivitys.Find(record => record.Id == activity.Id) is { } record
        && (s_monthCards.Contains(activity.Type) ? CanCollectToday(record) : HasReward(record));

    /// <summary>A month card pays today, or the player has not looked at the cards today.</summary>
    public bool ShowMonthTips() =>
        Joined().Any(joined => s_monthCards.Contains(joined.Activity.Type) && CanCollectToday(joined.Record))
        || !OwnPreferences.WasSeenToday("DailyMonthCard");

    /// <summary>A partner's event has something to collect.</summary>
    public bool ShowLinkageRewardTips() =>
        Joined().Any(joined => (joined.Activity.Type == LinkageCorvex || IsOfKind(joined.Activity, "Special")) && HasReward(joined.Record));

    /// <summary>The reward for the first payment waits. A dot for everybody who has not paid yet would never go out.</summary>
    public bool ShowFirstRechargePackage() => GetActivityById(ActivityFirstChargetReward) is { } gift && HasReward(gift);

    private static bool HasReward(PlayerActivity record) => record.Levels.Exists(level => level.Status == StatusType.CanRewared);

    /// <summary>A card keeps when it ends and when it paid last.</summary>
    private static bool CanCollectToday(PlayerActivity card) =>
        card.Levels.FirstOrDefault()?.Data is [var end, var paid, ..]
        && end >= OnlineManager.ServerNowTimestamp
        && Util.FromUnixTimestamp(paid).Date != OnlineManager.ServerNow.Date;

    private IEnumerable<(Activity Activity, PlayerActivity Record)> Joined() =>
        from record in Player.PlayerActivitys
        join activity in sActivitiesConfig on record.Id equals activity.Id
        select (activity, record);
}
