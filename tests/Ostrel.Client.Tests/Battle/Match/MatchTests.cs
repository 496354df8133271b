using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Models;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests.Battle;

public sealed class MatchTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_new_player_presses_the_button_fights_and_is_paid()
    {
        _game.LogIn();
        long gold = UserData.Instance.GetItem("gold");

        Match match = _game.StartMatch();
        BattleManager battle = _game.Battle!;
        Assert.Equal("ladder", match.Mode.Key);
        Assert.Equal(match.Seats.Select(seat => seat.Id), battle.GetAllShips().Select(ship => ship.playerId));
        Assert.All(battle.GetAllShips(), ship => Assert.True(ship.identity.isMine));

        GameShip enemy = battle.GetAllShips().First(ship => !ship.isAlliance);
        _game.PlayUntil(() =>
        {
            // No shell arrives in the first seconds.
            Hit(_game, _game.PlayerId, enemy.playerId);
            return enemy.CurDurability < enemy.durability;
        });

        BattleSummarize summary = _game.EndMatch();
        Assert.Equal((BattleResult.win, 3), (summary.Summarize!.Result, summary.Summarize.Sinks));
        Assert.True(UserData.Instance.GetItem("gold") > gold);
        _game.PlayUntil(() => battle.IsBattleEnd && !HWManager.isConnected);
    }

    [Fact]
    public void Two_players_see_each_other_as_fitted_sail_smoothly_over_a_slow_link_and_agree_on_every_sinking()
    {
        using Cable cable = _game.LogInByCable();
        (cable.Delay, cable.Jitter) = (TimeSpan.FromMilliseconds(75), TimeSpan.FromMilliseconds(50));
        (PlayedGame other, Match match) = MeetAnother();
        PlayedGame[] games = [_game, other];
        List<(long, long)>[] sinkings =
        [
            [],
            [],
        ];
        foreach ((int index, PlayedGame game) in games.Index())
            game.Battle!.SinkReported.Add(report => sinkings[index].Add((report.UnderAtkPlayerId, report.AtkPlayerId)));

        GameShip original = other.Battle!.GetGameShip(other.PlayerId)!;
        ShipPhysics helm = TestBattle.TakeHelm(original);
        (helm.Stall, helm.Steer) = (4, 1);
        long otherId = other.PlayerId;
        GameShip copy = _game.Battle!.GetGameShip(otherId)!;
        (Vector3 start, Vector3 last, double lastAt, double fastest, float farthest) = (
            copy.Body.Position,
            copy.Body.Position,
            _game.Engine.Time.Now,
            0,
            0
        );
        double until = lastAt + 12;
        _game.PlayUntil(() =>
        {
            double now = _game.Engine.Time.Now;
            if (now - lastAt >= 0.1)
            {
                fastest = Math.Max(fastest, Vector3.Distance(last, copy.Body.Position) / (now - lastAt));
                farthest = Math.Max(farthest, Vector3.Distance(original.Body.Position, copy.Body.Position));
                (last, lastAt) = (copy.Body.Position, now);
            }
            return now > until;
        });
        float speed = original.Body.Velocity.Length();
        Assert.True(Vector3.Distance(start, last) > 5);
        Assert.InRange(fastest, 0, 1.6 * speed);
        Assert.InRange(farthest, 0, 2 * speed);
        Assert.Equal(2, copy.Model.Plan.Fit.Body);
        Assert.All(_game.Battle.GetAllShips().Where(ship => ship != copy), ship => Assert.Equal(ShipFit.New, ship.Model.Plan.Fit));

        match.WinBy(_game.PlayerId);
        BattleSummarize[] summaries = [.. games.Select(game => game.AwaitSummary(match))];
        Assert.Equal([BattleResult.win, BattleResult.lose], summaries.Select(summary => summary.Summarize!.Result));
        Assert.Equal(match.Seats.Count(seat => seat.Ship.IsSunk), sinkings[0].Count);
        Assert.Equal(sinkings[0], sinkings[1]);
    }

    [Fact]
    public void A_host_who_is_cut_off_is_stood_in_for_and_rejoins_and_one_who_quits_hands_over_again()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        (PlayedGame other, Match match) = MeetAnother();
        (long ownId, long otherId) = (_game.PlayerId, other.PlayerId);
        long lostRobot = match.Seats.First(seat => !seat.IsPerson).Id;

        cable.Cut();
        other.PlayUntil(() => other.Battle!.GetAllShips().TrueForAll(ship => ship.identity.isMine));
        Seat own = match.People.Single(seat => seat.Id == ownId);
        other.PlayUntil(() =>
        {
            Hit(other, otherId, ownId);
            return own.Ship.Durability < own.Ship.MaxDurability;
        });
        match.Sink(lostRobot, otherId);
        double mendAt = _game.Engine.Time.RealNow + 10;
        _game.PlayUntil(() => _game.Engine.Time.RealNow > mendAt);
        cable.Mend();

        GameShip ship = _game.Battle!.GetGameShip(ownId)!;
        _game.PlayUntil(() =>
            own.Runner == own && ship.identity.isMine && _game.Battle!.GetAllShips().Count(any => any.identity.isMine) == 1
        );
        Assert.Equal(ShipDriver.Player, ship.Driver);
        Assert.True(ship.CurDurability < ship.durability);
        Assert.True(_game.Battle!.PlayerBattleDatas[lostRobot].ShipData.IsSunk);
        Assert.InRange(Vector3.Distance(ship.Body.Position, other.Battle!.GetGameShip(ownId)!.Body.Position), 0, 8);

        other.Battle.Leave();
        _game.PlayUntil(() => _game.Battle!.GetAllShips().TrueForAll(any => any.identity.isMine || any.isSunk));
        Assert.Equal(BattleResult.win, _game.EndMatch().Summarize!.Result);
        Assert.Equal(BattleResult.lose, other.AwaitSummary(match).Summarize!.Result);
        other.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
        Assert.True(UserData.Instance.GetShip(UserData.Instance.EquipedShipId)!.UnlockAt <= OnlineManager.ServerNowTimestamp + 1000);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_match_goes_on_where_it_stood_after_the_computer_slept(bool isMinimised)
    {
        _game.Logged.ExpectLostLink();
        _game.LogIn();
        Match match = _game.StartMatch();
        long left = _game.Battle!.RestTime;
        // The game's own server sleeps as well.
        GameSettings.Current = GameSettings.Current with
        {
            HasOwnServer = true,
        };
        Suspension suspension = _game.Engine.Suspension;
        suspension.Update(isMinimised, DateTime.UnixEpoch);
        _game.Clock.Skip(TimeSpan.FromHours(1));
        suspension.Update(isMinimised, DateTime.UnixEpoch.AddHours(1));
        Assert.False(HWManager.isConnected);

        _game.PlayUntil(() => HWManager.isConnected && match.People.Single().IsPresent);
        _game.Play(1);
        Assert.False(match.IsOver || _game.Battle!.IsBattleEnd);
        Assert.InRange(_game.Battle!.RestTime, left - 60, left);
    }

    [Fact]
    public void Whoever_restarts_his_game_in_mid_battle_can_take_his_ship_back()
    {
        _game.LogIn();
        Match match = _game.StartMatch();
        long ownId = _game.PlayerId,
            lost = match.Seats.First(seat => !seat.IsPerson).Id;
        match.Sink(lost, ownId);

        _game.Restart();
        _game.LogIn();
        _game.PlayUntil(() => _game.Find<ConfirmPanel>() is { } question && _game.IsOnTop(question.OkButton));
        _game.Find<ConfirmPanel>()!.OkButton.Click();

        Assert.Same(match, _game.ReachFight());
        GameShip ship = _game.Battle!.GetGameShip(ownId)!;
        _game.PlayUntil(() => ship is { Driver: ShipDriver.Player, stopMove: false });
        Assert.True(_game.Battle!.PlayerBattleDatas[lost].ShipData.IsSunk);
        Assert.Null(_game.Engine.Singles.Get<BattleLoadingScene>());
        Assert.Equal(BattleResult.win, _game.EndMatch().Summarize!.Result);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_server_that_ends_in_mid_battle_sends_the_player_back_to_port_with_a_free_ship(bool hasBegun)
    {
        _game.Logged.ExpectLostLink();
        _game.LogIn();
        _game.PressToBattle();
        if (hasBegun)
            _game.ReachFight();
        else
            _game.PlayUntil(() => _game.Battle is not null);

        _game.EndServer();
        _game.PlayUntil(() => !HWManager.isConnected);
        _game.StartServer();

        _game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
        Assert.Null(_game.Engine.Singles.Get<BattleLoadingScene>());
        Assert.Equal(0, UserData.Instance.GetShip(UserData.Instance.EquipedShipId)!.UnlockAt);
    }

    [Fact]
    public void A_message_that_came_while_the_match_was_loading_can_be_answered_in_the_fight()
    {
        _game.LogIn();
        _game.PressToBattle();
        _game.PlayUntil(() => _game.Match is not null);
        GameUtil.Alarm("NetworkNotConnected");
        _game.ReachFight();
        Assert.Null(_game.Engine.Singles.Get<BattleLoadingScene>());
        _game.PlayUntil(() => _game.IsOnTop(ConfirmPanel.current!.OkButton));
    }

    [Fact]
    public void Mangled_frames_from_the_relay_cost_at_most_their_packet_or_the_link()
    {
        using Cable cable = _game.LogInByCable();
        _game.Logged.Expect("");
        var random = new Random(3);
        List<byte[]> seen = [];
        bool isHostile = false;
        int mangled = 0;
        cable.Tamper = frame =>
        {
            seen.Add(frame);
            if (!isHostile)
                return frame;
            List<byte> bytes = [.. frame];
            for (int i = 0; i < 40; i++, mangled++)
            {
                byte[] copy = [.. seen[random.Next(seen.Count)]];
                copy[random.Next(4, copy.Length)] = (byte)random.Next(random.Next(2) == 0 ? 64 : 256);
                // A relay may end the battle, with a schedule too.
                if (
                    copy
                    is not [_, _, _, _, (byte)Packet.Custom, 6 or 13 or 17 or 18, ..]
                        and not [_, _, _, _, (byte)Packet.ResponseJoinChannel, ..]
                )
                    bytes.AddRange(copy);
            }
            return [.. bytes];
        };
        Match match = _game.StartMatch();
        Seat enemy = match.Seats.First(seat => seat.Side != match.People[0].Side);
        Hit(_game, _game.PlayerId, enemy.Id);
        match.Sink(enemy.Id, _game.PlayerId);

        isHostile = true;
        _game.PlayUntil(() =>
        {
            Hit(_game, _game.PlayerId, enemy.Id);
            _game.Battle!.Reports.Send(HawserPacket.Packet.RecheckAlivePlayerIds);
            Thread.Sleep(10);
            return mangled > 4000;
        });
        isHostile = false;
        _game.PlayUntil(() => HWManager.isConnected);

        Assert.Equal(BattleResult.win, _game.EndMatch().Summarize!.Result);
        // Nonsense is logged, and a packet's handler may fail; nothing may be left behind that throws later.
        Assert.All(
            _game.Logged.Errors.Where(error => error.Contains("Exception")),
            error => Assert.Matches(@"^(The relay packet|\[Hawser\] Failed to call)", error)
        );
    }

    private static void Hit(PlayedGame game, long attacker, long victim) =>
        game.Battle!.Reports.Send(
            HawserPacket.Packet.UnderAttack,
            new UnderAttackPacket
            {
                AttackPlayerId = attacker,
                UnderAttackPlayerId = victim,
                AttackType = BattleAttackType.he_gun,
                Body = BattleShipBodyType.normalBody,
                Data = { 0, 0 },
            }
        );

    /// <summary>
    /// A second player joins the same match, on the other side, in a ship with a new hull. He is a little late, so the first runs the
    /// robots.
    /// </summary>
    private (PlayedGame Other, Match Match) MeetAnother()
    {
        PlayedGame other = _game.AnotherGame();
        other.LogIn();
        other.OnServer(static player =>
        {
            PlayerShipComponents fitted = player.OwnShip(player.Items["equiped_ship_id"]).Components!;
            fitted.SetInuseComponent(5, fitted.GetInuseComponent(5) + 1);
        });
        _game.PressToBattle();
        other.PressToBattle();
        _game.PlayUntil(() => _game.Match is not null);
        _game.Engine.PlayUntil(() => _game.Match!.People.Any(seat => seat.IsPresent), seconds: 60);
        Match match = _game.ReachFight();
        Assert.Same(match, other.ReachFight());
        return (other, match);
    }
}
