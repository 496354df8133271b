namespace Orvanta.Common.Battle;

/// <summary>Changes the damage of the ship's own hits with one kind of weapon.</summary>
internal sealed class DamageHandler(BattleAttackType weapon) : BuffStatusHandler
{
    public override void BuffEffect(BuffHook hook, BuffStatusInfo buff)
    {
        if (!hook.IsOwnAttack || buff.Data.Count < 3)
            return;
        DamagePacket damage = hook.Atkee!.UnderDamage;
        if (!BuffHandler.IsSameAttackType((long)weapon, damage.AttackType))
            return;
        long old = damage.Value;
        damage.Value += (long)ValueInfo.Of(buff.Data[1], buff.Data[2]).AmountOn(old);
        hook.Holder!.ShipData.Rules.Trace?.DebugFormat("{0} old={1} new={2}", buff.BuffStatus, old, damage.Value);
    }
}

/// <summary>Makes something likelier in the ship's own hits.</summary>
/// <param name="propertyOf">The property that decides how likely, for a kind of weapon; 0 for weapons that it does not work with.</param>
internal class HitChanceHandler(bool onAtkee, Func<BattleAttackType, long> propertyOf) : BuffStatusHandler
{
    public override void BuffEffect(BuffHook hook, BuffStatusInfo buff)
    {
        if (!hook.IsOwnAttack || !Applies(hook.Atkee!) || !TryGetAmount(buff, out ValueInfo amount))
            return;
        long property = propertyOf(hook.Atkee!.UnderDamage.AttackType);
        if (property != 0)
            (onAtkee ? hook.Atkee : hook.Atker)!.ShipData.ChangeBattleVal(property, amount, 1);
    }

    protected virtual bool Applies(PlayerBattleData atkee) => true;

    protected virtual bool TryGetAmount(BuffStatusInfo buff, out ValueInfo amount) => StatusValues.TryGetChange(buff, out amount);
}

/// <summary>Every hit that pierces the belt sets off the magazine.</summary>
internal sealed class MagazineHandler() : HitChanceHandler(onAtkee: true, _ => ShipPropertyId.MagazineDamageProbability)
{
    protected override bool TryGetAmount(BuffStatusInfo buff, out ValueInfo amount)
    {
        amount = ValueInfo.Numerical(1);
        return true;
    }
}

/// <summary>Bombs on a burning ship break down its anti-aircraft guns more often.</summary>
internal sealed class BurningTargetHandler()
    : HitChanceHandler(onAtkee: true, weapon => weapon == BattleAttackType.plane_bomb ? ShipPropertyId.AntigunDamageProbability : 0)
{
    protected override bool Applies(PlayerBattleData atkee) => atkee.ShipData.HasBuff(BuffStatus.debuff_fire);
}

/// <summary>The next hit is sure to break something down.</summary>
internal sealed class SureBreakdownHandler : BuffStatusHandler
{
    public override void BuffEffect(BuffHook hook, BuffStatusInfo buff)
    {
        if (!hook.IsOwnAttack)
            return;
        BattleRules rules = hook.Atkee!.ShipData.Rules;
        rules.Buffs.RandomBreakDownAtkeeBody(hook.Atkee);
        buff.ExpiredAt = rules.UnixNow;
    }
}

/// <summary>Raises rewards at the end of the battle.</summary>
internal sealed class RewardHandler(params PrivilegeId[] rewards) : BuffStatusHandler
{
    public override void BuffEffect(BuffHook hook, BuffStatusInfo buff)
    {
        if (!hook.IsAtker || hook.Atker is null || buff.Data.Count < 3)
            return;
        foreach (PrivilegeId reward in rewards)
            hook.Atker.AddSailorAddition(reward, (float)buff.Data[2]);
    }
}
