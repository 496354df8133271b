/*
 * Works out the raw damage of each weapon. CalculateShipDamageValue picks one formula by the
 * attack type, and Calculate afterwards applies the reduction for allies and deducts the result.
 * Guns and bombs first compare penetration with armour and store the outcome in the attacked
 * player's UnderDamage, where the magazine check and later the debuffs read it. Torpedoes, mines
 * and depth charges share one formula without armour. Missing rules or required properties raise
 * BadHitException, which refuses the whole report. ExpectedGunDamage stands apart: it uses the
 * same tables but draws nothing and changes nothing.
 */
using static Orvanta.Common.Battle.ShipPropertyId;

namespace Orvanta.Common.Battle;

/// <summary>The damage formulas of the weapons. The order in which they draw is part of the rules.</summary>
public sealed partial class BattleCalculator
{
    /// <summary>A shell's penetration falls by this share with each degree of its impact angle.</summary>
    private const double PenetrationLossPerDegree = 0.005;

    /// <summary>Armour this many times thinner than a shell pierces does not stop it inside the ship.</summary>
    private const double OverPenetration = 6;

    /// <summary>Armour this many times thinner than a shell cannot turn it away.</summary>
    private const double Overmatch = 10;

    /// <summary>
    /// Share of the usual coefficients that is left when a shell passes right through.
    /// </summary>
    private const float ThroughoutFactor = 0.2f;
    private const double UsualAngle = 20;
    /// <summary>
    /// Bounds for the relative speed in a ramming of enemies: 3 counts as 10, and 80 as 60.
    /// </summary>
    private const double SlowestRamming = 10;
    private const double FastestRamming = 60;
    private const double GrindingShare = 0.05;
    private const long GrindingInterval = 1000;

    private double CalculateGunDamage(UnderAttackPacket packet, PlayerBattleData atker, PlayerBattleData atkee)
    {
        (long damageId, long penetrationId) = GunProperties(packet.AttackType);
        // The general kind gun is sent here too but has no properties of its own, so it ends with
        // a log line and no damage.
        if (damageId == 0)
        {
            Log.Default.ErrorFormat(
                "atker:{0} ship:{1} atkWeaponType:{2} is not find!",
                atker.OwnerPlayerId,
                atker.ShipData.PiShipId,
                packet.AttackType
            );
            return 0;
        }
        // Without a damage property the hit goes on with 0 damage; a missing penetration or armour
        // below throws and refuses it.
        if (!atker.ShipData.GetCurrentProertyValue(damageId, out double damage))
        {
            Log.Default.ErrorFormat("atker:{0} ship:{1} PropertyId:{2} is not find!", atker.OwnerPlayerId, packet.AttackType, damageId);
            return 0;
        }
        BodyHitConfig body = BodyRules(packet.AttackType, packet.Body);
        double armor = Required(atkee, body.ArmorPropertyId);
        BreakdownType result = CalcGunPentration(packet.AttackType, packet.Data[0], atker.ShipData, Required(atker, penetrationId), armor);
        // Must be stored before ExplodeMagazine, which reads it from the record.
        atkee.UnderDamage.BreakdownType = result;
        damage *= CalcGunBodyFactor(packet.AttackType, result, body);
        if (packet.Body != BattleShipBodyType.armorBody)
            damage *= WearFactor(atkee);
        // The magazine's share is added last, so neither the body coefficient nor the wear reduces
        // it.
        return damage + ExplodeMagazine(atker, atkee);
    }

    /// <summary>
    /// What a shell of the main guns does to a whole ship on average if it strikes her amidships, at an angle that is usual in a fight.
    /// </summary>
    public double ExpectedGunDamage(BattleAttackType shell, PlayerShipData atker, PlayerShipData atkee)
    {
        (long damageId, long penetrationId) = GunProperties(shell);
        // Only the belt is considered, so wear plays no part, and the magazine is left out.
        BodyHitConfig body = BodyRules(shell, BattleShipBodyType.armorBody);
        double armor = atkee.GetProertyValue(body.ArmorPropertyId);
        BreakdownType result = CalcGunPentration(shell, UsualAngle, atker, atker.GetProertyValue(penetrationId), armor);
        (double least, double most) = GunBodyFactors(shell, result, body);
        // The middle of the range replaces the draw: coefficients of 0.4 and 0.8 on 1000 damage
        // give 600. A shell that would bounce off gives 0.
        return atker.GetProertyValue(damageId) * (least + most) / 2;
    }

    private static (long Damage, long Penetration) GunProperties(BattleAttackType weapon) =>
        weapon switch
        {
            BattleAttackType.ap_gun => (ApGunDamage, ApGunPenetration),
            BattleAttackType.he_gun => (HeGunDamage, HeGunPenetration),
            BattleAttackType.vice_gun => (ViceGunDamage, ViceGunPenetration),
            _ => (0, 0),
        };

