using System.Globalization;
using System.Text.Json.Nodes;

namespace Ostrel.Rules.Catalogue;

/// <summary>Items, ships, sailors, accessories and components that a season pass lends until a certain time.</summary>
public static class Rental
{
    /// <summary>Notes in the attributes of what is lent that the lease begins now. Those of anything else stay as they are.</summary>
    public static string Begin(string attributes, TimeProvider time)
    {
        if (!new Orvanta.Common.proto.Attributes(attributes).SeasonPassExclusive)
            return attributes;
        JsonNode lease = Json.Parse(attributes)!;
        lease["time"] = MomentOf(time);
        return lease.ToJsonString();
    }

    /// <summary>Now, as attributes have it. A friend's device may be in another time zone, so it says the server's.</summary>
    public static string MomentOf(TimeProvider time) => time.GetLocalNow().ToString("yyyy-MM-dd HH:mm:sszzz", CultureInfo.InvariantCulture);

    /// <param name="attributes">The record's attributes, whose lease ends on the device's clock.</param>
    public static bool HasExpired(string? attributes, TimeProvider time)
    {
        if (attributes is null or "" or "{}")
            return false;
        var lease = new Orvanta.Common.proto.Attributes(attributes, time);
        return lease.SeasonPassExclusive && lease.LeaseExpirationTime <= time.GetLocalNow().DateTime;
    }
}
