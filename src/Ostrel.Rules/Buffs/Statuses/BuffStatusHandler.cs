namespace Orvanta.Common.Battle;

/// <summary>
/// What a kind of status does to the ship that carries it. One handler serves all battles, so it keeps nothing: what changes
/// lies in the entry and the ship. An entry that lacks values changes nothing, but starts and ends like the others.
/// </summary>
public class BuffStatusHandler
{
    /// <summary>The entry has just been put on the ship.</summary>
    public virtual ShipChangedInfo BuffStart(PlayerShipData ship, BuffStatusInfo buff, long now) => Started(ship, buff);

    /// <summary>The entry's time is over, or a stronger one takes its place.</summary>
    public virtual ShipChangedInfo BuffEnd(PlayerShipData ship, BuffStatusInfo buff, long now) => Ended(ship, buff);

    /// <summary>The entry's periodic work is due.</summary>
    /// <returns>A change only when the entry is over with it.</returns>
    public virtual ShipChangedInfo? BuffTrigger(PlayerShipData ship, BuffStatusInfo buff, long now) => null;

    /// <summary>The moment has come that the kind is registered for.</summary>
    public virtual void BuffEffect(BuffHook hook, BuffStatusInfo buff) { }

    internal static ShipChangedInfo Changed(PlayerShipData ship) =>
        new()
        {
            PlayerId = ship.OwnerPlayerId,
            Durability = ship.Durability,
            Oxygen = ship.Oxygen,
        };

    internal static ShipChangedInfo Started(PlayerShipData ship, BuffStatusInfo buff)
    {
        ShipChangedInfo change = Changed(ship);
        change.ChgBuffStatus.Add(buff);
        return change;
    }

    protected static ShipChangedInfo Ended(PlayerShipData ship, BuffStatusInfo buff)
    {
        ShipChangedInfo change = Changed(ship);
        change.EndBuffStatus.Add(buff);
        return change;
    }
}
