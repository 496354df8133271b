using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Modes;

/// <summary>The kinds of rewards that a mode gives, at the top of its card.</summary>
public sealed class ModeItemTop : Component
{
    public Node commanderExp = null!,
        parts = null!,
        globalExp = null!,
        shipExp = null!,
        RewardExtra = null!;

    public void SetData(string mode)
    {
        commanderExp.Active = mode != BattleModes.Expedition;
        parts.Active = mode is not (BattleModes.Regular or BattleModes.Ladder or BattleModes.Expedition);
        globalExp.Active = shipExp.Active = mode != BattleModes.Campaign;
        RewardExtra.Active = mode is BattleModes.Campaign or BattleModes.Expedition;
    }
}
