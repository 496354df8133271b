namespace Keel;

/// <summary>A scene on its way. Ask for it with <see cref="SceneManager.Load"/>.</summary>
public sealed class SceneLoad
{
    private readonly IEnumerator<float> _steps;
    private readonly bool _atOnce;

    internal SceneLoad(string name, bool atOnce, Func<SceneLoad, IEnumerable<float>> steps)
    {
        Name = name;
        _atOnce = atOnce;
        _steps = steps(this).GetEnumerator();
    }

    public string Name { get; }

    /// <summary>0..1.</summary>
    public float Progress { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>The scene, once it is there; a failed load ends without one.</summary>
    public Scene? Scene { get; internal set; }

    public bool HasFailed => IsDone && Scene is null;

    /// <summary>Does one piece of the work, or all of it; true when nothing is left.</summary>
    internal bool GoOn(EngineLog log)
    {
        try
        {
            while (_steps.MoveNext())
            {
                Progress = _steps.Current;
                if (!_atOnce)
                    return false;
            }
        }
        catch (Exception e)
        {
            log.Error($"Scene {Name} can't be loaded", e);
        }
        Progress = 1;
        IsDone = true;
        return true;
    }
}
