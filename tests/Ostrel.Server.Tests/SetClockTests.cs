/*
 * Checks that a player is not held up by times that were stored while the server's clock was
 * ahead. The test sets the clock forward 40 days, lets the player act, sets it back to one hour
 * after the start and repeats the actions. Requests are used where a client would send them, and
 * OnServer changes or reads the player's records directly for the rest.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Ships;
using Ostrel.Server.Players;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

public sealed class SetClockTests : IDisposable
{
    private const int Patrol = 1;
    private const long LimitedPack = 24002,
        Muster = 2010;

    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    public SetClockTests()
    {
        _player = _server.LogIn();
        _server.Give(_player, ("experience", 100_000), ("gold", 1_000_000), ("diamond", 1000));
    }

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Who_played_while_the_clock_was_ahead_does_not_wait_until_it_is_there_again()
    {
        DateTimeOffset now = _server.Time.GetUtcNow();
        // Set can move the clock either way, which is needed for the step back below.
        _server.Time.Set(now.AddDays(40));
        BeginPatrol("Albany");
        Assert.True(IsInSeason());
        Buy(LimitedPack, 5);
        Assert.True(Write("Ahoy"));
        OnServer(player =>
        {
            player.World.Get<FuelTank>().Spend(player, 50);
            player.World.Count(player, GoalKind.Battle, 5);
            PlayerShip fighting = ShipOf(player, "Erie");
            // The ship is locked for 20 minutes from the advanced time. Seen from the real day
            // that is about 40 days away, and Erie could not go on patrol below if the mark were
            // taken at its word.
            fighting.UnlockAt = player.World.Clock.UnixNow + (20 * 60_000);
            fighting.FirstWinRewardAt = player.World.Calendar.NextDay;
            player.World.Post.Send(player, "mail_welcome", "mail_welcome_text", []);
        });

        _server.Time.Set(now.AddHours(1));
        Assert.True(Write("Ahoy again"));
        // Clients don't show letters from the future.
        long today = _server.Time.GetUtcNow().ToUnixTimeMilliseconds();
        Assert.All(_player.Call<MailHeadList>("Mail.GetMailHeadList").Mails, letter => Assert.InRange(letter.CreatedAt, 1, today));
        // Albany's patrol began in the future, yet its reward can be collected, which frees the
        // patrol for Erie.
        Assert.True(
            _player.Call<ExpeditionyRewardResponse>("Expedition.ReceiveExpeditionyReward", new ProtoInt32 { Value = Patrol }).Success
        );
        BeginPatrol("Erie");
        // Five were bought already under the advanced clock. Those must not use up what the player
        // may buy today.
        Buy(LimitedPack, 5);
        // The five battles were counted on a day that has not come yet and are no longer progress.
        Assert.Equal(0, MusterProgress());
        Assert.True(IsInSeason());
        OnServer(player =>
        {
            // The first win of the day is open again, although its next time was stored as a day
            // in the future.
            Assert.True(ShipOf(player, "Erie").HasFirstWinAhead(player.World.Clock.UnixNow));
            Assert.Equal(50, player.World.Get<FuelTank>().Read(player).Value);
        });
        // Fuel grows by one point per interval, so ten intervals lead from 50 to 60. Growth
        // counted from the stored future time would leave it at 50.
        _server.Time.Advance(TimeSpan.FromSeconds(10 * _server.Server.World.Tables.Number("fuel_increase_second")));
        OnServer(player => Assert.Equal(60, player.World.Get<FuelTank>().Read(player).Value));
    }

    private void BeginPatrol(string ship)
    {
        var request = new BeginExpeditionRequest { ExpeditionId = Patrol };
        request.PlayerShipIds.Add(_player.Ships.Single(own => own.PiShipId == _server.Id(ship)).Id);
        BeginExpeditionResponse reply = _player.Call<BeginExpeditionResponse>("Expedition.BeginExpedition", request);
        Assert.True(reply.Success, reply.Error);
    }

    private bool Write(string line) =>
        _player
            .Call<SendMessageResponse>(
                "World.SendMessage",
                new SendMessageRequest { Channel = ChannelType.ChannelWorldMsg, message = line }
            )
            .Success;

    private void Buy(long good, int count) => _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = good, Count = count });

    /// <summary>
    /// True only if the player's data belong to the season that is running. A missing season or
    /// missing data counts as false.
    /// </summary>
    private bool IsInSeason() =>
        _player.Call<SeasonInfo>("Season.GetSeason") is { Season: { } season, SeasonData: { } own } && season.Id == own.SeasonId;

    /// <summary>
    /// The activity holds a value per level, so a highest value of 0 means that no level has moved.
    /// </summary>
    private long MusterProgress() =>
        _player
            .Call<GetActivitysResponse>("Player.GetActivitys", "0")
            .PlayerActivities.Single(record => record.Id == Muster)
            .Levels.Max(level => level.Value);

    /// <summary>
    /// Takes the server's own Player, so it is called inside OnServer. Single demands exactly one
    /// ship of the type.
    /// </summary>
    private PlayerShip ShipOf(Player player, string type) => player.Ships.Single(ship => ship.PiShipId == _server.Id(type));

    /// <summary>
    /// World.Do expects a result, which is why the work is followed by a value nobody reads.
    /// </summary>
    private void OnServer(Action<Player> work) =>
        _server.Server.World.Do(
            _player.Id,
            player =>
            {
                work(player);
                return true;
            }
        );
}
