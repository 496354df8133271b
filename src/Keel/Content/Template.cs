namespace Keel;

/// <summary>A tree of nodes with components that was read and bound once, and is copied whenever it is needed.</summary>
public sealed class Template
{
    private readonly Engine _engine;
    private readonly NodePlan _root;
    private int _nodeCount,
        _componentCount;

    internal Template(Engine engine, NodePlan root)
    {
        _engine = engine;
        _root = root;
    }

    public string Name => _root.Name;

    /// <summary>The classes of all components in a copy.</summary>
    public IEnumerable<Type> ComponentTypes => TypesBelow(_root);

    /// <summary>
    /// Makes a copy, named after the template + "(Clone)". When this returns its components are created and shown, but not
    /// started: this is the time to fill it.
    /// </summary>
    public Node Spawn(Node? parent = null)
    {
        Copy copy = NewCopy();
        Node root = Make(_root, parent, _engine.Scenes.Main, in copy);
        root.Name = $"{Name}(Clone)";
        Fill(_root, in copy);
        root.Active = _root.Active;
        return root;
    }

    /// <summary>Makes the top nodes of a scene one by one, switched off; <see cref="Wake"/> brings them alive together.</summary>
    internal IEnumerable<Node> SpawnScene(Scene scene)
    {
        Copy copy = NewCopy();
        foreach (NodePlan child in SceneRoots)
            yield return Make(child, null, scene, in copy);
        Fill(_root, in copy);
    }

    internal void Wake(List<Node> sceneRoots) =>
        Node.Wake(_engine, SceneRoots.Zip(sceneRoots).Where(static p => p.First.Active).Select(static p => p.Second));

    private IEnumerable<NodePlan> SceneRoots => _root.Children.Where(static c => c.AsTemplate is null);

    private static IEnumerable<Type> TypesBelow(NodePlan plan) =>
        plan
            .Components.Select(static c => c.Class.Type)
            .Concat(plan.Children.Where(static c => c.AsTemplate is null).SelectMany(TypesBelow));

    private Copy NewCopy()
    {
        if (_nodeCount == 0)
            Number(_root);
        return new Copy(new Node[_nodeCount], new Component?[_componentCount]);
    }

    private void Number(NodePlan plan)
    {
        plan.Index = _nodeCount++;
        foreach (ComponentPlan component in plan.Components)
            component.Index = _componentCount++;
        foreach (NodePlan child in plan.Children)
            if (child.AsTemplate is null)
                Number(child);
    }

    /// <summary>The top node stays off until all is filled, so that nothing comes alive half made.</summary>
    private Node Make(NodePlan plan, Node? parent, Scene scene, in Copy copy, bool isTop = true)
    {
        var node = new Node(_engine, plan.Name, parent, !isTop && plan.Active, scene) { LocalPose = plan.Pose };
        if (plan.Layer is >= 0 and int layer)
            node.Layer = layer;
        if (plan.Tag is not null)
            node.Tag = plan.Tag;
        copy.Nodes[plan.Index] = node;
        foreach (ComponentPlan component in plan.Components)
        {
            try
            {
                Component made = component.Class.Make();
                node.Add(made);
                copy.Components[component.Index] = made;
            }
            catch (Exception e)
            {
                _engine.Log.Error($"{node}: no {component.Class.Type.Name} could be made", e);
            }
        }
        foreach (NodePlan child in plan.Children)
            if (child.AsTemplate is null)
                Make(child, node, scene, in copy, isTop: false);
        return node;
    }

    private void Fill(NodePlan plan, in Copy copy)
    {
        foreach (ComponentPlan component in plan.Components)
            if (copy.Components[component.Index] is { } made)
                Fill(component, made, in copy);
        foreach (NodePlan child in plan.Children)
            if (child.AsTemplate is null)
                Fill(child, in copy);
    }

    private void Fill(ComponentPlan plan, Component component, in Copy copy)
    {
        foreach (ValuePlan value in plan.Values)
        {
            if (value.Value is null)
                continue;
            try
            {
                if (value.Member.GetSignal(component) is { } signal)
                    signal.Bind(component, (string)value.Value.For(in copy)!);
                else
                    value.Member.Set(component, value.Value.For(in copy));
            }
            catch (Exception e)
            {
                _engine.Log.Error($"{value.Place.File}:{value.Place.Line}: {value.Member.Name} can't be {value.Text}", e);
            }
        }
    }
}
