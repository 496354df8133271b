namespace Orvanta.Common.Net;

/// <summary>Keeps peers from filling a server's log. Each level has its own allowance, so that chatter cannot hide errors.</summary>
public sealed class LogThrottle
{
    private const int Burst = 200;
    private const int LongestLine = 4000;

    private readonly RateLimit<Log.LogType> _lines = new(Burst, TimeSpan.FromSeconds(10), TimeProvider.System);
    private readonly long[] _dropped = new long[Enum.GetValues<Log.LogType>().Length];

    /// <summary>Throttles all that this flow of control and the work it starts log, until the result is disposed.</summary>
    public IDisposable Apply() => Log.Filter(Pass);

    private string? Pass(Log.LogType type, string text)
    {
        if (!_lines.TryTake(type))
        {
            Interlocked.Increment(ref _dropped[(int)type]);
            return null;
        }
        if (text.Length > LongestLine)
            text = text[..LongestLine] + "...";
        return Interlocked.Exchange(ref _dropped[(int)type], 0) is > 0 and var dropped ? $"({dropped} lines dropped) {text}" : text;
    }
}
