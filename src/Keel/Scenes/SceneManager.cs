namespace Keel;

/// <summary>The scenes that are loaded: a main one, those added to it, and one for what outlives them all.</summary>
public sealed class SceneManager
{
    private readonly Engine _engine;
    private readonly List<Scene> _loaded = [];
    private readonly Queue<SceneLoad> _loads = new();
    private readonly Dictionary<ContentFile, Template> _templates = [];

    internal SceneManager(Engine engine)
    {
        _engine = engine;
        _loaded.Add(Main);
    }

    /// <summary>The scene that new top nodes go to. The last load that was not an added one named it.</summary>
    public Scene Main { get; private set; } = new("");

    public Scene Persistent { get; } = new("Persistent");

    public IReadOnlyList<Scene> Loaded => _loaded;

    /// <summary>Raised when a scene's components are created and shown.</summary>
    public Signal<Scene> SceneLoaded { get; } = new();

    /// <summary>Raised when all of a scene is gone.</summary>
    public Signal<Scene> SceneUnloaded { get; } = new();

    /// <summary>
    /// Loads <c>scenes/NAME.tree</c> at the end of this frame, in place of all others or added to them. If that fails, the
    /// current scene stays.
    /// </summary>
    public SceneLoad Load(string name, bool added = false) => Enqueue(name, added, atOnce: true);

    /// <summary>As <see cref="Load"/>, but with a little work in each frame, so that a progress bar can run.</summary>
    public SceneLoad LoadGradually(string name, bool added = false) => Enqueue(name, added, atOnce: false);

    /// <summary>Takes an added scene away when this frame ends.</summary>
    public void Unload(Scene scene)
    {
        if (scene == Main)
            throw new InvalidOperationException($"{scene.Name} is the main scene: load another one in its place");
        if (!_loaded.Remove(scene))
            return;
        scene.Clear();
        _engine.Scheduler.AfterBurial(() => SceneUnloaded.Raise(scene));
    }

    /// <summary>An active node of any scene by name, or by "A/B/C" from a top node on; or null.</summary>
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

    /// <summary>Loads come one after another, in the order they were asked for.</summary>
    internal void GoOnLoading()
    {
        while (_loads.TryPeek(out SceneLoad? load) && load.GoOn(_engine.Log))
            _loads.Dequeue();
    }

    internal void ForgetTemplates() => _templates.Clear();

    internal void Close()
    {
        foreach (Scene scene in _loaded)
            scene.Clear();
        Persistent.Clear();
        _engine.Scheduler.BuryDead();
    }

    private SceneLoad Enqueue(string name, bool added, bool atOnce)
    {
        var load = new SceneLoad(name, atOnce, l => Work(l, added));
        _loads.Enqueue(load);
        return load;
    }

    private IEnumerable<float> Work(SceneLoad load, bool added)
    {
        if (_engine.Assets.Files.Find($"scenes/{load.Name}", ".tree") is not { } file)
        {
            _engine.Log.Error($"There is no scene '{load.Name}'");
            yield break;
        }
        if (!_templates.TryGetValue(file, out Template? template))
        {
            var problems = new List<ContentProblem>();
            TreeFile tree = _engine.Assets.ReadTree(file, problems);
            var all = new NodePlan("", null);
            foreach (NodePlan _ in new TemplateBinder(_engine.Assets, problems).BindScene(tree, all))
                yield return 0.7f * all.Children.Count / tree.Roots.Count;
            _engine.Assets.Log(problems);
            _templates.Add(file, template = new Template(_engine, all));
        }
        var scene = new Scene(file.Key[(file.Key.LastIndexOf('/') + 1)..]);
        var roots = new List<Node>();
        foreach (Node root in template.SpawnScene(scene))
        {
            roots.Add(root);
            yield return 0.7f + 0.3f * roots.Count / (roots.Count + 1);
        }
        if (!added)
            ReplaceAll(scene);
        _loaded.Add(scene);
        load.Scene = scene;
        template.Wake(roots);
        SceneLoaded.Raise(scene);
    }

    private void ReplaceAll(Scene scene)
    {
        Scene[] old = [.. _loaded];
        foreach (Scene s in old)
            s.Clear();
        _engine.Scheduler.BuryDead();
        _loaded.Clear();
        Main = scene;
        foreach (Scene s in old)
            SceneUnloaded.Raise(s);
    }

    private static Node? FindActive(Node node, string name)
    {
        if (!node.ActiveInTree)
            return null;
        if (node.Name == name)
            return node;
        foreach (Node child in node.Children)
            if (FindActive(child, name) is { } found)
                return found;
        return null;
    }
}
