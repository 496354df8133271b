namespace Keel;

/// <summary>
/// Keeps nodes that are needed again and again, by the name of their kind. The pool is called as its node is, holds its
/// nodes below that node, and ends with it.
/// </summary>
public sealed class NodePool : Component
{
    private readonly Dictionary<string, Kind> _kinds = [];
    private readonly Dictionary<Node, Kind> _taken = [];

    /// <summary>Kinds that a template file gives the pool, each under its template's name.</summary>
    public Template[] Templates = [];

    /// <summary>Adds a kind. Its maker is given the parent for a new node.</summary>
    public void Add(string kind, Func<Node, Node> make) => _kinds[kind] = new Kind(make);

    /// <summary>
    /// The node that has rested longest, or a new one. It is switched off: place it, then switch it on. Null, and a line in
    /// the log, for an unknown kind.
    /// </summary>
    public Node? Take(string kind)
    {
        if (!_kinds.TryGetValue(kind, out Kind? known))
        {
            Engine.Log.Error($"The pool {Node.Name} has no '{kind}'");
            return null;
        }
        Node? node;
        while (known.Free.TryDequeue(out node) && node.IsDestroyed) { }
        node ??= known.Make(Node);
        node.Active = false;
        _taken[node] = known;
        return node;
    }

    /// <summary>Switches a taken node off and keeps it. False for any other node, also for one that is back already.</summary>
    public bool Return(Node node)
    {
        if (!_taken.Remove(node, out Kind? kind))
            return false;
        node.Active = false;
        kind.Free.Enqueue(node);
        return true;
    }

    protected override void OnCreated()
    {
        foreach (Template template in Templates)
            Add(template.Name, template.Spawn);
        string name = Node.Name;
        Engine.Pools[name] = this;
        AtEnd(() =>
        {
            if (Engine.Pools.GetValueOrDefault(name) == this)
                Engine.Pools.Remove(name);
        });
    }

    private sealed record Kind(Func<Node, Node> Make)
    {
        public Queue<Node> Free { get; } = new();
    }
}
