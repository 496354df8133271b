namespace Keel;

/// <summary>The engine's clocks. Whoever drives the engine moves them; nothing here asks the system.</summary>
public sealed class EngineTime
{
    /// <summary>A frame never counts for more than this, so that a hang doesn't become a leap.</summary>
    public const double LongestFrame = 0.25;

    private double _unstepped;
    private float _frameDelta;

    /// <summary>Scaled game time since start, in seconds.</summary>
    public double Now { get; private set; }

    /// <summary>Real time since start, in seconds.</summary>
    public double RealNow { get; private set; }

    /// <summary>Length of this frame in game time; inside a physics step, the step's.</summary>
    public float Delta { get; private set; }

    public float RealDelta { get; private set; }

    /// <summary>Length of a physics step. It never changes; the scale changes how often steps run.</summary>
    public float StepLength { get; init; } = 0.02f;

    /// <summary>How fast game time runs: 0 stands still.</summary>
    public float Scale { get; set; } = 1;

    public long FrameCount { get; private set; }

    public long StepCount { get; private set; }

    internal void BeginFrame(double realSeconds)
    {
        FrameCount++;
        RealNow += realSeconds;
        RealDelta = (float)realSeconds;
        Delta = _frameDelta = (float)(Math.Min(realSeconds, LongestFrame) * Scale);
        Now += Delta;
        _unstepped += Delta;
    }

    /// <summary>True as long as another physics step is due in this frame; the clock then shows the step's length.</summary>
    internal bool TakeStep()
    {
        bool isDue = _unstepped >= StepLength;
        Delta = isDue ? StepLength : _frameDelta;
        if (!isDue)
            return false;
        _unstepped -= StepLength;
        StepCount++;
        return true;
    }

    /// <summary>How far this frame lies between the last physics step and the next, 0..1.</summary>
    public float StepFraction => (float)(_unstepped / StepLength);
}
