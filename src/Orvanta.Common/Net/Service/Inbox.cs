namespace Orvanta.Common.Net.Service;

/// <summary>
/// Hands what arrives on one link over to the main thread, in order. However much arrives between two frames, it is one
/// action in the main thread's queue.
/// </summary>
internal sealed class Inbox<T>
{
    private readonly ThreadHelper _mainThread;
    private readonly Action<T> _handle;
    private readonly Action _deliver;
    private readonly Lock _gate = new();
    private List<T> _arrived = [];
    private List<T> _current = [];

    public Inbox(ThreadHelper mainThread, Action<T> handle)
    {
        _mainThread = mainThread;
        _handle = handle;
        _deliver = Deliver;
    }

    public void Add(T item)
    {
        lock (_gate)
        {
            _arrived.Add(item);
            if (_arrived.Count > 1)
                return;
        }
        _mainThread.QueueAction(_deliver);
    }

    private void Deliver()
    {
        lock (_gate)
            (_arrived, _current) = (_current, _arrived);
        foreach (T item in _current)
            _handle(item);
        _current.Clear();
    }
}
