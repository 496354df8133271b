using System.Text.RegularExpressions;
using Orvanta.Common.proto;
using Ostrel.Rules.Seasons;

namespace Ostrel.Client.Live;

/// <summary>The lines that wait for the marquee: the most urgent first, equal ones as they came.</summary>
public sealed partial class RevolvingDoorManager
{
    /// <summary>Posted when there may be something to show.</summary>
    public const string Topic = "DisPlayerRevolvingNotify";

    /// <summary>After a long battle on a busy server nobody wants to read it all.</summary>
    private const int MostWaiting = 20;

    private static readonly FromTables<Dictionary<long, Line>> s_kinds = new(() =>
        GameTables
            .Rows("GetMarqueePrototypes")
            .ToDictionary(
                row => row.GetInt("id"),
                row => new Line(row.GetString("template_cn")!, row.GetInt("priority"), row.GetInt("loop_count"), [])
            )
    );

    private readonly List<Line> _waiting = [];

    public static RevolvingDoorManager Instace => Scope.Login.Get<RevolvingDoorManager>();

    /// <summary>Lines of a kind that the tables lack are dropped.</summary>
    public void AddServerDataForRD(IEnumerable<MarqueeMessage> messages)
    {
        foreach (MarqueeMessage message in messages)
        {
            if (!s_kinds.Value.TryGetValue(message.MarqueeId, out Line? kind))
                continue;
            Line line = kind with { Values = message.Params, Loops = message.CustomLoopCount > 0 ? message.CustomLoopCount : kind.Loops };
            _waiting.Insert(_waiting.FindLastIndex(other => other.Priority >= line.Priority) + 1, line);
            if (_waiting.Count > MostWaiting)
                _waiting.RemoveAt(MostWaiting);
        }
    }

    /// <summary>Adds a line with the hours of today's ranking battles.</summary>
    public void AddMarqueeRankingStart(IEnumerable<SeasonDailyOpenPeriod> periods)
    {
        string hours = string.Join(", ", periods.Select(period => $"{Clock(period.BeginTime)}-{Clock(period.EndTime)}"));
        if (hours.Length == 0 || _waiting.Exists(line => line.Values is [var told] && told == hours))
            return;
        AddServerDataForRD([new MarqueeMessage { MarqueeId = (int)MarqueeType.MarqueeRankingStart, Params = { hours } }]);

        static string Clock(long time) => $"{time / Constants.HourMilliSeconds:00}:{time / 60_000 % 60:00}";
    }

    /// <summary>The next line in the player's language; null if nothing waits. One that is repeated stays for its next turn.</summary>
    public string? TakeNext()
    {
        if (_waiting is not [var line, ..])
            return null;
        if (line.Loops > 1)
            _waiting[0] = line with { Loops = line.Loops - 1 };
        else
            _waiting.RemoveAt(0);
        return Places().Replace(Localized.Text(line.Format), place => Say(line.Values.ElementAtOrDefault(place.Value[1] - '0') ?? ""));
    }

    /// <summary>A value that is no key of ours may be a player's name, and must not colour the line.</summary>
    private static string Say(string value) =>
        Localized.Text(value) is var text && text != value ? text : value.Replace('[', '(').Replace(']', ')');

    [GeneratedRegex(@"\{[0-5]\}")]
    private static partial Regex Places();

    private sealed record Line(string Format, long Priority, long Loops, List<string> Values);
}
