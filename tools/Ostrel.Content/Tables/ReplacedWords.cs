using System.Text.RegularExpressions;

namespace Ostrel.Content.Tables;

/// <summary>
/// Keeps one name for one thing: refuses the words of content/texts/replaced in the texts of their language. A Chinese text that is
/// its own key stays as code wants it.
/// </summary>
public sealed class ReplacedWords
{
    private readonly List<(string Language, string Word, string Instead, Regex Use)> _words = [];

    public void Load(string root, Report report)
    {
        foreach (string path in ContentFiles.In(root, "texts/replaced", "*.tsv"))
        {
            if (TableReader.Read(root, path, report) is not { } file)
                continue;
            foreach (Row row in file.Rows)
            {
                (string language, string word) = (file.Get(row, "language"), file.Get(row, "word"));
                // Only English has spaces around its words.
                var use = new Regex(language == "en" ? $@"\b{Regex.Escape(word)}\b" : Regex.Escape(word), RegexOptions.IgnoreCase);
                _words.Add((language, word, file.Get(row, "instead"), use));
            }
        }
    }

    public void Check(Source at, string key, string language, string text, Report report)
    {
        if (text == key)
            return;
        foreach ((_, string word, string instead, _) in _words.Where(known => known.Language == language && known.Use.IsMatch(text)))
            report.Error(at, $"the text \"{key}\" says \"{word}\"; the game's word is \"{instead}\"");
    }
}
