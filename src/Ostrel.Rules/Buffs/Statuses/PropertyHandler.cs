/*
 * Adds the amount held in a status to each property the handler is given when the status starts,
 * and applies it again with a multiple of -1 when it ends. Both calls go through Change, which
 * writes the new values into the start or end report.
 */
namespace Orvanta.Common.Battle;

/// <summary>Changes ship properties from its start to its end.</summary>
internal sealed class PropertyHandler(params long[] propertyIds) : BuffStatusHandler
{
    public override ShipChangedInfo BuffStart(PlayerShipData ship, BuffStatusInfo buff, long now) =>
        Change(ship, buff, 1, Started(ship, buff));

    public override ShipChangedInfo BuffEnd(PlayerShipData ship, BuffStatusInfo buff, long now) =>
        Change(ship, buff, -1, Ended(ship, buff));

    private ShipChangedInfo Change(PlayerShipData ship, BuffStatusInfo buff, int multiple, ShipChangedInfo change)
    {
        // Incomplete data leaves the properties alone, but the start or end is still reported.
        if (!StatusValues.TryGetChange(buff, out ValueInfo amount))
            return change;
        foreach (long id in propertyIds)
        {
            double before = ship.GetProertyValue(id);
            double after = ship.ChangeProperty(id, amount, multiple);
            change.ChgShipProperty.Add(new ShipPropertyInfo { ShipProperty = id, CurrentValue = after });
            ship.Rules.Trace?.DebugFormat(
                "Buff {0} Start, {1}-{2}, {3} --> {4}",
                ship.OwnerPlayerId,
                amount.Type,
                amount.Value * multiple,
                before,
                after
            );
        }
        return change;
    }
}
