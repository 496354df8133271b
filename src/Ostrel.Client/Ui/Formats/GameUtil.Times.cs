namespace Ostrel.Client;

/// <remarks>Formats times and durations. Instants are Unix milliseconds.</remarks>
public static partial class GameUtil
{
    private static readonly TimeSpan s_second = TimeSpan.FromSeconds(1);

    /// <summary>What is left until an instant, by the server's clock; "0" when it has passed.</summary>
    /// <param name="durationShip">Shows the largest unit alone, as for the time of a rented ship.</param>
    public static string CountDownTimeFormatString(long milliseconds, bool durationShip = false)
    {
        TimeSpan left = LeftUntil(milliseconds);
        if (left < TimeSpan.Zero)
            return "0";
        return Durations.Format(left, durationShip ? DurationStyle.LargestUnit : DurationStyle.ToTheSecond);
    }

    /// <summary>What is left until an instant in whole hours, or in whole minutes when it is less than one.</summary>
    public static string DownTimeFormatString(long milliseconds)
    {
        TimeSpan left = LeftUntil(milliseconds);
        if (left < TimeSpan.Zero)
            return "0";
        return left.TotalHours >= 1
            ? Localized.Text("hourLab1", (long)left.TotalHours)
            : Localized.Text("minuteLab1", (long)left.TotalMinutes);
    }

    /// <summary>Milliseconds until <see cref="CountDownTimeFormatString"/> says something else.</summary>
    public static long NextRefreshCountDownTime(long milliseconds, bool durationShip = false)
    {
        TimeSpan left = LeftUntil(milliseconds);
        TimeSpan shown = left switch
        {
            { Ticks: < 0 } => s_second,
            { Days: > 0 } => durationShip ? TimeSpan.FromDays(1) : TimeSpan.FromHours(1),
            { Hours: > 0 } when durationShip => TimeSpan.FromHours(1),
            { Minutes: > 0 } when durationShip => TimeSpan.FromMinutes(1),
            _ => s_second,
        };
        return shown == s_second ? 1000 : left.Ticks % shown.Ticks / TimeSpan.TicksPerMillisecond;
    }

    /// <summary>How long an item of a season can be used, by the device's clock.</summary>
    /// <param name="seasonPassExclusive">It ends at all.</param>
    /// <param name="isStopTime">Shows a text of its own once the time is over.</param>
    /// <param name="hardMode">Adds the next smaller unit.</param>
    public static string CountDownTimeFormatStringForSeasonItem(bool seasonPassExclusive, DateTime time, bool isStopTime, bool hardMode)
    {
        if (!seasonPassExclusive)
            return Localized.Text("time_forever");
        TimeSpan left = time - Util.Clock.Time.GetLocalNow().DateTime;
        if (isStopTime && left <= TimeSpan.Zero)
            return Localized.Text("time_over");
        return left switch
        {
            { Days: > 0 } => hardMode ? Localized.Text("time_days_hours", left.Days, left.Hours) : Localized.Text("time_days", left.Days),
            { Hours: > 0 } => hardMode
                ? Localized.Text("time_hours_minutes", left.Hours, left.Minutes)
                : Localized.Text("time_hours", left.Hours),
            { Minutes: > 0 } => hardMode
                ? Localized.Text("time_minutes_seconds", left.Minutes, left.Seconds)
                : Localized.Text("time_minutes", left.Minutes),
            _ => Localized.Text("time_seconds", left.Seconds),
        };
    }

    /// <summary>A duration like a clock: 1:02:03, with whole days before it.</summary>
    public static string MillisecondTimeFormatString(long millisecond) =>
        Durations.Format(TimeSpan.FromMilliseconds(millisecond), DurationStyle.Clock);

    /// <summary>The two largest units of a duration.</summary>
    public static string TimeFormatString(long millisecond) =>
        Durations.Format(TimeSpan.FromMilliseconds(millisecond), DurationStyle.TwoUnits);

    /// <summary>The largest unit of a duration; below two minutes its seconds.</summary>
    public static string TimeFormatStringCn(long millisecond)
    {
        var time = TimeSpan.FromMilliseconds(millisecond);
        return time switch
        {
            { Days: > 0 } => Localized.Text("time_days", time.Days),
            { Hours: > 0 } => Localized.Text("time_hours", time.Hours),
            { Minutes: > 1 } => Localized.Text("time_minutes", time.Minutes),
            _ => Localized.Text("time_seconds", (long)time.TotalSeconds),
        };
    }

    /// <summary>An instant by the device's calendar.</summary>
    public static DateTime ConvertIntDateTime(double d) => ConvertLongToDateTime((long)d);

    /// <inheritdoc cref="ConvertIntDateTime"/>
    public static DateTime ConvertLongToDateTime(long d) =>
        TimeZoneInfo.ConvertTime(DateTimeOffset.FromUnixTimeMilliseconds(d), Util.Clock.Time.LocalTimeZone).DateTime;

    private static TimeSpan LeftUntil(long instant) => TimeSpan.FromMilliseconds(instant - OnlineManager.ServerNowTimestamp);
}
