namespace Ostrel.Client.Tests;

/// <summary>
/// The time of a played game and of its server: it runs from noon of a Monday in the server's zone, and a test can skip
/// ahead, or stop it. It never goes back, as the machine's own clock does when it is set right.
/// </summary>
public sealed class SharedClock : TimeProvider
{
    private static readonly DateTimeOffset s_noon = new(2026, 1, 5, 4, 0, 0, TimeSpan.Zero);

    private readonly long _start = System.GetTimestamp();
    private readonly Lock _lock = new();
    private long _skipped;

    /// <summary>Timestamps of the system: when the clock was stopped, and for how long it was in all.</summary>
    private long _stoppedAt = long.MaxValue,
        _lost;

    public override long GetTimestamp()
    {
        lock (_lock)
            return Math.Min(System.GetTimestamp(), _stoppedAt) - _lost;
    }

    public override DateTimeOffset GetUtcNow() => s_noon + GetElapsedTime(_start) + new TimeSpan(Interlocked.Read(ref _skipped));

    public void Skip(TimeSpan time) => Interlocked.Add(ref _skipped, time.Ticks);

    /// <summary>From now on only what is skipped passes: no deadline comes, however slow the machine is.</summary>
    public void Stop()
    {
        lock (_lock)
            _stoppedAt = System.GetTimestamp();
    }

    public void Resume()
    {
        lock (_lock)
            (_lost, _stoppedAt) = (_lost + System.GetTimestamp() - _stoppedAt, long.MaxValue);
    }
}
