namespace Orvanta.Common.Net.Service;

/// <summary>
/// Hands what arrives on one link over to the main thread, in order. However much arrives between two frames, it is one
/// action in the main thread's queue.
/// </summary>
internal sealed class Inbox<T>
{
    private readonly Action<bool> _moreFollows;
    private readonly ThreadHelper _mainThread;
    private readonly Action<T> _handle;
    private readonly Action _deliver;
    private readonly Lock _gate = new();
    private List<T> _arrived = [];
    private List<T> _current = [];

    public Inbox(ThreadHelper mainThread, Action<T> handle, Action<bool> moreFollows)
    {
        _moreFollows = moreFollows;
        _mainThread = mainThread;
        _handle = handle;
        _deliver = Deliver;
    }

    public void Add(T item)
    {
        lock (_gate)
        {
            _arrived.Add(item);
            if (_arrived.Count > 1) return;
        }
        _mainThread.QueueAction(_deliver);
    }

    private void Deliver()
    {
        lock (_gate) (_arrived, _current) = (_current, _arrived);
        for (int i = 0; i < _current.Count; i++)
        {
            _moreFollows(i + 1 < _current.Count);
            _handle(_current[i]);
        }
        _current.Clear();
    }
}
