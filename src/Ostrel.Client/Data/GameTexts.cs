using Keel;

namespace Ostrel.Client.Data;

/// <summary>The game's texts in all its languages.</summary>
public sealed class GameTexts
{
    private readonly Dictionary<(long Language, string Key), string> _texts = [];

    public GameTexts(IEnumerable<IRow> rows)
    {
        foreach (IRow row in rows)
            _texts[(row.GetInt("language"), row.GetString("detailKey")!)] = row.GetString("description")!.Replace("\\\"", "\"");
    }

    /// <summary>The player's language as the tables number it. A language that they lack counts as the first.</summary>
    public static long LanguageId =>
        Engine.Current.Texts.Language switch
        {
            "English" => 2,
            "Traditional Chinese" => 3,
            "Korean" => 4,
            _ => 1,
        };

    /// <summary>The player's language as servers write it.</summary>
    public static string LanguageKey =>
        LanguageId switch
        {
            2 => "en_US",
            3 => "zh_TW",
            4 => "kr_KR",
            _ => "zh_CN",
        };

    /// <summary>The text in the player's language; the widgets' own text when the tables have none.</summary>
    public string this[string key] => _texts.GetValueOrDefault((LanguageId, key)) ?? Engine.Current.Texts[key];
}
