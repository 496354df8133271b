using System.Globalization;

namespace Ostrel.Rules.Social;

/// <summary>The hours of the day in which a player can send gifts to all his friends at once.</summary>
public static class GiftHours
{
    /// <param name="option">Pairs of hours, from and to: <c>[["8h", "12h"], ["18h", "22h"]]</c>.</param>
    public static bool IsOpen(string? option, DateTime now) =>
        Read(option).Any(hours => hours.From <= now.TimeOfDay && now.TimeOfDay < hours.To);

    /// <summary>The hours as a player reads them.</summary>
    /// <param name="ahead">How far his clock is ahead of the server's.</param>
    public static string Describe(string? option, TimeSpan ahead) =>
        string.Join(", ", Read(option).Select(hours => $"{Clock(hours.From + ahead)}–{Clock(hours.To + ahead)}"));

    private static IEnumerable<(TimeSpan From, TimeSpan To)> Read(string? option) =>
        string.IsNullOrEmpty(option) ? [] : Json.Parse(option)!.AsArray().Select(pair => (Time($"{pair![0]}"), Time($"{pair[1]}")));

    private static TimeSpan Time(string duration) => TimeSpan.FromMilliseconds(Util.ParseDuration(duration));

    private static string Clock(TimeSpan time) => DateTime.UnixEpoch.Add(time).ToString("H:mm", CultureInfo.InvariantCulture);
}
