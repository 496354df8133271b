using System.Globalization;

namespace Ostrel.Client.Ui;

/// <summary>Writes instants, in Unix milliseconds, by the device's clock.</summary>
public static class Dates
{
    private const string DayFormat = "yyyy/MM/dd";

    /// <summary>"2026/12/27"</summary>
    public static string Day(long instant) => Write(instant, DayFormat);

    /// <summary>"2026/12/27 18:05"</summary>
    public static string Minute(long instant) => Write(instant, $"{DayFormat} HH:mm");

    /// <summary>"18:05" for today, else "12/27 18:05".</summary>
    public static string Recent(long instant) => Write(instant, Day(instant) == Day(Util.Clock.UnixNow) ? "HH:mm" : "MM/dd HH:mm");

    private static string Write(long instant, string format) =>
        GameUtil.ConvertLongToDateTime(instant).ToString(format, CultureInfo.InvariantCulture);
}
