using System.Net;

namespace Orvanta.Common.Net;

/// <summary>
/// Keeps peers from filling a server's log. Each level has its own allowance, so that chatter cannot hide errors, and each address
/// has a small one of its own, so that a stranger cannot hide what concerns others.
/// </summary>
public sealed class LogThrottle
{
    private const int Burst = 200,
        BurstOfOne = 20;
    private const int LongestLine = 4000;

    private readonly RateLimit<Log.LogType> _lines = new(Burst, TimeSpan.FromSeconds(10), TimeProvider.System);
    private readonly RateLimit<(IPAddress, Log.LogType)> _linesOfOne = new(BurstOfOne, TimeSpan.FromMinutes(1), TimeProvider.System);
    private readonly long[] _dropped = new long[Enum.GetValues<Log.LogType>().Length];

    /// <summary>Throttles all that this flow of control and the work it starts log, until the result is disposed.</summary>
    public IDisposable Apply() => Log.Filter(Pass);

    /// <summary>The same for what serves one address, within <see cref="Apply"/>.</summary>
    public IDisposable ApplyTo(IPAddress address) => Log.Filter((type, text) => _linesOfOne.TryTake((address, type)) ? text : Drop(type));

    private string? Pass(Log.LogType type, string text)
    {
        if (!_lines.TryTake(type))
            return Drop(type);
        if (text.Length > LongestLine)
            text = text[..LongestLine] + "...";
        return Interlocked.Exchange(ref _dropped[(int)type], 0) is > 0 and var dropped ? $"({dropped} lines dropped) {text}" : text;
    }

    private string? Drop(Log.LogType type)
    {
        Interlocked.Increment(ref _dropped[(int)type]);
        return null;
    }
}
