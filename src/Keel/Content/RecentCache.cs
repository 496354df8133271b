namespace Keel;

/// <summary>
/// Makes each thing once and keeps those that were asked for last. An older one is still found as long as somebody uses it. Any thread
/// may ask.
/// </summary>
public sealed class RecentCache<TKey, TValue>(int capacity)
    where TKey : notnull
    where TValue : class
{
    private readonly Lock _lock = new();

    /// <summary>The latest last.</summary>
    private readonly List<(TKey Key, Lazy<TValue> Value)> _recent = [];
    private readonly Dictionary<TKey, WeakReference<TValue>> _older = [];

    public TValue Get(TKey key, Func<TKey, TValue> make)
    {
        Lazy<TValue> value;
        lock (_lock)
        {
            int at = _recent.FindIndex(entry => entry.Key.Equals(key));
            if (at >= 0)
            {
                value = _recent[at].Value;
                _recent.RemoveAt(at);
            }
            else if (_older.Remove(key, out WeakReference<TValue>? older) && older.TryGetTarget(out TValue? used))
                value = new Lazy<TValue>(used);
            else
                value = new Lazy<TValue>(() => make(key));
            _recent.Add((key, value));
            if (_recent.Count > capacity)
                LetGoOfOldest();
        }
        // Making it takes a while, and others may ask meanwhile.
        return value.Value;
    }

    private void LetGoOfOldest()
    {
        (TKey key, Lazy<TValue> value) = _recent[0];
        _recent.RemoveAt(0);
        if (value.IsValueCreated)
            _older[key] = new WeakReference<TValue>(value.Value);
    }
}
