/*
 * Turns the debuff names in a part of the damage option into records that point at ship
 * properties. ParseAll reads the "debuffs" array, checks each name against BuffStatus and hands it
 * to Of with the weapon whose rules are being read. The records hold property ids, not values, so
 * they are independent of any one ship. CollisionConfig and BodyHitConfig both load their debuffs
 * this way.
 */
using System.Text.Json.Nodes;
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

/// <summary>A debuff that a hit may cause, with the ship properties that decide how likely, how long and how bad; 0 for none.</summary>
public sealed record DebuffConfig(
    BuffStatus Status,
    long DefProbabilityId = 0,
    long DurationTimeId = 0,
    long DamagePerSecondId = 0,
    long AtkProbabilityId = 0
)
{
    /// <summary>
    /// Only fire depends on the weapon, and only fire and seepage carry a damage property. A status
    /// without a case still gives a record, with all four ids 0, instead of an exception.
    /// </summary>
    public static DebuffConfig Of(BuffStatus status, BattleAttackType weapon) =>
        status switch
        {
            BuffStatus.debuff_fire => new(status, FireProbability, FireTime, FireDamagePerSecond, FireChanceOf(weapon)),
            BuffStatus.debuff_water_seepage => new(status, WaterPenetrationProbability, WaterPenetrationTime, WaterDamagePerSecond),
            BuffStatus.debuff_motor_breakdown => new(status, PowerDamageProbability, PowerDamageTime),
            BuffStatus.debuff_rudder_breakdown => new(status, RudderDamageProbability, RudderDamageTime),
            BuffStatus.debuff_gun_breakdown => new(status, GunDamageProbability, GunDamageTime),
            BuffStatus.debuff_torpedo_breakdown => new(status, TorpedoDamageProbability, TorpedoDamageTime),
            BuffStatus.debuff_depth_charge_breakdown => new(status, DepthChargeDamageProbability, DepthChargeDamageTime),
            BuffStatus.debuff_mine_breakdown => new(status, MineDamageProbability, MineDamageTime),
            BuffStatus.debuff_vice_gun_breakdown => new(status, ViceGunDamageProbability, ViceGunDamageTime),
            BuffStatus.debuff_antiaircraft_gun_breakdown => new(status, AntigunDamageProbability, AntigunDamageTime),
            _ => new(status),
        };

    /// <summary>The debuffs that a part of the damage option names.</summary>
    internal static DebuffConfig[] ParseAll(JsonObject json, BattleAttackType weapon) =>
        [.. json.Array("debuffs").Select(name => Of(ParseStatus(name), weapon))];

    /// <summary>
    /// The name must match a member exactly, case included. The check comes first because
    /// Enum.Parse alone would also accept numeric text such as "3"; a null name fails it too and
    /// ends in the FormatException.
    /// </summary>
    private static BuffStatus ParseStatus(JsonNode? name) =>
        Enum.GetNames<BuffStatus>().Contains(name?.ToString())
            ? Enum.Parse<BuffStatus>(name!.ToString())
            : throw new FormatException($"there is no debuff \"{name}\"");

    /// <summary>
    /// Weapons not listed, collision among them, give 0: their fire debuff then names no attacker
    /// property but keeps its other three ids.
    /// </summary>
    private static long FireChanceOf(BattleAttackType weapon) =>
        weapon switch
        {
            BattleAttackType.he_gun => HeGunMakeFireProbability,
            BattleAttackType.ap_gun => ApGunMakeFireProbability,
            BattleAttackType.vice_gun => ViceGunMakeFireProbability,
            BattleAttackType.plane_bomb => BomberFireProbability,
            _ => 0,
        };
}
