namespace Orvanta.Common.Battle;

/// <summary>
/// The values of a status by position. The first is its source: a player, for a fire the place where it burns. Then a change has
/// the kind and the amount, periodic work the interval in milliseconds, the kind and the amount each time.
/// </summary>
internal static class StatusValues
{
    private const int PeriodicCount = 4;

    /// <summary>The milliseconds between two triggers; 0 for a status without any.</summary>
    public static long Interval(BuffStatusInfo buff) => buff.Data.Count >= 3 ? (long)buff.Data[1] : 0;

    public static bool TryGetChange(BuffStatusInfo buff, out ValueInfo change)
    {
        bool complete = buff.Data.Count >= 3;
        change = complete ? new ValueInfo(buff.Data[1] != 0 ? ValueType.Numerical : ValueType.Ratio, buff.Data[2]) : default;
        return complete;
    }

    /// <summary>What so many triggers change of a property, in whole units.</summary>
    public static long PeriodicAmount(PlayerShipData ship, long propertyId, BuffStatusInfo buff, long triggers) =>
        buff.Data.Count >= PeriodicCount
            ? (long)(BuffHandler.GetAlterShipPropertyValue(ship, propertyId, ValueInfo.Of(buff.Data[2], buff.Data[3])) * triggers)
            : 0;

    /// <summary>The triggers from the first that has not been paid up to a moment.</summary>
    public static long TriggersUntil(BuffStatusInfo buff, long moment)
    {
        long interval = Interval(buff);
        return interval > 0 && buff.TriggerAt > 0 && moment >= buff.TriggerAt ? ((moment - buff.TriggerAt) / interval) + 1 : 0;
    }

    /// <summary>
    /// The triggers that an ending status still owes. Triggers are moved to the clock's multiples of the interval, which can put the
    /// last one just after the end: it is paid all the same.
    /// </summary>
    public static long TriggersLeft(BuffStatusInfo buff, long now) =>
        now >= buff.TriggerAt ? TriggersUntil(buff, Math.Max(buff.ExpiredAt, buff.TriggerAt)) : 0;
}
