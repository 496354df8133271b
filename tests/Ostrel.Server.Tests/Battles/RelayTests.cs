/*
 * Checks the battle relay from the outside: simulated clients send frames to a running server, and
 * the tests read what the other side receives. Fight starts a ladder battle between two logged-in
 * players and returns the first as host, while Call, Creation and Run build the frames they send.
 * Take hands out the frames of one kind and removes them, so some tests drain old frames before
 * the step they want to judge. Battle time is the arena's own clock, moved by Pass or Advance,
 * whereas a closed connection is awaited in real time with SpinUntil.
 */
using System.Numerics;
using Hawser;
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using static Ostrel.Server.Tests.Fighter;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Server.Tests;

public sealed class RelayTests : IDisposable
{
    /// <summary>
    /// Values of the kind byte that Creation writes into a request. Tests here send these three as
    /// accepted kinds, and 14 as one that must not be passed on.
    /// </summary>
    private const byte Shell = 10,
        Torpedo = 11,
        Mine = 13;

    private readonly Arena _arena = new();

    public void Dispose() => _arena.Dispose();

    [Fact]
    public void Joining_takes_the_own_token_and_the_password()
    {
        Fighter[] fighters = _arena.Invite(Arena.Ladder, Two());
        (Fighter first, Fighter second) = (fighters[0], fighters[1]);

        // Identify falls back on the fighter's own token and id where an argument is left out. So
        // the first attempt lacks only the token, the second uses his token for the other player's
        // id, and the third claims a robot, which is recognised by its negative id.
        Assert.False(first.Identify(token: ""));
        Assert.False(first.Identify(playerId: second.Id));
        Assert.False(first.Identify(token: "", playerId: first.Enemies.First(player => player.Id < 0).Id));
        Assert.True(first.Identify());
        Assert.False(first.JoinChannel(password: "guess"));
        // He has identified himself but was refused the channel, so Connect must not bring him the
        // ship list.
        first.Send(BattlePacket.Connect);
        Assert.Empty(first.Take(BattlePacket.ShipList));
    }

    [Fact]
    public void A_player_is_sent_to_the_relay_by_the_name_that_he_knows_also_after_a_restart()
    {
        using var server = new TestServer();
        TestPlayer player = server.LogIn();
        // Looks up the world anew on each call, so that the second assert asks the server as it
        // stands after the restart.
        string Host() => server.Server.World.Do(player.Id, server.Server.World.Get<RelayServer>().AddressFor).Host!;
        Assert.Equal("127.0.0.1", Host());

        // The name is noted before the restart and read after it, so the last assert holds only if
        // it was stored and not just kept in memory.
        server.Server.World.Get<RelayServer>().NoteHostName(player.Id, "harbour.example");
        server.Restart();

        Assert.Equal("harbour.example", Host());
    }

    [Fact]
    public void Clients_that_join_together_agree_on_the_host_before_they_get_the_ships()
    {
        Fighter[] fighters = _arena.Invite(Arena.Ladder, Two());
        // Both are in the channel before either sends Connect, so there are two candidates for
        // host and both clients must be told the same one.
        Assert.All(fighters, fighter => Assert.True(fighter.Identify() && fighter.JoinChannel()));
        foreach (Fighter fighter in fighters)
        {
            fighter.Send(BattlePacket.Connect);
            fighter.Sync();
        }
        // The host's id follows the leading byte of the frame, hence offset 1. The last answer
        // counts, and it must name the fighter who was invited first.
        Assert.All(fighters, fighter => Assert.Equal(fighters[0].Id, BitConverter.ToInt64(fighter.Take(Packet.ResponseSetHost)[^1], 1)));
    }

