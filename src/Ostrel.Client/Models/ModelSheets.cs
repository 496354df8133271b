using Keel;

namespace Ostrel.Client.Models;

/// <summary>The model sheets of content/models: hull forms, bridges, funnels and nations, by name.</summary>
public sealed class ModelSheets
{
    private readonly Dictionary<(string Word, string Name), ModelText> _entries = [];

    public void Add(string text, string file)
    {
        foreach (ModelText entry in ModelText.Parse(text, file))
            if (!_entries.TryAdd((entry.Word, entry.Name), entry))
                throw new FormatException($"{entry.Place}: {entry.Word} {entry.Name} stands twice");
    }

    public static ModelSheets Load(ContentFiles content)
    {
        var sheets = new ModelSheets();
        foreach (ContentFile file in content.All)
            if (file.Path.StartsWith("models/", StringComparison.Ordinal) && file.Path.EndsWith(".txt", StringComparison.Ordinal))
                sheets.Add(file.ReadText(), file.Path);
        return sheets;
    }

    public ModelText? Find(string word, string name) => _entries.GetValueOrDefault((word, name));

    /// <param name="asker">The line that names the entry, for the message when there is none.</param>
    public ModelText Get(string word, string name, ModelText asker) =>
        Find(word, name) ?? throw new FormatException($"{asker.Place}: there is no {word} called {name}");
}
