/*
 * Checks the numbers given to players and orders, and the search for a type by its short name.
 */
using Microsoft.Extensions.Time.Testing;

namespace Orvanta.Common.Tests.Foundation;

public class IdentifierTests
{
    [Fact]
    public void PlayerIdsHoldTheServerAndEndBeforeTheNextServers()
    {
        // An id is the server times 100,000 plus a count that goes on from the given one: 7 *
        // 100,000 + 1001 = 701,001.
        var ids = new UniquePlayerId(7, 1000);
        Assert.Equal([701_001UL, 701_002UL], [ids.Next, ids.Next]);
        Assert.Equal(1UL, new UniquePlayerId(0, 0).Next);

        var full = new UniquePlayerId(1, 99_998);
        Assert.Equal(199_999UL, full.Next);
        // 199,999 was the last of server 1; one more would be 200,000, in the range of server 2.
        Assert.Throws<InvalidOperationException>(() => full.Next);
    }

    [Fact]
    public void OrderNumbersHoldTimeServerAndCount()
    {
        var time = new FakeTimeProvider(new DateTimeOffset(2024, 5, 6, 13, 45, 7, TimeSpan.Zero));
        var orders = new UID.UniqueOrderId(12, time);
        string first = orders.NextOrderId;
        // After the O come the year, 13:45:07 and the server as 0012. The clock stands still, so
        // only the count makes the second number differ.
        Assert.StartsWith("O20241345070012", first);
        Assert.NotEqual(first, orders.NextOrderId);
    }

    [Fact]
    public void FindsTypesByShortName()
    {
        var log = new List<string>();
        using (Log.RedirectTo((_, line) => log.Add(line)))
        {
            Assert.Equal(typeof(proto.PlayerItem), Util.GetType("PlayerItem", ["Orvanta", "Orvanta.Common.proto"]));
            Assert.Equal(typeof(long), Util.GetType("System.Int64", []));
            Assert.Null(Util.GetType("", []));
            // Only this failure is logged; an empty name gives null silently.
            Assert.Null(Util.GetType("Nowhere", ["Orvanta"]));
        }
        Assert.StartsWith("Failed to get class Nowhere\n", Assert.Single(log));
    }
}
