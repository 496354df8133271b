/*
 * Gives a ship the lasting effects of a hit or a ramming. Calculate calls one of the two
 * generating methods after the durability is deducted, and only if the ship is still afloat and
 * the attacker is no ally. A hit has to pass filters and random draws for each debuff, while a
 * ramming needs only enough damage. Both end in TakeDebuff, which builds the status and hands it
 * to the attacked player. They read UnderDamage, so the damage formula must have stored its value
 * and breakdown type there before.
 */
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

/// <summary>What a hit leaves behind on a ship.</summary>
public sealed partial class BattleCalculator
{
    /// <summary>
    /// Caps resistance and strength alike, so resistance alone cuts a chance or a duration to no
    /// less than a fifth.
    /// </summary>
    private const double StrongestResistance = 0.8;
    private const long DebuffInterval = 1000;

    /// <summary>Rolls for each debuff that the part that was hit can catch.</summary>
    private void GenerateHitDebuffs(UnderAttackPacket packet, PlayerBattleData atker, PlayerBattleData atkee)
    {
        // A weapon or part without rules just leaves no debuff here, whereas BodyRules would
        // throw, too late for a ship that is already damaged.
        if (Config.GetBodyHitConfig(packet.AttackType, packet.Body) is not { } body)
            return;
        long now = rules.UnixNow;
        foreach (DebuffConfig debuff in body.HitDeffBuffs)
        {
            if (!CanCause(debuff.Status, atker, atkee) || atkee.ShipData.ImmuneDeffBuff(debuff.Status))
                continue;
            // The property is checked before the roll, so a ship that lacks it uses up no random
            // numbers.
            if (!atkee.ShipData.PropertyExist(debuff.DurationTimeId) || !RollDebuff(debuff, atker, atkee))
                continue;
            double duration = GetDebuffDuration(atkee.GetBattlePropertyVal(debuff.DurationTimeId) * 1000, atker, atkee);
            // The second value is optional, because CheckData asks for one value at most.
            double place = packet.Data.Count > 1 ? packet.Data[1] : 0;
            TakeDebuff(atker, atkee, debuff.Status, now, duration, place, GetDamagePerSecond(debuff, atkee));
        }
    }

    /// <summary>A strong enough ramming always leaves its debuffs.</summary>
    private void GenerateCollisionDebuggs(PlayerBattleData atker, PlayerBattleData atkee)
    {
        // Whole-number division rounds down: 999 damage to a ship of 10000 is 9 percent. A ship
        // without a maximum counts as 0 percent, which avoids a division by zero.
        long percent = atkee.ShipData.MaxDurability > 0 ? atkee.UnderDamage.Value * 100 / atkee.ShipData.MaxDurability : 0;
        // Damage equal to the threshold is enough; only less is turned away.
        if (Config.Collision.GenDeffBuffParam > percent)
            return;
        long now = rules.UnixNow;
        foreach (DebuffConfig debuff in Config.Collision.HitDeffBuffs)
        {
            // The cast binds before the multiplication, so a fraction of the property is dropped:
            // 7.5 gives 7000.
            double duration = GetDebuffDuration((long)atkee.GetBattlePropertyVal(debuff.DurationTimeId) * 1000, atker, atkee);
            // Of the ramming debuffs only water seepage does damage over time; with 0 the others
            // get no trigger in TakeDebuff.
            double damage = debuff.Status == BuffStatus.debuff_water_seepage ? GetDamagePerSecond(debuff, atkee) : 0;
            TakeDebuff(atker, atkee, debuff.Status, now, duration, atker.OwnerPlayerId, damage);
        }
    }

    /// <summary>
    /// A shell that bounces off causes nothing, one that explodes outside only fire, unless the attacker's statuses add to that.
    /// </summary>
    private static bool CanCause(BuffStatus debuff, PlayerBattleData atker, PlayerBattleData atkee)
    {
        DamagePacket hit = atkee.UnderDamage;
        if (!IsGun(hit.AttackType))
            return true;
        if (hit.BreakdownType == BreakdownType.JumpBomb)
            return false;
        // A shell that pierced, or passed right through, can cause any debuff; below this point
        // only shells stopped by the armour remain.
        if (hit.BreakdownType != BreakdownType.NoBreakdown || atker.ShipData.HasBuff(BuffStatus.buff_fire_damage))
            return true;
        return debuff == BuffStatus.debuff_fire
            || (debuff == BuffStatus.debuff_motor_breakdown && atker.ShipData.HasBuff(BuffStatus.buff_tanhuansheji));
    }

