namespace Orvanta.Common;

/// <summary>
/// The way back to the main thread: any thread queues an action, the next frame's <see cref="Pump"/> runs it there.
/// </summary>
public sealed class ThreadHelper
{
    private readonly Lock _lock = new();
    private List<Action?> _todos = [];
    private List<Action?> _currentTodos = [];

    /// <summary>The client's queue. It exists from the start, so nothing queued before the first frame is lost.</summary>
    public static ThreadHelper Instance
    {
        get => Scope.Program.Get<ThreadHelper>();
        set => Scope.Program.Set(value);
    }

    public void QueueAction(Action? action)
    {
        lock (_lock)
            _todos.Add(action);
    }

    /// <summary>Runs all that was queued before the call, in order; what the actions queue waits for the next call.</summary>
    public void Pump()
    {
        lock (_lock)
            (_todos, _currentTodos) = (_currentTodos, _todos);
        foreach (Action? action in _currentTodos)
        {
            try
            {
                action?.Invoke();
            }
            catch (Exception error)
            {
                Log.Console.Error(error);
            }
        }
        _currentTodos.Clear();
    }
}
