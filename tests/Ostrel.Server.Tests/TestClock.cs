namespace Ostrel.Server.Tests;

/// <summary>
/// The clock of a server under test. It stands still until the test moves it, and its timers run on the thread that moves it: whatever was
/// due is done when <see cref="Advance"/> returns, no matter which threads of the server read the time meanwhile.
/// </summary>
public sealed class TestClock(DateTimeOffset start) : TimeProvider
{
    private static readonly TimeSpan s_never = TimeSpan.FromMilliseconds(-1);

    private readonly Lock _lock = new();
    private readonly List<Timer> _timers = [];
    private TimeZoneInfo _zone = TimeZoneInfo.Utc;

    /// <summary>Ticks of the time that passes, and by how many the clock was set.</summary>
    private long _now = start.UtcTicks,
        _ahead;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override TimeZoneInfo LocalTimeZone => _zone;

    public override long GetTimestamp() => Interlocked.Read(ref _now);

    public override DateTimeOffset GetUtcNow() => new(GetTimestamp() + Interlocked.Read(ref _ahead), TimeSpan.Zero);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(this, () => callback(state));
        timer.Change(dueTime, period);
        return timer;
    }

    /// <summary>Lets time pass. A timer runs as often as it would have meanwhile, the earliest first.</summary>
    public void Advance(TimeSpan time)
    {
        Interlocked.Add(ref _now, time.Ticks);
        while (TakeDue() is { } timer)
            timer.Ring();
    }

    /// <summary>Sets the clock, as the machine's owner may do, while no time passes.</summary>
    public void Set(DateTimeOffset now) => Interlocked.Exchange(ref _ahead, now.UtcTicks - GetTimestamp());

    public void SetLocalTimeZone(TimeZoneInfo zone) => _zone = zone;

    private Timer? TakeDue()
    {
        lock (_lock)
        {
            Timer? next = _timers.MinBy(timer => timer.DueAt);
            if (next is null || next.DueAt > _now)
                return null;
            if (next.Period > TimeSpan.Zero)
                next.DueAt += next.Period.Ticks;
            else
                _timers.Remove(next);
            return next;
        }
    }

    private sealed class Timer(TestClock clock, Action ring) : ITimer
    {
        public long DueAt { get; set; }

        public TimeSpan Period { get; private set; }

        public void Ring() => ring();

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (clock._lock)
            {
                clock._timers.Remove(this);
                (DueAt, Period) = (clock._now + dueTime.Ticks, period);
                if (dueTime >= TimeSpan.Zero)
                    clock._timers.Add(this);
            }
            return true;
        }

        public void Dispose() => Change(s_never, TimeSpan.Zero);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
