/*
 * Checks how players get in, keep their identity and lose or regain their links, and how a server
 * starts and stops. Each test has a test server of its own, and those about starting call
 * LocalServer.Start with a changed copy of its settings. A client first gets a link with Connect
 * and then proves who it is with a token, through Player.Auth or Player.RecheckSession. Tests that
 * expect a closing link wait for it to stop before they read the pushed reason.
 */
using System.Net;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Accounts;
using Ostrel.Server.Battles;
using Ostrel.Server.Fleets;
using Ostrel.Server.Services;
using Ostrel.Server.Store;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

public sealed class LoginTests : IDisposable
{
    private readonly TestServer _server = new();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Players_learn_why_their_links_close_before_they_do()
    {
        TestPlayer player = _server.LogIn();
        // The announcement has to come before Dispose, which closes the links it travels over.
        _server.Server.AnnounceEnd();
        _server.Server.Dispose();
        // Whatever the client sent to a closed link could cost it what it has not read yet.
        Assert.True(SpinWait.SpinUntil(() => player.Connection.IsStop, 30_000));
        Assert.Equal(["server_closes"], player.Push<Instruct>().Args);
    }

    [Fact]
    public void A_port_that_is_taken_is_named()
    {
        int port = _server.Server.ServicePort;
        // The second server gets another database, or it could fail because of the file in use
        // before it came to the port.
        ServerSettings second = _server.Settings with { Database = _server.Settings.Database + "2", ServicePort = port };
        Assert.Contains($"{port}", Assert.Throws<IOException>(() => LocalServer.Start(second)).Message);
    }

    [Fact]
    public void An_address_that_is_not_of_this_machine_is_named_also_by_a_server_that_ran_before()
    {
        // Frees the database and the ports, so that the address is the one thing left to fail. It
        // is from a range reserved for documentation, which no machine should have.
        _server.Server.Dispose();
        ServerSettings moved = _server.Settings with { Address = IPAddress.Parse("203.0.113.9") };
        Assert.Contains($"{moved.Address}", Assert.Throws<IOException>(() => LocalServer.Start(moved)).Message);
    }

    [Fact]
    public void A_purchase_that_comes_again_over_another_link_is_made_once_also_if_the_client_asks_how_things_stand_before()
    {
        const long requestId = 0x7001;
        TestPlayer player = _server.LogIn();
        (long kit, long before) = (_server.Id("repair_kit_2"), player.Count(_server.Id("repair_kit_2")));
        // Drops the four length bytes that Request puts in front, so the array now begins with the
        // two bytes of the request id, 00 01.
        byte[] purchase = RawLink.Request(
            _server.Server.World.Tables.Commands["Player.Exchange"],
            BodyType.Protobuf,
            new ExchangeRequest { TargetItemId = kit, Count = 1 }.ToBytes()
        )[sizeof(int)..];
        // Sets the high byte to 0x70. With the low byte 01 that Request wrote, the id becomes
        // 0x7001, the one named in LostCalls below.
        purchase[0] = (byte)(requestId >> 8);
        player.Connection.Send(purchase);
        Assert.Equal(before + 1, player.Count(kit));

        player.Connect();
        // The client asks once with the lost call named and once without. Neither may make the
        // server forget that it has carried out this request.
        player.Call<RecheckSessionResponse>(
            "Player.RecheckSession",
            new RecheckSessionRequest { Token = player.Token, LostCalls = { requestId } }
        );
        player.Call<RecheckSessionResponse>("Player.RecheckSession", new RecheckSessionRequest { Token = player.Token });
        // The very same bytes with the same id, now over the new link. The count must stay at one
        // kit more than before.
        player.Connection.Send(purchase);
        Assert.Equal(before + 1, player.Count(kit));
    }

    [Fact]
    public void What_comes_late_over_a_lost_link_does_not_close_the_new_one()
    {
        TestPlayer player = _server.LogIn();
        GameWorld world = _server.Server.World;
        // Must be taken before Connect and RecheckSession, after which the player is found under
        // his new session.
        Session lost = world.Online.Find(player.Id)!;
        var request = new RecheckSessionRequest { Token = player.Token };
        player.Connect();
        player.Call<RecheckSessionResponse>("Player.RecheckSession", request);

        // The service is called directly, since the client can no longer send anything over the
        // old session. The request for ships afterwards needs the new link to be alive.
        var service = new PlayerService(world, world.Get<AccountOffice>(), world.Get<ReportOffice>(), world.Get<FleetOffice>());
        service.RecheckSession(lost, request);
        Assert.Equal(3, player.Ships.Count);
    }

