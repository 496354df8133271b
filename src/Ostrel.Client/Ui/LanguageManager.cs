using Keel;

namespace Ostrel.Client.Ui;

/// <summary>The texts of all languages, and which of them the player reads.</summary>
public sealed class LanguageManager
{
    private const string ChoiceKey = "GameLanguage";
    private const string Chinese = "Chinese",
        English = "English",
        Traditional = "Traditional Chinese",
        Korean = "Korean";

    private readonly Dictionary<string, string[]> _texts = [];

    public static LanguageManager Instance => Scope.Program.Get<LanguageManager>();

    /// <summary>The languages by the names under which the game keeps them.</summary>
    public IReadOnlyList<string> Languages => _texts.GetValueOrDefault("KEY") ?? [Chinese];

    /// <summary>The language for a system's locale, such as "zh_TW.UTF-8". Who speaks none of ours most likely reads English.</summary>
    public static string LanguageOf(string? locale) =>
        (locale ?? "").Split('.', '@')[0].Split('_', '-') switch
        {
            ["zh", "TW" or "HK" or "MO" or "Hant", ..] => Traditional,
            ["zh" or "", ..] => Chinese,
            ["ko", ..] => Korean,
            _ => English,
        };

    /// <summary>Reads all texts from the game's tables.</summary>
    public void Load()
    {
        _texts.Clear();
        using Orvanta.Db.DbQuery rows = DB.Get().Read("select sentence, content from localization");
        while (rows.Read())
            _texts[rows.GetString("sentence")!] = rows.GetString("content")!.Replace("\\n", "\n").Split(";;;");
    }

    /// <summary>The language that the player chose, or else that of his system.</summary>
    public void ConfigureSystemLanguage() =>
        Show(Engine.Current.Preferences.GetText(ChoiceKey, LanguageOf(Engine.Current.Texts.SystemLocale)));

    /// <summary>Shows all texts in another language at once.</summary>
    public void SwitchLanguage(string language)
    {
        Engine.Current.Preferences.Set(ChoiceKey, language);
        Show(language);
    }

    /// <summary>What a language calls itself.</summary>
    public string DisplayName(string language) => _texts.GetValueOrDefault("Language")?.ElementAtOrDefault(ColumnOf(language)) ?? language;

    private static string TagOf(string language) =>
        language switch
        {
            Traditional => "zh-TW",
            Korean => "ko",
            English => "en",
            _ => "zh-CN",
        };

    private int ColumnOf(string language) => Math.Max(0, Languages.ToList().IndexOf(language));

    private void Show(string language)
    {
        int column = ColumnOf(language);
        var texts = _texts.ToDictionary(text => text.Key, text => text.Value.ElementAtOrDefault(column) ?? "");
        Engine.Current.Texts.Replace(Languages[column], texts, TagOf(Languages[column]));
    }
}