    [Fact]
    public void Only_the_client_that_runs_a_ship_speaks_for_her()
    {
        (Fighter host, Fighter guest) = Fight();
        long robot = host.Enemies.First(player => player.Id < 0).Id;
        _arena.Meet(host);
        // Drains the calls that came in so far, so that the single one expected at the end can
        // only come from the host's call below.
        guest.Take(Packet.ForwardToOthers);

        // The guest speaks for two ships that the host runs, the host's own and a robot's. For
        // each he tries a call, a creation, a hit, a capture and a destruction, and none of them
        // may have an effect.
        foreach (long ship in new[] { host.Id, robot })
        {
            guest.Send(Call(guest, ship));
            guest.Send(Creation(Torpedo, ship));
            guest.Hit(ship, guest.Id);
            guest.Send(BattlePacket.CaptureEnter, new CapturePacket { PlayerId = ship, CaptureAreaNumber = 1 });
            guest.Send(Frame(Packet.RequestDestroy).Write(ObjectOf(guest, ship)));
        }
        // Now he speaks for his own ship, which he may do, so these must fail by their content:
        // call number 66, kind 14, a distance that is no number, a huge negative one, and a
        // collision reported without data.
        guest.Send(Call(guest, guest.Id, call: 66));
        guest.Send(Creation(14, guest.Id));
        guest.Hit(guest.Id, host.Id, BattleAttackType.he_gun, data: [double.NaN]);
        guest.Hit(guest.Id, host.Id, BattleAttackType.depth_charge, data: [-1e6]);
        guest.Hit(guest.Id, host.Id, BattleAttackType.collision);
        _arena.Pass(1);
        Assert.Empty(host.Take(Packet.ForwardToOthers).Concat(host.Take(Packet.ResponseCreate)).Concat(host.Take(Packet.ResponseDestroy)));
        Assert.Empty(host.Take(BattlePacket.DamagePacketNotify));
        // The last notice still shows the area as taken by nobody, so the false capture reports
        // did not count.
        Assert.Equal(0, host.Take<BattleCapture>(BattlePacket.CaptureNotify)[^1].Area[0].CaptureingAlliance);

        // The counterpart: the host runs the robot, so his call and his hit are accepted. The call
        // goes once to the guest and is not echoed to its sender.
        host.Send(Call(host, robot));
        host.Hit(robot, host.Id);
        Assert.Empty(host.Take(Packet.ForwardToOthers));
        Assert.Single(guest.Take(Packet.ForwardToOthers));
        Assert.Single(guest.Take(BattlePacket.DamagePacketNotify));
    }

    [Fact]
    public void A_client_that_comes_and_goes_makes_the_others_answer_once_in_two_seconds()
    {
        (Fighter host, Fighter guest) = Fight();
        // Drains the notice of the guest's first arrival, so that the counts below begin at zero.
        host.Take(Packet.ResponsePlayerJoined);
        for (int i = 0; i < 50; i++)
        {
            guest.Send(Frame(Packet.RequestLeaveChannel));
            Assert.True(guest.JoinChannel());
            guest.Send(BattlePacket.Reconnect);
        }
        guest.Sync();
        // Fifty returns give the host one notice at once. The rest are gathered into a second one,
        // which comes when the two seconds are over; 2.2 lies just beyond them. The guest must
        // still get his scene in the end.
        Assert.Single(host.Take(Packet.ResponsePlayerJoined));
        _arena.Pass(2.2);
        Assert.Single(host.Take(Packet.ResponsePlayerJoined));
        Assert.NotEmpty(guest.Take(BattlePacket.UpdateSceneInfoNotify));
    }

    [Fact]
    public void Nobody_pays_for_what_others_do_with_his_ship_while_his_link_is_cut()
    {
        (Fighter host, Fighter guest) = Fight();
        // A robot on the guest's own side, so that hits on it would count as friendly fire.
        long ally = guest.Go.MatchedPlayers.First(player => player.Id < 0 && player.Seat!.Alliance == guest.Own.Seat!.Alliance).Id;
        guest.Dispose();
        // The server notices the closed connection in its own time. A handover that reaches the
        // host shows that the guest's ship is now run by him.
        Assert.True(SpinWait.SpinUntil(() => host.Take(BattlePacket.SyncPlayerControler).Count > 0, 30_000));
        for (int i = 0; i < 10; i++)
            host.Hit(guest.Id, ally);
        // Makes sure that the hits were booked as damage at all; otherwise the zero in the guest's
        // tally would prove nothing.
        Assert.NotEmpty(host.Take(BattlePacket.DamagePacketNotify));
        Assert.Equal(0, _arena.MatchOf(guest.Player)!.Seats.Single(seat => seat.Id == guest.Id).Tally.FriendlyHulls);
    }

