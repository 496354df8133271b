using Orvanta.Common.proto;
using Ostrel.Client.Seasons;

namespace Ostrel.Client.Live;

/// <remarks>This part tells what running events change about battles.</remarks>
public sealed partial class ActivityManager
{
    private const long FirstWinEvent = 32,
        RankingEvent = 34;

    /// <summary>By how much a first win is multiplied at a time.</summary>
    public double GetFirstWinRatio(long time) =>
        RunningAt(time, FirstWinEvent)?.Levels is [{ Target: [var percent, ..] }, ..]
            ? percent / 100.0
            : SystemConfigManager.Instance.GetFirstWinRewardRatio();

    /// <summary>The hours of ranked matches while an event sets them, each written as 10001430 for 10:00 to 14:30.</summary>
    public List<SeasonDailyOpenPeriod>? GetRankingOpenPeriods()
    {
        if (RunningAt(OnlineManager.ServerNowTimestamp, RankingEvent) is not { } activity)
            return null;
        IEnumerable<long> periods = activity.Levels.FirstOrDefault()?.Target ?? [];
        return [.. periods.Select((hours, i) => new SeasonDailyOpenPeriod(i + 1, Time(hours / 10000), Time(hours % 10000)))];

        static long Time(long clock) => (long)TimeSpan.FromHours((int)clock / 100, clock % 100).TotalMilliseconds;
    }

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
