namespace Keel;

/// <summary>All pictures of all atlases by name. An atlas is a text file, content/**/*.atlas; docs/screens.md describes it.</summary>
public sealed class SpriteLibrary
{
    private readonly Engine _engine;
    private readonly Dictionary<string, AtlasSprite> _byName = new(StringComparer.Ordinal);
    private readonly Dictionary<string, SpriteAtlas> _atlases = new(StringComparer.OrdinalIgnoreCase);
    private int _filesSeen;

    internal SpriteLibrary(Engine engine)
    {
        _engine = engine;
        engine.Assets.KnownNames["sprite"] = name => Find(name) is not null;
    }

    /// <summary>The picture of that name, from one atlas or from the first that has it; or null.</summary>
    public AtlasSprite? Find(string name, string atlas = "")
    {
        if (name.Length == 0)
            return null;
        return atlas.Length == 0 ? All.GetValueOrDefault(name) : Atlas(atlas)?.Find(name);
    }

    /// <summary>An atlas by its name; a path before it is not needed.</summary>
    public SpriteAtlas? Atlas(string path)
    {
        _ = All;
        if (_atlases.TryGetValue(path, out SpriteAtlas? known))
            return known;
        string name = path[(path.LastIndexOf('/') + 1)..];
        return _engine.Assets.Files.Find(name, ".atlas") is { } file ? _atlases[path] = _atlases[file.Key] : null;
    }

    /// <summary>Reads all atlases and reports their errors, for the content check.</summary>
    public void Check(List<ContentProblem> problems) => Load(problems);

    /// <summary>Files may come later, with an update: then all is read again.</summary>
    private Dictionary<string, AtlasSprite> All
    {
        get
        {
            if (_filesSeen == _engine.Assets.Files.Version)
                return _byName;
            var problems = new List<ContentProblem>();
            Load(problems);
            _engine.Assets.Log(problems);
            return _byName;
        }
    }

    private void Load(List<ContentProblem> problems)
    {
        _filesSeen = _engine.Assets.Files.Version;
        _byName.Clear();
        _atlases.Clear();
        foreach (ContentFile file in _engine.Assets.Files.All)
        {
            if (!file.HasExtension(".atlas"))
                continue;
            SpriteAtlas atlas = AtlasReader.Read(file, _engine.Assets, problems);
            _atlases.Add(file.Key, atlas);
            foreach (AtlasSprite sprite in atlas.Sprites)
                _byName.TryAdd(sprite.Name, sprite);
        }
    }
}

/// <summary>Pictures that belong together, in the order of their file.</summary>
public sealed class SpriteAtlas(string name, IReadOnlyList<AtlasSprite> sprites)
{
    private readonly Dictionary<string, AtlasSprite> _byName = sprites.ToDictionary(static s => s.Name);

    public string Name { get; } = name;

    public IReadOnlyList<AtlasSprite> Sprites { get; } = sprites;

    public AtlasSprite? Find(string name) => _byName.GetValueOrDefault(name);
}