    /// <summary>
    /// Only armour-piercing shells depend on the angle, and only they can bounce off or pass
    /// through. For the others penetration has to exceed the armour; equal values do not pierce.
    /// </summary>
    private static BreakdownType CalcGunPentration(
        BattleAttackType weapon,
        double impactAngle,
        PlayerShipData atkShip,
        double penetration,
        double armor
    )
    {
        if (weapon != BattleAttackType.ap_gun)
            return penetration > armor ? BreakdownType.Breakdwon : BreakdownType.NoBreakdown;
        // The ship's correction is taken off the angle first, and both the bounce and the loss of
        // penetration use what remains.
        double angle = Math.Max(0, impactAngle - atkShip.GetProertyValue(GunCorrectLaunchAngle));
        bool isOvermatched = atkShip.GetProertyValue(CaliberGuns) >= Overmatch * armor;
        if (angle >= atkShip.GetProertyValue(GunMaxLaunchAngle) && !isOvermatched)
            return BreakdownType.JumpBomb;
        // An angle of 20 leaves nine tenths, so 300 becomes 270. That passes through armour of 40,
        // since 6 * 40 = 240, pierces armour of 100 and is stopped by 270.
        penetration *= 1 - (angle * PenetrationLossPerDegree);
        return penetration >= OverPenetration * armor ? BreakdownType.Throughout
            : penetration > armor ? BreakdownType.Breakdwon
            : BreakdownType.NoBreakdown;
    }

    /// <summary>How much of its damage a shell or bomb does, by the way it met the armour.</summary>
    private double CalcGunBodyFactor(BattleAttackType weapon, BreakdownType result, BodyHitConfig body)
    {
        // Returns before the draw, so a shell that bounces off uses up no random number.
        if (result == BreakdownType.JumpBomb)
            return 0;
        (double least, double most) = GunBodyFactors(weapon, result, body);
        return rules.RandomRange(least, most);
    }

    /// <summary>
    /// Serves both the roll and the expected damage, so the two cannot drift apart. Where the
    /// armour holds, fixed ranges replace the body's coefficients, and bombs share the wider one
    /// with high-explosive shells.
    /// </summary>
    private static (double Least, double Most) GunBodyFactors(BattleAttackType weapon, BreakdownType result, BodyHitConfig body) =>
        result switch
        {
            BreakdownType.NoBreakdown => weapon == BattleAttackType.ap_gun ? (0.05, 0.1) : (0.2, 0.4),
            BreakdownType.Breakdwon => (body.MinDamageCoefficient, body.MaxDamageCoefficient),
            BreakdownType.Throughout => (body.MinDamageCoefficient * ThroughoutFactor, body.MaxDamageCoefficient * ThroughoutFactor),
            _ => (0, 0),
        };

    /// <summary>The more worn a ship, the less there is to destroy outside its belt.</summary>
    private double WearFactor(PlayerBattleData atkee)
    {
        if (!Config.ShipDurabilityFactor.TryGetValue(atkee.ShipData.PiShipType, out double factor))
            throw new BadHitException($"there is no ship type \"{atkee.ShipData.PiShipType}\"");
        // The cast to float keeps the division below from being done in whole numbers. A
        // battleship with half her durability gets 1 - 0.6 * 0.5 = 0.7, a submarine with factor 0
        // stays at 1.
        float whole = (float)Required(atkee, Durability);
        return 1 - (factor * ((whole - atkee.ShipData.Durability) / whole));
    }

    /// <summary>An enemy's hit that ends inside the belt may set off the magazine.</summary>
    /// <returns>What that adds to the damage.</returns>
    private double ExplodeMagazine(PlayerBattleData atker, PlayerBattleData atkee)
    {
        DamagePacket hit = atkee.UnderDamage;
        if (hit is not { Body: BattleShipBodyType.armorBody, BreakdownType: BreakdownType.Breakdwon } || atker.IsAlly(atkee))
            return 0;
        // The draw comes after the conditions above, so hits that cannot reach the magazine use up
        // no random number.
        if (rules.RandomRange(0, 1) >= atkee.GetBattlePropertyVal(MagazineDamageProbability))
            return 0;
        hit.IsMagazineBoomed = true;
        // Taken from the durability property, not from what the ship has left: 40000 adds 20000
        // even to a worn ship.
        return atkee.GetBattlePropertyVal(Durability) * MagazineShare;
    }

    /// <summary>
    /// The attacked ship's protection takes its share off last: a ratio of 0.3 leaves 70 percent.
    /// </summary>
    private double CalculateTorpedoDamage(UnderAttackPacket packet, PlayerBattleData atker, PlayerBattleData atkee) =>
        CalculateChargeDamage(packet, atker, TorpedoDamage, TorpedoDamageDeviation)
        * (1 - atkee.GetBattlePropertyVal(TorpedoReductionDamageRatio));

    private double CalculateMineDamage(UnderAttackPacket packet, PlayerBattleData atker) =>
        CalculateChargeDamage(packet, atker, MineDamage, MineDamageDeviation) * (1 - atker.ShipData.GetProertyValue(MineReduceDamageRatio));

