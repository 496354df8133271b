using System.Runtime.CompilerServices;

namespace Keel;

/// <summary>
/// All that is loaded by name: by path without extension and without regard to letter case. A missing asset is null, with one line in the
/// log. Every asset is made once and shared.
/// </summary>
public sealed class Assets
{
    private readonly Dictionary<Type, Kind> _kinds = [];
    private readonly Dictionary<ContentFile, TreeFile> _trees = [];
    private StyleSheet? _style;

    internal Assets(Engine engine)
    {
        Engine = engine;
        AddReader(".tree", ReadTemplate);
        AddReader(BehaviorReader.Extension, ReadBehavior);
    }

    /// <summary>Makers of one type, the latest first, and what they made.</summary>
    private sealed class Kind
    {
        public List<Func<string, object?>> Makers { get; } = [];

        public Dictionary<string, object?> Made { get; } = new(StringComparer.OrdinalIgnoreCase);
    }

    public ContentFiles Files { get; } = new();

    /// <summary>Colours, sizes and fonts by name.</summary>
    public StyleSheet Style
    {
        get
        {
            if (_style is not null)
                return _style;
            var problems = new List<ContentProblem>();
            _style = StyleSheet.Read(Files.Find("style", ".txt"), problems);
            Log(problems);
            return _style;
        }
    }

    /// <summary>For the kinds that <see cref="NameOfAttribute"/> speaks of: whether there is something of that name.</summary>
    public Dictionary<string, Func<string, bool>> KnownNames { get; } = [];

    internal Engine Engine { get; }

    public Template? Template([NameOf("template")] string path) => Get<Template>(path);

    public T? Get<T>(string path)
        where T : class => (T?)Get(typeof(T), path);

    /// <summary>
    /// Registers a maker for assets of a type. It returns null for a path that isn't its own; the latest is asked first.
    /// </summary>
    public void AddMaker<T>(Func<string, T?> make)
        where T : class
    {
        if (!_kinds.TryGetValue(typeof(T), out Kind? kind))
            _kinds.Add(typeof(T), kind = new Kind());
        kind.Makers.Insert(0, make);
        kind.Made.Clear();
    }

    /// <summary>Reads assets of a type from files of an extension, like ".png".</summary>
    public void AddReader<T>(string extension, Func<ContentFile, T?> read)
        where T : class => AddMaker(path => Files.Find(path, extension) is { } file ? read(file) : null);

    /// <summary>Takes in files that come while the game runs. What was made of the files that they replace is made anew.</summary>
    public void Replace(IEnumerable<ContentFile> files)
    {
        foreach (ContentFile file in files)
        {
            Files.Add(file);
            foreach (Kind kind in _kinds.Values)
            foreach (string path in kind.Made.Keys.Where(file.EndsWith).ToList())
                kind.Made.Remove(path);
        }
    }

    /// <summary>False where several games share a process, as in the tests: a collection would stop them all.</summary>
    public bool MayCollect { get; set; } = true;

    /// <summary>
    /// Releases everything that is no longer used, and reads changed files again. Takes a moment: for the time between
    /// two scenes.
    /// </summary>
    public void UnloadUnused()
    {
        List<(Kind Kind, string Path, WeakReference Asset)> loosened = Loosen();
        if (MayCollect)
            GC.Collect();
        foreach ((Kind kind, string path, WeakReference asset) in loosened)
            if (asset.Target is { } used)
                kind.Made[path] = used;
    }

    /// <summary>A method of its own, so that no local variable holds an asset during the collection.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<(Kind Kind, string Path, WeakReference Asset)> Loosen()
    {
        var loosened = new List<(Kind, string, WeakReference)>();
        foreach (Kind kind in _kinds.Values)
        {
            foreach ((string path, object? asset) in kind.Made)
                if (asset is not (null or Keel.Template))
                    loosened.Add((kind, path, new WeakReference(asset)));
            kind.Made.Clear();
        }
        _trees.Clear();
        _style = null;
        Engine.Scenes.ForgetTemplates();
        return loosened;
    }

    internal bool CanGet(Type type) => _kinds.ContainsKey(type);

    internal object? Get(Type type, string path)
    {
        object? asset = TryGet(type, path, out string? problem);
        if (problem is not null)
            Engine.Log.Warn(problem);
        return asset;
    }

    /// <summary>The asset or null. An error is logged once for each path.</summary>
    internal object? TryGet(Type type, string path, out string? problem)
    {
        problem = null;
        if (path.Length == 0 || !_kinds.TryGetValue(type, out Kind? kind))
            return null;
        if (kind.Made.TryGetValue(path, out object? asset))
            return asset;
        try
        {
            for (int i = 0; asset is null && i < kind.Makers.Count; i++)
                asset = kind.Makers[i](path);
            if (asset is null)
                problem = $"there is no {type.Name} '{path}'";
        }
        catch (Exception e)
        {
            // Faults of files speak for themselves; those of code need their place.
            object what = e is IOException or InvalidDataException or AmbiguousContentException ? e.Message : e;
            problem = $"{type.Name} '{path}': {what}";
        }
        kind.Made[path] = asset;
        return asset;
    }

    /// <summary>
    /// The tree file that a line means by its second word. A file never means itself: there the word is a class.
    /// </summary>
    internal TreeFile? FindTree(string path, ContentFile near, List<ContentProblem> problems) =>
        Files.Find(path, ".tree", near) is { } file && file != near ? ReadTree(file, problems) : null;

    internal TreeFile ReadTree(ContentFile file, List<ContentProblem> problems)
    {
        if (!_trees.TryGetValue(file, out TreeFile? tree))
            _trees.Add(file, tree = TreeReader.Read(file, problems));
        return tree;
    }

    private Template? ReadTemplate(ContentFile file)
    {
        var problems = new List<ContentProblem>();
        NodePlan? plan = new TemplateBinder(this, problems).BindTemplate(ReadTree(file, problems));
        Log(problems);
        return plan is null ? null : new Template(Engine, plan);
    }

    private BehaviorSource? ReadBehavior(ContentFile file)
    {
        var problems = new List<ContentProblem>();
        BehaviorSource? source = BehaviorReader.Read(this, file, problems);
        Log(problems);
        return source;
    }

    internal void Log(List<ContentProblem> problems)
    {
        foreach (ContentProblem problem in problems)
            Engine.Log.Error(problem.ToString());
    }
}
