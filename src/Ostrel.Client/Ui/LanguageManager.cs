using Keel;

namespace Ostrel.Client.Ui;

/// <summary>The texts of all languages, and which of them the player reads.</summary>
public sealed class LanguageManager
{
    private const string ChoiceKey = "GameLanguage";
    private const string Default = "Chinese";

    private static readonly (string Locale, string Language)[] s_locales =
        [("zh_TW", "Traditional Chinese"), ("zh_HK", "Traditional Chinese"), ("zh", "Chinese"), ("ko", "Korean"), ("en", "English")];

    private readonly Dictionary<string, string[]> _texts = [];

    public static LanguageManager Instance { get; } = new();

    /// <summary>The languages by the names under which the game keeps them.</summary>
    public IReadOnlyList<string> Languages => _texts.GetValueOrDefault("KEY") ?? [Default];

    /// <summary>Reads all texts from the game's tables.</summary>
    public void Load()
    {
        _texts.Clear();
        using var rows = DB.Get().Read("select sentence, content from localization");
        while (rows.Read()) _texts[rows.GetString("sentence")!] = rows.GetString("content")!.Replace("\\n", "\n").Split(";;;");
    }

    /// <summary>The language that the player chose, or else that of his system.</summary>
    public void ConfigureSystemLanguage()
    {
        string system = Environment.GetEnvironmentVariable("LC_ALL") ?? Environment.GetEnvironmentVariable("LANG") ?? "";
        string known = s_locales.FirstOrDefault(locale => system.StartsWith(locale.Locale, StringComparison.Ordinal)).Language ?? Default;
        Show(Engine.Current.Preferences.GetText(ChoiceKey, known));
    }

    /// <summary>Shows all texts in another language at once.</summary>
    public void SwitchLanguage(string language)
    {
        Engine.Current.Preferences.Set(ChoiceKey, language);
        Show(language);
    }

    private void Show(string language)
    {
        int column = Math.Max(0, Languages.ToList().IndexOf(language));
        Engine.Current.Texts.Replace(Languages[column], _texts.ToDictionary(text => text.Key, text => text.Value.ElementAtOrDefault(column) ?? ""));
    }
}
