/*
 * Builds the table that ties each kind of status to its pile type, the moment it acts and the
 * handler that does its work. BuffManager reads it once into a dictionary keyed by status, and
 * from there BuffHandler looks up a kind, skips it unless its moment is the current one, and calls
 * BuffEffect on the entries that have not expired. Rows with BuffEffPosNone work through start,
 * trigger and end, or are only looked for by other code. Handlers are shared by all battles, so
 * whatever changes has to lie in the entry or the ship. A kind without a row gets
 * NoneOverlappingNotReset as its pile type.
 */
using static Orvanta.Common.Battle.BuffEffectPos;
using static Orvanta.Common.Battle.BuffStatusPileType;
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BattleAttackType;
using static Orvanta.Common.proto.BuffStatus;

namespace Orvanta.Common.Battle;

/// <summary>Every kind of status: how it piles up, when it acts and what it does.</summary>
internal static class BuffStatuses
{
    /// <summary>Other code looks whether the ship has the status; it does nothing by itself.</summary>
    private static readonly BuffStatusHandler s_marker = new();

    /// <summary>
    /// Serves several kinds at once, which works because the handler has no fields: the damage done
    /// is written to the entry and the durability to the ship, so a fire and a flooding on one ship
    /// do not disturb each other here.
    /// </summary>
    private static readonly DurabilityLossHandler s_loss = new();
    /// <summary>
    /// The repairing kinds differ only in the numbers of their entries, so one handler without
    /// fields is enough for them.
    /// </summary>
    private static readonly DurabilityGainHandler s_repair = new();

    /// <summary>
    /// Each kind may appear only once, since a second row with the same status makes the building
    /// of BuffManager's dictionary throw. That also holds for the generated rows: an id found in
    /// both MutableProperties and BodyDamageProbIds would clash, as Concat keeps duplicates. Those
    /// rows add the property id to buff_change_ship_property_min, and BuffManager.ChangeOf takes it
    /// off again: id 7 becomes the marker plus 7, and ChangeOf(7) returns that status if the enum
    /// defines it below buff_change_ship_property_max. The conditions of the first two sink
    /// monitors read Data[1]; the third ignores the entry.
    /// </summary>
    public static IEnumerable<BuffStatusConfig> All =>
        [
            new(debuff_fire, NoneOverlappingReset, BuffEffPosNone, s_loss),
            new(debuff_water_seepage, NoneOverlappingReset, BuffEffPosNone, s_loss),
            new(debuff_collision, OverlappingNotReset, BuffEffPosAftCalcDamage, s_loss),
            .. Markers(
                debuff_motor_breakdown,
                debuff_rudder_breakdown,
                debuff_gun_breakdown,
                debuff_torpedo_breakdown,
                debuff_depth_charge_breakdown,
                debuff_mine_breakdown,
                debuff_vice_gun_breakdown,
                debuff_antiaircraft_gun_breakdown
            ),
            .. Markers(
                buff_immune_debuff,
                buff_immune_debuff_1,
                buff_immune_debuff_2,
                buff_immune_debuff_3,
                buff_immune_debuff_10,
                buff_immune_debuff_11,
                buff_immune_debuff_12,
                buff_immune_debuff_13,
                buff_immune_debuff_14,
                buff_immune_debuff_15,
                buff_immune_debuff_16,
                buff_immune_debuff_17
            ),
            .. Markers(
                buff_incr_hide_rate,
                buff_incr_consumable_effect,
                buff_svr_revenge,
                buff_gun_immediately_reload,
                buff_torpedo_immediately_reload,
                buff_comsume_item_immediately_reload
            ),
            new(buff_incr_durability, NoneOverlapping, BuffEffPosNone, s_repair),
            new(buff_yuezhanyueyong, NoneOverlapping, BuffEffPosNone, s_repair),
            new(buff_buqubunao, NoneOverlapping, BuffEffPosNone, s_repair),
            new(buff_save_self, NoneOverlapping, BuffEffPosNone, s_repair),
            new(buff_incr_oxygen, NoneOverlappingReset, BuffEffPosNone, new OxygenGainHandler()),
            new(buff_incr_gun_damage, NoneOverlapping, BuffEffPosAftCalcDamage, new DamageHandler(gun)),
            new(buff_incr_torpedo_damage, NoneOverlapping, BuffEffPosAftCalcDamage, new DamageHandler(torpedo)),
            new(buff_incr_mine_damage, NoneOverlappingReset, BuffEffPosAftCalcDamage, new DamageHandler(mine)),
            new(buff_incr_depth_charge_damage, NoneOverlappingReset, BuffEffPosAftCalcDamage, new DamageHandler(depth_charge)),
            new(buff_incr_enemy_magazine_boom, NoneOverlappingReset, BuffEffPosHit, new MagazineHandler()),
            new(buff_fire_damage, NoneOverlappingReset, BuffEffPosHit, new SureBreakdownHandler()),
            new(buff_incr_fire_rate, NoneOverlappingReset, BuffEffPosHit, new HitChanceHandler(onAtkee: false, FireProbabilityOf)),
            new(
                buff_incr_power_damage,
                NoneOverlappingReset,
                BuffEffPosHit,
                new HitChanceHandler(onAtkee: true, weapon => weapon == plane_torpedo ? PowerDamageProbability : 0)
            ),
            new(buff_tanhuansheji, NoneOverlapping, BuffEffPosHit, new HitChanceHandler(onAtkee: true, _ => PowerDamageProbability)),
            new(buff_fangkongyazhi, NoneOverlappingReset, BuffEffPosHit, new BurningTargetHandler()),
            new(buff_torpedo_velocity, NoneOverlappingReset, BuffEffPosNone, new PropertyHandler(TorpedoVelocity)),
            new(
                buff_liehuoji,
                NoneOverlapping,
                BuffEffPosPlaneAftDeductDamage,
                new PropertyHandler(LAntigunDamage, MAntigunDamage, SAntigunDamage)
            ),
            new(
                buff_incr_antigun_damage,
                NoneOverlapping,
                BuffEffPosNone,
                new PropertyHandler(LAntigunDamage, MAntigunDamage, SAntigunDamage)
            ),
            new(
                buff_incr_antigun_firing_rate,
                NoneOverlapping,
                BuffEffPosNone,
                new PropertyHandler(LAntigunFiringRrate, MAntigunFiringRate, SAntigunFiringRate)
            ),
            new(buff_incr_plane_damage, NoneOverlapping, BuffEffPosNone, new PropertyHandler(FplaneGunDamage, TplaneDamage, BDamage)),
            new(
                buff_incr_plane_velocity,
                NoneOverlapping,
                BuffEffPosNone,
                new PropertyHandler(FplaneVelocity, TplaneVelocity, BplaneVelocity)
            ),
            .. MutableProperties
                .Concat(BodyDamageProbIds)
                .Select(id => new BuffStatusConfig(
                    buff_change_ship_property_min + (int)id,
                    NoneOverlappingReset,
                    BuffEffPosNone,
                    new PropertyHandler(id)
                )),
            new(
                buff_battleship_master,
                NoneOverlappingReset,
                BuffEffPosBattleEnd,
                new RewardHandler(PrivilegeId.ShipExperienceProfitRatio)
            ),
            new(buff_extra_money, NoneOverlappingReset, BuffEffPosBattleEnd, new RewardHandler(PrivilegeId.GoldProfitRatio)),
            new(
                buff_extra_sailor_proficiency,
                NoneOverlappingReset,
                BuffEffPosBattleEnd,
                new RewardHandler(PrivilegeId.SailoProficiencyProfitRatio)
            ),
            new(
                buff_extra_sailor_experience,
                NoneOverlappingReset,
                BuffEffPosBattleEnd,
                new RewardHandler(PrivilegeId.SailoExperienceProfitRatio)
            ),
            new(
                buff_decr_repair_money,
                NoneOverlappingReset,
                BuffEffPosBattleEnd,
                new RewardHandler(PrivilegeId.ShipRepairRatio, PrivilegeId.DescSailorSupplyGoldRaio)
            ),
            new(buff_svr_add_incr_durability, NoneOverlappingNotReset, BuffEffPosAftDeductDamage, new LowDurabilityWatch()),
            new(buff_svr_add_incr_durability2, NoneOverlappingNotReset, BuffEffPosNone, new RepairedWatch()),
            new(buff_svr_add_day_night_property_change, NoneOverlappingNotReset, BuffEffPosNone, new DayNightWatch()),
            new(
                buff_svr_sink_monitor,
                NoneOverlappingNotReset,
                BuffEffPosSink,
                new SinkWatch(definitionAt: 2, (holder, buff) => !holder.IsAliveEnemyOwnShip((long)buff.Data[1]))
            ),
            new(
                buff_svr_sink_monitor2,
                NoneOverlappingNotReset,
                BuffEffPosSink,
                new SinkWatch(definitionAt: 2, (holder, buff) => holder.IsAliveEnemyOnlyOwnShip((long)buff.Data[1]))
            ),
            new(
                buff_svr_sink_monitor3,
                NoneOverlappingNotReset,
                BuffEffPosSink,
                new SinkWatch(definitionAt: 1, (holder, _) => HasBestCarrier(holder))
            ),
        ];

