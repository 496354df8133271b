using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Seasons;

namespace Ostrel.Client.Modes;

/// <summary>The rules of a mode.</summary>
public sealed class ModeDeatailView : Component
{
    public Label modeNameLab = null!;
    public Node grid = null!,
        rewardContainer = null!;
    public Template rulePrefab = null!;

    /// <summary>A mode that the catalogue lacks opens nothing.</summary>
    public static void Open(string mode)
    {
        if (mode == BattleModes.Ranking)
            RankingDetail.Open();
        else if (mode == BattleModes.SprintRace)
            SprintDetail.Open();
        else if (ModeManager.Instance.ModeInfoDic.TryGetValue(mode, out ModeInfo? info))
            UiRoot.Open<ModeDeatailView>("ModeRules")?.InitStatus(mode, info);
    }

    private void InitStatus(string keyName, ModeInfo info)
    {
        modeNameLab.Key = info.name;
        rewardContainer.Active = keyName is BattleModes.Regular or BattleModes.Ladder;
        grid.FillRows(rulePrefab, info.Rules, static (row, rule) => row.Part<Label>("Text").Text = rule);
    }
}
