using static Orvanta.Common.Battle.BuffEffectPos;
using static Orvanta.Common.proto.BuffStatus;

namespace Orvanta.Common.Battle;

/// <summary>Effects that act on a hit or a ramming before its damage is worked out, and on the damage itself.</summary>
internal static partial class BuffTypes
{
    private static readonly BuffStatus[] RammingDebuffs = [debuff_fire, debuff_water_seepage, debuff_motor_breakdown, debuff_rudder_breakdown];

    private static IEnumerable<BuffConfig> Hits =>
    [
        Row(BuffEffPosHit, 201, Attacking, c => c.AttackIs(c.X) && c.Chance(c.Y) ? c.AddBuff(c.A, c.E, c.S) : null),
        Row(BuffEffPosHit, 202, Attacked, c => c.AttackIs(c.X) && c.Chance(c.Y) ? c.AddBuff(c.E, c.A, c.S) : null),
        Row(BuffEffPosHit, 203, Attacking, c => c.Chance(c.X) ? Sway(c, c.Y, c.Z, c.A) : null),
        Row(BuffEffPosHit, 204, Attacking, c => c.A.GetAliveAlliances() <= 1 && c.Chance(c.X) ? BreakDown(c, c.A) : null),
        Row(BuffEffPosHit, 205, Attacking,
            c => c.A.ShipData.ShipNation == c.X && c.E.ShipData.ShipNation == c.Y && c.IsShellOrTorpedo
                ? ChangeDamage(c, c.Damage.Value + BuffHandler.ChangeValue(c.Damage.Value, c.Z), c.A) : null),
        Row(BuffEffPosHit, 206, Attacking,
            c => c.Damage.AttackType == BattleAttackType.plane_torpedo && c.Chance(c.X) ? Sway(c, ShipPropertyId.TorpedoReductionDamageRatio, c.Z, c.A) : null),
        Row(BuffEffPosHit, 207, Attacking,
            c => !c.E.ShipData.HasBuff(debuff_motor_breakdown)
                && (2 * c.E.ShipData.GetProertyValue(ShipPropertyId.PowerDamageProbability)) + (c.X / 100.0) >= c.Rules.RandomRange(0, 1)
                ? c.Cause(debuff_motor_breakdown) : null),
    ];

    private static IEnumerable<BuffConfig> Rammings =>
    [
        Row(BuffEffPosCollision, 301, Attacked, c => c.IsRamming ? Brace(c, c.X) : null),
        Row(BuffEffPosCollision, 302, Pair, c =>
        {
            if (!c.IsRamming || c.A.IsAlly(c.E)) return null;
            if (c.Hook.Handling == HandlingType.HandlingAtkee) return Brace(c, c.X);
            Brace(c, c.Y);
            return null;
        }),
        Row(BuffEffPosCollision, 303, NotAttacking, c => c.Chance(c.X) ? null : BreakDown(c, c.E)),
        Row(BuffEffPosCollision, 304, NotAttacking, c =>
        {
            if (c.IsRamming && c.A.IsAlly(c.E)) Brace(c, c.X);
            return null;
        }),
        // The second number told is the rammed ship's speed.
        Row(BuffEffPosCollision, 305, NotAttacking, c => c.Hook.Data is { Count: > 1 } && c.X >= c.Told(1) && c.Chance(c.Y) ? c.AddBuff(c.E, c.A, c.S) : null),
        Row(BuffEffPosCollision, 306, Attacking, c => c.Chance(c.X) ? c.Cause(c.Rules.RandomItem(RammingDebuffs)) : null),
        Row(BuffEffPosCollision, 307, Pair, c =>
            c.Chance(c.Y) && ((c.Hook.IsAtker && c.A.ShipData.HasBuff(c.X)) || c.E.ShipData.HasBuff(c.X)) ? c.AddBuff(c.A, c.E, c.S) : null),
    ];

