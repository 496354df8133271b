namespace Keel;

/// <summary>
/// An event with handlers. Handlers may add, replace and remove handlers, themselves included; one
/// that fails is logged and the others still run. A template binds a method with <c>signal=MethodName</c>.
/// </summary>
public sealed class Signal : ISignal
{
    private HandlerList<Action> _handlers;

    public int Count => _handlers.Count;

    public void Add(Action handler) => _handlers.Add(handler, once: false);

    /// <summary>Adds a handler that is taken off before its first call.</summary>
    public void AddOnce(Action handler) => _handlers.Add(handler, once: true);

    /// <summary>Puts the handler in place of all others; null clears them.</summary>
    public void Set(Action? handler) => _handlers.Set(handler);

    public void Remove(Action handler) => _handlers.Remove(handler);

    void ISignal.Bind(Component owner, string method) => Add(() => NearestMethod.Call(owner, method, owner));

    public void Raise()
    {
        foreach (HandlerList<Action>.Entry entry in _handlers.Take())
        {
            try
            {
                entry.Handler();
            }
            catch (Exception e)
            {
                Engine.Current.Log.Error($"Handler {entry.Handler.Method.Name} failed", e);
            }
        }
    }
}

/// <summary>A <see cref="Signal"/> with an argument.</summary>
public sealed class Signal<T> : ISignal
{
    private HandlerList<Action<T>> _handlers;

    public int Count => _handlers.Count;

    public void Add(Action<T> handler) => _handlers.Add(handler, once: false);

    /// <inheritdoc cref="Signal.AddOnce"/>
    public void AddOnce(Action<T> handler) => _handlers.Add(handler, once: true);

    /// <inheritdoc cref="Signal.Set"/>
    public void Set(Action<T>? handler) => _handlers.Set(handler);

    public void Remove(Action<T> handler) => _handlers.Remove(handler);

    void ISignal.Bind(Component owner, string method) => Add(what => NearestMethod.Call(owner, method, what));

    public void Raise(T what)
    {
        foreach (HandlerList<Action<T>>.Entry entry in _handlers.Take())
        {
            try
            {
                entry.Handler(what);
            }
            catch (Exception e)
            {
                Engine.Current.Log.Error($"Handler {entry.Handler.Method.Name} failed", e);
            }
        }
    }
}

/// <summary>Handlers in the order they came. A change makes a new array: a call in progress goes on with the old one.</summary>
internal struct HandlerList<T>
    where T : Delegate
{
    private Entry[]? _entries;

    public readonly record struct Entry(T Handler, bool Once);

    public readonly int Count => _entries?.Length ?? 0;

    public void Add(T handler, bool once) => _entries = [.. _entries ?? [], new Entry(handler, once)];

    public void Set(T? handler) => _entries = handler is null ? null : [new Entry(handler, false)];

    public void Remove(T handler)
    {
        int index = Array.FindIndex(_entries ?? [], e => e.Handler == handler);
        if (index >= 0)
            _entries = [.. _entries![..index], .. _entries[(index + 1)..]];
    }

    /// <summary>The handlers to call now; those for one call only are off the list from here on.</summary>
    public Entry[] Take()
    {
        Entry[] now = _entries ?? [];
        if (Array.Exists(now, static e => e.Once))
            _entries = Array.FindAll(now, static e => !e.Once);
        return now;
    }
}

internal interface ISignal
{
    /// <summary>Calls the method on the nearest component at or above the owner that has it.</summary>
    void Bind(Component owner, string method);
}

internal static class NearestMethod
{
    public static void Call(Component from, string method, object? argument)
    {
        for (Node? n = from.Node; n is not null; n = n.Parent)
            foreach (Component c in n.Components)
                if (from.Engine.Receivers.Call(c, method, argument))
                    return;
        // What goes together with its listeners ends its signals, such as a hover, when they are gone already.
        if (!from.IsDestroyed)
            from.Engine.Log.Warn($"{from}: nobody above has the method {method}");
    }
}
