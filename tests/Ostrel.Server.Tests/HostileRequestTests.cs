/*
 * Plays a logged-in client that sends oversized, overflowing or made-up values to a running test
 * server, and checks the answer and what the server has kept. xUnit builds the class anew for each
 * test, so every test has a server, a database and a player to itself. Requests go over the
 * player's link, while saved bytes and cached owners are read straight from the server's store.
 * Tests that compare the saved size must take it after their setup, which writes records too.
 */
using Orvanta.Common.Net;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Store;

namespace Ostrel.Server.Tests;

/// <summary>Requests of a logged-in player that no honest client sends.</summary>
public sealed class HostileRequestTests : IDisposable
{
    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    public HostileRequestTests() => _player = _server.LogIn();

    private GameStore Store => _server.Server.World.Get<GameStore>();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Long_texts_and_lists_are_refused_without_the_stores_lock()
    {
        var ids = new Ints();
        ids.Values.AddRange(Enumerable.Repeat(1L, 20_000));
        // The long text sits in a message inside the message, so a check of the outer fields alone
        // would let it through.
        var nested = new UpgradePlayerAccessoryRequest { Accessory = new() { Attributes = new string('a', 3000) } };
        (string Command, object Body)[] requests =
        [
            ("System.Feedback", new FeedbackInfo { Content = "a", AttchInfo = new string('a', 50_000) }),
            ("Player.GetPlayerExtraInfo", ids),
            ("Player.Search2", new string('a', 60_000)),
            ("Player.UpgradeAccessory", nested),
            ("System.DoNewbieStep", new DoNewbieStepRequest { Data = new byte[20_000] }),
        ];

        // A request that needed the lock would time out.
        List<Error> errors = Store.Do(_ => requests.Select(request => Failure(request.Command, request.Body).Error).ToList());

        // Failure accepts an ErrorException with whatever code, so the code is compared here to
        // tell a refusal for length from other errors.
        Assert.All(errors, error => Assert.Equal(Error.PacketLengthExceeded, error));
    }

    [Fact]
    public void Asking_for_made_up_ids_saves_nothing_and_absent_players_are_not_kept_in_memory()
    {
        // Makes an account whose player has no link. The loop then asks for 101 ids around it, so
        // it meets a player who exists but is absent as well as invented ones.
        long absent = _server.Server.World.Get<Accounts.AccountOffice>().LogIn("udid", "absent", () => true);
        long saved = SavedBytes();

        for (long id = absent - 50; id <= absent + 50; id++)
        {
            _player.Call<OpenPackageInfo>("Player.GetTargetPackageOpenTimes", id);
            _player.Call<PlayerShip>("Player.GetShip", new GetShipRequest { PlayerId = id });
        }

        Assert.Equal(saved, SavedBytes());
        Assert.Equal(2, Store.CachedOwners);
    }

    [Fact]
    public void No_record_grows_without_bound()
    {
        World.GameWorld world = _server.Server.World;
        string gear = world.Tables.Catalogue.Items.Values.OfType<Accessory>().First().KeyName;
        long saved = SavedBytes();

        // The refusal comes out of Give itself. The two checks after it show that no part of the
        // 100,000 pieces was saved or is listed.
        Assert.Throws<World.Refusal>(() => _server.Give(_player, (gear, 100_000)));

        Assert.Equal(saved, SavedBytes());
        Assert.Empty(_player.Call<PlayerAccessories>("Player.GetPlayerAccessories", "").Accessories);
    }

    [Fact]
    public void Numbers_that_overflow_and_garbage_inside_a_request_are_refused()
    {
        // 2^62 still fits into a long, but doubling it does not, so a price calculated without an
        // overflow check would come out wrong.
        Assert.Equal(
            Constants.InvalidInputParameter,
            _player.Refused("Player.ExchangeBattleExperience", new ExchangeBattleExperienceRequest { Count = 1L << 62 })
        );
        // The request itself can be decoded. Just the bytes it carries are garbage, which gives a
        // reply without success instead of an error.
        Assert.False(
            _player.Call<DoNewbieStepResponse>("System.DoNewbieStep", new DoNewbieStepRequest { Step = 1, Data = [0xFF] }).Success
        );
    }

    [Fact]
    public void A_failure_of_the_server_reveals_nothing_about_it()
    {
        Store.Do(work =>
        {
            // Without its table the player search below fails inside the server, and the client
            // must see a general code, not the database's message.
            work.Write("drop table players", new { });
            return true;
        });

        Assert.Equal("server_failed", Failure("Player.Search2", "a").Data);
    }

    /// <summary>
    /// A count of 5 must add 5 kits and take 5 times the price. For -5, 0 and 2^62 the expected
    /// purchase is 0, so kits and money must stay as they were.
    /// </summary>
    [Theory]
    [InlineData(5, 5)]
    [InlineData(-5, 0)]
    [InlineData(0, 0)]
    [InlineData(1L << 62, 0)]
    public void An_exchange_buys_and_charges_its_count(long count, long bought)
    {
        long kit = _server.Id("repair_kit_2");
        Price price = _server.Server.World.Tables.Catalogue.Items[kit].SyntheticPrices[0];
        _server.Give(_player, ("gold", 1_000_000), ("diamond", 10_000));
        (long kits, long money) = (_player.Count(kit), _player.Count(price.ItemId));

        SimpleResponse reply = _player.Call<SimpleResponse>("Player.Exchange", new ExchangeRequest { TargetItemId = kit, Count = count });

        Assert.Equal(bought > 0, reply.Success);
        Assert.Equal((kits + bought, money - (bought * price.PriceValue)), (_player.Count(kit), _player.Count(price.ItemId)));
    }

    private ErrorException Failure(string command, object body) => Assert.Throws<ErrorException>(() => _player.Call<object>(command, body));

    /// <summary>
    /// The sum is null when there are no records, and GetInt64 would fail on that. The login in the
    /// constructor has written some before this is called.
    /// </summary>
    private long SavedBytes() => Store.Do(work => work.Find("select sum(length(body)) from records", new { }, row => row.GetInt64(0))[0]);
}
