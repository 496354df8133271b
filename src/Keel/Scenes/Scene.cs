namespace Keel;

/// <summary>A tree of nodes that comes and goes as a whole.</summary>
public sealed class Scene
{
    internal Scene(string name) => Name = name;

    public string Name { get; }

    public IReadOnlyList<Node> Roots => RootList;

    internal List<Node> RootList { get; } = [];

    internal void Add(Node node) => RootList.Add(node);

    internal void Clear()
    {
        foreach (Node node in RootList.ToArray())
            node.Destroy();
    }
}
