/*
 * Defines effects on hits and rammings as rows of a number, a guard on the hook and a lambda. The
 * lambda reads its parameters through BuffCall, gives null where its condition fails, and
 * otherwise hands over to a small helper. Sway and Brace change values of the attacked ship, while
 * ChangeDamage and SetOffMagazine write to the hit itself. That hit is one shared object, so a
 * later effect sees the damage and the magazine mark left by an earlier one. Helpers take a
 * reporter because the player named in the report need not own the changed ship.
 */
using static Orvanta.Common.Battle.BuffEffectPos;
using static Orvanta.Common.Battle.BuffHandler;
using static Orvanta.Common.Battle.ShipPropertyId;
using static Orvanta.Common.proto.BuffStatus;

namespace Orvanta.Common.Battle;

/// <summary>Effects that act on a hit or a ramming before its damage is worked out, and on the damage itself.</summary>
internal static partial class BuffTypes
{
    /// <summary>
    /// Effect 306 draws one of these and passes it to Cause, which may still create no status.
    /// </summary>
    private static readonly BuffStatus[] s_rammingDebuffs =
    [
        debuff_fire,
        debuff_water_seepage,
        debuff_motor_breakdown,
        debuff_rudder_breakdown,
    ];

    /// <summary>
    /// AddBuff takes the acting player first: the attacker in 201, the attacked player in 202. For
    /// 207 a property value of 0.1 and an X of 20 make 2 * 0.1 + 0.2 = 0.4, and the motor breaks
    /// down when the roll is no higher than that.
    /// </summary>
    private static IEnumerable<BuffConfig> Hits =>
        At(
            BuffEffPosHit,
            (201, Attacking, c => c.AttackIs(c.X) && c.Chance(c.Y) ? c.AddBuff(c.A, c.E, c.S) : null),
            (202, Attacked, c => c.AttackIs(c.X) && c.Chance(c.Y) ? c.AddBuff(c.E, c.A, c.S) : null),
            (203, Attacking, c => c.Chance(c.X) ? Sway(c, c.Y, c.Z, c.A) : null),
            (204, Attacking, c => c.A.GetAliveAlliances() <= 1 && c.Chance(c.X) ? BreakDown(c, c.A) : null),
            (
                205,
                Attacking,
                c =>
                    c.A.ShipData.ShipNation == c.X && c.E.ShipData.ShipNation == c.Y && c.IsShellOrTorpedo
                        ? ChangeDamage(c, c.Damage.Value + ChangeValue(c.Damage.Value, c.Z), c.A)
                        : null
            ),
            (
                206,
                Attacking,
                c =>
                    c.Damage.AttackType == BattleAttackType.plane_torpedo && c.Chance(c.X)
                        ? Sway(c, TorpedoReductionDamageRatio, c.Z, c.A)
                        : null
            ),
            (
                207,
                Attacking,
                c =>
                    !c.E.ShipData.HasBuff(debuff_motor_breakdown)
                    && (2 * c.E.ShipData.GetProertyValue(PowerDamageProbability)) + (c.X / 100.0) >= c.Rules.RandomRange(0, 1)
                        ? c.Cause(debuff_motor_breakdown)
                        : null
            )
        );

    /// <summary>
    /// In 303 X is the chance to be spared, so the breakdown comes when the roll fails. Effect 302
    /// braces the attacked ship by X, with a report, while the attacked side is handled, and
    /// otherwise by Y without one.
    /// </summary>
    private static IEnumerable<BuffConfig> Rammings =>
        At(
            BuffEffPosCollision,
            (301, Attacked, c => c.IsRamming ? Brace(c, c.X) : null),
            (
                302,
                Pair,
                c =>
                    !c.IsRamming || c.A.IsAlly(c.E) ? null
                    : c.Hook.Handling == HandlingType.HandlingAtkee ? Brace(c, c.X)
                    : Unreported(Brace(c, c.Y))
            ),
            (303, NotAttacking, c => c.Chance(c.X) ? null : BreakDown(c, c.E)),
            (304, NotAttacking, c => c.IsRamming && c.A.IsAlly(c.E) ? Unreported(Brace(c, c.X)) : null),
            // The data of the call is the rammed ship's speed.
            (305, NotAttacking, c => c.HasData(1) && c.X >= c.Data(1) && c.Chance(c.Y) ? c.AddBuff(c.E, c.A, c.S) : null),
            (306, Attacking, c => c.Chance(c.X) ? c.Cause(c.Rules.RandomItem(s_rammingDebuffs)) : null),
            (
                307,
                Pair,
                c =>
                    c.Chance(c.Y) && ((c.Hook.IsAtker && c.A.ShipData.HasBuff(c.X)) || c.E.ShipData.HasBuff(c.X))
                        ? c.AddBuff(c.A, c.E, c.S)
                        : null
            )
        );

