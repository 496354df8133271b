namespace Keel;

public sealed partial class Node
{
    /// <summary>A direct child by name, or a node further down by "A/B/C"; inactive ones count.</summary>
    public Node? Child(string path)
    {
        ReadOnlySpan<char> rest = path;
        Node? node = this;
        while (node is not null)
        {
            int slash = rest.IndexOf('/');
            node = node.DirectChild(slash < 0 ? rest : rest[..slash]);
            if (slash < 0)
                return node;
            rest = rest[(slash + 1)..];
        }
        return null;
    }

    /// <summary>The first node of that name at any depth, inactive ones included, or null.</summary>
    public Node? Descendant(string name)
    {
        foreach (Node child in _children)
            if (child.Name == name)
                return child;
        foreach (Node child in _children)
            if (child.Descendant(name) is { } found)
                return found;
        return null;
    }

    /// <summary>The first component of the type on this node, or null.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (Component c in _components)
            if (c is T t && !c.IsDestroyed)
                return t;
        return null;
    }

    /// <summary>The component of the type on this node, which must be there.</summary>
    public T Need<T>()
        where T : class => Get<T>() ?? throw new InvalidOperationException($"{Path} has no {typeof(T).Name}");

    /// <summary>The component of the type on this node, put there if there is none.</summary>
    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first component of the type on this node or below it, in tree order.</summary>
    public T? GetBelow<T>(bool withInactive = true)
        where T : class
    {
        if (!withInactive && !ActiveInTree)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (Node child in _children)
            if (child.GetBelow<T>(withInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>The nearest component of the type on this node or above it.</summary>
    public T? GetAbove<T>()
        where T : class
    {
        for (Node? n = this; n is not null; n = n.Parent)
            if (n.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>All components of the type on this node and below it, in tree order.</summary>
    public IEnumerable<T> AllBelow<T>(bool withInactive = true)
        where T : class
    {
        var found = new List<T>();
        CollectBelow(found, withInactive);
        return found;
    }

    public void CollectBelow<T>(List<T> into, bool withInactive = true)
        where T : class
    {
        if (!withInactive && !ActiveInTree)
            return;
        foreach (Component c in _components)
            if (c is T t && !c.IsDestroyed)
                into.Add(t);
        foreach (Node child in _children)
            child.CollectBelow(into, withInactive);
    }

    private Node? DirectChild(ReadOnlySpan<char> name)
    {
        foreach (Node child in _children)
            if (name.SequenceEqual(child.Name))
                return child;
        return null;
    }
}
