namespace Keel;

/// <summary>
/// At most one component of the class is in use: <see cref="Singles.Get{T}"/> returns it. By default the first one
/// stays, and the node of each later one is destroyed before it is created; or the newest takes the place.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SingleAttribute : Attribute
{
    public bool NewestWins { get; init; }
}

/// <summary>The single components of their classes, see <see cref="SingleAttribute"/>.</summary>
public sealed class Singles
{
    private readonly Dictionary<Type, Component> _holders = [];

    /// <summary>The one in use, or null.</summary>
    public T? Get<T>()
        where T : Component => _holders.TryGetValue(typeof(T), out Component? holder) && !holder.IsDestroyed ? (T)holder : null;

    public T Need<T>()
        where T : Component => Get<T>() ?? throw new InvalidOperationException($"there is no {typeof(T).Name}");

    /// <summary>False if another one stays in this one's place.</summary>
    internal bool Claim(Component component, SingleAttribute rule)
    {
        Type type = component.GetType();
        if (!rule.NewestWins && _holders.TryGetValue(type, out Component? holder) && !holder.IsDestroyed)
            return false;
        _holders[type] = component;
        return true;
    }

    /// <summary>A destroyed component would keep its whole scene in memory.</summary>
    internal void Release(Component component)
    {
        if (_holders.GetValueOrDefault(component.GetType()) == component)
            _holders.Remove(component.GetType());
    }
}
