/*
 * Follows a ship that is lent for seven days, from fitting her out to the end of the lease. The
 * test changes the game through the world's offices, moves the server's clock instead of waiting,
 * and then checks through the player's requests that gear, sailor and equipped ship are released.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Gear;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

public sealed class LeaseTests : IDisposable
{
    private readonly TestServer _server = new();

    /// <summary>
    /// Looked up at each use and not kept in a field, so that it follows the test server across a
    /// restart.
    /// </summary>
    private GameWorld World => _server.Server.World;

    public void Dispose() => _server.Dispose();

    /// <summary>
    /// With true the lease ends while the player is away and the login must already show the
    /// result. With false he stays connected and his next requests must.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_a_lent_ship_wore_and_who_served_on_her_are_free_when_the_lease_is_over(bool isAway)
    {
        TestPlayer player = _server.LogIn();
        long current = player.Ships[0].Id;
        PlayerShip lent = Lend(player, "Hood", days: 7);
        player.Do("Player.SetEquipedShip", lent.Id);
        (long turbine, long sailor) = FitOut(player, lent);
        var recycled = new Ints();
        recycled.Values.Add(turbine);
        // Proves that the turbine is really in use. The same request must succeed once the lease
        // is over.
        Assert.Equal(Constants.PlayerAccessoryInused, player.Refused("Player.RecoverAccessory", recycled));

        // Exactly the length of the lease, so the last moment already counts as expired.
        _server.Time.Advance(TimeSpan.FromDays(7));
        if (isAway)
        {
            _server.Restart();
            player = _server.LogIn();
            Assert.Equal(current, WireMessage.Decode<PlayerInfo>(player.State.PlayerInfo).PlayerShipId);
            Assert.All(
                WireMessage.Decode<PlayerSailors>(player.State.PlayerSailors).Sailors,
                held => Assert.NotEqual(lent.Id, held.EquippedShipId)
            );
        }

        // The sailor is still the player's own: Single would throw if he had gone with the ship. A
        // ship id of 0 means that he serves nowhere.
        Assert.Equal(0, player.Sailors.Single(held => held.PlayerSailorId == sailor).EquippedShipId);
        player.Do("Player.RecoverAccessory", recycled);
        Assert.Equal(Constants.PlayerShipExpired, player.Refused("Player.SetEquipedShip", lent.Id));
        Assert.Equal(current, World.Do(player.Id, owner => owner.Items["equiped_ship_id"]));
    }

    private PlayerShip Lend(TestPlayer player, string ship, int days) =>
        World.Do(player.Id, owner => World.Harbour.Hand(owner, World.Tables.Catalogue.ShipOf(ship)!, days * Constants.DayMilliSeconds));

    /// <summary>Gives a ship an accessory and a sailor.</summary>
    private (long Accessory, long Sailor) FitOut(TestPlayer player, PlayerShip ship)
    {
        _server.Give(player, ("turbine_4", 1));
        return World.Do(
            player.Id,
            owner =>
            {
                ShipProto type = World.Tables.Catalogue.ShipsById[ship.PiShipId];
                PlayerShip own = owner.OwnShip(ship.Id);
                // The accessory just given is the last of the list, so Give has to come before
                // this.
                long turbine = owner.Get<PlayerAccessories>().Accessories[^1].Id;
                World.Get<GearOffice>().Fit(owner, new SetShipAccessoryRequest { PlayerShipId = own.Id, PlayerAccesoryId = turbine });
                // Nation and station are taken from the ship's own type, so that the sailor suits
                // her first slot, position 0.
                PlayerSailor sailor = World.Crew.CallUp(owner, type.NationId, type.SailorStaions[0]);
                World.Crew.Assign(owner, sailor, own, 0);
                return (turbine, sailor.PlayerSailorId);
            }
        );
    }
}
