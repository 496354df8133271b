namespace Orvanta.Common;

/// <summary>
/// One-shot timers that any thread may set and that fire in the main thread's once-a-frame <see cref="Check"/>.
/// A timer's key is its expiry in microseconds since the table was made, so no two share one.
/// Measured in UTC: a change of daylight saving fires nothing.
/// </summary>
public sealed class Timeout
{
    private const int Trials = 100;
    private static readonly Comparison<KeyValuePair<long, Action>> s_byExpiry = (a, b) => a.Key.CompareTo(b.Key);

    private readonly TimeProvider _time;
    private readonly long _start;
    private readonly Lock _lock = new();
    private readonly Dictionary<long, Action> _timeouts = [];
    private readonly List<KeyValuePair<long, Action>> _due = [];
    private long _earliest = long.MaxValue;

    public Timeout(TimeProvider time)
    {
        _time = time;
        _start = UnixMicroseconds;
    }

    /// <summary>The game's timers. Those still pending at logout never fire.</summary>
    public static Timeout Instance
    {
        get => Scope.Login.Get(static () => new Timeout(Lasting._time));
        set => Scope.Login.Set(value);
    }

    /// <summary>Timers that outlive a logout, for the connection, sounds and messages. Its clock is also that of each login's timers.</summary>
    public static Timeout Lasting
    {
        get => Scope.Program.Get(static () => new Timeout(TimeProvider.System));
        set => Scope.Program.Set(value);
    }

    /// <summary>Time since the table was made, in units of 100 ns.</summary>
    public long Ticks => (UnixMicroseconds - _start) * TimeSpan.TicksPerMicrosecond;

    private long UnixMicroseconds => (_time.GetUtcNow() - DateTimeOffset.UnixEpoch).Ticks / TimeSpan.TicksPerMicrosecond;

    /// <returns>The key that <see cref="Remove"/> takes.</returns>
    public long Add(long msDelay, Action action) => Insert(UnixMicroseconds - _start + msDelay * 1000, action);

    /// <param name="timestamp">Unix milliseconds.</param>
    public long AddAt(long timestamp, Action action) => Insert(timestamp * 1000 - _start, action);

    /// <returns>False when the timer has fired or was removed before.</returns>
    public bool Remove(long expire)
    {
        lock (_lock)
            return _timeouts.Remove(expire);
    }

    public void Check()
    {
        long now = UnixMicroseconds - _start;
        lock (_lock)
        {
            if (now < _earliest)
                return;
            _earliest = long.MaxValue;
            foreach (KeyValuePair<long, Action> entry in _timeouts)
            {
                if (entry.Key <= now)
                    _due.Add(entry);
                else if (entry.Key < _earliest)
                    _earliest = entry.Key;
            }
            foreach (KeyValuePair<long, Action> entry in _due)
                _timeouts.Remove(entry.Key);
        }

        _due.Sort(s_byExpiry);
        foreach ((_, Action action) in _due)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Default.ErrorFormat("timeout callback exception {0}\n{1}", error.Message, error.StackTrace);
            }
        }
        _due.Clear();
    }

    private long Insert(long expire, Action action)
    {
        lock (_lock)
        {
            for (int trial = 0; trial < Trials; trial++, expire++)
            {
                if (!_timeouts.TryAdd(expire, action))
                    continue;
                _earliest = Math.Min(_earliest, expire);
                return expire;
            }
        }
        throw new InvalidOperationException("failed to add timeout");
    }
}
