/*
 * Defines the effects of used items and those that prepare a ship at the start of a battle, as
 * rows of a number, a guard and a lambda. Item effects mostly turn their parameters into one timed
 * status through Put or PutPeriodic, with X as the seconds. Effects at the start of a battle
 * either act at once or leave a watch status that carries the definition of the real one until its
 * condition holds. ChangeItems instead edits the carried items directly and lists their new values
 * for the player.
 */
using static Orvanta.Common.Battle.BuffEffectPos;
using static Orvanta.Common.Battle.BuffHandler;
using static Orvanta.Common.proto.BuffStatus;

namespace Orvanta.Common.Battle;

/// <summary>Effects of battle items, and those that act when a battle begins.</summary>
internal static partial class BuffTypes
{
    private static IEnumerable<BuffConfig> Items =>
        At(
            BuffEffPosNone,
            (1, Anyone, Mend),
            (2, Anyone, Protect),
            (3, Anyone, c => c.Put(c.A, buff_incr_hide_rate, c.X, c.Y)),
            (4, Anyone, ChangeProperty),
            (5, Anyone, c => c.PutPeriodic(c.A, buff_incr_durability, c.X, c.Y, c.Z)),
            (6, Anyone, c => c.PutPeriodic(c.A, buff_incr_oxygen, c.X, c.Y, c.Z)),
            (7, Anyone, c => c.Put(c.A, buff_incr_antigun_firing_rate, c.X, (double)c.Z.Type, c.Z.Value))
        );

    /// <summary>
    /// Effect 101 waits while the enemy has a ship of kind X, and 107 waits until such ships are
    /// the only ones the enemy has left. Effects 105 and 106 split the ships by calibre: with an X
    /// of 150, a calibre of 200 suits 105 and one of 150 suits 106, while a calibre below 1 suits
    /// both. Effect 102 leaves out items whose uses are -1.
    /// </summary>
    private static IEnumerable<BuffConfig> BattleBegin =>
        At(
            BuffEffPosBattleBegin,
            (
                101,
                Attacker,
                c => c.A.IsEnemyOwnShip(c.X) ? c.Watch(buff_svr_sink_monitor, [c.X, .. c.Buff]) : c.AddBuff(c.A, c.Hook.Atkee, Self)
            ),
            (
                102,
                Attacker,
                c => ChangeItems(c, item => item.UsageTimes != -1, item => item.UsageTimes = ChangeValue(item.UsageTimes, c.Z))
            ),
            (103, Attacker, c => ChangeItems(c, _ => true, item => item.CdTime = ChangeValue(item.CdTime, c.Z))),
            (104, Attacker, c => c.Chance(c.X) ? c.AddBuff(c.A, null, Self) : null),
            (105, Attacker, c => Calibre(c) is < 1 || Calibre(c) > c.X ? SpeedTurrets(c) : null),
            (106, Attacker, c => Calibre(c) is < 1 || Calibre(c) <= c.X ? SpeedTurrets(c) : null),
            (
                107,
                Attacker,
                c =>
                    c.A.IsAliveEnemyOnlyOwnShip(c.X)
                        ? c.AddBuff(c.A, c.Hook.Atkee, Self)
                        : c.Watch(buff_svr_sink_monitor2, [c.X, .. c.Buff])
            ),
            (108, Attacker, c => HasRivalCarrier(c.A) ? c.Watch(buff_svr_sink_monitor3, [.. c.Buff]) : c.AddBuff(c.A, c.Hook.Atkee, Self))
        );

    private static double Calibre(BuffCall c) => c.A.ShipData.GetProertyValue(ShipPropertyId.CaliberGuns);

    /// <summary>
    /// The enemy's best carrier must be at least level with the lowest carrier of the own side: 5
    /// against 6 is no rival, 6 against 6 is. An enemy level of 0 counts as none.
    /// </summary>
    private static bool HasRivalCarrier(PlayerBattleData player) =>
        player.GetEnemyAliveCarrierMaxLevel() is > 0 and var level && level >= player.GetAllianceCarrierMinLevel();

    /// <summary>Ends one debuff, or all.</summary>
    private static ShipChangedInfo Mend(BuffCall c)
    {
        (PlayerShipData ship, BuffStatus debuff) = (c.A.ShipData, (BuffStatus)c.S);
        // An S that names a status other than a debuff ends nothing, though the effect still
        // reports that it applied.
        List<BuffStatusInfo>? mended =
            c.S == 0 ? ship.ClearAllDebuffStatus()
            : BuffManager.IsDebuff(debuff) ? ship.ClearDebuff(debuff)
            : null;
        ShipChangedInfo change = BuffCall.Done(c.A);
        change.EndBuffStatus.AddRange(mended ?? []);
        return change;
    }

    /// <summary>Protects from one debuff, or from all.</summary>
    private static ShipChangedInfo? Protect(BuffCall c)
    {
        // A Y of 0 asks for protection from all debuffs. For a Y without a matching status the
        // error is logged and the ship stays as it was.
        if ((c.Y == 0 ? buff_immune_debuff : BuffManager.ImmunityTo(c.Y)) is { } status)
            return c.Put(c.A, status, c.X, c.S);
        Log.Default.ErrorFormat("HitBuffType002 buff:buff_immune_debuff_{0} can not find!!!!", c.Y);
        return null;
    }

    private static ShipChangedInfo? ChangeProperty(BuffCall c)
    {
        // A property the ship lacks is passed over without a log entry; only a property it has,
        // but for which no status exists, is logged as an error.
        if (!c.A.ShipData.PropertyExist(c.Y))
            return null;
        if (BuffManager.ChangeOf(c.Y) is { } status)
            return c.Put(c.A, status, c.X, (double)c.Z.Type, c.Z.Value);
        Log.Default.ErrorFormat("HitBuffType004 buff:{0} can not find!!!!", $"buff_change_ship_property_{c.Y}");
        return null;
    }

    /// <summary>
    /// Put expects seconds and multiplies by 1000, so the limit in milliseconds is divided first.
    /// </summary>
    private static ShipChangedInfo? SpeedTurrets(BuffCall c) =>
        c.Put(c.A, buff_change_ship_property_61, MaxBuffAliveTime / 1000, (double)c.Z.Type, c.Z.Value);

    /// <summary>Changes the battle items of one kind, or all, that the ship carries.</summary>
    private static ShipChangedInfo? ChangeItems(BuffCall c, Func<ConsumableItem, bool> isMeant, Action<ConsumableItem> change)
    {
        // The list is fixed before the loop because the changes alter fields that the filter
        // reads, and the count is needed afterwards.
        var changed = c
            .A.ItemData.UsedItems.Values.Select(used => used.Item)
            .Where(item => (c.X == 0 || item.ItemType == c.X) && isMeant(item))
            .ToList();
        foreach (ConsumableItem item in changed)
        {
            // The change must come before the entry is built, which copies the item's new values.
            change(item);
            c.A.ConsumableItemInfos.Items.Add(
                new ConsumableItemInfo
                {
                    ItemId = item.ItemId,
                    CdTime = item.CdTime,
                    UsageTimes = item.UsageTimes,
                }
            );
        }
        return changed.Count > 0 ? BuffCall.Done(c.A) : null;
    }
}
