using System.Text.Json.Nodes;

namespace Ostrel.Rules.Seasons;

/// <summary>Hours in which ranked matches are played, in milliseconds after the day's start.</summary>
/// <param name="Id">Counts from 1.</param>
public sealed record SeasonDailyOpenPeriod(long Id, long BeginTime, long EndTime)
{
    /// <summary>The type of events that set other hours than the season.</summary>
    public const long EventType = 34;

    /// <summary>The hours that such an event sets, each written as 10001430 for 10:00 to 14:30.</summary>
    public static List<SeasonDailyOpenPeriod> Of(Activity activity)
    {
        IEnumerable<long> periods = activity.Levels.FirstOrDefault()?.Target ?? [];
        return [.. periods.Select((hours, i) => new SeasonDailyOpenPeriod(i + 1, Time(hours / 10000), Time(hours % 10000)))];

        static long Time(long clock) => (long)TimeSpan.FromHours((int)clock / 100, clock % 100).TotalMilliseconds;
    }

    /// <summary>Reads [["10h","14h"],["18h","23h"]]. Any other text than a list gives none.</summary>
    public static List<SeasonDailyOpenPeriod> Parse(string? text)
    {
        return Json.TryParse(text) is JsonArray periods
            ? [.. periods.Select((hours, i) => new SeasonDailyOpenPeriod(i + 1, Time(hours![0]), Time(hours[1])))]
            : [];

        static long Time(JsonNode? duration) => Util.ParseDuration((string)duration!);
    }

    /// <param name="time">On the server's clock.</param>
    public bool Contains(DateTime time) => time.TimeOfDay.TotalMilliseconds is var now && BeginTime <= now && now < EndTime;
}
