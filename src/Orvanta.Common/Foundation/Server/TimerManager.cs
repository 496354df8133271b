namespace Orvanta.Common;

public delegate void TimerFunction(object? data1, object? data2);

/// <summary>A pending timer; it expires at a Unix time in milliseconds.</summary>
public sealed record NewTimer(long Id, long ExpireAt, TimerFunction Callback, object? Data1, object? Data2);

/// <summary>
/// A server's one-shot timers, found again by id. They fire in order of expiry from <see cref="Check"/>, on its
/// thread, which the owner calls or, given an interval, a system timer.
/// </summary>
public sealed class TimerManager : IDisposable
{
    private readonly ITimer? _driver;
    private readonly CycleCounter _ids = new(1, int.MaxValue);
    private readonly Lock _lock = new();
    private readonly Dictionary<long, NewTimer> _timers = [];
    private readonly SortedSet<(long ExpireAt, long Id)> _order = [];

    public TimerManager(TimeProvider time, TimeSpan? interval = null)
    {
        Time = time;
        Now = time.GetUtcNow().ToUnixTimeMilliseconds();
        if (interval is { } period)
            _driver = time.CreateTimer(_ => Check(), null, period, period);
    }

    /// <summary>Checked by its owner.</summary>
    [ProcessWide("For a server that has its own process")]
    public static TimerManager Instance { get; } = new(TimeProvider.System);

    public TimeProvider Time { get; }

    /// <summary>The time of the last check.</summary>
    public long Now { get; private set; }

    /// <param name="delayMs">Counts from the last check.</param>
    /// <returns>The timer's id, never 0.</returns>
    public long Add(long delayMs, TimerFunction action, object? data1 = null, object? data2 = null) =>
        AddAt(Now + delayMs, action, data1, data2);

    public long AddAt(long expireAt, TimerFunction cb, object? data1 = null, object? data2 = null)
    {
        var timer = new NewTimer(_ids.Next, expireAt, cb, data1, data2);
        lock (_lock)
        {
            _timers.Add(timer.Id, timer);
            _order.Add((timer.ExpireAt, timer.Id));
        }
        return timer.Id;
    }

    public bool IsTimerExist(long timerId) => GetTimer(timerId, out _);

    public bool GetTimer(long timeId, out NewTimer? timer)
    {
        lock (_lock)
            return _timers.TryGetValue(timeId, out timer);
    }

    /// <summary>Moves a timer to another time and, when one is given, to another callback.</summary>
    public void ModifyTimer(long timerId, long expireAt, TimerFunction? cb = null)
    {
        lock (_lock)
        {
            if (_timers.TryGetValue(timerId, out NewTimer? timer))
            {
                _order.Remove((timer.ExpireAt, timerId));
                _order.Add((expireAt, timerId));
                _timers[timerId] = timer with { ExpireAt = expireAt, Callback = cb ?? timer.Callback };
                return;
            }
        }
        Log.Default.ErrorFormat("modify Timer id:{0} invaild", timerId);
    }

    /// <returns>False when the timer has fired or was removed before.</returns>
    public bool Remove(long timerId)
    {
        lock (_lock)
            return _timers.Remove(timerId, out NewTimer? timer) && _order.Remove((timer.ExpireAt, timerId));
    }

    public void RemoveAll()
    {
        lock (_lock)
        {
            _timers.Clear();
            _order.Clear();
        }
        Log.Default.Debug("romove  all timer");
    }

    public void Check()
    {
        foreach (NewTimer timer in TakeDue())
        {
            try
            {
                timer.Callback(timer.Data1, timer.Data2);
            }
            catch (Exception error)
            {
                Log.Default.ErrorFormat("timeout callback exception {0}\n{1}", error.Message, error.StackTrace);
            }
        }
    }

    public void Dispose() => _driver?.Dispose();

    private List<NewTimer> TakeDue()
    {
        var due = new List<NewTimer>();
        lock (_lock)
        {
            Now = Time.GetUtcNow().ToUnixTimeMilliseconds();
            while (_order.Count > 0 && _order.Min is var first && first.ExpireAt <= Now)
            {
                _order.Remove(first);
                _timers.Remove(first.Id, out NewTimer? timer);
                due.Add(timer!);
            }
        }
        return due;
    }
}
