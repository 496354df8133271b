namespace Keel;

public enum Repeat
{
    Once,
    Loop,

    /// <summary>There and back again, without end.</summary>
    PingPong,
}

/// <summary>
/// Moves something from one value to another in some time. It plays while it is enabled, from the moment it is shown, and
/// switches itself off at its end; in a template, <c>enabled=off</c> makes it wait for a call.
/// </summary>
public abstract class Tween : Component
{
    private float _delayLeft;
    private bool _begun;

    public float Duration { get; set; } = 0.3f;

    /// <summary>Seconds to wait before the motion begins.</summary>
    public float Delay { get; set; }

    public Ease Ease { get; set; }

    public Repeat Repeat { get; set; }

    /// <summary>Tweens of one group are restarted together, see <see cref="TweenGroups.RestartTweens"/>.</summary>
    public int Group { get; set; }

    /// <summary>Screens move while the game is paused; switch this on for what belongs to the world.</summary>
    public bool GameTime { get; set; }

    /// <summary>True on the way from the first value to the last.</summary>
    public bool IsForward { get; private set; } = true;

    /// <summary>How much of the time has passed, 0..1, counted from the first value.</summary>
    public float Progress { get; private set; }

    /// <summary>Raised when the motion has come to its end, in either direction.</summary>
    public Signal Finished { get; } = new();

    public void PlayForward() => Play(forward: true);

    public void PlayBack() => Play(forward: false);

    /// <summary>Goes on from where it is, in the given direction.</summary>
    public void Play(bool forward)
    {
        IsForward = forward;
        Enabled = true;
        if (Duration <= 0 && Delay <= 0)
            Finish();
    }

    /// <summary>Goes back to where the current direction begins, and waits the delay again.</summary>
    public void Rewind()
    {
        _begun = false;
        Progress = IsForward ? 0 : 1;
        Sample(Progress);
    }

    /// <summary>Plays from the first value on.</summary>
    public void Restart()
    {
        IsForward = true;
        Rewind();
        PlayForward();
    }

    public void Stop() => Enabled = false;

    /// <summary>Shows the place that belongs to a part of the time.</summary>
    public void Sample(float progress) => Apply(Ease.At(Math.Clamp(progress, 0, 1)));

    /// <summary>Sets the value; 0 is the first, 1 the last, and some eases go beyond both.</summary>
    protected abstract void Apply(float t);

    protected override void OnFrame()
    {
        float passed = GameTime ? Engine.Time.Delta : MathF.Min(Engine.Time.RealDelta, (float)EngineTime.LongestFrame);
        if (!_begun)
        {
            _begun = true;
            _delayLeft = Delay;
        }
        if (_delayLeft > 0)
        {
            _delayLeft -= passed;
            if (_delayLeft > 0)
                return;
            passed = -_delayLeft;
        }
        float next = Progress + (IsForward ? 1 : -1) * (Duration > 0 ? passed / Duration : 1);
        if (next is > 0 and < 1)
        {
            Progress = next;
            Sample(next);
        }
        else if (Repeat == Repeat.Once || Duration <= 0)
        {
            Finish();
        }
        else
        {
            GoRound(next);
        }
    }

    private void GoRound(float next)
    {
        float rest = next - MathF.Floor(next);
        if (Repeat == Repeat.PingPong)
        {
            IsForward = !IsForward;
            rest = 1 - rest;
        }
        Progress = rest;
        Sample(rest);
    }

    private void Finish()
    {
        Progress = IsForward ? 1 : 0;
        Sample(Progress);
        Enabled = false;
        _begun = false;
        Finished.Raise();
    }
}

/// <summary>A tween between two values of one kind.</summary>
public abstract class Tween<T> : Tween
{
    public T From { get; set; } = default!;

    public T To { get; set; } = default!;

    /// <summary>What the tween moves, as it is now.</summary>
    public abstract T Value { get; set; }

    /// <summary>Moves from the current value to another one.</summary>
    public void Go(T to, float seconds) => Go(Value, to, seconds);

    public void Go(T from, T to, float seconds)
    {
        From = from;
        To = to;
        Duration = seconds;
        Restart();
    }

    protected override void Apply(float t) => Value = Mix(From, To, t);

    protected abstract T Mix(T from, T to, float t);
}

public static class TweenGroups
{
    /// <summary>Restarts all tweens on the node and below it, or only those of a group.</summary>
    public static void RestartTweens(this Node node, int? group = null)
    {
        foreach (Tween tween in node.AllBelow<Tween>())
            if (group is null || tween.Group == group)
                tween.Restart();
    }
}
