/*
 * Turns a report of anti-aircraft fire into damage to one squadron. The public method checks the
 * report and the squadron; the private Calculate then resets the shared record PlaneUnderDamage,
 * works out the damage, takes it from the squadron and runs the hook for talents and statuses. A
 * report that cannot be right raises BadHitException, which is logged and becomes null, while one
 * that merely comes too late gives null without a log line.
 */
namespace Orvanta.Common.Battle;

/// <summary>Anti-aircraft fire.</summary>
public sealed partial class BattleCalculator
{
    /// <summary>Works out a burst near a squadron and applies it.</summary>
    /// <returns>
    /// The damage, in a record that the next hit on the player's planes reuses; null for a report that does not count or cannot be right.
    /// </returns>
    public PlaneDamagePacket? CalculatePlaneDamage(
        PlaneUnderAttack packet,
        PlayerBattleData? atker,
        PlayerBattleData? atkee,
        AutoBattleEffects? btlEffects
    )
    {
        try
        {
            if (atker is null || atkee is null)
                throw new BadHitException("a player is not in the battle");
            // The damage formula reads Data[0], so an empty report has to be refused here.
            CheckData(packet.Data, 1);
            if (atkee.GetPlaneData(packet.UnderAttackObjectId) is not { TeamDestoryed: false } plane)
                return null;
            if (plane.Status == PlaneState.Landing && !plane.InSupply())
                return null;
            // The range test relies on the anti-aircraft kinds standing next to each other in the
            // enum, from small to large.
            if (packet.AttackType is < BattleAttackType.s_antiaircraft_gun or > BattleAttackType.l_antiaircraft_gun)
                throw new BadHitException("invaild packet  " + packet.AttackType);
            return Calculate(packet, plane, new Encounter(atker, atkee, btlEffects));
        }
        catch (BadHitException fault)
        {
            Refuse(packet.AttackType, packet.AttackPlayerId, packet.UnderAttackPlayerId, fault.Message);
            return null;
        }
    }

    private PlaneDamagePacket? Calculate(PlaneUnderAttack packet, PlaneData plane, Encounter encounter)
    {
        (PlayerBattleData atker, PlayerBattleData atkee, _) = encounter;
        atker.ShipData.BattleProperties.Clear();
        // The record is reset before the guns are looked up, so it no longer holds the last hit
        // even if null is returned.
        atkee.ResetPlaneUnderDamage(packet);
        if (atker.ShipData.GetAntiGunByActType(packet.AttackType) is not { } guns)
        {
            Log.Default.ErrorFormat("{0} anti-gun:{1} not found", atker.OwnerPlayerId, packet.AttackType);
            return null;
        }
        PlaneDamagePacket damage = atkee.PlaneUnderDamage;
        // Capped at what the squadron has left, so the record shows damage done, not damage
        // rolled.
        damage.Value = Math.Min(plane.Durability, CalculateAntiGunDamage(packet, guns));
        damage.DestroyedPlanes = plane.DecrDurability(damage.Value, out int teamDurability);
        damage.Durability = teamDurability;
        RunHook(BuffEffectPos.BuffEffPosPlaneAftDeductDamage, encounter);
        return damage;
    }

    /// <summary>
    /// The factor falls from 1.5 at the centre to 1 at half the radius and 0 at one and a half: 80
    /// of a radius of 100 gives 1 - 0.8 + 0.5 = 0.7. Farther away it turns negative, and a radius
    /// of 0 gives no finite number; both are logged and count as 0.
    /// </summary>
    private int CalculateAntiGunDamage(PlaneUnderAttack packet, AntiGunData guns)
    {
        double deviation = Deviate(Config.AntiaircraftGunDeviation);
        double damage = deviation * guns.Damage * (1 - (packet.Data[0] / guns.BoomRadius) + 0.5);
        if (damage >= 0 && double.IsFinite(damage))
            return (int)damage;
        Log.Default.ErrorFormat(
            "atack:{5} atackee:{6} calc-antigun|{0}*{1} *({2}/{3} +0.5) = {4}",
            guns.Damage,
            deviation,
            packet.Data[0],
            guns.BoomRadius,
            damage,
            packet.AttackPlayerId,
            packet.UnderAttackPlayerId
        );
        return 0;
    }
}