    /// <summary>
    /// Effect 402 tests the attacker against X and the target against Y; 403 swaps the two.
    /// Magazine chances are passed as functions because 405 changes a battle value while working
    /// out its chance. For 404 an initial value of 0.1, a battle value of 0.15 and a Z of 0.2 give
    /// 0.15 / 0.1 * 0.2 = 0.3.
    /// </summary>
    private static IEnumerable<BuffConfig> DamageChanges =>
        At(
            BuffEffPosAftCalcDamage,
            (
                401,
                Attacking,
                c =>
                    c.E.ShipData.ShipType == c.Y && c.AttackIs(c.X) && c.Chance(c.S)
                        ? ChangeDamage(c, ChangeValue(c.Damage.Value, c.Z), c.E)
                        : null
            ),
            (
                402,
                Attacking,
                c => AreNations(c, c.A, c.E) && c.IsShellOrTorpedo ? ChangeDamage(c, ChangeValue(c.Damage.Value, c.Z), c.E) : null
            ),
            (
                403,
                NotAttacking,
                c => AreNations(c, c.E, c.A) && c.IsShellOrTorpedo ? ChangeDamage(c, ChangeValue(c.Damage.Value, c.Z), c.E) : null
            ),
            (
                404,
                Attacking,
                c =>
                    (c.X == 0 || c.A.ShipData.ShipType == c.X) && c.Z.Value > 0
                        ? SetOffMagazine(c, () => MagazineChance(c) * c.Z.Value)
                        : null
            ),
            (
                405,
                Attacking,
                c =>
                    c.AttackIs(c.X) && c.E.ShipData.ShipType == PlayerBattleData.Carrier && c.E.IsInSupply()
                        ? SetOffMagazine(c, () => c.E.ShipData.ChangeBattleVal(MagazineDamageProbability, c.Z, 1))
                        : null
            )
        );

    /// <summary>For effects that act without a word.</summary>
    private static ShipChangedInfo? Unreported(ShipChangedInfo _) => null;

    /// <summary>Changes a property of the attacked ship for this hit.</summary>
    private static ShipChangedInfo Sway(BuffCall c, long propertyId, ValueInfo amount, PlayerBattleData reporter)
    {
        c.E.ShipData.ChangeBattleVal(propertyId, amount, 1);
        return BuffCall.Done(reporter);
    }

    /// <summary>Makes the rammed ship sturdier and heavier, or less so, by a percentage.</summary>
    private static ShipChangedInfo Brace(BuffCall c, long percent)
    {
        // A percent of 20 becomes a ratio of 0.2, and a negative percent a negative ratio.
        var share = ValueInfo.Ratio(percent / 100.0);
        Sway(c, Durability, share, c.E);
        return Sway(c, Mass, share, c.E);
    }

    private static ShipChangedInfo BreakDown(BuffCall c, PlayerBattleData reporter)
    {
        // The attacked ship takes the breakdown even when the attacker is the reporter, as in 204.
        c.Rules.Buffs.RandomBreakDownAtkeeBody(c.E);
        return BuffCall.Done(reporter);
    }

    private static ShipChangedInfo ChangeDamage(BuffCall c, long damage, PlayerBattleData reporter)
    {
        // Replaces the damage, so callers pass the new total and not the difference.
        c.Damage.Value = damage;
        return BuffCall.Done(reporter);
    }

    /// <summary>X and Y are sets of nations, one bit each; an X of 0 means all.</summary>
    private static bool AreNations(BuffCall c, PlayerBattleData one, PlayerBattleData other) =>
        c.X == 0 || (IsNation(c.X, one.ShipData.ShipNation) && IsNation(c.Y, other.ShipData.ShipNation));

    /// <summary>
    /// Nation 1 is the lowest bit, so a set of 5 (binary 101) holds nations 1 and 3. The range
    /// check is needed because a shift of a long uses only six bits of its count: nation 65 would
    /// otherwise pass for nation 1.
    /// </summary>
    private static bool IsNation(long nations, long nation) => nation is >= 1 and <= 64 && (nations >> (int)(nation - 1) & 1) == 1;

    /// <summary>The chance of this hit beside the ship's usual one; 0 for a ship whose magazine is safe.</summary>
    private static double MagazineChance(BuffCall c) =>
        c.E.ShipData.GetInitialProperty(MagazineDamageProbability) is > 0 and var usual
            ? c.E.GetBattlePropertyVal(MagazineDamageProbability) / usual
            : 0;

    /// <summary>Blows up the magazine behind a pierced belt, unless the hit has done so already.</summary>
    private static ShipChangedInfo? SetOffMagazine(BuffCall c, Func<double> chance)
    {
        // A magazine that has blown up already adds no second share of damage, but the effect is
        // still reported.
        if (!c.Damage.IsMagazineBoomed)
        {
            if (c.Damage is not { Body: BattleShipBodyType.armorBody, BreakdownType: BreakdownType.Breakdwon })
                return null;
            // The chance is asked for only here, after the belt check, so that 405 leaves the
            // battle value alone for other hits. The roll must be below the chance, so a chance of
            // 0 never sets the magazine off.
            if (c.Rules.RandomRange(0, 1) >= chance())
                return null;
            c.Damage.IsMagazineBoomed = true;
            c.Damage.Value += (long)(c.E.GetBattlePropertyVal(Durability) * BattleCalculator.MagazineShare);
        }
        return BuffCall.Done(c.A);
    }
}
