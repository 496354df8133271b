namespace Keel;

public sealed partial class Node
{
    /// <summary>Adds a component; on an active node it is created and shown before the call returns.</summary>
    public T Add<T>(Action<T>? setUp = null)
        where T : Component, new()
    {
        var component = new T();
        setUp?.Invoke(component);
        Add(component);
        return component;
    }

    public void Add(Component component)
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"{Path} is destroyed");
        component.Attach(this);
        _components.Add(component);
        if (!ActiveInTree)
            return;
        component.Create();
        component.RefreshShown();
    }

    internal void Remove(Component component) => _components.Remove(component);

    private void RefreshActive() => SetActiveInTree(_active && (Parent?.ActiveInTree ?? true));

    private void SetActiveInTree(bool active)
    {
        if (ActiveInTree == active)
            return;
        List<Node> changed = Engine.Scheduler.RentNodes();
        CollectChange(active, changed);
        Announce(Engine, active, changed);
    }

    /// <summary>Switches on several top nodes as if they were one tree.</summary>
    internal static void Wake(Engine engine, IEnumerable<Node> roots)
    {
        List<Node> changed = engine.Scheduler.RentNodes();
        foreach (Node root in roots)
        {
            root._active = true;
            if (!root.ActiveInTree)
                root.CollectChange(true, changed);
        }
        Announce(engine, active: true, changed);
    }

    /// <summary>
    /// Everything that comes alive together is created first and shown after, so that a component finds its neighbours
    /// ready when it is shown. Callbacks may change the tree, so each step asks again.
    /// </summary>
    private static void Announce(Engine engine, bool active, List<Node> changed)
    {
        if (active)
            foreach (Node node in changed)
                for (int i = 0; i < node._components.Count && node.ActiveInTree; i++)
                    node._components[i].Create();
        foreach (Node node in changed)
            for (int i = 0; i < node._components.Count; i++)
                node._components[i].RefreshShown();
        engine.Scheduler.ReturnNodes(changed);
    }

    private void CollectChange(bool active, List<Node> changed)
    {
        ActiveInTree = active;
        changed.Add(this);
        foreach (Node child in _children)
            if (child._active && child.ActiveInTree != active)
                child.CollectChange(active, changed);
    }
}
