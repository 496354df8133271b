using System.Text.Json.Nodes;
using Ostrel.Client.Live;

namespace Ostrel.Client.Seasons;

/// <summary>Hours in which ranked matches are played, in milliseconds after the day's start.</summary>
/// <param name="Id">Counts from 1.</param>
public sealed record SeasonDailyOpenPeriod(long Id, long BeginTime, long EndTime);

/// <remarks>This part tells when they are played.</remarks>
public static partial class RankManager
{
    /// <summary>The season's hours, unless an event sets others.</summary>
    public static List<SeasonDailyOpenPeriod> DailyOpenPeriods => ActivityManager.Instance.GetRankingOpenPeriods() ?? SeasonPeriods();

    public static bool IsRankingOpen() =>
        UserData.Instance.SeasonInfo?.Season is { } season
        && OnlineManager.ServerNowTimestamp is var now
        && season.StartAt <= now
        && now < season.EndAt;

    public static bool IsInThePeriodsOfRanking() => GetPeriodIdNow() > 0;

    /// <summary>0 outside the hours.</summary>
    public static long GetPeriodIdNow()
    {
        double now = OnlineManager.ServerNow.TimeOfDay.TotalMilliseconds;
        return DailyOpenPeriods.Find(period => period.BeginTime <= now && now < period.EndTime)?.Id ?? 0;
    }

    private static List<SeasonDailyOpenPeriod> SeasonPeriods()
    {
        using var row = DB.Get().ReadOne(Sql.Client["SelectRankPrototypes"], UserData.Instance.SeasonInfo?.Season?.SeasonId ?? 0);
        return row?.GetString("day_open_periods") is ['[', ..] text
            ? [.. Json.Parse(text)!.AsArray().Select((hours, i) => new SeasonDailyOpenPeriod(i + 1, Time(hours![0]), Time(hours[1])))]
            : [];

        static long Time(JsonNode? duration) => Util.ParseDuration((string)duration!);
    }
}
