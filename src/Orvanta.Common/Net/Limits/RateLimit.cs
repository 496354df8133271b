namespace Orvanta.Common.Net;

/// <summary>A token bucket for each key: <paramref name="burst"/> at once, then one for each <paramref name="interval"/>.</summary>
public sealed class RateLimit<TKey>(int burst, TimeSpan interval, TimeProvider time)
    where TKey : notnull
{
    private const int FirstSweep = 1024;

    private readonly Lock _lock = new();
    private readonly Dictionary<TKey, TimeSpan> _fullAt = [];
    private int _sweepAt = FirstSweep;

    public bool TryTake(TKey key)
    {
        // Not by the wall clock: set back, it would refuse everybody until it has caught up.
        TimeSpan now = time.GetElapsedTime(0);
        lock (_lock)
        {
            TimeSpan fullAt = (_fullAt.TryGetValue(key, out TimeSpan known) && known > now ? known : now) + interval;
            if (fullAt - now > interval * burst)
                return false;
            _fullAt[key] = fullAt;
            if (_fullAt.Count >= _sweepAt)
                ForgetFullBuckets(now);
            return true;
        }
    }

    private void ForgetFullBuckets(TimeSpan now)
    {
        foreach ((TKey key, TimeSpan fullAt) in _fullAt)
            if (fullAt <= now)
                _fullAt.Remove(key);
        _sweepAt = Math.Max(FirstSweep, 2 * _fullAt.Count);
    }
}
