/*
 * Defines effects that follow a sinking, a settled hit or the end of a battle, as rows of a
 * number, a guard and a lambda. Sinking effects look up the sunken player through Sunk and then
 * test sides, weapon and chance, in an order that lets cheap checks and null checks come first.
 * Effects after a hit compare the remaining durability with a percentage and give a status, use an
 * item or start repairs. StandAlone and RepairUpTo pair a repair with a watch status that decides
 * when it begins or stops. Reward writes sailor bonuses to the player and reports nothing.
 */
using static Orvanta.Common.Battle.BuffEffectPos;
using static Orvanta.Common.Battle.BuffHandler;
using static Orvanta.Common.proto.BuffStatus;

namespace Orvanta.Common.Battle;

/// <summary>Effects that act when a ship sinks, when a hit is settled, and at the end of a battle.</summary>
internal static partial class BuffTypes
{
    /// <summary>The data of the call are the owner of the ship that sank, and the player who sank it.</summary>
    private static IEnumerable<BuffConfig> Sinkings =>
        At(
            BuffEffPosSink,
            (
                501,
                Attacker,
                c =>
                    c.HasData(2)
                    && c.Data(2) == c.A.OwnerPlayerId
                    && Sunk(c) is { ShipData.IsSunk: true } sunk
                    && !c.A.IsAlly(sunk)
                    && WasHitBy(sunk, c.X)
                    && c.Chance(c.Y)
                        ? c.AddBuff(c.A, sunk, c.S)
                        : null
            ),
            (
                502,
                NotAttacking,
                c =>
                    c.HasData(2)
                    && c.Data(1) == c.A.OwnerPlayerId
                    && (c.A.ShipData.IsSunk || WasHitBy(c.A, c.X))
                    && c.Chance(c.Y)
                    && c.A.FindPlayer(c.Data(2)) is { } sinker
                        ? c.AddBuff(c.E, sinker, c.S)
                        : null
            ),
            (
                503,
                Anyone,
                c =>
                    Sunk(c) is { } sunk && sunk != c.A && c.A.IsAlly(sunk) && WasHitBy(sunk, c.X) && c.Chance(c.Y)
                        ? c.AddBuff(c.A, null, c.S)
                        : null
            ),
            (
                504,
                Anyone,
                c =>
                    HasNeededStatus(c) && Sunk(c) is { } sunk && !c.A.IsAlly(sunk) && !c.A.IsAliveEnemyOwnShip(c.X) && c.Chance(c.Y)
                        ? c.AddBuff(c.A, c.Hook.Atkee, c.S)
                        : null
            ),
            (
                505,
                Anyone,
                c =>
                    HasNeededStatus(c) && Sunk(c) is { } sunk && c.A.IsAlly(sunk) && c.A.IsAliveEnemyOnlyOwnShip(c.X) && c.Chance(c.Y)
                        ? c.AddBuff(c.A, c.Hook.Atkee, c.S)
                        : null
            ),
            (
                506,
                Anyone,
                c =>
                    (c.X == 0 || c.A.GetAliveAlliances() == c.X || c.Y == 0 || c.A.GetAliveEnemys() == c.Y) && c.Chance(c.Z.Value)
                        ? c.AddBuff(c.A, null, c.S)
                        : null
            ),
            (507, Attacked, c => c.E.ShipData.IsSunk && c.Chance(c.X) ? Curse(c) : null),
            (508, Anyone, _ => null),
            (
                509,
                hook => hook is { Atker: not null, Handling: HandlingType.HandlingOther },
                c => c.HasData(4) && Sunk(c) is { } sunk && c.A.IsAlly(sunk) && c.A.GetAliveAlliances() == 1 ? StandAlone(c) : null
            )
        );

    /// <summary>
    /// Effect 601 can run without an attacker and so passes the hook's own value on, which may be
    /// null. It also measures against the initial durability where 606 uses the current maximum: at
    /// 500 points, an initial 1000 gives 50 percent and a maximum of 1200 about 41.7.
    /// </summary>
    private static IEnumerable<BuffConfig> AfterDurability =>
        At(
            BuffEffPosAftDeductDurability,
            (
                601,
                hook => hook.Atkee is not null && !hook.IsAtker,
                c => BasePercent(c.E) <= c.X && c.Chance(c.Y) ? c.AddBuff(c.E, c.Hook.Atker, Self) : null
            ),
            (606, NotAttacking, c => DurabilityPercent(c.E) <= c.X ? RepairUpTo(c, c.Y) : null)
        );

