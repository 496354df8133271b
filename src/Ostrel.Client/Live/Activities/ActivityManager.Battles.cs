using Orvanta.Common.proto;
using Ostrel.Rules.Seasons;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Live;

/// <remarks>How running events change battles.</remarks>
public sealed partial class ActivityManager
{
    private const long FirstWinEvent = 32;

    /// <summary>By how much a first win is multiplied at a time.</summary>
    public double GetFirstWinRatio(long time) =>
        RunningAt(time, FirstWinEvent)?.Levels is [{ Target: [var percent, ..] }, ..]
            ? percent / 100.0
            : SystemConfigManager.Instance.GetFirstWinRewardRatio();

    /// <summary>The hours of ranked matches while an event sets them.</summary>
    public List<SeasonDailyOpenPeriod>? GetRankingOpenPeriods() =>
        RunningAt(OnlineManager.ServerNowTimestamp, SeasonDailyOpenPeriod.EventType) is { } activity
            ? SeasonDailyOpenPeriod.Of(activity)
            : null;

    /// <summary>When the event that sets the hours of ranked matches ends; 0 without one.</summary>
    public long RankingOpenPeriodsEndAt =>
        RunningAt(OnlineManager.ServerNowTimestamp, SeasonDailyOpenPeriod.EventType) is { } activity
            ? activity.GetBeginTimeAt(0) + activity.EndTime
            : 0;

    /// <summary>How many battles an event still gives on top of the day's energy.</summary>
    public long GetAdditionalPvpEnergy() =>
        RunningAt(OnlineManager.ServerNowTimestamp, EventOffers.EnergyType)?.Levels is [var level, ..]
            ? level.TargetValue - (ProgressOf(level)?.Value ?? 0)
            : 0;

    private Activity? RunningAt(long time, long type)
    {
        for (int i = 0; i < sActivitiesConfig.Count; i++)
        {
            Activity activity = sActivitiesConfig[i];
            if (activity.Type == type && activity.IsProgressing(time, 0))
                return activity;
        }
        return null;
    }
}