    /// <summary>
    /// Draws up to twice: first against the chance, then against the resistance. Fire multiplies
    /// its two probabilities and the others add them, so 0.2 and 0.5 make 0.1 for fire but 0.7 for
    /// the rest. A fire debuff without an attacker's property therefore never catches.
    /// </summary>
    private bool RollDebuff(DebuffConfig debuff, PlayerBattleData atker, PlayerBattleData atkee)
    {
        double defence = atkee.GetBattlePropertyVal(debuff.DefProbabilityId);
        double attack = debuff.AtkProbabilityId == 0 ? 0 : atker.GetBattlePropertyVal(debuff.AtkProbabilityId);
        double chance = debuff.Status == BuffStatus.debuff_fire ? defence * attack : defence + attack;
        if (chance <= 0 || rules.RandomRange(0, 1) >= chance)
            return false;

        // The second draw happens only if both sides have a value. Resistance 0.5 against strength
        // 0.2 gives 0.5 * 1.2 = 0.6; a factor of 1 or more lets the debuff through.
        double? factor = GetResistanceFactor(atker, atkee, AbnormalResistance, AnomalyProbability);
        return factor is null || rules.RandomRange(0, 1) <= factor;
    }

    /// <summary>
    /// Scales the time by the same kind of factor, from the two duration properties; without a
    /// factor the time stays as it is.
    /// </summary>
    private static double GetDebuffDuration(double duration, PlayerBattleData atker, PlayerBattleData atkee) =>
        duration * (GetResistanceFactor(atker, atkee, AbnormalResistanceDuration, AbnormalProbabilityDuration) ?? 1);

    /// <summary>How the attacked ship's resistance and the attacker's strength balance; null unless both have some.</summary>
    private static double? GetResistanceFactor(PlayerBattleData atker, PlayerBattleData atkee, long resistanceId, long strengthId)
    {
        double resistance = Math.Min(atkee.GetBattlePropertyVal(resistanceId), StrongestResistance);
        double strength = Math.Min(atker.GetBattlePropertyVal(strengthId), StrongestResistance);
        return resistance == 0 || strength == 0 ? null : (1 - resistance) * (strength + 1);
    }

    private static double GetDamagePerSecond(DebuffConfig debuff, PlayerBattleData atkee)
    {
        if (debuff.DamagePerSecondId == 0)
            return 0;
        double damage = atkee.ShipData.GetDamagePerSecond(debuff.DamagePerSecondId);
        // Protection against torpedoes also slows the flooding: a ratio of 0.25 leaves three
        // quarters of the damage.
        if (debuff.Status == BuffStatus.debuff_water_seepage)
            damage *= 1 - atkee.ShipData.GetProertyValue(TorpedoReductionDamageRatio);
        return damage;
    }

    /// <summary>
    /// Fills a status from the attacked player and hands it back once complete. The order of Data
    /// matters: the source comes first, then, only for debuffs that do damage, the interval, 1 and
    /// the damage.
    /// </summary>
    private static void TakeDebuff(
        PlayerBattleData atker,
        PlayerBattleData atkee,
        BuffStatus kind,
        long now,
        double duration,
        double source,
        double damagePerSecond
    )
    {
        BuffStatusInfo status = atkee.NewHitStatus();
        status.BuffStatus = kind;
        status.CreatedAt = now;
        status.ExpiredAt = now + (long)duration;
        status.AtkPlayerId = atker.OwnerPlayerId;
        status.Data.Add(source);
        if (Math.Abs(damagePerSecond) > Constants.ZeroTolerance)
        {
            status.TriggerAt = now + DebuffInterval;
            status.Data.Add(DebuffInterval);
            status.Data.Add(1);
            status.Data.Add(damagePerSecond);
        }
        atkee.TakeHitStatus(status);
    }
}