    /// <summary>
    /// The parameters change their roles from row to row: the durability limit is Y in 603 but X in
    /// 604, and the chance is X in 603 but S in 604. Effect 605 needs no attacker, since its lambda
    /// reads the attacked player alone.
    /// </summary>
    private static IEnumerable<BuffConfig> AfterHits =>
        At(
            BuffEffPosAftDeductDamage,
            (
                602,
                NotAttacking,
                c =>
                    c.Damage.EffectBuffs.Exists(b => b.BuffStatus is debuff_gun_breakdown or debuff_torpedo_breakdown)
                    && c.Rules.RandomRange(0, 100) < c.X
                        ? c.AddBuff(c.E, c.A, c.Y)
                        : null
            ),
            (603, Attacker, c => HasNeededStatus(c) && DurabilityPercent(c.A) <= c.Y && c.Chance(c.X) ? ReadyItems(c) : null),
            (
                604,
                NotAttacking,
                c =>
                    DurabilityPercent(c.E) <= c.X && c.AttackIs(c.Y) && c.Chance(c.S)
                        ? c.Rules.Buffs.UseConsumeItemFree((long)c.Z.Value, c.E)
                        : null
            ),
            (
                605,
                hook => hook is { Atkee: not null, Handling: HandlingType.HandlingAtkee },
                c => c.E.ShipData.HasDebuff() ? c.Rules.Buffs.UseConsumeItemFree(c.X, c.E) : null
            )
        );

    /// <summary>
    /// Effect 701 takes its bonus from X, while the others name theirs; 704 grants the same amount
    /// to two.
    /// </summary>
    private static IEnumerable<BuffConfig> BattleEnd =>
        At(
            BuffEffPosBattleEnd,
            (701, Attacker, c => Reward(c, Privilege.GetPrivilegeId(c.X))),
            (702, Attacker, c => Reward(c, PrivilegeId.SailoProficiencyProfitRatio)),
            (703, Attacker, c => Reward(c, PrivilegeId.SailoExperienceProfitRatio)),
            (704, Attacker, c => Reward(c, PrivilegeId.DescSailorSupplyGoldRaio, PrivilegeId.ShipRepairRatio))
        );

    /// <summary>
    /// Null when the call has no value at index 1 or the player is not found, so callers test the
    /// result before they use it.
    /// </summary>
    private static PlayerBattleData? Sunk(BuffCall c) => c.HasData(1) ? c.A.FindPlayer(c.Data(1)) : null;

    /// <summary>
    /// Judged by the hit held in the player's UnderDamage, not by the data of the call.
    /// </summary>
    private static bool WasHitBy(PlayerBattleData player, long weapon) => IsSameAttackType(weapon, player.UnderDamage.AttackType);

    /// <summary>
    /// An S of 0 means that no status is needed.
    /// </summary>
    private static bool HasNeededStatus(BuffCall c) => c.S == 0 || c.A.ShipData.HasBuff(c.S);

    /// <summary>
    /// Multiplying by 100.0 keeps the fraction, so 1 of 3 is 33.3 and fails a limit of 33. A
    /// maximum of 0 gives infinity or NaN, and neither passes a &lt;= test.
    /// </summary>
    private static double DurabilityPercent(PlayerBattleData player) => player.ShipData.Durability * 100.0 / player.ShipData.MaxDurability;

    /// <summary>The durability beside what the ship had before the battle changed it.</summary>
    private static double BasePercent(PlayerBattleData player) =>
        player.ShipData.Durability * 100 / player.ShipData.GetInitialProperty(ShipPropertyId.Durability);

