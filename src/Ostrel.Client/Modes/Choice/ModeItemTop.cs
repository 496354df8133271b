/*
 * Switches the reward signs of a card on or off by mode.
 */
using Keel;

namespace Ostrel.Client.Modes;

/// <summary>The kinds of rewards that a mode gives, at the top of its card.</summary>
public sealed class ModeItemTop : Component
{
    public Node CommanderExperience = null!,
        Parts = null!,
        GlobalExperience = null!,
        ShipExperience = null!,
        RewardExtra = null!;

    public void SetData(string mode)
    {
        // Most signs are ruled by exclusion, so a new mode shows all but RewardExtra until it is
        // named here. The fleet race shows none; an expedition shows GlobalExperience,
        // ShipExperience and RewardExtra.
        CommanderExperience.Active = mode is not (BattleModes.Expedition or BattleModes.FleetRace);
        Parts.Active = mode is not (BattleModes.Regular or BattleModes.Ladder or BattleModes.Expedition or BattleModes.FleetRace);
        GlobalExperience.Active = ShipExperience.Active = mode is not (BattleModes.Campaign or BattleModes.FleetRace);
        RewardExtra.Active = mode is BattleModes.Campaign or BattleModes.Expedition;
    }
}
