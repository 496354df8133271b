using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvanta.Common.proto;

/// <summary>What the JSON attributes of an item, ship, sailor or accessory say about its season pass or rental.</summary>
/// <remarks>Attributes that cannot be read, or are of another kind, give every member its default. Times are local.</remarks>
public sealed class Attributes
{
    private const string SeasonPass = "season_pass";

    private readonly TimeProvider _time;

    /// <summary>Reads attributes as the records carry them; without a text there are none.</summary>
    public Attributes(string? text, TimeProvider? time = null)
        : this(Parse(text), time) { }

    public Attributes(JsonNode? json, TimeProvider? time = null)
    {
        jsondata = json;
        _time = time ?? TimeProvider.System;
    }

    public JsonNode? jsondata { get; }

    public bool SeasonPassExclusive => Text(jsondata, "type") == SeasonPass;

    public long SeasonPassId => Whole(Pass, "id") ?? 0;

    /// <summary>The pass's number within its season, 1 to 4 as a rule.</summary>
    public int SeasonPassNumber
    {
        get
        {
            int number = (int)(Whole(Pass, "number") ?? 0);
            if (number != 0)
                return number;
            int serial = (int)(Whole(Pass, "serial_number") ?? 0);
            return serial > 4 ? serial & 3 : serial;
        }
    }

    public DateTime SeasonPassBeginTime => Text(Pass, "time") is { } begin ? ParseTime(begin) : Now;

    public int SeasonPassExp => (int)(Whole(Pass, "exp") ?? 0);

    public List<long> SeasonPassReceivedLevels => WholeNumbers(Member(Pass, "received_rewards"));

    public List<long> SeasonPass_DayTasks => SeasonPass_Tasks("day_tasks");

    public List<long> SeasonPass_WeekTasks => SeasonPass_Tasks("week_tasks");

    public List<long> SeasonPass_SeasonTasks => SeasonPass_Tasks("season_tasks");

    public List<long> SeasonPass_AllTasks => [.. SeasonPass_DayTasks, .. SeasonPass_WeekTasks, .. SeasonPass_SeasonTasks];

    /// <summary>When the rental ends; now for what is not rented.</summary>
    public DateTime LeaseExpirationTime =>
        Text(jsondata, "type") is SeasonPass or "week_card"
        && Text(jsondata, "time") is { } begin
        && Whole(jsondata, "valid_days") is { } days
            ? ParseTime(begin) is var start && start == DateTime.MinValue
                ? start
                : AddDays(start, days)
            : Now;

    private JsonNode? Pass => SeasonPassExclusive ? jsondata : null;

    private DateTime Now => _time.GetLocalNow().DateTime;

    public List<long> SeasonPass_Tasks(string taskGroup) => WholeNumbers(Member(Member(Pass, "tasks"), taskGroup));

    /// <summary>The day of the season pass that runs now: days begin at the hour at which the pass began.</summary>
    public void GetDayTaskTimes(DateTime now, out DateTime begin, out DateTime end) => GetTaskTimes(now, 1, out begin, out end);

    /// <summary>The seven days of the season pass that run now.</summary>
    public void GetWeekTaskTimes(DateTime now, out DateTime begin, out DateTime end) => GetTaskTimes(now, 7, out begin, out end);

    public override string ToString() => jsondata?.ToJsonString() ?? "null";

    private void GetTaskTimes(DateTime now, int length, out DateTime begin, out DateTime end)
    {
        DateTime start = SeasonPassBeginTime;
        long passed = (long)(now - start).TotalDays / length * length;
        begin = AddDays(start, passed);
        end = AddDays(begin, length);
    }

    private static JsonNode? Parse(string? text)
    {
        try
        {
            JsonObject? members = string.IsNullOrEmpty(text) ? [] : Json.Parse(text) as JsonObject;
            // Names are looked at on first use, which fails when one occurs twice.
            members?.ContainsKey("type");
            return members;
        }
        catch (Exception e) when (e is JsonException or ArgumentException)
        {
            return null;
        }
    }

    private static JsonNode? Member(JsonNode? json, string name) => json is JsonObject members ? members[name] : null;

    private static string? Text(JsonNode? json, string name) =>
        Member(json, name) is JsonValue value && value.TryGetValue<string>(out string? text) ? text : null;

    private static long? Whole(JsonNode? json, string name) => Whole(Member(json, name));

    /// <summary>A number written with a decimal point counts as 0, anything but a number as missing.</summary>
    private static long? Whole(JsonNode? json) =>
        json?.GetValueKind() != JsonValueKind.Number ? null
        : long.TryParse(json.ToJsonString(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long number) ? number
        : 0;

    private static List<long> WholeNumbers(JsonNode? json) => json is JsonArray values ? values.Select(Whole).OfType<long>().ToList() : [];

    /// <summary>A time without a zone, as older records have it, is taken as local.</summary>
    private DateTime ParseTime(string text) =>
        !DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime time) ? DateTime.MinValue
        : time.Kind == DateTimeKind.Unspecified ? time
        : TimeZoneInfo.ConvertTime(time, _time.LocalTimeZone);

    /// <summary>Attributes come from outside: a senseless number of days ends where the calendar does.</summary>
    private static DateTime AddDays(DateTime time, long days) =>
        days > (DateTime.MaxValue - time).Days ? DateTime.MaxValue
        : days < (DateTime.MinValue - time).Days ? DateTime.MinValue
        : time.AddDays(days);
}
