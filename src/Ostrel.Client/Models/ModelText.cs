/*
 * Reads indented text into a tree of entries and hands out their settings as typed values. Parse
 * cuts the text into lines, ParseLine splits each into word, names and settings, and a stack of
 * open entries decides whose Lines the new one joins. Settings stay text until someone asks for
 * them, so a malformed number, colour or range only fails then, with a FormatException that names
 * file and line. A missing setting is no error: the getters fall back to a default.
 */
using System.Globalization;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// One line of a model sheet: a word, names, and settings as key=value. Deeper lines belong to it; "#" begins a remark.
/// </summary>
public sealed class ModelText(string word, string[] names, Dictionary<string, string> settings, string place)
{
    public string Word { get; } = word;

    public IReadOnlyList<string> Names { get; } = names;

    public List<ModelText> Lines { get; } = [];

    /// <summary>File and line, for messages.</summary>
    public string Place { get; } = place;

    /// <summary>
    /// The first word without "=" counts as the name, so bare flags have to come after it.
    /// </summary>
    public string Name => Names.Count > 0 ? Names[0] : throw new FormatException($"{Place}: {Word} has no name");

    /// <summary>True for a setting and for a bare word.</summary>
    public bool Has(string key) => settings.ContainsKey(key) || Names.Contains(key);

    public string Text(string key, string otherwise = "") => settings.GetValueOrDefault(key, otherwise);

    /// <summary>
    /// The default covers only a missing key; a value that can't be read throws.
    /// </summary>
    public float Number(string key, float otherwise = 0) => settings.TryGetValue(key, out string? text) ? Number(key, text) : otherwise;

    /// <summary>So many numbers with commas between them; none when the setting is missing.</summary>
    public float[] Numbers(string key, int count)
    {
        // Empty parts are skipped, so "1,,2" counts as two numbers and "key=" gives none, just
        // like a missing key.
        float[] numbers = [.. Text(key).Split(',', StringSplitOptions.RemoveEmptyEntries).Select(part => Number(key, part))];
        return numbers.Length == 0 || numbers.Length == count
            ? numbers
            : throw new FormatException($"{Place}: {key} takes {count} numbers here");
    }

    public Color Color(string key, Color otherwise)
    {
        if (!settings.TryGetValue(key, out string? text))
            return otherwise;
        // The type needs its namespace here because plain Color in an expression would mean this
        // method.
        if (Keel.Color.TryParse(text, out Color color))
            return color;
        throw new FormatException($"{Place}: {key}={text} is no colour");
    }

    /// <summary>A range such as "1920-1935", "1920-", "-1935" or "1920"; a line without the setting holds for every number.</summary>
    public bool HoldsFor(string key, int number)
    {
        if (!settings.TryGetValue(key, out string? text))
            return true;
        // A single "1920" is both first and last element, so it sets both ends. An empty side
        // keeps its default: "-1935" runs from 0 to 1935, both included.
        string[] ends = text.Split('-');
        int first = 0,
            last = int.MaxValue;
        if (
            ends.Length <= 2
            && (ends[0].Length == 0 || int.TryParse(ends[0], out first))
            && (ends[^1].Length == 0 || int.TryParse(ends[^1], out last))
        )
            return number >= first && number <= last;
        throw new FormatException($"{Place}: {key}={text} is no range");
    }

    /// <summary>Whether the line is for a ship with the year and the components that it asks for.</summary>
    public bool HoldsFor(int year, ShipFit fit) =>
        HoldsFor("year", year) && HoldsFor("body", fit.Body) && HoldsFor("gun", fit.Gun) && HoldsFor("torpedo", fit.Torpedo);

    public static List<ModelText> Parse(string text, string file)
    {
        var top = new List<ModelText>();
        var open = new Stack<(int Depth, List<ModelText> Lines)>();
        // Depth -1 lies below every real indentation, so the top list is never popped and Peek
        // always finds a parent.
        open.Push((-1, top));
        int number = 0;
        foreach (string raw in text.Split('\n'))
        {
            // Counted before blank lines are skipped, so that messages give the line as an editor
            // shows it.
            number++;
            int remark = raw.IndexOf('#');
            // A "#" cuts the line wherever it stands, so names and values can't contain one.
            // TrimEnd also removes the carriage return of Windows line ends.
            string line = (remark < 0 ? raw : raw[..remark]).TrimEnd();
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length == 0)
                continue;
            int depth = line.Length - line.TrimStart().Length;
            // Closes siblings and deeper entries. After depths 0, 2 and 4, a line at 2 pops 4 and
            // 2 and joins the entry at 0.
            while (open.Peek().Depth >= depth)
                open.Pop();
            ModelText entry = ParseLine(parts, $"{file}:{number}");
            open.Peek().Lines.Add(entry);
            open.Push((depth, entry.Lines));
        }
        return top;
    }

    /// <summary>
    /// The invariant culture keeps "0.5" the same number on systems that write a decimal comma.
    /// </summary>
    private float Number(string key, string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
            ? number
            : throw new FormatException($"{Place}: {key}={text} is no number");

    private static ModelText ParseLine(string[] parts, string place)
    {
        var names = new List<string>();
        var settings = new Dictionary<string, string>();
        foreach (string part in parts.AsSpan(1))
        {
            // Only the first "=" splits, so "a=b=c" sets a to "b=c". Repeated keys throw, while
            // repeated names are kept.
            int equals = part.IndexOf('=');
            if (equals < 0)
                names.Add(part);
            else if (!settings.TryAdd(part[..equals], part[(equals + 1)..]))
                throw new FormatException($"{place}: {part[..equals]} stands twice");
        }
        return new ModelText(parts[0], [.. names], settings, place);
    }
}
