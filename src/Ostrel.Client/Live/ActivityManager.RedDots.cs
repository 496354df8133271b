using Orvanta.Common.proto;

namespace Ostrel.Client.Live;

/// <remarks>This part tells where something waits to be collected.</remarks>
public sealed partial class ActivityManager
{
    public const long ActivityFirstChargetReward = 100001;

    /// <summary>Types of events that are month cards.</summary>
    private static readonly long[] s_monthCards = [20, 57, 58];

    /// <summary>By the tabs of the event screen, whether something can be collected there.</summary>
    public Dictionary<long, bool> SetingNormalState()
    {
        var tabs = new Dictionary<long, bool>();
        foreach (var (activity, record) in Joined())
            tabs[activity.TabId] =
                tabs.GetValueOrDefault(activity.TabId) || (HasReward(record) && IsOfKind(activity, "Normal") && CanShow(activity));
        return tabs;
    }

    /// <summary>A month card pays today, or the player has not looked at the cards today.</summary>
    public bool ShowMonthTips() =>
        Joined().Any(joined => s_monthCards.Contains(joined.Activity.Type) && CanCollectToday(joined.Record))
        || !OwnPreferences.WasSeenToday("DailyMonthCard");

    /// <summary>A partner's event waits for the player's account, or for him to collect.</summary>
    public bool ShowLinkageRewardTips() =>
        sActivitiesConfig.Any(activity => IsOfKind(activity, "Special"))
        && (Player.Info?.BindStatus == 0 || Joined().Any(joined => IsOfKind(joined.Activity, "Special") && HasReward(joined.Record)));

    /// <summary>The reward for the first payment is still to be had.</summary>
    public bool ShowFirstRechargePackage() =>
        GetActivityById(ActivityFirstChargetReward) is { } offer
        && CanShow(offer)
        && Player.PlayerActivitys.Find(record => record.Id == ActivityFirstChargetReward)?.Status != StatusType.End;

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