    [Fact]
    public void A_lost_host_is_replaced_and_gets_his_own_ship_back()
    {
        (Fighter host, Fighter guest) = Fight();
        host.Send(Creation(Shell, host.Id));
        host.Send(Creation(Torpedo, host.Id));
        host.Send(Creation(Mine, host.Id));
        // Waits until the server has taken the host's three creations. After this he sends nothing
        // more, and his silence begins.
        host.Sync();
        guest.Send(Creation(Torpedo, guest.Id));
        guest.Send(Creation(Mine, guest.Id));
        // A pulled cable: the socket stays open and silent.
        for (int second = 0; second < 13; second++)
        {
            // The guest is heard once a second and so keeps his place, while the host stays silent
            // for 13 seconds and loses his.
            guest.Sync();
            _arena.Server.Time.Advance(TimeSpan.FromSeconds(1));
        }

        List<PlayerControler> handovers = guest.Take<PlayerControler>(BattlePacket.SyncPlayerControler);
        // The guest gets each ship but his own, which he runs already. The sequences are compared
        // in order, so the handovers must follow the ship list.
        Assert.Equal(host.Ships.Ships.Select(ship => ship.PlayerId).Except([guest.Id]), handovers.Select(handover => handover.PlayerId));
        Assert.All(handovers, handover => Assert.Equal(guest.Id, handover.ControlBy));
        Assert.Single(guest.Take(Packet.ResponseDestroy));
        // Damages the host's ship while he is away, so that her remaining durability differs from
        // what he last knew and the scene he gets on return can be checked against it.
        guest.Hit(guest.Id, host.Id);
        long left = guest.Take<DamagePacket>(BattlePacket.DamagePacketNotify).Single().UnderAttackPlayerBlood;

        host.Rejoin();
        // ToDictionary throws on a repeated key, so this also checks that no ship is described
        // twice.
        var scene = host.Take<BattleSceneInfo>(BattlePacket.UpdateSceneInfoNotify)
            .SelectMany(info => info.ScenePlayers)
            .ToDictionary(ship => ship.PlayerId);
        // On return the host sees the present damage, and his ship is still run by the guest. The
        // guest is then asked to let go of her.
        Assert.Equal((left, guest.Id), (scene[host.Id].Durability, scene[host.Id].ControlledBy));
        Assert.Single(host.Take(BattlePacket.UpdateScheduleNotify));
        // His own shell, and both mines.
        Assert.Equal(3, host.Take(Packet.ResponseCreate).Count);
        Assert.Single(guest.Take(BattlePacket.DropControlPlayerNotify));

        // The guest does not answer.
        _arena.Pass(2);
        // Control returns even though the guest never confirms, so a silent client cannot keep
        // another player's ship.
        PlayerControler back = host.Take<PlayerControler>(BattlePacket.SyncPlayerControler).Single();
        Assert.Equal((host.Id, host.Id), (back.PlayerId, back.ControlBy));
    }

