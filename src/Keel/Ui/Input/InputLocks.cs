namespace Keel;

/// <summary>
/// Keeps players from pressing anything while something is going on. Each holder has its own lock; all must be open.
/// A holder that is hidden or destroyed, or whose scene goes, holds nothing any more.
/// </summary>
public sealed class InputLocks
{
    private readonly List<InputLock> _locks = [];

    public bool IsLocked
    {
        get
        {
            _locks.RemoveAll(static l => l.IsOpen);
            return _locks.Count > 0;
        }
    }

    /// <summary>Who keeps the input locked: for the log when a player waits too long.</summary>
    public IEnumerable<Component> Holders => _locks.Where(static l => !l.IsOpen).Select(static l => l.Holder);

    public InputLock Take(Component holder)
    {
        var taken = new InputLock(holder);
        _locks.Add(taken);
        return taken;
    }

    /// <summary>Opens all locks of one holder.</summary>
    public void Release(Component holder)
    {
        foreach (InputLock l in _locks)
            if (l.Holder == holder)
                l.Dispose();
    }

    /// <summary>Opens every lock: for when what the holders wait for will never come.</summary>
    public void ReleaseAll() => _locks.ForEach(static l => l.Dispose());
}

/// <summary>One holder's lock. Disposing opens it, as often as you like.</summary>
public sealed class InputLock : IDisposable
{
    private readonly Scene _scene;
    private bool _released;

    internal InputLock(Component holder)
    {
        Holder = holder;
        _scene = holder.Engine.Scenes.Main;
    }

    public Component Holder { get; }

    public bool IsOpen => _released || !Holder.Exists() || !Holder.Node.ActiveInTree || Holder.Engine.Scenes.Main != _scene;

    public void Dispose() => _released = true;
}
