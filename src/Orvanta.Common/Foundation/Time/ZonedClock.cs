namespace Orvanta.Common;

/// <summary>
/// A clock, and the wall clock of the game server's zone that every calendar rule is taken on.
/// A wall-clock value is a <see cref="DateTime"/> of kind Local that shows the server's time, whatever zone the
/// device stands in; a value of kind Utc is taken as the instant it names.
/// </summary>
public sealed class ZonedClock(TimeProvider time)
{
    public TimeProvider Time { get; } = time;

    /// <summary>The game server's zone, in hours east of UTC.</summary>
    public int Zone { get; set; } = 8;

    public DateTime Now => ToWallClock(Time.GetUtcNow().UtcDateTime);

    public long UnixNow => Time.GetUtcNow().ToUnixTimeMilliseconds();

    public long UnixTimestamp(DateTime dateTime)
    {
        long ticks = (dateTime - DateTime.UnixEpoch).Ticks;
        if (dateTime.Kind != DateTimeKind.Utc)
            ticks -= Zone * TimeSpan.TicksPerHour;
        return ticks / TimeSpan.TicksPerMillisecond;
    }

    public DateTime FromUnixTimestamp(long timestamp) => ToWallClock(DateTime.UnixEpoch.AddMilliseconds(timestamp));

    private DateTime ToWallClock(DateTime utc) => DateTime.SpecifyKind(utc.AddHours(Zone), DateTimeKind.Local);
}
