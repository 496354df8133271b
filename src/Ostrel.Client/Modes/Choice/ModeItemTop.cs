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
        commanderExp.Active = mode is not (BattleModes.Expedition or BattleModes.FleetRace);
        parts.Active = mode is not (BattleModes.Regular or BattleModes.Ladder or BattleModes.Expedition or BattleModes.FleetRace);
        globalExp.Active = shipExp.Active = mode is not (BattleModes.Campaign or BattleModes.FleetRace);
        RewardExtra.Active = mode is BattleModes.Campaign or BattleModes.Expedition;
    }
}
