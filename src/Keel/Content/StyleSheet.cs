namespace Keel;

/// <summary>
/// Colours, sizes and fonts by name, so that all screens look alike and change together. Each line of
/// <c>content/style.txt</c> is <c>name = value</c>; a value may use names that stand above it.
/// </summary>
public sealed class StyleSheet
{
    private readonly Dictionary<string, string> _values = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, string> Values => _values;

    /// <summary>The value as written, or null.</summary>
    public string? Find(string name) => _values.GetValueOrDefault(name);

    /// <summary>The colour of that name; a glaring one if there is none.</summary>
    public Color Color(string name) => Find(name) is { } text && Keel.Color.TryParse(text, out Color color) ? color : new Color(1, 0, 1);

    public float Number(string name, float otherwise = 0) =>
        float.TryParse(Find(name), System.Globalization.CultureInfo.InvariantCulture, out float number) ? number : otherwise;

    internal static StyleSheet Read(ContentFile? file, List<ContentProblem> problems)
    {
        var sheet = new StyleSheet();
        if (file is null)
            return sheet;
        int number = 0;
        foreach (string line in file.ReadText().Split('\n'))
        {
            number++;
            int comment = line.IndexOf("//", StringComparison.Ordinal);
            string text = (comment < 0 ? line : line[..comment]).Trim();
            if (text.Length == 0)
                continue;
            int equals = text.IndexOf('=');
            if (equals <= 0)
            {
                problems.Add(new ContentProblem(file.Path, number, "a line of the style sheet is 'name = value'"));
                continue;
            }
            string value = Substitution.Replace(text[(equals + 1)..].Trim(), '$', sheet.Find, out string? unknown);
            if (unknown is not null)
                problems.Add(new ContentProblem(file.Path, number, $"no value is named ${unknown} above this line"));
            if (!sheet._values.TryAdd(text[..equals].Trim(), value))
                problems.Add(new ContentProblem(file.Path, number, $"'{text[..equals].Trim()}' is there twice"));
        }
        return sheet;
    }
}
