/*
 * Puts the server's connection limits to the test with two kinds of client: a TestPlayer, who logs
 * in and plays, and a RawLink, a bare connection that sends prepared packets and reports whether
 * it was closed. Start sets the limits that a test needs, PortOf picks the web or the service
 * port, and Request builds the packet for a named command. As the server reacts in its own time,
 * the tests poll for the result up to a bound. Some also catch the log and count its lines.
 */
using System.Collections.Concurrent;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

/// <summary>Clients that stay silent, never read, flood or vanish.</summary>
public sealed class ConnectionLimitTests
{
    /// <summary>
    /// The longest wait for something that should happen. It has to stay above the ten-second login
    /// deadline of the first test.
    /// </summary>
    private static readonly TimeSpan s_soon = TimeSpan.FromSeconds(30);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_silent_socket_is_closed_at_the_deadline_and_a_player_is_not(bool web)
    {
        using TestServer server = Start(new() { LoginDeadline = TimeSpan.FromSeconds(10) });
        TestPlayer player = server.LogIn();
        using var silent = new RawLink(PortOf(server, web));

        Assert.True(silent.IsClosedWithin(s_soon));
        // Asked only after the silent socket has gone, so the player's link has outlived the same
        // deadline.
        Assert.NotEmpty(player.Ships);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_address_gets_only_its_share_of_connections(bool web)
    {
        using TestServer server = Start(new() { MostPerAddress = 1, IsTrusted = _ => false });
        using var first = new RawLink(PortOf(server, web));
        // A refused link shows itself only by being closed, so one that stays open for half a
        // second counts as admitted.
        Assert.False(first.IsClosedWithin(TimeSpan.FromMilliseconds(500)));
        using (var second = new RawLink(PortOf(server, web)))
            Assert.True(second.IsClosedWithin(s_soon));

        first.Dispose();
        // The server may need a moment to see that the first link is gone, so new links are tried
        // until one is kept.
        Assert.True(SpinWait.SpinUntil(IsAdmitted, s_soon));

        bool IsAdmitted()
        {
            using var next = new RawLink(PortOf(server, web));
            return !next.IsClosedWithin(TimeSpan.FromMilliseconds(500));
        }
    }

    [Fact]
    public void A_full_server_drops_a_silent_socket_for_a_player_and_no_player_for_a_socket()
    {
        using TestServer server = Start(new() { MostConnections = 2 });
        // With room for two, the first player and the silent socket fill the server. The second
        // login pushes the silent one out, and the late socket then finds two players and has to
        // go itself.
        TestPlayer first = server.LogIn("a");
        using var silent = new RawLink(server.Server.ServicePort);
        TestPlayer second = server.LogIn("b");
        using var late = new RawLink(server.Server.ServicePort);

        Assert.True(silent.IsClosedWithin(s_soon));
        Assert.True(late.IsClosedWithin(s_soon));
        Assert.All([first, second], player => Assert.NotEmpty(player.Ships));
    }

    [Fact]
    public void Calls_without_a_login_end_the_connection_and_many_such_connections_do_not_fill_the_log()
    {
        var lines = new ConcurrentQueue<string>();
        using IDisposable log = Log.RedirectTo((_, text) => lines.Enqueue(text));
        using var server = new TestServer();

        for (int i = 0; i < 200; i++)
        {
            using var stranger = new RawLink(server.Server.ServicePort);
            stranger.Send(Request(server, "Player.GetPlayerShips"), times: 100);
            Assert.True(stranger.IsClosedWithin(s_soon));
        }

        // 200 links with 100 calls each make 20,000 calls, but at most 700 lines, or 3.5 for each
        // link. The lower bound proves that the log was caught at all.
        Assert.InRange(lines.Count, 1, 700);
    }

    /// <summary>Each kind of nonsense, over a new link each time, as only a login would make a client known.</summary>
    [Fact]
    public void Nonsense_is_no_error_of_the_server_and_a_stranger_has_few_lines_in_its_log()
    {
        var lines = new ConcurrentQueue<(Log.LogType Type, string Text)>();
        using IDisposable log = Log.RedirectTo((type, text) => lines.Enqueue((type, text)));
        using TestServer server = Start(new() { IsTrusted = _ => false });
        ServiceFile commands = server.Server.World.Tables.Commands;
        byte[] unknown = Request(server, "Player.Auth");
        // Spoils one byte of a proper login packet. The index depends on the packet's layout and
        // has to move with it.
        unknown[7] = 0xEE;
        // Short packets, a spoilt command, a login with the wrong type of body, one whose body
        // cannot be read as Protobuf, and a proper call without a login.
        byte[][] nonsense =
        [
            [0, 0, 0, 5, 1],
            [0, 0, 0, 1],
            unknown,
            RawLink.Request(commands["Player.Auth"], BodyType.Boolean, [1]),
            RawLink.Request(commands["Player.Auth"], BodyType.Protobuf, [0xFF, 0xFF]),
            Request(server, "Player.GetPlayerShips"),
        ];
        for (int i = 0; i < 20; i++)
            foreach (byte[] packet in nonsense)
            {
                using var stranger = new RawLink(server.Server.ServicePort);
                stranger.Send(packet, times: 40);
                Assert.True(stranger.IsClosedWithin(s_soon));
            }

        Assert.DoesNotContain(lines, line => line.Type == Log.LogType.Error);
        // 20 rounds of 6 packets make 120 links, yet no more than 25 warnings may be written.
        Assert.InRange(lines.Count(line => line.Type == Log.LogType.Warn), 1, 25);
        // This is how the lines of a .NET stack trace begin.
        Assert.DoesNotContain(lines, line => line.Text.Contains("   at "));
    }

    [Fact]
    public void A_player_who_never_reads_is_dropped_while_others_are_served()
    {
        using TestServer server = Start(new() { MostUnsent = 64 * 1024 });
        TestPlayer other = server.LogIn("other");
        using var deaf = new RawLink(server.Server.ServicePort);
        // The token comes from an ordinary login, so the server takes this link for a player's and
        // not for a stranger's.
        deaf.Send(Request(server, "Player.Auth", server.LogIn("deaf").Token));

        // Their replies come to far less than a client's own limit.
        deaf.Send(Request(server, "Player.GetPlayerShips"), times: 20_000);

        // Each round first has the other player served and then sends once more for the deaf one.
        // Send gives false when the link is down, which ends the wait; the bound is twice 30
        // seconds.
        Assert.True(SpinWait.SpinUntil(() => other.Ships.Count > 0 && !deaf.Send(Request(server, "Player.GetPlayerShips")), 2 * s_soon));
    }

    [Fact]
    public void A_client_that_vanishes_is_no_error_and_leaves_nothing_in_memory()
    {
        var problems = new ConcurrentQueue<string>();
        using IDisposable log = Log.RedirectTo((_, text) => problems.Enqueue(text));
        using IDisposable quiet = Log.OnlyProblems();
        using var server = new TestServer();
        Accounts.AccountOffice accounts = server.Server.World.Get<Accounts.AccountOffice>();
        // The account is opened directly in the office, so the raw link below is the only
        // connection this player has.
        long id = accounts.LogIn(Accounts.AccountOffice.DeviceDomain, "killed", () => true);
        Store.GameStore store = server.Server.World.Get<Store.GameStore>();

        using (var killed = new RawLink(server.Server.ServicePort))
        {
            killed.Send(Request(server, "Player.Auth", accounts.GiveToken(Accounts.TokenPurpose.Connect, id)));
            // Wait until the player is in memory, or the wait for 1 below could be over before he
            // was ever loaded.
            Assert.True(SpinWait.SpinUntil(() => store.CachedOwners == 2, s_soon));
            // The link is closed with 500 requests under way and no reply read, so the server is
            // likely to be still answering.
            killed.Send(Request(server, "Player.GetPlayerShips"), times: 500);
        }

        Assert.True(SpinWait.SpinUntil(() => store.CachedOwners == 1, s_soon));
        Assert.Empty(problems);
    }

    [Fact]
    public void One_player_cannot_flood_another_with_pushes()
    {
        using var server = new TestServer();
        TestPlayer pest = server.LogIn("pest"),
            friend = server.LogIn("friend");
        GameWorld world = server.Server.World;
        // The calls below go straight to Serve with this session and not over the network; the
        // player has to be online for it to be found.
        Session caller = world.Online.Find(pest.Id)!;

        List<SimpleResponse> replies =
        [
            .. Enumerable
                .Range(0, 1000)
                .Select(_ =>
                    world.Serve(
                        caller,
                        player => player.Transaction[friend.Id].Push(Commands.Friend.FriendRemoved, new ProtoInt64 { Value = player.Id })
                    )
                ),
        ];

        // The first 100 pushes must pass and some later one must be refused. Where between 100 and
        // 1000 the limit sets in is left open.
        Assert.All(replies.Take(100), reply => Assert.True(reply.Success));
        Assert.Contains(replies, reply => reply.Error == Constants.MessageIntervalLimited);
    }

    /// <summary>
    /// Limits that a test does not name keep the defaults of ConnectionLimits, and the other
    /// settings stay as they were.
    /// </summary>
    private static TestServer Start(ConnectionLimits limits) => new(settings => settings with { Limits = limits });

    private static int PortOf(TestServer server, bool web) => web ? new Uri($"http://{server.Address}").Port : server.Server.ServicePort;

    /// <summary>
    /// The command is looked up by name in the server's own table, so the packet fits the commands
    /// which that server knows.
    /// </summary>
    private static byte[] Request(TestServer server, string command, string text = "") =>
        RawLink.Request(server.Server.World.Tables.Commands[command], text);
}
