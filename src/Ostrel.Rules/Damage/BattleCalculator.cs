namespace Orvanta.Common.Battle;

/// <summary>Turns reports of hits into damage. What a hit leaves behind lies in the data of the two players.</summary>
public sealed partial class BattleCalculator(BattleRules rules)
{
    /// <summary>The share of its durability that a ship loses with its magazine.</summary>
    internal const double MagazineShare = 0.5;

    private readonly List<long> _collisionData = [0, 0];

    private BattleCalculateConfig Config => rules.Tables.Damage;

    /// <summary>Works out a hit and applies it to the attacked player's data.</summary>
    /// <param name="atker">Null for a player who is not in the battle, as is <paramref name="atkee"/>.</param>
    /// <param name="btlEffects">Collects what talents and statuses do; without it none acts.</param>
    /// <returns>
    /// The damage, in a record that the next hit on the player reuses; null for a report that does not count or cannot be right.
    /// </returns>
    public DamagePacket? CalculateDamage(
        UnderAttackPacket packet,
        PlayerBattleData? atker,
        PlayerBattleData? atkee,
        AutoBattleEffects? btlEffects
    )
    {
        try
        {
            if (atker is null || atkee is null)
                throw new BadHitException("a player is not in the battle");
            CheckData(packet.Data, IsGun(packet.AttackType) ? 1 : 0);
            return IsVaildAttack(packet, atker, atkee) ? Calculate(packet, new Encounter(atker, atkee, btlEffects)) : null;
        }
        catch (BadHitException fault)
        {
            Refuse(packet.AttackType, packet.AttackPlayerId, packet.UnderAttackPlayerId, fault.Message);
            return null;
        }
    }

    public static bool IsGun(BattleAttackType weapon) =>
        weapon is BattleAttackType.ap_gun or BattleAttackType.he_gun or BattleAttackType.vice_gun;

    private static void CheckData(List<double> data, int needed)
    {
        if (data.Count < needed)
            throw new BadHitException($"the report has {data.Count} values instead of {needed}");
        foreach (double value in data)
        {
            if (!double.IsFinite(value))
                throw new BadHitException($"the report has the value {value}");
        }
    }

    private static void Refuse(BattleAttackType weapon, long atker, long atkee, string why) =>
        Log.Default.ErrorFormat("refused the hit of {0} on {1} by {2}: {3}", atker, atkee, weapon, why);

    private DamagePacket Calculate(UnderAttackPacket packet, Encounter encounter)
    {
        (PlayerBattleData atker, PlayerBattleData atkee, AutoBattleEffects? btlEffects) = encounter;
        bool isCollision = CollisionManager.IsCollisionPkg(packet);
        DamagePacket damage = atkee.UnderDamage;
        atker.ShipData.BattleProperties.Clear();
        atkee.ResetUnderDamage(packet);

        if (isCollision)
        {
            _collisionData[1] = packet.UnderAttackPlayerVelocity;
            RunHook(BuffEffectPos.BuffEffPosCollision, encounter, _collisionData);
        }
        else
            RunHook(BuffEffectPos.BuffEffPosHit, encounter);
        // A talent may have added some damage already.
        damage.Value += CalculateShipDamageValue(packet, atker, atkee);
        RunHook(BuffEffectPos.BuffEffPosAftCalcDamage, encounter);

        bool isFriendly = atker.IsAlly(atkee);
        if (isFriendly)
            damage.Value = (long)(damage.Value * Config.TeammateDamageFactor);
        damage.Value = atkee.ShipData.DecrDurability(Math.Max(0, damage.Value));
        rules.Buffs.AutoUseBuffs(atker, atkee, BuffEffectPos.BuffEffPosAftDeductDurability, null, btlEffects);

        damage.UnderAttackPlayerBlood = atkee.ShipData.Durability;
        damage.Sunk = atkee.ShipData.IsSunk;
        if (damage.Sunk)
            atkee.SunkAt = rules.Now;
        else if (isCollision && !isFriendly)
            GenerateCollisionDebuggs(atker, atkee);
        else if (!isFriendly)
            GenerateHitDebuffs(packet, atker, atkee);
        RunHook(BuffEffectPos.BuffEffPosAftDeductDamage, encounter);
        return damage;
    }

