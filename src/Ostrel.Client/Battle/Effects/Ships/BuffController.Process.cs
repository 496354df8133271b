/*
 * Plays a ship's periodic statuses forward on the client between the server's messages. In PVP,
 * OnStarted schedules Process; for each entry PlayForward counts the triggers that have come due,
 * applies them to the ship's data in one go and moves TriggerAt on, so that none counts twice.
 * Harm also reports the loss to the ship's listeners and credits the attacker.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using static Orvanta.Common.proto.BuffStatus;

namespace Ostrel.Client.Battle;

/// <remarks>The server announces a periodic status once. Its triggers are played forward here, so that bars move smoothly.</remarks>
public sealed partial class BuffController
{
    public void Process()
    {
        if (Ship.ShipData is not { IsSunk: false } data)
            return;
        long now = OnlineManager.ServerNowTimestamp;
        foreach (List<BuffStatusInfo> entries in data.HitShipBuffDict.Values)
            for (int i = 0; i < entries.Count && !data.IsSunk; i++)
                PlayForward(data, entries[i], now);
    }

    private void PlayForward(PlayerShipData data, BuffStatusInfo entry, long now)
    {
        // A period below 1 would break the division below; entries with fewer than four values or
        // no trigger time are not periodic here.
        if (entry.Data is not [_, >= 1 and var period, var type, var value, ..] || entry.TriggerAt == 0)
            return;
        if (now < entry.TriggerAt || now >= entry.ExpiredAt)
            return;
        // The trigger at TriggerAt itself counts: with a period of 1000, TriggerAt 5000 and now
        // 7300, those of 5000, 6000 and 7000 make 3.
        long interval = (long)period,
            triggers = (now - entry.TriggerAt) / interval + 1;
        double Each(long property) => BuffHandler.GetAlterShipPropertyValue(data, property, ValueInfo.Of(type, value));
        switch (entry.BuffStatus)
        {
            case debuff_fire or debuff_water_seepage or debuff_collision:
                // Multiplied before the cut to a whole number, unlike the healing below: 2.5 a
                // trigger over 3 triggers takes 7 but gives back 6.
                Harm(data, entry, (long)Math.Min(Each(ShipPropertyId.Durability) * triggers, data.Durability));
                break;
            case buff_incr_durability or buff_yuezhanyueyong or buff_buqubunao or buff_save_self:
                data.IncrDurability(triggers * (long)Each(ShipPropertyId.Durability));
                break;
            case buff_incr_oxygen:
                data.IncrOxygen(triggers * (long)Each(ShipPropertyId.OxygenCapability));
                break;
        }
        // The first multiple of the interval after now: 7300 becomes 8000.
        entry.TriggerAt = now - now % interval + interval;
    }

    private void Harm(PlayerShipData data, BuffStatusInfo entry, long amount)
    {
        data.Durability -= amount;
        Ship.StatusDamaged.Raise(new StatusDamage(entry.BuffStatus, entry.AtkPlayerId, amount));
        // Damage from her own side, or from a player without battle data, is credited to nobody.
        if (Ship.Battle.GetPlayerBattleData(entry.AtkPlayerId) is { } attacker && attacker.Alliance != Ship.Alliance)
            attacker.OutputDamage += amount;
    }
}

/// <summary>What a fire, a leak or a ramming took from a ship's durability at one trigger.</summary>
public readonly record struct StatusDamage(BuffStatus Kind, long AttackerId, long Amount);
