namespace Ostrel.Content.Tables;

/// <summary>
/// All texts of the game in its four languages. They come from content/texts (key, Chinese, English, Traditional Chinese, Korean;
/// "\n" is a line break) and from builders, and become two tables: text_prototypes with a row for each language,
/// and localization with all languages of a key in one row.
/// </summary>
public sealed class Texts(Report report)
{
    private static readonly string[] s_languages = ["zh", "en", "tw", "ko"];
    private readonly Dictionary<string, (Source At, string[] Languages)> _texts = [];
    private readonly ReplacedWords _replaced = new();

    public static int LanguageCount => s_languages.Length;

    /// <summary>Each key with its place.</summary>
    public IEnumerable<(string Key, Source At)> Keys => _texts.Select(text => (text.Key, text.Value.At));

    public bool Contains(string key) => _texts.ContainsKey(key);

    /// <summary>The text in one language; empty with a report when it is missing.</summary>
    public string this[string key, int language]
    {
        get
        {
            if (_texts.TryGetValue(key, out (Source At, string[] Languages) text))
                return text.Languages[language];
            report.Error(new Source("content/texts", 0), $"the text \"{key}\" is missing");
            return "";
        }
    }

    public void Load(string root)
    {
        _replaced.Load(root, report);
        foreach (string path in ContentFiles.In(root, "texts", "*.tsv"))
        {
            if (TableReader.Read(root, path, report) is not { } file)
                continue;
            if (s_languages.Prepend("key").FirstOrDefault(c => !file.Has(c)) is { } missing)
                report.Error(new Source(Path.GetRelativePath(root, path), 1), $"there is no column {missing}");
            else
                foreach (Row row in file.Rows)
                    Add(row.At, file.Get(row, "key"), [.. s_languages.Select(l => file.Get(row, l))]);
        }
    }

    public void Add(Source at, string key, string[] languages)
    {
        if (!_texts.TryAdd(key, (at, languages)))
            report.Error(at, $"the text \"{key}\" is there twice");
        if (Array.FindIndex(languages, l => l.Length == 0) is >= 0 and var missing)
            report.Error(at, $"the text \"{key}\" has no {s_languages[missing]}");
        CheckPlaceholders(at, key, languages);
        for (int i = 0; i < languages.Length; i++)
            _replaced.Check(at, key, s_languages[i], languages[i], report);
    }

    public void AddTables(Dataset data)
    {
        Table texts = data.Add(Table.Define("text", "language:int key text"));
        Table dictionary = data.Add(Table.Define("localization", "sentence content"));
        foreach ((string key, (Source at, string[] languages)) in _texts)
        {
            for (int i = 0; i < languages.Length; i++)
                texts.Add(at, ("language", i + 1), ("key", key), ("text", languages[i]));
            dictionary.Add(at, ("sentence", key), ("content", string.Join(";;;", languages)));
        }
    }

    /// <summary>A placeholder that one language lacks would lose a name or a number there.</summary>
    private void CheckPlaceholders(Source at, string key, string[] languages)
    {
        for (int i = 0; i < 10; i++)
        {
            string placeholder = "{" + i + "}";
            int with = languages.Count(l => l.Contains(placeholder, StringComparison.Ordinal));
            if (with > 0 && with < languages.Length)
                report.Error(at, $"the text \"{key}\" lacks {placeholder} in some languages");
        }
    }
}
