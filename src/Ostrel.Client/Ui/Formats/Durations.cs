/*
 * Turns a time span into text by one of four styles, for countdowns and durations on screen.
 * Format picks the writer; the writers test days, hours and minutes in that order, and the first
 * above zero decides the wording. Smaller parts are cut off, never rounded up.
 */
using Keel;
using static Ostrel.Client.Ui.Localized;

namespace Ostrel.Client.Ui;

public enum DurationStyle
{
    /// <summary>"3 h"</summary>
    LargestUnit,

    /// <summary>"3 h 20 min"</summary>
    TwoUnits,

    /// <summary>"3 h 20 min 5 s"; days and hours from one day on.</summary>
    ToTheSecond,

    /// <summary>"3:20:05", with whole days before it.</summary>
    Clock,
}

/// <summary>Writes durations in the player's language.</summary>
public static class Durations
{
    public static string Format(TimeSpan time, DurationStyle style) =>
        style switch
        {
            DurationStyle.LargestUnit => LargestUnit(time),
            DurationStyle.TwoUnits => TwoUnits(time),
            DurationStyle.ToTheSecond => ToTheSecond(time),
            _ => Clock(time),
        };

    /// <summary>
    /// GameUtil.NextRefreshCountDownTime relies on these steps for rented ships: 3 h 59 min reads
    /// as 3 hours until a whole hour is gone.
    /// </summary>
    private static string LargestUnit(TimeSpan time) =>
        time switch
        {
            { Days: > 0 } => Text("LocalizeString192", time.Days),
            { Hours: > 0 } => Text("LocalizeString194", time.Hours),
            { Minutes: > 0 } => Text("LocalizeString196", time.Minutes),
            _ => Text("LocalizeString198", time.Seconds),
        };

    /// <summary>
    /// The second unit is written even when it is zero: 1 day and 50 minutes gives 1 day 0 hours.
    /// </summary>
    private static string TwoUnits(TimeSpan time) =>
        time switch
        {
            { Days: > 0 } => Join(Text("daysLab", time.Days), Text("hourLab1", time.Hours)),
            { Hours: > 0 } => Join(Text("hourLab1", time.Hours), Text("minuteLab1", time.Minutes)),
            { Minutes: > 0 } => Join(Text("minuteLab1", time.Minutes), Text("miaoLab", time.Seconds)),
            _ => Text("miaoLab", time.Seconds),
        };

    /// <summary>
    /// From one day on the text changes only hourly, which NextRefreshCountDownTime counts on, so
    /// change both together.
    /// </summary>
    private static string ToTheSecond(TimeSpan time) =>
        time switch
        {
            { Days: > 0 } => Text("LocalizeString193", time.Days, time.Hours),
            { Hours: > 0 } => Text("LocalizeString195", time.Hours, time.Minutes, time.Seconds),
            { Minutes: > 0 } => Text("LocalizeString197", time.Minutes, time.Seconds),
            _ => Text("LocalizeString198", time.Seconds),
        };

    private static string Clock(TimeSpan time)
    {
        // Hours holds only what whole days leave over, 0 to 23 for a positive span: 26 h 3 min 5 s
        // gives 2:03:05, after one day.
        string clock = $"{time.Hours}:{time.Minutes:00}:{time.Seconds:00}";
        return time.Days > 0 ? Join(Text("daysLab", time.Days), clock) : clock;
    }

    /// <summary>Chinese is written without spaces.</summary>
    private static string Join(string first, string second) =>
        Engine.Current.Texts.Tag is "en" or "ko" ? $"{first} {second}" : first + second;
}