    [Fact]
    public void A_new_player_gets_ships_that_can_sail_at_once()
    {
        TestPlayer player = _server.LogIn();

        Tables.GameTables tables = _server.Server.World.Tables;
        List<PlayerShip> ships = WireMessage.Decode<PlayerShips>(player.State.PlayerShips).Ships;
        // Both sides are in alphabetical order, so the order in which the ships are handed out
        // does not matter.
        Assert.Equal(
            ["cruiser", "destroyer", "submarine"],
            ships.Select(ship => tables.Catalogue.ShipsById[ship.PiShipId].ShipType).Order()
        );
        var sailors = WireMessage.Decode<PlayerSailors>(player.State.PlayerSailors).Sailors.ToDictionary(sailor => sailor.PlayerSailorId);
        Assert.All(
            ships,
            ship =>
            {
                Assert.Equal(ShipStatus.Normal, ship.Status);
                Assert.Equal(
                    tables.Catalogue.ShipsById[ship.PiShipId].SailorStaions,
                    ship.SailorSlots.OrderBy(slot => slot.Index).Select(slot => slot.StationId)
                );
                // Slot and sailor must name each other: the slot holds the sailor's id, and the
                // sailor holds the ship's id and the position. An empty slot would fail in the
                // dictionary lookup.
                Assert.All(
                    ship.SailorSlots,
                    slot =>
                        Assert.Equal(
                            (ship.Id, slot.Index),
                            (sailors[slot.PlayerSailorId].EquippedShipId, sailors[slot.PlayerSailorId].EquippedPos)
                        )
                );
            }
        );
        // The id of the equipped ship is kept as the count of an item, so Count returns an id
        // here.
        Assert.Contains(ships, ship => ship.Id == player.Count(tables.ItemId("equiped_ship_id")));
        Assert.True(player.Count(tables.ItemId("gold")) > 0);
        Assert.Equal(0, player.Count(tables.ItemId("newbie_step")));
        Assert.Equal(100, WireMessage.Decode<PlayerFuel>(player.State.PlayerFuel).Value);

        Assert.True(player.Call<SeasonInfo>("Season.GetSeason").Season!.RefreshAt > _server.Time.GetUtcNow().ToUnixTimeMilliseconds());
        // The two readings can be equal because the test's clock moves just when a test advances
        // it.
        Assert.Equal(_server.Time.GetUtcNow().ToUnixTimeMilliseconds(), player.Call<ServerTimestamp>("System.Timestamp", 1L).Timestamp);
    }

    [Fact]
    public void A_start_that_failed_can_be_tried_again_and_leaves_a_damaged_file_as_it_is()
    {
        // A semicolon separates the entries of a connection string, so this name also shows that
        // the path is passed on whole.
        ServerSettings other = _server.Settings with { Database = _server.Settings.Database + ";other" };
        string damaged = new('x', 5000);
        File.WriteAllText(other.Database, damaged);
        Assert.Throws<SaveException>(() => LocalServer.Start(other));
        Assert.Equal(damaged, File.ReadAllText(other.Database));

        File.Delete(other.Database);
        // Here the start fails on a port that is in use. The next line starts with the same
        // database, which works only if the failed attempt has let go of it.
        Assert.ThrowsAny<IOException>(() => LocalServer.Start(other with { HttpPort = _server.Server.ServicePort }));
        LocalServer.Start(other).Dispose();
    }

    [Fact]
    public void The_same_account_has_the_same_player_and_another_one_its_own()
    {
        TestPlayer first = _server.LogIn("a");
        Assert.Equal(first.Id, _server.LogIn("a").Id);
        Assert.NotEqual(first.Id, _server.LogIn("b").Id);
    }

    [Fact]
    public void A_saved_game_opens_for_its_only_person_from_a_device_that_it_does_not_know()
    {
        long owner = _server.LogIn("old device").Id;
        Adopt("new device");
        // Adopting the same device twice must do no harm.
        Adopt("new device");
        Assert.Equal(owner, _server.LogIn("new device").Id);
        Assert.Equal(owner, _server.LogIn("old device").Id);

        // From here on the game has a second person, so it is no longer clear whose an unknown
        // device is, and the adoption below must not lead to the first player.
        Assert.NotEqual(owner, _server.LogIn("somebody else").Id);
        Adopt("whose device?");
        Assert.NotEqual(owner, _server.LogIn("whose device?").Id);

        void Adopt(string account) =>
            _server.Server.World.Get<AccountOffice>().Adopt(AccountOffice.DeviceDomain, TestPlayer.DeviceName(account));
    }

