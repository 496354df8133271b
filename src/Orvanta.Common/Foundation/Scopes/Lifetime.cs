using System.Collections.Concurrent;

namespace Orvanta.Common;

/// <summary>Holds at most one object of each type, and drops them all when it ends. Thread-safe.</summary>
public sealed class Lifetime
{
    private readonly Lock _lock = new();
    private readonly ConcurrentDictionary<object, object> _objects = new();
    private readonly Stack<Action> _cleanups = [];

    /// <summary>Called at the end with each object that was held.</summary>
    internal Action<object>? Dropped { get; init; }

    /// <summary>Creates the object at first use. If it is <see cref="IDisposable"/>, it is disposed at the end.</summary>
    public T Get<T>()
        where T : class, new() => Get(static () => new T());

    /// <inheritdoc cref="Get{T}()"/>
    public T Get<T>(Func<T> create)
        where T : class
    {
        if (Find<T>() is { } known)
            return known;
        lock (_lock)
            return Find<T>() ?? Set(create());
    }

    /// <summary>Returns null if the object has not been created.</summary>
    public T? Find<T>()
        where T : class => (T?)Find(typeof(T));

    /// <summary>Puts in an object that was created elsewhere, in place of any other of its type.</summary>
    public T Set<T>(T value)
        where T : class
    {
        Set(typeof(T), value);
        if (value is IDisposable disposable)
            AtEnd(disposable.Dispose);
        return value;
    }

    public void AtEnd(Action cleanup)
    {
        lock (_lock)
            _cleanups.Push(cleanup);
    }

    /// <summary>Cleans up, newest first, while all objects can still be reached. Afterwards the lifetime is empty and starts anew.</summary>
    public void End()
    {
        while (NextCleanup() is { } cleanup)
        {
            try
            {
                cleanup();
            }
            catch (Exception error)
            {
                Log.Console.Error(error);
            }
        }
        foreach (object held in _objects.Values)
            Dropped?.Invoke(held);
        _objects.Clear();
    }

    internal object? Find(object key) => _objects.TryGetValue(key, out object? found) ? found : null;

    internal void Set(object key, object value) => _objects[key] = value;

    private Action? NextCleanup()
    {
        lock (_lock)
            return _cleanups.TryPop(out Action? cleanup) ? cleanup : null;
    }
}
