/*
 * Turns the triggers of a status into durability or oxygen, lost or regained. BuffTrigger applies
 * the triggers due until now, and BuffEnd those that are left, so the end of an entry also changes
 * the ship. StatusValues works out the counts and amounts, and the ship applies them.
 */
namespace Orvanta.Common.Battle;

/// <summary>Fire, flooding and grinding hulls: the ship loses durability at each trigger, and sinks when none is left.</summary>
internal sealed class DurabilityLossHandler : BuffStatusHandler
{
    public override ShipChangedInfo? BuffTrigger(PlayerShipData ship, BuffStatusInfo buff, long now)
    {
        Burn(ship, buff, StatusValues.TriggersUntil(buff, now));
        // Read after the burn, which may have sunk the ship; null lets the status go on.
        return ship.IsSunk
            ? new ShipChangedInfo
            {
                Sunk = true,
                PlayerId = ship.OwnerPlayerId,
                SinkPlayerBuff = buff,
            }
            : null;
    }

    public override ShipChangedInfo BuffEnd(PlayerShipData ship, BuffStatusInfo buff, long now)
    {
        Burn(ship, buff, StatusValues.TriggersLeft(buff, now));
        if (!ship.IsSunk)
            return Ended(ship, buff);
        // Built without Ended, so a sinking names the entry as SinkPlayerBuff and leaves
        // EndBuffStatus empty.
        ShipChangedInfo change = Changed(ship);
        change.Sunk = true;
        change.SinkPlayerBuff = buff;
        return change;
    }

    /// <summary>
    /// Damage is overwritten, not summed: it holds what the latest call returned.
    /// </summary>
    private static void Burn(PlayerShipData ship, BuffStatusInfo buff, long triggers) =>
        buff.Damage = ship.DecrDurability(StatusValues.PeriodicAmount(ship, ShipPropertyId.Durability, buff, triggers));
}

/// <summary>The ship regains durability at each trigger.</summary>
internal sealed class DurabilityGainHandler : BuffStatusHandler
{
    public override ShipChangedInfo? BuffTrigger(PlayerShipData ship, BuffStatusInfo buff, long now)
    {
        Repair(ship, buff, StatusValues.TriggersUntil(buff, now));
        return null;
    }

    public override ShipChangedInfo BuffEnd(PlayerShipData ship, BuffStatusInfo buff, long now)
    {
        // Repairs before Ended, which copies the ship's durability into the result. Only this last
        // amount is kept in Damage; those of the triggers are dropped.
        buff.Damage = Repair(ship, buff, StatusValues.TriggersLeft(buff, now));
        return Ended(ship, buff);
    }

    private static long Repair(PlayerShipData ship, BuffStatusInfo buff, long triggers) =>
        ship.IncrDurability(StatusValues.PeriodicAmount(ship, ShipPropertyId.Durability, buff, triggers));
}

/// <summary>The ship regains oxygen at each trigger.</summary>
internal sealed class OxygenGainHandler : BuffStatusHandler
{
    public override ShipChangedInfo? BuffTrigger(PlayerShipData ship, BuffStatusInfo buff, long now)
    {
        // Passes OxygenCapability as the property for the amount, where the durability handlers
        // pass Durability.
        ship.IncrOxygen(StatusValues.PeriodicAmount(ship, ShipPropertyId.OxygenCapability, buff, StatusValues.TriggersUntil(buff, now)));
        return null;
    }

    public override ShipChangedInfo BuffEnd(PlayerShipData ship, BuffStatusInfo buff, long now)
    {
        ship.IncrOxygen(StatusValues.PeriodicAmount(ship, ShipPropertyId.OxygenCapability, buff, StatusValues.TriggersLeft(buff, now)));
        return Ended(ship, buff);
    }
}