    [Fact]
    public void A_lost_link_is_taken_up_again_even_after_a_restart_of_the_server()
    {
        // The client connects again to the address it knows, so the port must stay the same and
        // must not be taken while the server is down.
        using var port = new QuietPort();
        using var server = new TestServer(settings => settings with { ServicePort = port.Number });
        TestPlayer player = server.LogIn();
        server.Restart();
        player.Connect();

        // The restarted server has no session in memory, so the token must be enough to find the
        // player. The reply brings ship and items along.
        RecheckSessionResponse reply = player.Call<RecheckSessionResponse>(
            "Player.RecheckSession",
            new RecheckSessionRequest { Token = player.Token, Udid = "device" }
        );

        Assert.True(reply.Success);
        Assert.NotNull(reply.PlayerShip);
        Assert.NotEmpty(reply.PlayerItems!.Items);
        Assert.Equal(3, player.Ships.Count);
    }

    [Fact]
    public void A_second_login_ends_the_first_and_tells_it_why()
    {
        TestPlayer first = _server.LogIn();
        TestPlayer second = _server.LogIn();

        Assert.True(SpinWait.SpinUntil(() => first.Connection.IsStop, 30_000));
        // Both logins use the default account, so the older link has to give way, and the second
        // must still be served.
        Assert.Equal(Constants.DuplicateConnection, first.Push<PlayerBye>().Reason);
        Assert.NotEmpty(second.Ships);
    }

    /// <summary>
    /// The test's own server is still running on these settings and holds the database.
    /// </summary>
    [Fact]
    public void A_second_server_does_not_start_on_the_same_file() =>
        Assert.Equal(SaveProblem.InUse, Assert.Throws<SaveException>(() => LocalServer.Start(_server.Settings)).Problem);

    [Fact]
    public void A_request_that_unpacks_to_megabytes_is_not_read()
    {
        TestPlayer player = _server.LogIn();
        // 2 << 20 is 2,097,152 equal letters, which pack into very little. The limit must
        // therefore apply to the unpacked size, not just to what comes over the wire.
        var flood = new FeedbackInfo { Content = new string('a', 2 << 20) };
        Assert.Equal(
            Error.PacketReadFailed,
            Assert.Throws<ErrorException>(() => player.Call<SimpleResponse>("System.Feedback", flood)).Error
        );
    }

    [Fact]
    public void Nobody_gets_in_without_a_token_of_his_own()
    {
        TestPlayer player = _server.LogIn("a"),
            other = _server.LogIn("b");
        // The new link has not shown a token yet, so the request for ships must fail although the
        // player was logged in before.
        player.Connect();

        Assert.Equal(Error.LoginFailed, Assert.Throws<ErrorException>(() => player.Call<PlayerShips>("Player.GetPlayerShips", "")).Error);
        Assert.False(player.Call<PlayerAuthResponse>("Player.Auth", "made up").Success);
        Assert.False((bool)player.Get($"account/connect-token?type=service&token=made-up&playerId={other.Id}")["success"]!);
        string login = (string)
            player.Post(
                "public/login-token",
                new()
                {
                    ["version"] = GameConstants.ProtocolVersion,
                    ["udid-account"] = new System.Text.Json.Nodes.JsonObject { ["name"] = TestPlayer.DeviceName("a") },
                }
            )["token"]!;
        // The login token is genuine but belongs to account a, so it must not open a connection as
        // player b.
        Assert.Equal(
            Constants.BadToken,
            (string)player.Get($"account/connect-token?type=service&token={login}&playerId={other.Id}")["error"]!
        );
        Assert.Equal(Constants.VersionMismatch, (string)player.Post("public/login-token", new() { ["version"] = "121" })["error"]!);

        // A week later the token of the connection is worth nothing.
        _server.Time.Advance(TimeSpan.FromDays(8));
        Assert.False(player.Call<PlayerAuthResponse>("Player.Auth", player.Token).Success);
    }
}
