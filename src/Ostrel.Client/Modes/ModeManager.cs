namespace Ostrel.Client.Modes;

/// <param name="id">What queue and team requests carry.</param>
/// <param name="name">Key of the name's text.</param>
/// <param name="detail">Key of the text of the rules.</param>
public sealed record ModeInfo(long id, string name, string detail)
{
    /// <summary>The rules in the player's language, one a line.</summary>
    public string[] Rules =>
        GameDataManager.ShareManager.GetLocalizedString(detail).Split(["\\n", "\n"], StringSplitOptions.RemoveEmptyEntries);
}

/// <summary>The catalogue of battle modes.</summary>
public sealed class ModeManager
{
    private readonly FromTables<Dictionary<string, ModeInfo>> _modes = new(LoadBattleInfo);

    public static ModeManager Instance => Scope.Program.Get<ModeManager>();

    /// <summary>By key name, in the order of the table.</summary>
    public IReadOnlyDictionary<string, ModeInfo> ModeInfoDic => _modes.Value;

    /// <summary>What a mode is called in the player's language; empty for one that the catalogue lacks.</summary>
    public string NameOf(long id) => Localized.Text(ModeInfoDic.Values.FirstOrDefault(mode => mode.id == id)?.name ?? "");

    /// <summary>A mode in which only ships fight that the player's league admits.</summary>
    public bool IsRanking(long id) => ModeInfoDic.GetValueOrDefault(BattleModes.Ranking)?.id == id;

    private static Dictionary<string, ModeInfo> LoadBattleInfo() =>
        GameTables
            .Rows("SelectBattleModes")
            .Where(static row => row.GetString("keyname") is not ("ffa" or "practice"))
            .ToDictionary(
                static row => row.GetString("keyname")!,
                static row => new ModeInfo(row.GetInt("id"), row.GetString("i18n_name") ?? "", row.GetString("i18n_detail") ?? "")
            );
}
