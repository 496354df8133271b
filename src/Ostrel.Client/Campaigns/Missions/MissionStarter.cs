using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>In a campaign battle, adds what runs it: its script, or its waves one after another.</summary>
public sealed class MissionStarter : Component
{
    protected override void OnStarted()
    {
        if (BattleManager.Mode != BattleManager.BattleMode.PVE || PVEManager.Instance.CurrentBattleData is not { } run)
            return;
        if (run.BattleNodeData.UseNewPveBattle)
            Node.Add<PVEBattle>();
        else
            Node.Add<PVEBattleController>();
    }
}
