using Orvanta.Common.proto;
using Ostrel.Client.Expeditions;
using Ostrel.Client.Live;
using Ostrel.Client.Ships;
using Ostrel.Client.Tests.Data;
using Ostrel.Server.Players;

namespace Ostrel.Client.Tests.Online;

public sealed class WrongClockTests : IDisposable
{
    private readonly PlayedGame _game = new();
    private readonly SharedClock _device = new();

    public void Dispose() => _game.Dispose();

    /// <summary>On a friend's server the player's own clock decides nothing.</summary>
    [Theory]
    [InlineData(-5)]
    [InlineData(5)]
    public void What_the_server_has_dated_goes_by_its_clock(int hoursAhead)
    {
        // Two hours before a day of better first victories ends.
        Skip(new TimeSpan(days: 2, hours: 15, minutes: 0, seconds: 0));
        _device.Skip(TimeSpan.FromHours(hoursAhead));
        Util.Clock = new ZonedClock(_device);
        _game.LogIn();
        long type = GameTables.Catalogue.ShipOf("Sampson")!.ShipProtoId;
        _game.OnServer(player =>
        {
            FuelTank tank = player.World.Get<FuelTank>();
            tank.Spend(player, tank.Read(player).Value);
            player.World.Harbour.Hand(player, GameTables.Catalogue.ShipsById[type], duration: Constants.HourMilliSeconds);
        });
        _game.AwaitServer();
        Assert.Equal((0, true, 2.5), Seen());

        // Fuel comes every five minutes: between two of them, as the clocks differ by the time that a message takes.
        Skip(new TimeSpan(hours: 3, minutes: 2, seconds: 0));
        long fuel = _game.OnServer(player => player.World.Get<FuelTank>().Read(player).Value);
        Assert.InRange(fuel, 1, 99);
        Assert.Equal((fuel, false, null), Seen());

        (long Fuel, bool HasLentShip, double? FirstWin) Seen() =>
            (
                UserData.Instance.CurrentFuel,
                UserData.Instance.GetShipByProto(type) is not null,
                ActivityManager.Instance.Offers.FirstWinRatio
            );
    }

    /// <summary>The server mends its own records; a client that is logged in shows what it was sent before.</summary>
    [Fact]
    public void Times_that_were_stored_while_the_clock_was_ahead_hold_nobody_up()
    {
        using var game = new TestGame();
        long ahead = OnlineManager.ServerNowTimestamp + (10 * Constants.DayMilliSeconds);
        long fuel = game.Player.CurrentFuel;
        game.Player.Fuel!.UpdatedAt = ahead;
        PlayerShip ship = game.Player.GetShip(TestGame.FirstShip)!;
        ship.UnlockAt = ahead;
        var voyage = new PlayerExpedition { CreateAt = ahead, EndTime = ahead + Constants.HourMilliSeconds };

        Assert.Equal(fuel, game.Player.CurrentFuel);
        Assert.Equal(ShipLock.None, ship.Lock());
        Assert.Equal(0, ExpeditionManager.TimeLeft(voyage));
    }

    private void Skip(TimeSpan time)
    {
        _game.Clock.Skip(time);
        _device.Skip(time);
    }
}
