namespace Keel;

/// <summary>
/// The files under a content folder, found by path without extension and without regard to letter case. The front of a
/// path can be left out while only one file fits.
/// </summary>
public sealed class ContentFiles
{
    private readonly Dictionary<string, List<ContentFile>> _byName = new(StringComparer.OrdinalIgnoreCase);
    private readonly List<ContentFile> _all = [];

    public IReadOnlyList<ContentFile> All => _all;

    /// <summary>Changes whenever files are taken in.</summary>
    public int Version { get; private set; }

    /// <summary>Takes in all files below a folder. As updates, they replace those of the same path that were there.</summary>
    /// <param name="prefix">Put before their paths, with its slash.</param>
    /// <param name="isWanted">Chooses files by their path below the folder; null takes all.</param>
    public ContentFiles AddFolder(string folder, string prefix = "", Func<string, bool>? isWanted = null)
    {
        string root = Path.GetFullPath(folder);
        foreach (string path in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            if (Path.GetRelativePath(root, path).Replace('\\', '/') is var name && isWanted?.Invoke(name) != false)
                Add(new ContentFile(prefix + name, () => File.OpenRead(path)));
        return this;
    }

    /// <summary>Adds a text that is no file, as tests do.</summary>
    public ContentFiles AddText(string path, string text)
    {
        Add(new ContentFile(path, () => new MemoryStream(System.Text.Encoding.UTF8.GetBytes(text))));
        return this;
    }

    /// <summary>The file of that path and extension, or null. One that lies beside <paramref name="near"/> goes first.</summary>
    /// <exception cref="AmbiguousContentException">Several files fit.</exception>
    public ContentFile? Find(string path, string extension, ContentFile? near = null)
    {
        path = path.Trim('/');
        if (!_byName.TryGetValue(path[(path.LastIndexOf('/') + 1)..], out List<ContentFile>? sameName))
            return null;
        ContentFile? found = null,
            other = null;
        foreach (ContentFile file in sameName)
        {
            if (!file.HasExtension(extension) || !file.EndsWith(path))
                continue;
            if (file.Key.Length == path.Length || near is not null && file.IsBeside(near, path))
                return file;
            if (found is null)
                found = file;
            else
                other ??= file;
        }
        return other is null ? found : throw new AmbiguousContentException($"'{path}' may be {found!.Path} or {other.Path}");
    }

    internal void Add(ContentFile file)
    {
        Version++;
        string name = file.Key[(file.Key.LastIndexOf('/') + 1)..];
        if (!_byName.TryGetValue(name, out List<ContentFile>? sameName))
            _byName.Add(name, sameName = []);
        ContentFile? old = sameName.Find(f => f.Path.Equals(file.Path, StringComparison.OrdinalIgnoreCase));
        if (old is not null)
        {
            sameName.Remove(old);
            _all.Remove(old);
        }
        sameName.Add(file);
        _all.Add(file);
    }
}

public sealed class AmbiguousContentException(string message) : Exception(message);

/// <summary>One file of the content: its path from the content folder on, with forward slashes.</summary>
public sealed class ContentFile(string path, Func<Stream> open)
{
    public string Path { get; } = path;

    /// <summary>The path without extension: what other files and code call it by.</summary>
    public string Key { get; } = path[..^System.IO.Path.GetExtension(path).Length];

    internal bool IsScene => Path.StartsWith("scenes/", StringComparison.OrdinalIgnoreCase);

    public Stream Open() => open();

    public string ReadText()
    {
        using var reader = new StreamReader(Open());
        return reader.ReadToEnd();
    }

    public byte[] ReadBytes()
    {
        using Stream stream = Open();
        var all = new MemoryStream();
        stream.CopyTo(all);
        return all.ToArray();
    }

    internal bool HasExtension(string extension) =>
        Path.Length == Key.Length + extension.Length && Path.EndsWith(extension, StringComparison.OrdinalIgnoreCase);

    internal bool EndsWith(string path) =>
        Key.EndsWith(path, StringComparison.OrdinalIgnoreCase) && (Key.Length == path.Length || Key[^(path.Length + 1)] == '/');

    internal bool IsBeside(ContentFile other, string path)
    {
        ReadOnlySpan<char> folder = other.Key.AsSpan(0, other.Key.LastIndexOf('/') + 1);
        return Key.Length == folder.Length + path.Length && Key.AsSpan().StartsWith(folder, StringComparison.OrdinalIgnoreCase);
    }
}
