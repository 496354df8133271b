namespace Ostrel.Rules.Calendar;

/// <summary>Waits until a stored time, in Unix milliseconds.</summary>
public static class Waits
{
    /// <summary>Clocks are put right by seconds all the time, and the client's is never quite the server's.</summary>
    private const long Slack = 60_000;

    /// <summary>
    /// How long a wait still lasts: at most the whole of it, and 0 when it is over. One that would last far longer than it ever can was
    /// stored while the clock was ahead, and is over too: otherwise the player would wait for as long as the clock was wrong.
    /// </summary>
    public static long Left(long until, long now, long longest) =>
        until - now is > 0 and var left && left <= longest + Slack ? Math.Min(left, longest) : 0;
}
