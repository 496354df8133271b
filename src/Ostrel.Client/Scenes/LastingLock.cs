using Keel;

namespace Ostrel.Client.Scenes;

/// <summary>Keeps the input closed while scenes change; an ordinary lock ends with its scene.</summary>
internal sealed class LastingLock : IDisposable
{
    private readonly Component _holder;
    private InputLock _lock;

    public LastingLock(Component holder)
    {
        _holder = holder;
        _lock = holder.Engine.Ui.Locks.Take(holder);
        holder.Engine.Scenes.SceneLoaded.Add(Renew);
    }

    public void Dispose()
    {
        _holder.Engine.Scenes.SceneLoaded.Remove(Renew);
        _lock.Dispose();
    }

    private void Renew(Scene loaded)
    {
        _lock.Dispose();
        _lock = _holder.Engine.Ui.Locks.Take(_holder);
    }
}
