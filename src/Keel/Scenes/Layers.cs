namespace Keel;

/// <summary>
/// Names of the layers that nodes are on: they decide what a camera sees and what meets what. <c>content/layers.txt</c>
/// has one name a line, the first being layer 0, where every node starts.
/// </summary>
public sealed class Layers
{
    internal const int Most = 32;

    private readonly Assets _assets;
    private string[]? _names;

    internal Layers(Assets assets) => _assets = assets;

    public IReadOnlyList<string> Names => _names ??= Read();

    /// <summary>The layer's number. A name that nobody knows is layer 0, with a line in the log.</summary>
    public int Number(string name)
    {
        int number = Find(name);
        if (number < 0)
            _assets.Engine.Log.Warn($"There is no layer '{name}'");
        return Math.Max(number, 0);
    }

    /// <summary>One bit for each of the layers, as cameras and rays take them.</summary>
    public uint Mask(params ReadOnlySpan<string> names)
    {
        uint mask = 0;
        foreach (string name in names)
            if (Find(name) is >= 0 and int number)
                mask |= 1u << number;
        return mask;
    }

    internal int Find(string name)
    {
        for (int i = 0; i < Names.Count; i++)
            if (Names[i].Equals(name, StringComparison.OrdinalIgnoreCase))
                return i;
        return -1;
    }

    private string[] Read()
    {
        string text = _assets.Files.Find("layers", ".txt")?.ReadText() ?? "Default";
        string[] names = text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        if (names.Length > Most)
            throw new InvalidDataException($"layers.txt has {names.Length} layers, {Most} are possible");
        return names;
    }
}
