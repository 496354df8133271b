/*
 * Begins a lease on one clock and asks on another whether it has run out. Both clocks start at the
 * same moment but show local times thirteen hours apart, so a lease kept in local time would end
 * at the wrong moment.
 */
using Microsoft.Extensions.Time.Testing;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Tests.Catalogue;

public sealed class RentalTests
{
    [Fact]
    public void A_lease_ends_at_the_same_moment_for_a_player_far_from_the_server()
    {
        FakeTimeProvider server = ClockAt(hoursEast: 8),
            player = ClockAt(hoursEast: -5);
        string lease = Rental.Begin("""{"type":"season_pass","valid_days":30}""", server);

        // One minute before the thirty days are over, then one minute after.
        player.Advance(TimeSpan.FromDays(30) - TimeSpan.FromMinutes(1));
        Assert.False(Rental.HasExpired(lease, player));
        player.Advance(TimeSpan.FromMinutes(2));
        Assert.True(Rental.HasExpired(lease, player));
    }

    private static FakeTimeProvider ClockAt(int hoursEast)
    {
        var clock = new FakeTimeProvider(new DateTimeOffset(2026, 5, 1, 12, 0, 0, TimeSpan.Zero));
        clock.SetLocalTimeZone(TimeZoneInfo.CreateCustomTimeZone($"{hoursEast}", TimeSpan.FromHours(hoursEast), null, null));
        return clock;
    }
}
