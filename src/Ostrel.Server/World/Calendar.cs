namespace Ostrel.Server.World;

/// <summary>The game's days. They begin some hours after midnight of the server's clock.</summary>
public sealed class Calendar(ZonedClock clock, long offset)
{
    public long Now => clock.UnixNow;

    /// <summary>The day that runs now.</summary>
    public DateOnly Today => DayOf(Now);

    /// <summary>When the next day begins, in Unix milliseconds.</summary>
    public long NextDay => BeginOf(Today.AddDays(1));

    /// <summary>When a day begins, in Unix milliseconds.</summary>
    public long BeginOf(DateOnly day) => clock.UnixTimestamp(DateTime.SpecifyKind(day.ToDateTime(default), DateTimeKind.Local)) + offset;

    public DateOnly DayOf(long timestamp) => DateOnly.FromDateTime(clock.FromUnixTimestamp(timestamp - offset));

    /// <summary>The day with which the week of a day begins.</summary>
    public static DateOnly Monday(DateOnly day) => day.AddDays(-(((int)day.DayOfWeek + 6) % 7));

    public bool IsToday(long timestamp) => DayOf(timestamp) == Today;

    /// <summary>The day by the clock alone, for what the client counts from midnight.</summary>
    public bool IsSameDate(long timestamp) => clock.FromUnixTimestamp(timestamp).Date == clock.Now.Date;
}
