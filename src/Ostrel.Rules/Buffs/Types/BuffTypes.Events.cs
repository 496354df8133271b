/*
 * Defines effects for firing, oxygen use, battle events and plane losses as rows of a number, a
 * guard and a lambda. Most lambdas check the data passed with the call and then give the status
 * defined in the effect's own values. OwnStatus reads the kind of that status, which lets firing
 * and oxygen effects hold back while the ship still has it, and lets an event end it. Revenge and
 * Heat build their statuses themselves and overwrite the first value with X.
 */
using static Orvanta.Common.Battle.BuffEffectPos;
using static Orvanta.Common.Battle.BuffHandler;
using static Orvanta.Common.proto.BuffStatus;

namespace Orvanta.Common.Battle;

/// <summary>Effects that act when a ship fires, breathes, meets an event or shoots down planes.</summary>
internal static partial class BuffTypes
{
    /// <summary>
    /// Effect 903 compares these with the value at index 1 of the call's data: the first gives its
    /// status, the second ends it.
    /// </summary>
    private const long EventBegins = 3;
    private const long EventEnds = 4;

    /// <summary>The data of the call are the weapon fired and the number of tries.</summary>
    private static IEnumerable<BuffConfig> Fire =>
        At(
            BuffEffPosFire,
            (800, Attacker, c => Fires(c, BattleAttackType.gun) ? c.AddBuff(c.A, null, Self) : null),
            (802, Attacker, c => Fires(c, BattleAttackType.torpedo) ? c.AddBuff(c.A, null, Self) : null)
        );

    private static IEnumerable<BuffConfig> Oxygen =>
        At(
            BuffEffPosAftDeductOxygen,
            (
                801,
                Attacker,
                c =>
                    c.HasData(0) && !HasOwnStatus(c) && OxygenPercent(c.A.ShipData) <= c.X && c.Chance(c.Y)
                        ? c.AddBuff(c.A, null, Self)
                        : null
            )
        );

    /// <summary>The data of the call is the kind of event.</summary>
    private static IEnumerable<BuffConfig> Events =>
        At(
            BuffEffPosEvent,
            (901, Anyone, c => c.HasData(2) && c.Data(1) == c.X && c.Rules.RandomRange(0, 100) < c.Y ? c.AddBuff(c.A, null, Self) : null),
            (
                902,
                Anyone,
                c =>
                    c.A is { IsLighted: false, ShipData: { PiShipType: "submarine", UnderWater: false } }
                        ? c.AddBuff(c.A, null, Self)
                        : null
            ),
            (
                903,
                Anyone,
                c =>
                    c.Data(1) == EventBegins ? c.AddBuff(c.A, null, Self)
                    : c.Data(1) == EventEnds ? EndOwnStatus(c)
                    : null
            )
        );

    /// <summary>
    /// Effects 1000 and 1003 need at least one destroyed plane, whereas 1001 and 1002 look at the
    /// durability left to the planes.
    /// </summary>
    private static IEnumerable<BuffConfig> PlaneLosses =>
        At(
            BuffEffPosPlaneAftDeductDamage,
            (1000, Attacking, c => c.E.PlaneUnderDamage.DestroyedPlanes > 0 && c.Chance(c.X) ? c.AddBuff(c.A, c.E, c.S) : null),
            (1001, Attacking, c => c.E.PlaneUnderDamage.Durability < 1 && c.Chance(c.X) ? c.AddBuff(c.A, c.E, c.S) : null),
            (1002, Attacked, c => c.E.PlaneUnderDamage.Durability < 1 ? Revenge(c) : null),
            (1003, Attacking, c => c.E.PlaneUnderDamage.DestroyedPlanes > 0 ? Heat(c) : null)
        );

    /// <summary>The status that the effect would give.</summary>
    private static BuffStatus OwnStatus(BuffCall c) => c.Buff.Count > 0 ? (BuffStatus)(long)c.Buff[0] : default;

    private static bool HasOwnStatus(BuffCall c) => c.A.ShipData.HasBuff(OwnStatus(c));

    /// <summary>The next tick removes it.</summary>
    private static ShipChangedInfo? EndOwnStatus(BuffCall c)
    {
        // A ship without this status yields an empty list, and nothing happens.
        foreach (BuffStatusInfo entry in c.A.ShipData.HitShipBuffDict.GetValueOrDefault(OwnStatus(c)) ?? [])
            entry.ExpiredAt = c.Rules.UnixNow;
        return null;
    }

    /// <summary>
    /// The division is between whole numbers, so 199 of 1000 counts as 19 percent and meets a limit
    /// of 19. A capability of 0 gives 0 percent instead of a division by zero.
    /// </summary>
    private static long OxygenPercent(PlayerShipData ship) => ship.OxygenCapability > 0 ? ship.Oxygen * 100 / ship.OxygenCapability : 0;

    private static bool Fires(BuffCall c, BattleAttackType weapon)
    {
        // A weapon of 0 in the data suits guns and torpedoes alike. A ship that still has the
        // status makes no roll.
        if (!c.HasData(2) || (c.Data(1) != 0 && c.Data(1) != (long)weapon) || HasOwnStatus(c))
            return false;
        // Each try is a roll of its own and the first success ends the loop. An X of 20 with three
        // tries succeeds in about 49 of 100 calls, as 1 - 0.8 * 0.8 * 0.8 = 0.488.
        for (long tries = c.Data(2); tries > 0; tries--)
        {
            if (c.Chance(c.X))
                return true;
        }
        return false;
    }

    /// <summary>A lost squadron hurries the others: X percent of their waiting time is gone.</summary>
    private static ShipChangedInfo? Revenge(BuffCall c)
    {
        DateTime now = c.Rules.Now;
        foreach (PlaneData plane in c.E.AllPlanes.Values.Where(plane => plane.FlyableAt > now))
        {
            long wait = (long)(plane.FlyableAt - now).TotalMilliseconds;
            // With an X of 25 a wait of 8000 ms becomes 75 * 8000 / 100 = 6000 ms, counted from
            // now.
            plane.FlyableAt = now.AddMilliseconds((100 - c.X) * wait / 100);
        }
        // The status is made in the attacker's name but put on the attacked ship, and expires
        // after one millisecond.
        BuffStatusInfo marker = c.Rules.Buffs.NewStatus(buff_svr_revenge, c.A, c.Rules.UnixNow + 1, 0, []);
        marker.Data[0] = c.X;
        return c.E.ShipData.ServerAddBuffStatus(marker);
    }

    /// <summary>Each loss makes the anti-aircraft guns stronger, up to X times: [X, kind, amount, count].</summary>
    private static ShipChangedInfo? Heat(BuffCall c)
    {
        List<BuffStatusInfo>? heats = c.A.ShipData.HitShipBuffDict.GetValueOrDefault(buff_liehuoji);
        // The count is the last value written below; it sits at index 3 because NewStatus puts the
        // source before the values it is given.
        double earlier = heats is [{ Data: [_, _, _, var counted, ..] }, ..] ? counted : 0;
        double count =
            earlier == 0 ? 1
            : earlier < c.X ? earlier + 1
            : earlier;
        // The amount covers the whole count, not just the latest loss. With an X of 3 and a Z of
        // 5, four losses in a row give 5, 10, 15 and 15.
        double[] values = [(double)c.Z.Type, count * c.Z.Value, count];
        BuffStatusInfo heat = c.Rules.Buffs.NewStatus(buff_liehuoji, c.A, c.Rules.UnixNow + (c.Y * 1000), 0, values);
        heat.Data[0] = c.X;
        return c.A.ShipData.ServerAddBuffStatus(heat);
    }
}
