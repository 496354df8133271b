/*
 * Lists the rules of a mode from the catalogue, one row for each line. Ranking and the sprint race
 * are passed on to panels of their own.
 */
using Keel;
using Ostrel.Client.Seasons;

namespace Ostrel.Client.Modes;

/// <summary>The rules of a mode.</summary>
public sealed class ModeDeatailView : Component
{
    public Label ModeName = null!;
    public Node Grid = null!,
        Rewards = null!;
    public Template Rule = null!;

    /// <summary>A mode that the catalogue lacks opens nothing.</summary>
    public static void Open(string mode)
    {
        // These two are tested before the catalogue is consulted, so their rules open even if it
        // has no entry for them.
        if (mode == BattleModes.Ranking)
            RankingDetail.Open();
        else if (mode == BattleModes.SprintRace)
            SprintDetail.Open();
        else if (ModeManager.Instance.ModeInfoDic.TryGetValue(mode, out ModeInfo? info))
            UiRoot.Open<ModeDeatailView>("ModeRules")?.InitStatus(mode, info);
    }

    private void InitStatus(string keyName, ModeInfo info)
    {
        ModeName.Key = info.name;
        // Other modes that reach this panel show their rules alone.
        Rewards.Active = keyName is BattleModes.Regular or BattleModes.Ladder;
        Grid.FillRows(Rule, info.Rules, static (row, rule) => row.Part<Label>("Text").Text = rule);
    }
}
