/*
 * Translates what happened to a ship in battle into a medal. Damage effects and debuffs each have
 * their own overload of For, and GameDataManager.GetBattleMedal forwards to both. They are pure
 * lookups that answer Max for a value without a medal, so compare with Max before treating the
 * result as one.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <summary>What a player earns in battle. Max stands for no medal.</summary>
public enum BattleMedal
{
    SinkEnemy = 0,
    MakeEnemyFire = 1,
    MakeEnemyMagazineDamaged = 2,
    MakeEnemyStop = 3,
    MakeEnemyGundamaged = 4,
    MakeEnemyTorpedoDamaged = 5,
    MakeEnemyRudderDamaged = 6,
    MakeEnemyDepthChargeDamaged = 7,
    MakeEnemyWaterSeepage = 8,
    MakeEnemyViceGunDamaged = 9,
    MakeEnemyAntiaircraftGunDamaged = 10,
    BulletHitEnemy = 11,
    DepthChargeHitEnemy = 12,
    MineHitEnemy = 13,
    TorpedoHitEnemy = 14,
    HitArmorBody = 15,
    MakeEnemyBoom = 16,
    ShotDown = 17,
    /// <summary>
    /// One past the last medal, so it also equals the number of medals: 18 for the values 0 to 17.
    /// It has to move up when a medal is added.
    /// </summary>
    Max = 18,
}

internal static class BattleMedals
{
    /// <summary>
    /// Effects can share a medal: stop and motor_breakdown both give MakeEnemyStop. The two
    /// magazine effects differ: magazine_boom gives MakeEnemyMagazineDamaged (2),
    /// magazine_breakdown gives HitArmorBody (15). Each medal below Max can come from here.
    /// </summary>
    public static BattleMedal For(BattleDamageEffect effect) =>
        effect switch
        {
            BattleDamageEffect.fire => BattleMedal.MakeEnemyFire,
            BattleDamageEffect.water_seepage => BattleMedal.MakeEnemyWaterSeepage,
            BattleDamageEffect.magazine_boom => BattleMedal.MakeEnemyMagazineDamaged,
            BattleDamageEffect.magazine_breakdown => BattleMedal.HitArmorBody,
            BattleDamageEffect.stop or BattleDamageEffect.motor_breakdown => BattleMedal.MakeEnemyStop,
            BattleDamageEffect.rudder_breakdown => BattleMedal.MakeEnemyRudderDamaged,
            BattleDamageEffect.gun_breakdown => BattleMedal.MakeEnemyGundamaged,
            BattleDamageEffect.torpedo_breakdown => BattleMedal.MakeEnemyTorpedoDamaged,
            BattleDamageEffect.depth_charge_breakdown => BattleMedal.MakeEnemyDepthChargeDamaged,
            BattleDamageEffect.vice_gun_breakdown => BattleMedal.MakeEnemyViceGunDamaged,
            BattleDamageEffect.antiaircraft_gun_breakdown => BattleMedal.MakeEnemyAntiaircraftGunDamaged,
            BattleDamageEffect.gun_hit => BattleMedal.BulletHitEnemy,
            BattleDamageEffect.torpedo_hit => BattleMedal.TorpedoHitEnemy,
            BattleDamageEffect.depth_charge_hit => BattleMedal.DepthChargeHitEnemy,
            BattleDamageEffect.mine_hit => BattleMedal.MineHitEnemy,
            BattleDamageEffect.sink => BattleMedal.SinkEnemy,
            BattleDamageEffect.plane_bomb_hit => BattleMedal.MakeEnemyBoom,
            BattleDamageEffect.plane_sink => BattleMedal.ShotDown,
            _ => BattleMedal.Max,
        };

    /// <summary>
    /// Yields medals 1 to 10 or Max, as hits, sinkings and planes have no case here.
    /// debuff_magazine_breakdown gives MakeEnemyMagazineDamaged, unlike magazine_breakdown in the
    /// other overload, so the two tables can't be merged by name.
    /// </summary>
    public static BattleMedal For(BuffStatus debuff) =>
        debuff switch
        {
            BuffStatus.debuff_fire => BattleMedal.MakeEnemyFire,
            BuffStatus.debuff_motor_breakdown => BattleMedal.MakeEnemyStop,
            BuffStatus.debuff_magazine_breakdown => BattleMedal.MakeEnemyMagazineDamaged,
            BuffStatus.debuff_gun_breakdown => BattleMedal.MakeEnemyGundamaged,
            BuffStatus.debuff_torpedo_breakdown => BattleMedal.MakeEnemyTorpedoDamaged,
            BuffStatus.debuff_rudder_breakdown => BattleMedal.MakeEnemyRudderDamaged,
            BuffStatus.debuff_depth_charge_breakdown => BattleMedal.MakeEnemyDepthChargeDamaged,
            BuffStatus.debuff_vice_gun_breakdown => BattleMedal.MakeEnemyViceGunDamaged,
            BuffStatus.debuff_antiaircraft_gun_breakdown => BattleMedal.MakeEnemyAntiaircraftGunDamaged,
            BuffStatus.debuff_water_seepage => BattleMedal.MakeEnemyWaterSeepage,
            _ => BattleMedal.Max,
        };
}