    [Fact]
    public void Who_comes_back_gets_a_running_torpedo_where_it_is_by_now()
    {
        (Fighter host, Fighter guest) = Fight();
        host.Send(Creation(Torpedo, host.Id, Run(host.Id)));
        _arena.Pass(5);

        guest.Rejoin();
        // Skips the leading byte and the fixed fields of 8, 2 and 4 bytes, 15 in all. Then come
        // the path and the kind, as Creation wrote them, and the arguments in the order of Run.
        var reader = new PacketReader(guest.Take(Packet.ResponseCreate).Single().AsSpan(1 + sizeof(long) + sizeof(ushort) + sizeof(uint)));
        reader.ReadString();
        reader.Read<byte>();
        object?[] rest = reader.ReadArguments();
        // Run starts at 100 and goes eastwards at 4 for 20 seconds. After 5 seconds x is 100 + 4 *
        // 5 = 120 and 20 - 5 = 15 seconds are left, while the height has become 0. Rounding
        // absorbs small differences in time.
        Assert.Equal((new Vector3(120, 0, 100), 15), (Vector3.Round((Vector3)rest[0]!), MathF.Round((float)rest[6]!)));

        // 5 + 16 = 21 seconds exceed the run of 20, so the torpedo is no longer sent to someone
        // who returns.
        _arena.Pass(16);
        guest.Rejoin();
        Assert.Empty(guest.Take(Packet.ResponseCreate));
    }

    [Fact]
    public void A_torpedo_runs_on_after_its_client_is_gone()
    {
        (Fighter host, Fighter guest) = Fight();
        host.Send(Creation(Torpedo, host.Id, Run(host.Id)));
        // The creation must have reached the server before the link is closed, or there would be
        // no torpedo to keep.
        host.Sync();
        host.Dispose();
        Assert.True(SpinWait.SpinUntil(() => guest.Take(BattlePacket.SyncPlayerControler).Count > 0, 30_000));
        Assert.Empty(guest.Take(Packet.ResponseDestroy));
    }

    [Fact]
    public void A_client_that_starts_anew_gets_the_ships_where_they_were_last_seen()
    {
        (Fighter host, Fighter guest) = Fight();
        _arena.Meet(host);
        // Leaves the low byte free for the number of the call: here 62 carries a position and 63 a
        // rotation.
        uint ship = ObjectOf(guest, guest.Id) << 8;
        guest.Send(Frame(Packet.ForwardToOthers).Write(ship | 62).WriteArguments([new Vector3(1003, -5.8f, 1000), 0L]));
        guest.Send(
            Frame(Packet.ForwardToOthers).Write(ship | 63).WriteArguments([Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2)])
        );
        guest.Sync();

        guest.Join();

