namespace Orvanta.Common.Battle;

/// <summary>
/// Waits until a ship's durability is down to a percentage and then repairs it: [source, percentage, seconds, kind, amount].
/// </summary>
internal sealed class LowDurabilityWatch : BuffStatusHandler
{
    private const int RepairInterval = 1000;

    public override void BuffEffect(BuffHook hook, BuffStatusInfo buff)
    {
        if (hook.IsAtker || hook.Atkee is not { ShipData.IsSunk: false } atkee || buff.Data.Count < 5)
            return;
        long whole = atkee.ShipData.MaxDurability;
        if (whole == 0 || atkee.ShipData.Durability * 100 / whole > (long)buff.Data[1])
            return;
        BattleRules rules = atkee.ShipData.Rules;
        long now = buff.ExpiredAt = rules.UnixNow;
        double amount = BuffHandler.GetAlterPropertyValue(atkee, ShipPropertyId.Durability, ValueInfo.Of(buff.Data[3], buff.Data[4]));
        long end = now + ((long)buff.Data[2] * 1000);
        BuffStatusInfo repair = rules.Buffs.NewStatus(
            BuffStatus.buff_incr_durability,
            atkee,
            end,
            now + RepairInterval,
            [RepairInterval, 1, amount]
        );
        atkee.ShipData.AddBuffStatus(repair);
        atkee.UnderDamage.EffectBuffs.Add(repair);
    }
}

/// <summary>Ends the ship's repairs once its durability has reached a percentage: [source, interval, percentage].</summary>
internal sealed class RepairedWatch : BuffStatusHandler
{
    public override ShipChangedInfo? BuffTrigger(PlayerShipData ship, BuffStatusInfo buff, long now)
    {
        if (buff.Data.Count < 3 || ship.Durability * 100.0 / ship.MaxDurability < buff.Data[2])
            return null;
        buff.ExpiredAt = now;
        ShipChangedInfo change = Changed(ship);
        change.EndBuffStatus.AddRange(ship.ClearDebuff(BuffStatus.buff_incr_durability) ?? []);
        return change;
    }
}

/// <summary>Changes a property when night falls (1) or ends (0): [source, 1 or 0, property, kind, amount].</summary>
internal sealed class DayNightWatch : BuffStatusHandler
{
    public override ShipChangedInfo? BuffTrigger(PlayerShipData ship, BuffStatusInfo buff, long now)
    {
        if (buff.Data.Count < 5 || ship.Rules.Buffs.IsDayNight() != (buff.Data[1] == 1))
            return null;
        buff.ExpiredAt = now;
        long id = (long)buff.Data[2];
        var amount = new ValueInfo(buff.Data[3] != 0 ? ValueType.Numerical : ValueType.Ratio, buff.Data[4]);
        ship.ChangeInitialVal(id, amount, 1);
        ShipChangedInfo change = Changed(ship);
        change.ChgShipProperty.Add(new ShipPropertyInfo { ShipProperty = id, CurrentValue = ship.ChangeProperty(id, amount, 1) });
        return change;
    }
}

/// <summary>Waits for ships to sink until a condition holds, then gives its ship a status that is defined in the last values.</summary>
/// <param name="definitionAt">The position at which the definition begins.</param>
internal sealed class SinkWatch(int definitionAt, Func<PlayerBattleData, BuffStatusInfo, bool> isDue) : BuffStatusHandler
{
    public override void BuffEffect(BuffHook hook, BuffStatusInfo buff)
    {
        if (hook.Handling == HandlingType.HandlingAtkee || hook.Atker is not { } holder)
            return;
        if (buff.Data.Count < definitionAt + BuffHandler.DefinitionLength || !isDue(holder, buff))
            return;
        PlayerShipData ship = holder.ShipData;
        buff.ExpiredAt = ship.Rules.UnixNow;
        if (ship.Rules.Buffs.CreateBuffStatus(holder, holder, buff.Data[definitionAt..]) is not { } status)
            return;

        ShipChangedInfo? change = ship.ServerAddBuffStatus(status);
        var received = new PlayerHitBuff { PlayerId = ship.OwnerPlayerId };
        received.HitBuffs.Add(status);
        // A definition right behind the source leaves no room for the sailor, who is then in the data of the moment.
        long sailor =
            definitionAt > 1 ? (long)buff.Data[0]
            : hook.Data is [var acting, ..] ? acting
            : 0;
        var effect = new SailorEffect { PlayerSailorId = sailor };
        effect.HitBuffs.Add(received);
        holder.BattleEffect.SailorEffects.Add(effect);
        if (change is not null)
            holder.BattleEffect.ShipProperties.AddRange(change.ChgShipProperty);
    }
}
