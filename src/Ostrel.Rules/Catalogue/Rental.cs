namespace Ostrel.Rules.Catalogue;

/// <summary>Items, ships, sailors, accessories and components that a season pass lends until a certain time.</summary>
public static class Rental
{
    /// <param name="attributes">The record's attributes, whose lease ends on the device's clock.</param>
    public static bool HasExpired(string? attributes, TimeProvider time)
    {
        if (attributes is null or "" or "{}")
            return false;
        var lease = new Orvanta.Common.proto.Attributes(attributes, time);
        return lease.SeasonPassExclusive && lease.LeaseExpirationTime <= time.GetLocalNow().DateTime;
    }
}
