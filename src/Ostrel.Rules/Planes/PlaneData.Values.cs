/*
 * Maps each ability of a squadron to a pair of ship property ids, one for torpedo planes and one
 * for bombers. Value picks the id by the squadron's Type and asks the carrier for it at each read,
 * so a change in the carrier's properties shows at once. The rest of the class builds durability
 * and waiting times on these values.
 */
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

/// <summary>What the planes can do: battle values of their carrier, 0 for what their type lacks.</summary>
public sealed partial class PlaneData
{
    public double MaxDurability => Value(TplaneDurability, BplaneDurability);

    public double Level => Value(TplaneLevel, BplaneLevel);

    public double DodgeRate => Value(TplaneDodgeRate, BplaneDodgeRate);

    /// <summary>In seconds, like the other times.</summary>
    public double LaunchTime => Value(TplaneLaunchTime, BplaneLaunchTime);

    public double LandTime => Value(TplaneLandTime, BplaneLandTime);

    public double SupplyTime => Value(TorpedoSupplyTime, BomberSupplyTime);

    /// <summary>
    /// Part of the wait after each landing; Land adds LaunchTime only when the planes were not shot
    /// down, and SupplyTime only when AutoSupply brought new planes.
    /// </summary>
    public double Loading => Value(TplaneLoading, BplaneLoading);

    public double HideRate => Value(TplaneHideRate, BplaneHideRate);

    public double AttackDistance => Value(TplaneAttackDistance, BplaneAttackDistance);

    public double DetectDistance => Value(TplaneDetectDistance, BplaneDetectDistance);

    /// <summary>In knots.</summary>
    public double Velocity => Value(TplaneVelocity, BplaneVelocity);

    public double TurnSpeed => Value(TorpedoPlaneTurningVelocity, BomberPlaneTurningVelocity);

    public double Teams => Value(TplaneTeams, BplaneTeams);

    public double CarryBullets => Value(TcarryBulletCnt, BcarryBulletCnt);

    public double TorpedoDamage => Value(TplaneDamage, 0);

    public double TorpedoDamageDeviation => Value(TplaneDamageDeviation, 0);

    public double TorpedoVelocity => Value(TplaneTorpedoVelocity, 0);

    public double TorpedoRange => Value(TplaneRange, 0);

    public double TorpedoDropDistance => Value(TplaneDropDistance, 0);

    public double BomberRange => Value(0, BplaneRange);

    public double BomberDamage => Value(0, BDamage);

    /// <summary>
    /// The class name is needed here: the bare name would mean this property itself, not the id.
    /// </summary>
    public double BDamageDeviation => Value(0, ShipPropertyId.BDamageDeviation);

    /// <summary>
    /// An id of 0 means that the type lacks the ability, and the ship is not asked. For a bomber,
    /// TorpedoDamage picks 0 from (TplaneDamage, 0), fails the test and gives 0. Any type but
    /// Torpedo counts as a bomber, which holds because Create admits only these two.
    /// </summary>
    private double Value(long ofTorpedoPlanes, long ofBombers) =>
        (Type == PlaneType.Torpedo ? ofTorpedoPlanes : ofBombers) is > 0 and var id ? Ship.GetBattlePropertyVal(id) : 0;
}
