using System.Numerics;
using System.Runtime.InteropServices;

namespace Keel;

/// <summary>
/// The boxes around all shown colliders, side by side in one list for each layer. Scenes have a few hundred colliders and
/// most of them move in every step, so scanning these lists costs less than keeping a tree.
/// </summary>
internal sealed class ColliderIndex
{
    private readonly List<Collider> _all = [];
    private readonly List<Entry>[] _layers = [.. Enumerable.Range(0, Layers.Most).Select(static _ => new List<Entry>())];
    private uint _usedLayers;
    private bool _isStale;

    public void Add(Collider collider)
    {
        _all.Add(collider);
        MarkStale();
    }

    public void Remove(Collider collider)
    {
        _all.Remove(collider);
        if (_all.Count == 0)
            Clear();
        MarkStale();
    }

    public void MarkStale() => _isStale = true;

    public void Refresh()
    {
        if (!_isStale)
            return;
        Clear();
        foreach (Collider collider in _all)
        {
            collider.Place();
            _layers[collider.Node.Layer].Add(new Entry(collider.PlacedBounds, collider));
            _usedLayers |= 1u << collider.Node.Layer;
        }
        _isStale = false;
    }

    public void Collect(in Bounds box, uint layers, bool triggers, List<Collider> found)
    {
        found.Clear();
        for (uint left = layers & _usedLayers; left != 0; left &= left - 1)
            foreach (ref readonly Entry entry in CollectionsMarshal.AsSpan(_layers[BitOperations.TrailingZeroCount(left)]))
                if (entry.Bounds.Overlaps(box) && !entry.Collider.IsDestroyed && (triggers || !entry.Collider.IsTrigger))
                    found.Add(entry.Collider);
    }

    private void Clear()
    {
        for (; _usedLayers != 0; _usedLayers &= _usedLayers - 1)
            _layers[BitOperations.TrailingZeroCount(_usedLayers)].Clear();
    }

    private readonly struct Entry(Bounds bounds, Collider collider)
    {
        public readonly Bounds Bounds = bounds;
        public readonly Collider Collider = collider;
    }
}