    /// <summary>The sinking ship breaks its attacker's guns and torpedoes.</summary>
    private static ShipChangedInfo Curse(BuffCall c)
    {
        // The debuffs land on the attacker while the report belongs to the sinking player, so they
        // travel in a list for the other player. The list is added even if it stays empty.
        var received = new PlayerHitBuff { PlayerId = c.A.OwnerPlayerId };
        Break(debuff_gun_breakdown, ShipPropertyId.GunDamageTime);
        Break(debuff_torpedo_breakdown, ShipPropertyId.TorpedoDamageTime);
        ShipChangedInfo change = BuffCall.Done(c.E);
        change.OtherPlayerBuffs.Add(received);
        return change;

        void Break(BuffStatus debuff, long time)
        {
            // The duration comes from the attacker's own ship. A value of 0 means that this debuff
            // is neither given nor listed.
            double seconds = c.A.ShipData.GetProertyValue(time);
            if (seconds == 0)
                return;
            // The cast comes before the multiplication and drops part seconds: 12.7 lasts 12000
            // ms.
            BuffStatusInfo status = c.Rules.Buffs.NewStatus(debuff, c.E, c.Rules.UnixNow + ((long)seconds * 1000), 0, []);
            c.A.ShipData.AddBuffStatus(status);
            received.HitBuffs.Add(status);
        }
    }

    /// <summary>The last ship of its side repairs itself once its durability is down to X percent.</summary>
    private static ShipChangedInfo? StandAlone(BuffCall c)
    {
        PlayerShipData ship = c.A.ShipData;
        // A ship already low enough starts repairing at once for Y seconds: with an X of 30, 250
        // of 1000 is 25 percent and qualifies. A maximum of 0 also goes this way, which keeps it
        // out of the division.
        if (ship.MaxDurability == 0 || ship.Durability * 100 / ship.MaxDurability <= c.X)
            return c.PutPeriodic(c.A, buff_incr_durability, c.Y, interval: 1, RepairOf(c.A, c.Z));
        long now = c.Rules.UnixNow;
        // The values follow the order that LowDurabilityWatch reads after the source: percentage,
        // seconds, kind, amount. The amount is stored as given and worked out only when the watch
        // comes due.
        ship.AddBuffStatus(
            c.Rules.Buffs.NewStatus(
                buff_svr_add_incr_durability,
                c.A,
                now + MaxBuffAliveTime,
                now + 1000,
                [c.X, c.Y, (double)c.Z.Type, c.Z.Value]
            )
        );
        return BuffCall.Done(c.A);
    }

    /// <summary>The attacked ship repairs itself until its durability is back at a percentage.</summary>
    private static ShipChangedInfo? RepairUpTo(BuffCall c, long percent)
    {
        long now = c.Rules.UnixNow;
        // This status holds the interval and the percentage, in the order that RepairedWatch
        // reads. The repair below runs up to MaxBuffAliveTime, so it needs this one to stop it at
        // the percentage.
        c.E.ShipData.AddBuffStatus(
            c.Rules.Buffs.NewStatus(buff_svr_add_incr_durability2, c.E, now + MaxBuffAliveTime, now + 1000, [1000, percent])
        );
        // The first repair comes with the next tick.
        return c.E.ShipData.ServerAddBuffStatus(
            c.Rules.Buffs.NewStatus(buff_incr_durability, c.E, now + MaxBuffAliveTime, now + 1, [1000, 1, RepairOf(c.E, c.Z).Value])
        );
    }

    /// <summary>
    /// Turns a ratio into a plain number when the status is made, so the repair carries a fixed
    /// amount.
    /// </summary>
    private static ValueInfo RepairOf(PlayerBattleData player, ValueInfo amount) =>
        ValueInfo.Numerical(GetAlterPropertyValue(player, ShipPropertyId.Durability, amount));

    /// <summary>Ends the cooldown of the items of one kind.</summary>
    private static ShipChangedInfo ReadyItems(BuffCall c)
    {
        // Collects the status changes of all the items, since an effect returns a single report.
        ShipChangedInfo all = BuffCall.Done(c.A);
        foreach (PlayerItemInfo used in c.A.ItemData.UsedItems.Values.Where(used => used.Item.ItemType == (long)c.Z.Value))
        {
            // Resets the item on the server; the status made next carries its id into the report.
            used.MakeReady();
            BuffStatusInfo ready = c.Rules.Buffs.NewStatus(buff_comsume_item_immediately_reload, c.A, 0, 0, [used.Item.ItemId, 0]);
            // Adding a status may return null, which then contributes nothing.
            all.ChgBuffStatus.AddRange(c.A.ShipData.ServerAddBuffStatus(ready)?.ChgBuffStatus ?? []);
        }
        return all;
    }

    private static ShipChangedInfo? Reward(BuffCall c, params ReadOnlySpan<PrivilegeId> rewards)
    {
        foreach (PrivilegeId reward in rewards)
            c.A.AddSailorAddition(reward, (float)c.Z.Value);
        return null;
    }
}
