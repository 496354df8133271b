using Ostrel.Rules.Calendar;

namespace Ostrel.Rules.Ships;

/// <summary>What a ship has to wait for. Times are Unix milliseconds.</summary>
public static class ShipWaits
{
    /// <summary>More than any match lasts, with the time to join it.</summary>
    private const long LongestMatch = Constants.HourMilliSeconds;

    /// <summary>She can't leave her match before its end.</summary>
    public static bool IsInBattle(this PlayerShip ship, long now) => Waits.Left(ship.UnlockAt, now, LongestMatch) > 0;

    /// <summary>Her next victory is the first of its day.</summary>
    public static bool HasFirstWinAhead(this PlayerShip ship, long now) =>
        Waits.Left(ship.FirstWinRewardAt, now, Constants.DayMilliSeconds) == 0;
}