    private void RunHook(BuffEffectPos position, Encounter encounter, List<long>? helpData = null)
    {
        rules.Buffs.AutoUseBuffs(encounter.Atker, encounter.Atkee, position, helpData, encounter.Effects);
        rules.Buffs.AutoEffectBuffStatus(encounter.Atker, encounter.Atkee, position, helpData, encounter.Effects);
    }

    /// <summary>Whether a hit still counts. What a sunk ship fired before stays dangerous for a while.</summary>
    private bool IsVaildAttack(UnderAttackPacket packet, PlayerBattleData atker, PlayerBattleData atkee)
    {
        if (atkee.ShipData.IsSunk)
            return false;
        if (CollisionManager.IsCollisionPkg(packet) && atkee.ShipData.IsCollidingPlayer(packet.AttackPlayerId))
            return false;
        if (
            packet.AttackType is BattleAttackType.plane_torpedo or BattleAttackType.plane_bomb
            && (packet.WeaponLauncherId == 0 || atker.GetPlaneData(packet.WeaponLauncherId) is null)
        )
            return false;
        return !atker.ShipData.IsSunk || (rules.Now - atker.SunkAt).TotalSeconds <= SecondsAfterSinking(packet.AttackType);
    }

    private static double SecondsAfterSinking(BattleAttackType weapon) =>
        weapon switch
        {
            BattleAttackType.gun
            or BattleAttackType.he_gun
            or BattleAttackType.ap_gun
            or BattleAttackType.vice_gun
            or BattleAttackType.collision
            or BattleAttackType.plane_bomb => 15,
            BattleAttackType.torpedo or BattleAttackType.mine or BattleAttackType.plane_torpedo => 60,
            _ => double.PositiveInfinity,
        };

    /// <summary>The damage before anything reduces it; 0, with a line in the log, for one that makes no sense.</summary>
    private long CalculateShipDamageValue(UnderAttackPacket packet, PlayerBattleData atker, PlayerBattleData atkee)
    {
        double value = packet.AttackType switch
        {
            BattleAttackType.gun or BattleAttackType.he_gun or BattleAttackType.ap_gun or BattleAttackType.vice_gun => CalculateGunDamage(
                packet,
                atker,
                atkee
            ),
            BattleAttackType.torpedo => CalculateTorpedoDamage(packet, atker, atkee),
            BattleAttackType.mine => CalculateMineDamage(packet, atker),
            BattleAttackType.depth_charge => CalculateDepthChargeDamage(packet, atker),
            BattleAttackType.collision => CalculateCollisionDamage(packet, atker, atkee),
            BattleAttackType.plane_torpedo => CalculatePlanTorpedoDamage(packet, atker, atkee),
            BattleAttackType.plane_bomb => CalculatePlanBombDamage(packet, atker, atkee),
            _ => 0,
        };
        if (value > -1 && double.IsFinite(value))
            return (long)value;
        Log.Default.ErrorFormat(
            "CalculateShipDamageValue error:[{0}], [{1}], {2}, {3}",
            packet.AttackType,
            value,
            atkee.OwnerPlayerId,
            atker.OwnerPlayerId
        );
        return 0;
    }

    private BodyHitConfig BodyRules(BattleAttackType weapon, BattleShipBodyType body) =>
        Config.GetBodyHitConfig(weapon, body) ?? throw new BadHitException($"there are no rules for hits on {body}");

    private static double Required(PlayerBattleData player, long propertyId) =>
        player.ShipData.GetCurrentProertyValue(propertyId, out double value)
            ? value
            : throw new BadHitException($"ship {player.ShipData.PiShipId} of {player.OwnerPlayerId} lacks property {propertyId}");

    private readonly record struct Encounter(PlayerBattleData Atker, PlayerBattleData Atkee, AutoBattleEffects? Effects);

    /// <summary>A report, or a ship's data, from which no damage can be worked out. Thrown before the attacked ship is damaged.</summary>
    private sealed class BadHitException(string message) : Exception(message);
}
