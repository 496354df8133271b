namespace Ostrel.Rules.Social;

/// <summary>The hours of the day in which a player can send gifts to all his friends at once.</summary>
public static class GiftHours
{
    /// <param name="option">Pairs of hours, from and to: <c>[["8h", "12h"], ["18h", "22h"]]</c>.</param>
    public static bool IsOpen(string? option, DateTime now) =>
        !string.IsNullOrEmpty(option)
        && Json.Parse(option)!
            .AsArray()
            .Any(pair => Util.ParseDuration($"{pair![0]}") <= TimeOf(now) && TimeOf(now) < Util.ParseDuration($"{pair[1]}"));

    private static long TimeOf(DateTime now) => (long)now.TimeOfDay.TotalMilliseconds;
}
