namespace Orvanta.Common;

/// <summary>Small helpers that client and server share; here clocks and calendar days.</summary>
public static partial class Util
{
    /// <summary>
    /// The device's clock, which may be wrong: what the server has dated is compared with the server's own time. Code that must
    /// not share it, such as the local server, holds a clock of its own.
    /// </summary>
    public static ZonedClock Clock
    {
        get => Scope.Program.Get(static () => new ZonedClock(TimeProvider.System));
        set => Scope.Program.Set(value);
    }

    public static readonly DateTime UnixTimestampStartUtc = DateTime.UnixEpoch;

    /// <summary>Days counted by <see cref="GetUnixDayLocally"/> keep the zone that was in force at the start.</summary>
    public static readonly long TimeZoneMillisecondsDifference = new ZonedClock(TimeProvider.System).UnixTimestamp(
        new DateTime(1970, 1, 1)
    );

    public static int ServerTimeZone
    {
        get => Clock.Zone;
        set => Clock.Zone = value;
    }

    /// <summary>Hours by which the server's wall clock is ahead of the device's.</summary>
    public static int ServerTimeZoneOffeset => ServerTimeZone - Clock.Time.LocalTimeZone.GetUtcOffset(Clock.Time.GetUtcNow()).Hours;

    public static DateTime UnixTimestampStart => UnixTimestampStartUtc.AddHours(ServerTimeZoneOffeset);

    /// <summary>The wall clock of the server's zone, by the device's clock.</summary>
    public static DateTime Now() => Clock.Now;

    /// <summary>True Unix milliseconds of a server-zone wall-clock value.</summary>
    public static long UnixTimestamp(DateTime dateTime) => Clock.UnixTimestamp(dateTime);

    /// <summary>The server-zone wall clock at an instant.</summary>
    public static DateTime FromUnixTimestamp(long timestamp) => Clock.FromUnixTimestamp(timestamp);

    /// <summary>True Unix milliseconds of a value on the device's own wall clock.</summary>
    public static long ToUnixTimestamp(DateTime dateTime)
    {
        TimeSpan offset =
            dateTime.Kind == DateTimeKind.Utc
                ? TimeSpan.Zero
                : Clock.Time.LocalTimeZone.GetUtcOffset(DateTime.SpecifyKind(dateTime, DateTimeKind.Unspecified));
        return (dateTime - UnixTimestampStartUtc - offset).Ticks / TimeSpan.TicksPerMillisecond;
    }

    /// <summary>The device's own wall clock at an instant.</summary>
    public static DateTime ToLocalTime(long timestamp)
    {
        DateTime utc = UnixTimestampStartUtc.AddMilliseconds(timestamp);
        return DateTime.SpecifyKind(utc + Clock.Time.LocalTimeZone.GetUtcOffset(utc), DateTimeKind.Local);
    }

    public static long GetUnixDayLocally(long timestamp) => (timestamp - TimeZoneMillisecondsDifference) / Constants.DayMilliSeconds;

    public static DateTime TicksToDateTime(long timeStamp) => DateTime.MinValue.AddMilliseconds(timeStamp);

    /// <summary>Milliseconds after midnight of a clock text such as "1230".</summary>
    public static long StringToMilliSeconds(string text)
    {
        long clock = long.Parse(text);
        return clock / 100 * 3_600_000 + clock % 100 * 60_000;
    }

    public static DateTime DayStart(DateTime dateTime, int dayOffset = 0) =>
        DateTime.SpecifyKind(dateTime.AddDays(dayOffset).Date, DateTimeKind.Unspecified);

    public static DateTime GetNewTime(DateTime dateTime, int dayoffeset, int hour, int mimute, int second) =>
        DayStart(dateTime, dayoffeset) + new TimeOnly(hour, mimute, second).ToTimeSpan();

    /// <param name="testDaySeconds">Length of the shortened day of a test server; 0 on all others.</param>
    public static bool IsSameDay(DateTime d1, DateTime d2, long testDaySeconds = 0)
    {
        if (testDaySeconds == 0)
            return d1.Date == d2.Date;
        long length = testDaySeconds * 1000;
        return UnixTimestamp(d1) / length == UnixTimestamp(d2) / length;
    }

    /// <param name="offsetZero">How long after midnight the day begins, in milliseconds.</param>
    public static bool IsSameDayWithOffset(DateTime d1, DateTime d2, long offsetZero)
    {
        if (offsetZero >= d1.Ticks / TimeSpan.TicksPerMillisecond)
            return false;
        if (offsetZero >= d2.Ticks / TimeSpan.TicksPerMillisecond)
            return false;
        return d1.AddMilliseconds(-offsetZero).Date == d2.AddMilliseconds(-offsetZero).Date;
    }

    public static string Format(DateTime t, string format) => string.Format(format, t);

    public static string FullFormat(DateTime t, bool ms = true) => t.ToString(ms ? "yyyy-MM-dd HH:mm:ss.fff" : "yyyy-MM-dd HH:mm:ss");

    public static string FullFormat2(DateTime t, bool ms = true) => t.ToString(ms ? "yyyyMMddHHmmss.fff" : "yyyyMMddHHmmss");
}
