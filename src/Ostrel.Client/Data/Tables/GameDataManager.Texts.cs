using Keel;

namespace Ostrel.Client.Data;

/// <remarks>Options and texts.</remarks>
public sealed partial class GameDataManager
{
    /// <summary>The whole-number options by key name.</summary>
    public IReadOnlyDictionary<string, long> GameOptions =>
        field ??= Rows("SelectOptions").ToDictionary(row => row.GetString("keyname")!, row => row.GetInt("value"));

    /// <summary>The player's language as the tables number it.</summary>
    public long LanguageId => GameTexts.LanguageId;

    /// <summary>The player's language as servers write it, for example "en_US".</summary>
    public string LanguageKey => GameTexts.LanguageKey;

    private GameTexts Texts => field ??= new GameTexts(Rows("SeletAllLocalization"));

    public long GetGameOption(GameOptionType option, long defaultValue = -1) => GetGameOption(option.Keyname(), defaultValue);

    public long GetGameOption(string keyname, long defaultValue = -1) => GameOptions.GetValueOrDefault(keyname, defaultValue);

    public string GetLocalizedString([NameOf("text")] string? key) => key is null ? "" : Texts[key];
}
