using System.Diagnostics.CodeAnalysis;

namespace Orvanta.Common.Net.Service;

/// <summary>
/// The requests of one link that wait for a reply, by their id. Whoever takes a call out, the reply or the time-out,
/// completes it; the other finds nothing. However many wait, they need one timer.
/// </summary>
internal sealed class WaitingCalls
{
    private readonly Timeout _timeouts;
    private readonly Action _check;
    private readonly Lock _gate = new();
    private readonly Dictionary<ushort, WaitingCall> _calls = [];
    private readonly Stack<WaitingCall> _free = [];
    private readonly CycleCounter _numbers;
    private long _nextCheck = long.MaxValue;
    private long _timer = -1;

    /// <param name="numbers">Gives each request its id.</param>
    public WaitingCalls(Timeout timeouts, CycleCounter numbers)
    {
        (_timeouts, _numbers) = (timeouts, numbers);
        _check = Check;
    }

    public ushort NextId => (ushort)_numbers.Next;

    /// <param name="timeout">Milliseconds.</param>
    /// <param name="id">Of a request that is repeated; 0 for a new one.</param>
    public WaitingCall Add<T>(Action<T>? success, Action<Error, object?>? error, long timeout, ushort id)
    {
        lock (_gate)
        {
            if (_calls.Count == ushort.MaxValue)
                throw new InvalidOperationException("too many calls wait for a reply");
            if (!_free.TryPop(out WaitingCall? call))
                call = new WaitingCall();
            call.Expect(success, error);
            call.Deadline = _timeouts.Ticks + timeout * TimeSpan.TicksPerMillisecond;
            for (call.Id = id == 0 ? NextId : id; !_calls.TryAdd(call.Id, call); )
                call.Id = NextId;
            if (call.Deadline < _nextCheck)
                CheckAt(call.Deadline);
            return call;
        }
    }

    /// <summary>Takes out the call whose reply came; false when nobody waits for it any more.</summary>
    public bool Take(ushort id, [NotNullWhen(true)] out WaitingCall? call)
    {
        lock (_gate)
            return _calls.Remove(id, out call);
    }

    /// <summary>Keeps a completed call for another request.</summary>
    public void Return(WaitingCall call)
    {
        call.Forget();
        lock (_gate)
            _free.Push(call);
    }

    private void Check()
    {
        List<WaitingCall> late;
        lock (_gate)
        {
            long now = _timeouts.Ticks;
            late = [.. _calls.Values.Where(call => call.Deadline <= now)];
            foreach (WaitingCall call in late)
                _calls.Remove(call.Id);
            _nextCheck = long.MaxValue;
            if (_calls.Count > 0)
                CheckAt(_calls.Values.Min(call => call.Deadline));
        }
        foreach (WaitingCall call in late.OrderBy(call => call.Deadline))
        {
            try
            {
                call.Fail(Error.RequestTimeout, Constants.RequestTimeout);
            }
            catch (Exception e)
            {
                Log.Console.Error(e);
            }
            Return(call);
        }
    }

    private void CheckAt(long deadline)
    {
        _timeouts.Remove(_timer);
        _nextCheck = deadline;
        double rest = TimeSpan.FromTicks(deadline - _timeouts.Ticks).TotalMilliseconds;
        _timer = _timeouts.Add((long)Math.Ceiling(rest), _check);
    }
}
