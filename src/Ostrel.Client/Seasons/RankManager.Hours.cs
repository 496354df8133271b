using Ostrel.Client.Live;
using Ostrel.Client.Tutorials;
using Ostrel.Rules.Seasons;

namespace Ostrel.Client.Seasons;

/// <remarks>The hours at which ranked matches are played.</remarks>
public sealed partial class RankManager
{
    /// <summary>The season's hours, unless an event sets others.</summary>
    public List<SeasonDailyOpenPeriod> DailyOpenPeriods =>
        ActivityManager.Instance.GetRankingOpenPeriods() ?? CurrentSeason.DailyOpenPeriods;

    public bool IsInThePeriodsOfRanking() => GetPeriodIdNow() > 0;

    /// <summary>0 outside the hours.</summary>
    public long GetPeriodIdNow() => DailyOpenPeriods.Find(static period => period.Contains(OnlineManager.ServerNow))?.Id ?? 0;

    /// <summary>Whether the player's rank admits him.</summary>
    public bool IsLevelOpen() =>
        Player.PlayerLevel >= GameGuideManager.GetDicUnlockLevelByKeyName(GameGuideManager.RankUnlockKeyName.Ranking);

    /// <summary>The time until the matches open or close, today or tomorrow; empty when they are never played.</summary>
    public string GetDailyBeforeStartOrEndTime()
    {
        bool isAllDay = DailyOpenPeriods.Exists(static period => period is { BeginTime: 0, EndTime: >= Constants.DayMilliSeconds });
        if (isAllDay && ActivityManager.Instance.RankingOpenPeriodsEndAt is > 0 and var end)
            return GameUtil.MillisecondTimeFormatString(end - OnlineManager.ServerNowTimestamp);
        double time = OnlineManager.ServerNow.TimeOfDay.TotalMilliseconds;
        long[] changes = [.. DailyOpenPeriods.SelectMany(static period => new[] { period.BeginTime, period.EndTime }).Order()];
        if (changes.Length == 0)
            return "";
        long next = changes.FirstOrDefault(
            change => change > time,
            DailyOpenPeriods.Min(static period => period.BeginTime) + Constants.DayMilliSeconds
        );
        return GameUtil.MillisecondTimeFormatString(next - (long)time);
    }
}