    private static IEnumerable<BuffConfig> DamageChanges =>
    [
        Row(BuffEffPosAftCalcDamage, 401, Attacking,
            c => c.E.ShipData.ShipType == c.Y && c.AttackIs(c.X) && c.Chance(c.S) ? ChangeDamage(c, BuffHandler.ChangeValue(c.Damage.Value, c.Z), c.E) : null),
        Row(BuffEffPosAftCalcDamage, 402, Attacking,
            c => AreNations(c, c.A, c.E) && c.IsShellOrTorpedo ? ChangeDamage(c, BuffHandler.ChangeValue(c.Damage.Value, c.Z), c.E) : null),
        Row(BuffEffPosAftCalcDamage, 403, NotAttacking,
            c => AreNations(c, c.E, c.A) && c.IsShellOrTorpedo ? ChangeDamage(c, BuffHandler.ChangeValue(c.Damage.Value, c.Z), c.E) : null),
        Row(BuffEffPosAftCalcDamage, 404, Attacking, c =>
        {
            if ((c.X != 0 && c.A.ShipData.ShipType != c.X) || c.Z.Value <= 0) return null;
            var usual = c.E.ShipData.GetInitialProperty(ShipPropertyId.MagazineDamageProbability);
            var now = c.E.GetBattlePropertyVal(ShipPropertyId.MagazineDamageProbability);
            return SetOffMagazine(c, () => usual > 0 && c.Rules.RandomRange(0, 1) < now * c.Z.Value / usual);
        }),
        Row(BuffEffPosAftCalcDamage, 405, Attacking, c =>
            c.AttackIs(c.X) && c.E.ShipData.ShipType == PlayerBattleData.Carrier && c.E.IsInSupply()
                ? SetOffMagazine(c, () => c.E.ShipData.ChangeBattleVal(ShipPropertyId.MagazineDamageProbability, c.Z, 1) > c.Rules.RandomRange(0, 1))
                : null),
    ];

    /// <summary>Changes a property of the attacked ship for this hit.</summary>
    private static ShipChangedInfo Sway(BuffCall c, long propertyId, ValueInfo amount, PlayerBattleData reporter)
    {
        c.E.ShipData.ChangeBattleVal(propertyId, amount, 1);
        return BuffCall.Done(reporter);
    }

    /// <summary>Makes the rammed ship sturdier and heavier, or less so, by a percentage.</summary>
    private static ShipChangedInfo Brace(BuffCall c, long percent)
    {
        var share = ValueInfo.Ratio(percent / 100.0);
        Sway(c, ShipPropertyId.Durability, share, c.E);
        return Sway(c, ShipPropertyId.Mass, share, c.E);
    }

    private static ShipChangedInfo BreakDown(BuffCall c, PlayerBattleData reporter)
    {
        c.Rules.Buffs.RandomBreakDownAtkeeBody(c.E);
        return BuffCall.Done(reporter);
    }

    private static ShipChangedInfo ChangeDamage(BuffCall c, long damage, PlayerBattleData reporter)
    {
        c.Damage.Value = damage;
        return BuffCall.Done(reporter);
    }

    /// <summary>X and Y are sets of nations, one bit each; an X of 0 means all.</summary>
    private static bool AreNations(BuffCall c, PlayerBattleData one, PlayerBattleData other) =>
        c.X == 0 || (IsNation(c.X, one.ShipData.ShipNation) && IsNation(c.Y, other.ShipData.ShipNation));

    private static bool IsNation(long nations, long nation) => nation is >= 1 and <= 64 && (nations >> (int)(nation - 1) & 1) == 1;

    /// <summary>Blows up the magazine behind a pierced belt, unless the hit has done so already.</summary>
    private static ShipChangedInfo? SetOffMagazine(BuffCall c, Func<bool> explodes)
    {
        if (!c.Damage.IsMagazineBoomed)
        {
            if (c.Damage.Body != BattleShipBodyType.armorBody || c.Damage.BreakdownType != BreakdownType.Breakdwon || !explodes()) return null;
            c.Damage.IsMagazineBoomed = true;
            c.Damage.Value += (long)(c.E.GetBattlePropertyVal(ShipPropertyId.Durability) * BattleCalculator.MagazineShare);
        }
        return BuffCall.Done(c.A);
    }
}
