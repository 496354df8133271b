namespace Keel;

/// <summary>What a routine waits for before it goes on.</summary>
public readonly struct Wait
{
    internal enum Kind
    {
        Frame,
        FrameEnd,
        Step,
        Seconds,
        RealSeconds,
        Until,
        Routine,
    }

    private Wait(Kind what, double seconds = 0, object? on = null)
    {
        What = what;
        Length = seconds;
        On = on;
    }

    internal Kind What { get; }

    internal double Length { get; }

    internal object? On { get; }

    /// <summary>Until the next frame.</summary>
    public static Wait Frame => default;

    /// <summary>Until all callbacks of this frame are done and it is drawn.</summary>
    public static Wait FrameEnd => new(Kind.FrameEnd);

    /// <summary>Until the next physics step.</summary>
    public static Wait Step => new(Kind.Step);

    /// <summary>Seconds of game time, which stands still while the game is paused.</summary>
    public static Wait Seconds(double seconds) => new(Kind.Seconds, seconds);

    public static Wait RealSeconds(double seconds) => new(Kind.RealSeconds, seconds);

    public static Wait Until(Func<bool> condition) => new(Kind.Until, on: condition);

    public static Wait While(Func<bool> condition) => Until(() => !condition());

    /// <summary>Until another routine has ended, however it ends.</summary>
    public static Wait For(Routine routine) => new(Kind.Routine, on: routine);

    /// <summary>Until a scene is there, or has failed to load.</summary>
    public static Wait For(SceneLoad load) => Until(() => load.IsDone);
}

/// <summary>
/// Work of a component that goes on over several frames. It ends with its last line, when it is stopped, and when its
/// node is switched off or destroyed; an exception ends only this routine, with a log line.
/// </summary>
public sealed class Routine
{
    private readonly Component _owner;
    private readonly IEnumerator<Wait> _steps;
    private Wait _wait;
    private double _until;
    private long _sinceFrame,
        _sinceStep;
    private bool _running;

    internal Routine(Component owner, IEnumerator<Wait> steps)
    {
        _owner = owner;
        _steps = steps;
    }

    public bool IsDone { get; private set; }

    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        if (!_running)
            _steps.Dispose();
    }

    internal void Advance(Wait.Kind moment, Engine engine)
    {
        if (IsDone || _running || !IsDue(moment, engine))
            return;
        Continue(engine);
    }

    internal void Continue(Engine engine)
    {
        _running = true;
        try
        {
            if (_steps.MoveNext())
            {
                _wait = _steps.Current;
                (_sinceFrame, _sinceStep) = (engine.Time.FrameCount, engine.Time.StepCount);
                _until = _wait.Length + (_wait.What == Wait.Kind.RealSeconds ? engine.Time.RealNow : engine.Time.Now);
            }
            else
            {
                IsDone = true;
            }
        }
        catch (Exception e)
        {
            IsDone = true;
            engine.Log.Error($"{_owner}: a routine failed", e);
        }
        _running = false;
        if (IsDone)
            _steps.Dispose();
    }

    /// <summary>What began to wait in this very frame or step goes on in the next one at the earliest.</summary>
    private bool IsDue(Wait.Kind moment, Engine engine) =>
        _wait.What switch
        {
            Wait.Kind.FrameEnd => moment == Wait.Kind.FrameEnd,
            Wait.Kind.Step => moment == Wait.Kind.Step && engine.Time.StepCount > _sinceStep,
            _ when moment != Wait.Kind.Frame || engine.Time.FrameCount == _sinceFrame => false,
            Wait.Kind.Seconds => engine.Time.Now >= _until,
            Wait.Kind.RealSeconds => engine.Time.RealNow >= _until,
            Wait.Kind.Until => ((Func<bool>)_wait.On!)(),
            Wait.Kind.Routine => ((Routine)_wait.On!).IsDone,
            _ => true,
        };
}

/// <summary>All routines that wait, in the order they began.</summary>
internal sealed class Routines(Engine engine)
{
    private readonly List<Routine> _waiting = [];

    public void Add(Routine routine) => _waiting.Add(routine);

    public void Advance(Wait.Kind moment)
    {
        int count = _waiting.Count;
        for (int i = 0; i < count; i++)
        {
            try
            {
                _waiting[i].Advance(moment, engine);
            }
            catch (Exception e)
            {
                engine.Log.Error("A routine's condition failed", e);
                _waiting[i].Stop();
            }
        }
        if (moment == Wait.Kind.Frame)
            _waiting.RemoveAll(static r => r.IsDone);
    }
}

public abstract partial class Component
{
    private List<Routine>? _routines;

    /// <summary>Runs the steps at once up to their first wait, and on from there when it is over.</summary>
    public Routine Run(IEnumerable<Wait> steps)
    {
        var routine = new Routine(this, steps.GetEnumerator());
        if (IsDestroyed || !Node.ActiveInTree)
        {
            Engine.Log.Warn($"{this} is inactive: a routine was not started");
            routine.Stop();
            return routine;
        }
        routine.Continue(Engine);
        if (routine.IsDone)
            return routine;
        _routines ??= [];
        _routines.RemoveAll(static r => r.IsDone);
        _routines.Add(routine);
        Engine.Routines.Add(routine);
        return routine;
    }

    public void StopRoutines()
    {
        if (_routines is null)
            return;
        foreach (Routine r in _routines)
            r.Stop();
        _routines.Clear();
    }
}
