/*
 * Holds two fixed tables, one for torpedo planes and one for bombers, that name the ship property
 * behind each ability. The numbers are property ids and not the values themselves, which have to
 * be looked up in a carrier. Of picks the table for a plane type.
 */
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

/// <summary>The carrier's properties that hold the values of one type of plane; 0 for what the type lacks.</summary>
internal sealed record PlaneProperties
{
    /// <summary>
    /// One instance serves all carriers, which works because it holds only ids and its properties
    /// can be set only during initialization. BomberRange, BomberDamage and BDamageDeviation are
    /// left out and so stay 0. The component type must agree with TorpedoPlaneComponent in
    /// PlaneData.
    /// </summary>
    private static readonly PlaneProperties Torpedo = new()
    {
        ComponentType = 28,
        MaxDurability = TplaneDurability, Level = TplaneLevel, Teams = TplaneTeams, DodgeRate = TplaneDodgeRate, HideRate = TplaneHideRate,
        Velocity = TplaneVelocity, TurnSpeed = TorpedoPlaneTurningVelocity,
        DetectDistance = TplaneDetectDistance, AttackDistance = TplaneAttackDistance,
        LaunchTime = TplaneLaunchTime, LandTime = TplaneLandTime, SupplyTime = TorpedoSupplyTime, Loading = TplaneLoading,
        CarryBullets = TcarryBulletCnt, TorpedoDamage = TplaneDamage, TorpedoDamageDeviation = TplaneDamageDeviation,
        TorpedoVelocity = TplaneTorpedoVelocity, TorpedoRange = TplaneRange, TorpedoDropDistance = TplaneDropDistance,
    };

    /// <summary>
    /// The five torpedo properties are left out and stay 0. The component type must agree with
    /// BomberComponent in PlaneData. BDamageDeviation needs its class name on the right, since the
    /// bare name would mean the record's own property.
    /// </summary>
    private static readonly PlaneProperties Bomber = new()
    {
        ComponentType = 30,
        MaxDurability = BplaneDurability, Level = BplaneLevel, Teams = BplaneTeams, DodgeRate = BplaneDodgeRate, HideRate = BplaneHideRate,
        Velocity = BplaneVelocity, TurnSpeed = BomberPlaneTurningVelocity,
        DetectDistance = BplaneDetectDistance, AttackDistance = BplaneAttackDistance,
        LaunchTime = BplaneLaunchTime, LandTime = BplaneLandTime, SupplyTime = BomberSupplyTime, Loading = BplaneLoading,
        CarryBullets = BcarryBulletCnt, BomberDamage = BDamage, BDamageDeviation = ShipPropertyId.BDamageDeviation,
        BomberRange = BplaneRange,
    };

    /// <summary>The component type that gives a carrier these planes.</summary>
    public required long ComponentType { get; init; }

    /// <summary>
    /// An id, like the properties below; a new one that is missing from a table reads as 0 there,
    /// with no compile error, unless it is marked required.
    /// </summary>
    public long MaxDurability { get; init; }

    public long Level { get; init; }

    public long DodgeRate { get; init; }

    public long LaunchTime { get; init; }

    public long HideRate { get; init; }

    public long AttackDistance { get; init; }

    public long Velocity { get; init; }

    public long Loading { get; init; }

    public long DetectDistance { get; init; }

    public long Teams { get; init; }

    public long SupplyTime { get; init; }

    public long CarryBullets { get; init; }

    public long TurnSpeed { get; init; }

    public long LandTime { get; init; }

    /// <summary>
    /// This and the next four ids are set for torpedo planes only.
    /// </summary>
    public long TorpedoDamage { get; init; }

    public long TorpedoDamageDeviation { get; init; }

    public long TorpedoVelocity { get; init; }

    public long TorpedoRange { get; init; }

    public long TorpedoDropDistance { get; init; }

    /// <summary>
    /// This and the next two ids are set for bombers only.
    /// </summary>
    public long BomberRange { get; init; }

    public long BomberDamage { get; init; }

    public long BDamageDeviation { get; init; }

    /// <summary>
    /// Null for any type without a table, such as fighters, so callers must check before reading an
    /// id. Each call for the same type returns the same instance.
    /// </summary>
    public static PlaneProperties? Of(PlaneType type) => type switch
    {
        PlaneType.Torpedo => Torpedo,
        PlaneType.Bomber => Bomber,
        _ => null,
    };
}
