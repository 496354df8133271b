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
        foreach (Node node in RootList.ToArray()) node.Destroy();
    }
}

/// <summary>The scenes that are loaded: a main one, those added to it, and one for what outlives them all.</summary>
public sealed class SceneManager
{
    private readonly Engine _engine;
    private readonly List<Scene> _loaded = [];

    internal SceneManager(Engine engine)
    {
        _engine = engine;
        _loaded.Add(Main);
    }

    public Scene Main { get; private set; } = new("");

    public Scene Persistent { get; } = new("Persistent");

    public IReadOnlyList<Scene> Loaded => _loaded;

    /// <summary>An active node of any scene by name, or by "A/B/C" from a top node on; none where there is none.</summary>
    public Node? Find(string path)
    {
        int slash = path.IndexOf('/');
        string first = slash < 0 ? path : path[..slash];
        foreach (Scene scene in _loaded.Append(Persistent))
            foreach (Node root in scene.RootList)
                if (FindActive(root, first) is { } found)
                    return slash < 0 ? found : found.Child(path[(slash + 1)..]);
        return null;
    }

    internal void Close()
    {
        foreach (Scene scene in _loaded) scene.Clear();
        Persistent.Clear();
        _engine.Scheduler.BuryDead();
    }

    private static Node? FindActive(Node node, string name)
    {
        if (!node.ActiveInTree) return null;
        if (node.Name == name) return node;
        foreach (Node child in node.Children)
            if (FindActive(child, name) is { } found) return found;
        return null;
    }
}
