namespace Keel;

/// <summary>
/// Calls that components asked for at a time of the game clock. They go on while the node is inactive and end with it.
/// </summary>
internal sealed class TimedCalls(Engine engine)
{
    private readonly List<TimedCall> _calls = [];

    public void Add(TimedCall call) => _calls.Add(call);

    public void Run()
    {
        int count = _calls.Count;
        for (int i = 0; i < count; i++)
        {
            TimedCall call = _calls[i];
            if (call.IsOver || call.Owner.IsDestroyed || call.At > engine.Time.Now)
                continue;
            if (call.Period > 0)
                call.At = Math.Max(call.At + call.Period, engine.Time.Now);
            else
                call.IsOver = true;
            try
            {
                call.Operation();
            }
            catch (Exception e)
            {
                engine.Log.Error($"{call.Owner}: {call.Operation.Method.Name} failed", e);
            }
        }
        _calls.RemoveAll(static c => c.IsOver);
    }
}

internal sealed class TimedCall(Component owner, Action operation)
{
    public Component Owner { get; } = owner;

    public Action Operation { get; } = operation;

    public double At { get; set; }

    public double Period { get; init; }

    public bool IsOver { get; set; }
}

public abstract partial class Component
{
    private List<TimedCall>? _timedCalls;

    /// <summary>
    /// Calls the operation once after some seconds of game time, or then again every <paramref name="every"/> seconds.
    /// Asking again for the same operation replaces the earlier call.
    /// </summary>
    public void Schedule(Action operation, double after, double every = 0)
    {
        Unschedule(operation);
        var call = new TimedCall(this, operation) { At = Engine.Time.Now + after, Period = every };
        (_timedCalls ??= []).Add(call);
        Engine.TimedCalls.Add(call);
    }

    public void Unschedule(Action operation)
    {
        if (_timedCalls is null)
            return;
        foreach (TimedCall call in _timedCalls)
            if (call.Operation == operation)
                call.IsOver = true;
        _timedCalls.RemoveAll(static c => c.IsOver);
    }

    public void UnscheduleAll()
    {
        if (_timedCalls is null)
            return;
        foreach (TimedCall call in _timedCalls)
            call.IsOver = true;
        _timedCalls.Clear();
    }

    public bool IsScheduled(Action operation) => _timedCalls?.Exists(c => !c.IsOver && c.Operation == operation) ?? false;
}