    /// <summary>
    /// Gives every kind passed in the same row: no moment of its own and the shared handler with
    /// the base behaviour, which reports the start and the end, returns null for a trigger and does
    /// nothing in BuffEffect. A kind that needs another pile type or moment must have a row of its
    /// own.
    /// </summary>
    private static IEnumerable<BuffStatusConfig> Markers(params BuffStatus[] kinds) =>
        kinds.Select(kind => new BuffStatusConfig(kind, NoneOverlappingReset, BuffEffPosNone, s_marker));

    /// <summary>
    /// Picks the property that buff_incr_fire_rate raises, by the weapon of the hit being worked
    /// out. It is changed on the attacker's ship, because that row passes onAtkee as false. The 0
    /// for other weapons, a torpedo for example, tells HitChanceHandler to leave the ship as it is.
    /// </summary>
    private static long FireProbabilityOf(BattleAttackType weapon) =>
        weapon switch
        {
            he_gun => HeGunMakeFireProbability,
            ap_gun => ApGunMakeFireProbability,
            _ => 0,
        };

    /// <summary>
    /// Condition of buff_svr_sink_monitor3. The holder's side must have a level of at least 1 and
    /// the enemy's must be strictly lower: 6 against 5 holds, 6 against 6 does not.
    /// </summary>
    private static bool HasBestCarrier(PlayerBattleData holder)
    {
        // A result below 1 ends the test before the enemy is asked, so a side at 0 fails whatever
        // the enemy has.
        long own = holder.GetAllianceCarrierMinLevel();
        return own >= 1 && holder.GetEnemyAliveCarrierMaxLevel() < own;
    }
}
