namespace Keel;

/// <summary>A component that stands in one of the renderer's lists while it is shown.</summary>
public interface IListed
{
    /// <summary>Its place there; the list keeps it.</summary>
    int ListedAt { get; set; }
}

/// <summary>What is shown right now, in no order: to come and go costs the same however many there are.</summary>
public sealed class ShownList<T>
    where T : class, IListed
{
    private T[] _items = new T[16];

    public int Count { get; private set; }

    public ReadOnlySpan<T> Items => _items.AsSpan(0, Count);

    public void Add(T item)
    {
        if (Count == _items.Length)
            Array.Resize(ref _items, Count * 2);
        item.ListedAt = Count;
        _items[Count++] = item;
    }

    public void Remove(T item)
    {
        T last = _items[--Count];
        _items[item.ListedAt] = last;
        last.ListedAt = item.ListedAt;
        _items[Count] = null!;
    }
}