    /// <summary>Full damage up to half the explosion's radius, none from one and a half.</summary>
    private double CalculateDepthChargeDamage(UnderAttackPacket packet, PlayerBattleData atker)
    {
        // No value is demanded for this weapon, so an empty report counts as distance 0 and does
        // full damage. Past one and a half radii the factor below turns negative, and
        // CalculateShipDamageValue makes that 0.
        double distance = packet.Data.Count > 0 ? packet.Data[0] : 0;
        double radius = Required(atker, DepthExplosionRadius);
        return CalculateChargeDamage(packet, atker, DepthChargeDamage, DepthChargeDamageDeviation)
            * Math.Min(1, 1 - (distance / radius) + 0.5);
    }

    /// <summary>
    /// Draws the body coefficient first and the deviation second; swapping them would change the
    /// results for the same random numbers.
    /// </summary>
    private double CalculateChargeDamage(UnderAttackPacket packet, PlayerBattleData atker, long damageId, long deviationId)
    {
        double damage = Required(atker, damageId);
        double coefficient = BodyCoefficient(BodyRules(packet.AttackType, packet.Body));
        // A missing deviation is only logged and the hit still counts, unlike missing damage,
        // which refuses it.
        if (!atker.ShipData.GetCurrentProertyValue(deviationId, out double deviation))
            Log.Default.WarnFormat("unknown property {0}", deviationId);
        return coefficient * damage * Deviate(deviation);
    }

    private double CalculatePlanTorpedoDamage(UnderAttackPacket packet, PlayerBattleData atker, PlayerBattleData atkee)
    {
        // IsVaildAttack has already made sure that the squadron exists; one of another type does
        // no damage.
        if (atker.GetPlaneData(packet.WeaponLauncherId) is not { Type: PlaneType.Torpedo } plane)
            return 0;
        return BodyCoefficient(BodyRules(packet.AttackType, packet.Body))
            * plane.TorpedoDamage
            * Deviate(plane.TorpedoDamageDeviation)
            * (1 - atkee.GetBattlePropertyVal(TorpedoReductionDamageRatio));
    }

    private double CalculatePlanBombDamage(UnderAttackPacket packet, PlayerBattleData atker, PlayerBattleData atkee)
    {
        if (atker.GetPlaneData(packet.WeaponLauncherId) is not { Type: PlaneType.Bomber } plane)
            return 0;
        BodyHitConfig body = BodyRules(packet.AttackType, packet.Body);
        // Penetration comes from the ship that sent the planes, the damage below from the squadron
        // itself.
        bool pierces = Required(atker, BomberPenetration) > Required(atkee, body.ArmorPropertyId);
        BreakdownType result = pierces ? BreakdownType.Breakdwon : BreakdownType.NoBreakdown;
        atkee.UnderDamage.BreakdownType = result;
        // The draws run in the order body factor, deviation, magazine.
        double damage = CalcGunBodyFactor(packet.AttackType, result, body) * plane.BomberDamage * Deviate(plane.BDamageDeviation);
        return damage + ExplodeMagazine(atker, atkee);
    }

    /// <summary>The damage of one ship's mass and speed to the other, which then grinds along its hull for a while.</summary>
    private double CalculateCollisionDamage(UnderAttackPacket packet, PlayerBattleData atker, PlayerBattleData atkee)
    {
        if (!Config.Collision.ShipCoefficients.TryGetValue(atker.ShipData.PiShipType, out double coefficient))
            throw new BadHitException($"there is no ramming for \"{atker.ShipData.PiShipType}\"");
        bool isFriendly = atker.IsAlly(atkee);
        // Between allies the small team factor takes the place of the speed, so their speed does
        // not matter.
        double damage =
            atker.GetBattlePropertyVal(Mass)
            * coefficient
            * Config.Collision.CollisionFactor
            * (isFriendly ? Config.TeammateDamageFactor : Math.Clamp(packet.RelativeVelocity, SlowestRamming, FastestRamming));

        long now = rules.UnixNow;
        // Damage of each later step: for an ally as much as the first blow, for an enemy a
        // twentieth of the durability property, such as 2000 of 40000.
        double grinding = isFriendly ? damage : atkee.GetBattlePropertyVal(Durability) * GrindingShare;
        long end = now + Config.Collision.CoefficientTime;
        // The status is attached while the damage is still being worked out, before Calculate
        // deducts the first blow; it first acts one interval from now.
        atkee.TakeHitStatus(
            rules.Buffs.NewStatus(BuffStatus.debuff_collision, atker, end, now + GrindingInterval, [GrindingInterval, 1, grinding])
        );
        return damage;
    }

    private double BodyCoefficient(BodyHitConfig body) => rules.RandomRange(body.MinDamageCoefficient, body.MaxDamageCoefficient);

    /// <summary>
    /// A deviation of 0.1 gives a factor between 0.9 and 1.1. It draws even for 0, so the sequence
    /// of random numbers does not depend on the value.
    /// </summary>
    private double Deviate(double deviation) => (deviation * rules.RandomRange(-1, 1)) + 1;
}
