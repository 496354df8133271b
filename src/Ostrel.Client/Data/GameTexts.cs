using Keel;

namespace Ostrel.Client.Data;

/// <summary>The game's texts in all its languages.</summary>
public sealed class GameTexts
{
    /// <summary>The languages by the name that the widgets know; any other name counts as the first.</summary>
    private static readonly (string Name, long Id, string Key)[] Languages =
        [("Chinese", 1, "zh_CN"), ("English", 2, "en_US"), ("Traditional Chinese", 3, "zh_TW"), ("Korean", 4, "kr_KR")];

    private readonly Dictionary<(long Language, string Key), string> _texts = [];

    public GameTexts(IEnumerable<IRow> rows)
    {
        foreach (var row in rows)
            _texts[(row.GetInt("language"), row.GetString("detailKey")!)] = row.GetString("description")!.Replace("\\\"", "\"");
    }

    public static long LanguageId => Current.Id;

    public static string LanguageKey => Current.Key;

    private static (string Name, long Id, string Key) Current
    {
        get
        {
            var name = Engine.Current.Texts.Language;
            return Array.Find(Languages, language => language.Name == name) is { Id: > 0 } known ? known : Languages[0];
        }
    }

    /// <summary>The text in the player's language; the widgets' own text when the tables have none.</summary>
    public string this[string key] => _texts.GetValueOrDefault((LanguageId, key)) ?? Engine.Current.Texts[key];
}