        SpawnLocation at = guest.Ships.Ships.Single(each => each.PlayerId == guest.Id).Location!;
        // Position and angle come back as whole numbers: -5.8 is rounded to -6, not cut to -5, and
        // a quarter turn of pi / 2 becomes 90 degrees.
        Assert.Equal((1003, -6, 1000, 90), (at.LocationX, at.LocationY, at.LocationZ, at.Angle));
    }

    [Fact]
    public void The_fight_starts_without_a_slow_loader_who_takes_over_when_he_comes()
    {
        Fighter[] fighters = _arena.Invite(Arena.Ladder, Two());
        (Fighter quick, Fighter slow) = (fighters[0], fighters[1]);
        quick.Join();
        // After 39 seconds the fight still waits for the second player, after 41 it has begun
        // without him.
        _arena.Pass(39);
        Assert.Empty(quick.Take(BattlePacket.UpdateScheduleNotify));
        _arena.Pass(2);
        Assert.Single(quick.Take(BattlePacket.UpdateScheduleNotify));

        slow.Join();
        Assert.All(slow.Ships.Ships, ship => Assert.Equal(quick.Id, ship.OnwerId));
        // The latecomer finds his ship run by the other client, and gets her only when that client
        // gives her up.
        quick.Send(BattlePacket.DropControlPlayer, new ControlPlayer { PlayerId = slow.Id, Location = new() });
        quick.Sync();

        Assert.Equal(slow.Id, slow.Take<PlayerControler>(BattlePacket.SyncPlayerControler).Single().ControlBy);
        _arena.Pass(6 + 20);
        Assert.InRange(slow.Take(BattlePacket.GameTick).Count, 10, 11);
    }

    [Fact]
    public void A_player_whose_link_breaks_as_soon_as_he_is_ready_has_not_deserted()
    {
        Fighter fighter = _arena.Invite(Arena.Ladder, _arena.Server.LogIn("first"))[0];
        fighter.Join();
        fighter.Dispose();
        Match match = _arena.MatchOf(fighter.Player)!;
        // Waits until the match has noticed the loss. The second that follows gives it the chance
        // to end wrongly.
        Assert.True(SpinWait.SpinUntil(() => !match.People[0].IsPresent, 30_000));
        _arena.Pass(1);
        Assert.False(match.IsOver);
    }

    [Fact]
    public void After_the_server_slept_or_its_clock_was_set_the_match_goes_on_where_it_stood()
    {
        Fighter fighter = _arena.Fight(Arena.Ladder, Two())[0];
        Match match = _arena.MatchOf(fighter.Player)!;
        long end = match.Schedule!.EndAt;
        foreach (int hours in new[] { 1, -1 })
        {
            _arena.Server.Time.Set(_arena.Server.Time.GetUtcNow().AddHours(hours));
            _arena.Pass(1);
            Assert.False(match.IsOver);
            // Both shifts are measured against the first end. One hour forward moves it by
            // 3,600,000 ms, and the hour back undoes that, so 0 is expected and not minus one
            // hour. The extra 1000 ms allow for the second that passes.
            Assert.InRange(match.Schedule.EndAt - end, Math.Max(0, hours) * 3_600_000, Math.Max(0, hours) * 3_600_000 + 1000);
        }
    }

    [Fact]
    public void Random_and_mangled_frames_cost_at_most_their_connection()
    {
        (Fighter hostile, Fighter bystander) = Fight();
        // A fixed seed repeats the same frames in each run, so a failure can be reproduced.
        var random = new Random(5);
        byte[][] honest =
        [
            Creation(Shell, hostile.Id).End().ToArray(),
            Call(hostile, hostile.Id).End().ToArray(),
            Battle(
                BattlePacket.UnderAttack,
                new UnderAttackPacket
                {
                    AttackPlayerId = hostile.Id,
                    UnderAttackPlayerId = hostile.Go.MatchedPlayers.First(player => player.Id < 0).Id,
                    AttackType = BattleAttackType.he_gun,
                    Data = { 10, 1 },
                }
            ),
            Battle(BattlePacket.Attack, new BattleAttack { Type = BattleAttackType.gun, Count = 3 }),
            Battle(BattlePacket.UseItem, new UseItemRequest { ItemId = 505 }),
            Battle(BattlePacket.CaptureEnter, new CapturePacket { CaptureAreaNumber = 1 }),
            Battle(
                BattlePacket.PlaneUnderAttack,
                new PlaneUnderAttacks
                {
                    Packets =
                    {
                        new PlaneUnderAttack { AttackType = BattleAttackType.s_antiaircraft_gun, Data = { 1 } },
                    },
                }
            ),
            Battle(
                BattlePacket.ReportEvent,
                new ReportEventRequest { Event = ReportEventRequest.EventType.Lighted, ReportPlayerId = hostile.Id }
            ),
        ];

        hostile.Send(Frame(Packet.Custom).Write((byte)BattlePacket.Attack).Write((short)0));
        for (int round = 0; round < 40; round++)
        {
            for (int i = 0; i < 100; i++)
            {
                // Copies the frame, so that the honest ones stay whole. One to three bytes are
                // then overwritten from offset 4 on, which spares the length in front and lets the
                // server read the frame to its end. About half of the new values are below 64.
                byte[] frame = [.. honest[random.Next(honest.Length)]];
                for (int flips = random.Next(1, 4); flips > 0; flips--)
                    frame[random.Next(4, frame.Length)] = (byte)random.Next(random.Next(2) == 0 ? 64 : 256);
                // Quitting is allowed, and would end the test.
                if (frame is not [_, _, _, _, (byte)Packet.Custom, (byte)BattlePacket.Exit, ..])
                    hostile.SendBytes(frame);
            }
            // A length below 1 or above the limit.
            hostile.SendBytes(BitConverter.GetBytes(new[] { 0, -1, int.MaxValue }[round % 3]));
            // Sync succeeds as long as the connection lives, so this loop ends when the server has
            // dropped it for the bad length.
            while (hostile.Sync()) { }
            _arena.Pass(0.2);
            hostile.Rejoin();
            _arena.Pass(1.6);
            Assert.True(bystander.Sync());
        }

        // After all rounds the match must still be able to end and to be settled for the player
        // who did nothing wrong.
        _arena.MatchOf(bystander.Player)!.WinBy(bystander.Id);
        Assert.Equal(BattleResult.win, _arena.Summary(bystander).Summarize!.Result);
        // The rules log a hit that a ship's weapons cannot have made.
        Assert.All(_arena.Errors, error => Assert.DoesNotContain("Exception", error));
        _arena.Errors.Clear();

        static byte[] Battle(BattlePacket id, WireMessage message) => HawserPacket.Send(new PacketWriter(), id, message).ToArray();
    }

    [Fact]
    public void A_flood_ends_its_sender_before_it_drowns_the_others()
    {
        (Fighter flooder, Fighter bystander) = Fight();
        // Encoded once and sent 500 times, which makes about 8 MB. Some of it may reach the
        // bystander, but no more than 120 frames, or about 1.9 MB, before the sender is cut off.
        byte[] large = Call(flooder, flooder.Id).WriteBytes(new byte[16_000]).End().ToArray();

        for (int i = 0; i < 500; i++)
            flooder.SendBytes(large);

        Assert.False(flooder.Sync());
        Assert.InRange(bystander.Take(Packet.ForwardToOthers).Count, 1, 120);
        Assert.True(bystander.Sync());
    }

    /// <summary>
    /// Reads the ship list that the fighter was given, so he must have joined; an unknown player
    /// makes Single throw.
    /// </summary>
    private static uint ObjectOf(Fighter fighter, long playerId) =>
        (uint)fighter.Ships.Ships.Single(ship => ship.PlayerId == playerId).UniqueId;

    /// <summary>
    /// Object and call share one number, with the call in the low byte: object 3 and call 65 give 3
    /// * 256 + 65 = 833.
    /// </summary>
    private static PacketWriter Call(Fighter fighter, long playerId, byte call = 65) =>
        Frame(Packet.ForwardToOthers).Write(ObjectOf(fighter, playerId) << 8 | call).WriteArguments([Vector3.One]);

    /// <summary>
    /// The player id is used only in the default arguments. Whoever passes his own must put the id
    /// in them, as Run does.
    /// </summary>
    private static PacketWriter Creation(byte kind, long playerId, object[]? arguments = null) =>
        Frame(Packet.RequestCreate)
            .Write(RelayConnection.TemplateByPath)
            .Write((byte)(kind == Torpedo ? 2 : 1))
            .WriteString("Common/prefab/Bullet")
            .Write(kind)
            .WriteArguments(arguments ?? [Vector3.One, Quaternion.Identity, playerId]);

    /// <summary>Twenty seconds eastwards.</summary>
    private static object[] Run(long playerId) =>
        [new Vector3(100), Quaternion.Identity, new Vector3(0, 90, 0), Vector3.Zero, playerId, 4f, 20f, 1f, 0f, 0f, 0];

    /// <summary>
    /// The order matters: the player who logs in first here is the one who becomes host in Fight.
    /// </summary>
    private TestPlayer[] Two() => [_arena.Server.LogIn("first"), _arena.Server.LogIn("second")];

    private (Fighter Host, Fighter Guest) Fight() => _arena.Fight(Arena.Ladder, Two()) is var both ? (both[0], both[1]) : default;
}
