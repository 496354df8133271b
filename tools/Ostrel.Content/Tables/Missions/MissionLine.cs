/*
 * Splits a line of a mission file into words and settings and keeps track of which were used. Read
 * drops what follows "//", skips blank lines and makes an object of each other line. Callers fetch
 * parts through Word, Setting and the indexers, which note each request, and finally call
 * CheckAllRead to refuse the rest. The indexers throw for a missing part, while Word and Setting
 * return null.
 */
using System.Globalization;
using System.Numerics;

namespace Ostrel.Content.Tables.Missions;

/// <summary>A line of a mission file: words, and settings written as <c>name=value</c>. Its mistakes are a <see cref="FormatException"/>.</summary>
public sealed class MissionLine
{
    private readonly string[] _words;
    private readonly ILookup<string, string> _settings;
    private readonly HashSet<string> _asked = [];
    private readonly Vector3 _center;
    /// <summary>
    /// The count of words up to the highest one asked for. It starts at 1 because Kind reads the
    /// first word without going through Word.
    /// </summary>
    private int _wordsAsked = 1;

    /// <param name="center">The map's, from which places are measured.</param>
    private MissionLine(Source at, string[] parts, Vector3 center)
    {
        (At, _center) = (at, center);
        _words = [.. parts.Where(part => !part.Contains('='))];
        // Only the first "=" divides, so "a=b=c" is the setting a with the value "b=c".
        _settings = parts.Select(part => part.Split('=', 2)).Where(pair => pair.Length == 2).ToLookup(pair => pair[0], pair => pair[1]);
    }

    public Source At { get; }

    public string Kind => _words.FirstOrDefault() ?? "";

    public string this[int index] => Word(index) ?? throw new FormatException($"a word is missing after \"{_words[^1]}\"");

    public string this[string name] => Setting(name) ?? throw new FormatException($"{name}= is missing");

    public static string FileOf(string level) => $"content/tables/missions/{level}.mission";

    /// <summary>Empty if there is no such file.</summary>
    public static List<MissionLine> Read(string root, string level, Vector3 center) =>
        File.Exists(Path.Combine(root, FileOf(level)))
            ?
            [
                .. from line in File.ReadLines(Path.Combine(root, FileOf(level))).Index()
                let parts = line.Item.Split("//")[0].Split(' ', StringSplitOptions.RemoveEmptyEntries)
                where parts.Length > 0
                select new MissionLine(new Source(FileOf(level), line.Index + 1), parts, center),
            ]
            : [];

    /// <summary>
    /// The invariant culture makes "1.5" mean the same on every machine.
    /// </summary>
    public static float Number(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out float value) ? value : throw new FormatException($"\"{text}\" is no number");

    /// <summary>
    /// Asking for word 3 also marks words 1 and 2 as read, so only words beyond the highest index
    /// can be refused.
    /// </summary>
    public string? Word(int index)
    {
        _wordsAsked = Math.Max(_wordsAsked, index + 1);
        return _words.ElementAtOrDefault(index);
    }

    /// <summary>
    /// The name is noted even if the setting is absent. When it is given twice, the last one
    /// counts.
    /// </summary>
    public string? Setting(string name)
    {
        _asked.Add(name);
        return _settings[name].LastOrDefault();
    }

    public float Number(string name, float otherwise) => Setting(name) is { } text ? Number(text) : otherwise;

    /// <summary>"x,z" on the water, or "x,height,z".</summary>
    public Vector3 Point(string text) =>
        _center
        + text.Split(',').Select(part => Number(part)).ToArray() switch
        {
            [var x, var z] => new Vector3(x, 0, z),
            [var x, var y, var z] => new Vector3(x, y, z),
            _ => throw new FormatException($"\"{text}\" is no place"),
        };

    /// <summary>
    /// Places are parted by ";". With the map's centre at 500,500, "10,-20;0,0" gives 510,480 and
    /// 500,500.
    /// </summary>
    public Vector3[] Points(string name) => [.. this[name].Split(';').Select(Point)];

    /// <summary>Refuses what nobody has asked for: most likely it is misspelt.</summary>
    public void CheckAllRead()
    {
        // Words come before settings, and only the first leftover is named.
        if (_words.Skip(_wordsAsked).Concat(_settings.Select(setting => setting.Key).Except(_asked)).FirstOrDefault() is { } unread)
            throw new FormatException($"\"{unread}\" means nothing here");
    }
}
