/*
 * Runs two games against one match and checks that both show the same battle, and that ships pass
 * from one game to the other when a player drops out. MeetAnother brings both into the fight, the
 * first as the host who runs the robots. A ship's identity.isMine tells which game runs it at the
 * moment, and most waits are for that to change. The server's Match is the common measure for
 * both.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Models;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests.Battle;

/// <summary>Apart from the other matches, so that the longest of all tests run beside them.</summary>
public sealed class TwoPlayerMatchTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public void Dispose() => _game.Dispose();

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
        // Each game records its reports, victim first, in the list of its own index.
        foreach ((int index, PlayedGame game) in games.Index())
            game.Battle!.SinkReported.Add(report => sinkings[index].Add((report.UnderAtkPlayerId, report.AtkPlayerId)));

        GameShip original = other.Battle!.GetGameShip(other.PlayerId)!;
        // The ship is steered in the game that runs her, while copy is what the first game makes
        // of her from the relay's reports.
        ShipPhysics helm = TestBattle.TakeHelm(original);
        (helm.Stall, helm.Steer) = (4, 1);
        long otherId = other.PlayerId;
        GameShip copy = _game.Battle!.GetGameShip(otherId)!;
        _game.PlayUntil(() => copy.Body.Velocity.Length() > 1);
        Vector3 last = copy.Body.Position;
        double lastAt = _game.Engine.Time.Now,
            smoothSince = lastAt;
        // On a busy machine any ship jumps or lags now and then. A fault shows with each report of her position, every two seconds.
        _game.PlayUntil(
            () =>
            {
                double now = _game.Engine.Time.Now;
                // Measures at most every tenth of a second, as the distance covered in a single
                // frame is too small to judge.
                if (now - lastAt < 0.1)
                    return false;
                float speed = original.Body.Velocity.Length();
                // At a speed of 5, a step of 0.1 seconds may cover up to 0.8. She lags if she is
                // farther from the original than that one sails in a second.
                bool jumps = Vector3.Distance(last, copy.Body.Position) > 1.6 * speed * (now - lastAt),
                    lags = Vector3.Distance(original.Body.Position, copy.Body.Position) > speed;
                if (jumps || lags)
                    smoothSince = now;
                (last, lastAt) = (copy.Body.Position, now);
                // Each fault starts the count again, so these six seconds are free of faults and
                // span several reports.
                return now - smoothSince > 6;
            },
            "a ship that sails smoothly"
        );
        // The new hull that MeetAnother fitted. The other ships must have kept the fit of a new
        // ship, so it was not given to the wrong one.
        Assert.Equal(2, copy.Model.Plan.Fit.Body);
        Assert.All(_game.Battle.GetAllShips().Where(ship => ship != copy), ship => Assert.Equal(ShipFit.New, ship.Model.Plan.Fit));

        // The second player is not the host, and runs no robot.
        long robot = match.Seats.First(seat => !seat.IsPerson).Id;
        match.Sink(robot, _game.PlayerId);
        other.PlayUntil(() => other.Battle.GetGameShip(robot)!.isSunk);
        helm.Stall = 0;
        other.PlayUntil(() =>
        {
            // Each tick of the match sets it back.
            other.Engine.Time.Scale = 10;
            return other.Battle.GetGameShip(robot) is null;
        });

        match.WinBy(_game.PlayerId);
        BattleSummarize[] summaries = [.. games.Select(game => game.AwaitSummary(match))];
        Assert.Equal([BattleResult.win, BattleResult.lose], summaries.Select(summary => summary.Summarize!.Result));
        // Compares the number with the match's own count, then both lists with each other,
        // including their order and who sank whom.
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
        // With the host gone, the second game must take over all ships, his own among them.
        other.PlayUntil(() => other.Battle!.GetAllShips().TrueForAll(ship => ship.identity.isMine));
        Seat own = match.People.Single(seat => seat.Id == ownId);
        other.PlayUntil(() =>
        {
            // Damage, a sinking, shots and a target follow while he is away. All of it must be
            // found in his game after he returns.
            other.Hit(ownId);
            return own.Ship.Durability < own.Ship.MaxDurability;
        });
        match.Sink(lostRobot, otherId);
        // The static calls below name no game, so the one they are meant for has to be entered
        // first.
        other.Enter();
        var launch = new SyncLaunchData_t
        {
            position = other.Battle!.GetGameShip(otherId)!.Body.Position,
            rotation = Quaternion.Identity,
            ownerId = otherId,
            speed = 0.1f,
            lifeTime = 300,
        };
        HWCreater.Create(ProjectileKind.Mine, launch);
        HWCreater.Create(ProjectileKind.Torpedo, launch);
        LSTurret rack = other.Battle.GetGameShip(ownId)!.Weapons.DepthChargeRacks[0];
        DropCharge(other, rack);
        // Neither sunk nor a submarine, because the check below reads the target of her first main
        // gun.
        long gunner = match.Seats.First(seat => !seat.IsPerson && seat.Id != lostRobot && seat.Type.ShipType != "submarine").Id;
        other.Battle.GetGameShip(gunner)!.SendSyncLockTarget(other.Battle.GetGameShip(otherId)!.identity.uid);
        double mendAt = _game.Engine.Time.RealNow + 10;
        _game.PlayUntil(() => _game.Engine.Time.RealNow > mendAt);
        cable.Mend();

        GameShip ship = _game.Battle!.GetGameShip(ownId)!;
        // He gets his own ship back and nothing else: the robots stay with the player who took
        // them over.
        _game.PlayUntil(() =>
            own.Runner == own && ship.identity.isMine && _game.Battle!.GetAllShips().Count(any => any.identity.isMine) == 1
        );
        Assert.Equal(ShipDriver.Player, ship.Driver);
        Assert.Equal(rack.AmmunitionCount, ship.Weapons.DepthChargeRacks[0].AmmunitionCount);
        Assert.True(ship.CurDurability < ship.durability);
        Assert.True(_game.Battle!.PlayerBattleDatas[lostRobot].ShipData.IsSunk);
        Assert.InRange(Vector3.Distance(ship.Body.Position, other.Battle!.GetGameShip(ownId)!.Body.Position), 0, 8);
        // Entered for the same reason as the other game above: FiringRange must count what flies
        // in this one.
        _game.Enter();
        Assert.Same(_game.Battle.GetGameShip(otherId)!.Node, _game.Battle.GetGameShip(gunner)!.Weapons.MainGuns[0].GetTarget());
        Assert.Single(FiringRange.Flying<LSMine>());
        // Exactly one of each: neither lost in the handover nor made twice.
        Assert.Single(FiringRange.Flying<LSTorpedo>(), torpedo => torpedo.OwnerId == otherId);

        // Now the other one quits, and all ships that are still afloat must come to the first.
        other.Battle.Leave();
        _game.PlayUntil(() => _game.Battle!.GetAllShips().TrueForAll(any => any.identity.isMine || any.isSunk));
        Assert.Equal(BattleResult.win, _game.EndMatch().Summarize!.Result);
        Assert.Equal(BattleResult.lose, other.AwaitSummary(match).Summarize!.Result);
        other.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
        Assert.True(UserData.Instance.GetShip(UserData.Instance.EquipedShipId)!.UnlockAt <= OnlineManager.ServerNowTimestamp + 60_000);
    }

    [Fact]
    public void A_host_who_restarts_his_game_goes_on_with_the_ship_that_another_has_sailed_meanwhile()
    {
        _game.LogIn();
        (PlayedGame other, Match match) = MeetAnother();
        long ownId = _game.PlayerId;
        _game.Restart();
        GameShip kept = other.Battle!.GetGameShip(ownId)!;
        // The other game takes the ship over only after the restart; until then she cannot be
        // steered from there.
        other.PlayUntil(() => kept.identity.isMine);
        TestBattle.TakeHelm(kept).Stall = Helm.FullAhead;
        LSTurret rack = kept.Weapons.DepthChargeRacks[0];
        DropCharge(other, rack);
        // Waits for the gear to take effect, so that the order is in force before the owner comes
        // back.
        other.PlayUntil(() => kept.Physics.GearInForce == Helm.FullAhead);
        Assert.Same(match, _game.Rejoin());

        GameShip ship = GameShip.playerShip!;
        Assert.Equal(
            (Helm.FullAhead, rack.AmmunitionCount),
            (JoystickController.Own!.OrderedStall, ship.Weapons.DepthChargeRacks[0].AmmunitionCount)
        );
        // Shows that a charge was really dropped; two full racks would be equal as well.
        Assert.NotEqual(rack.DefaultAmmunitionCount, rack.AmmunitionCount);
        Assert.InRange(Vector3.Distance(ship.Body.Position, kept.Body.Position), 0, 8);
    }

    [Fact]
    public void Whoever_is_back_after_all_have_gone_finds_the_ships_where_they_were_sailed_last()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        (PlayedGame other, Match match) = MeetAnother();
        (long ownId, long otherId) = (_game.PlayerId, other.PlayerId);
        GameShip ship = _game.Battle!.GetGameShip(ownId)!,
            copy = _game.Battle!.GetGameShip(otherId)!;
        ShipPhysics helm = TestBattle.TakeHelm(other.Battle!.GetGameShip(otherId)!);
        helm.Stall = 4;
        // She must be seen moving before the cut, or standing still after it would mean nothing.
        _game.PlayUntil(() => copy.Body.Velocity.Length() > 0.5f);

        cable.Cut();
        GameShip sailed = other.Battle!.GetGameShip(ownId)!;
        other.PlayUntil(() => sailed.identity.isMine);
        TestBattle.TakeHelm(sailed).Stall = 4;
        Vector3 start = sailed.Body.Position;
        // Farther than the 8 allowed at the end, so that the place where she was taken over would
        // not pass for the last one.
        other.PlayUntil(() => Vector3.Distance(start, sailed.Body.Position) > 15);
        // Without news she must stop and not sail on at her last speed.
        Assert.Equal(Vector3.Zero, copy.Body.Velocity);
        (Vector3 last, Vector3 othersLast) = (sailed.Body.Position, other.Battle.GetGameShip(otherId)!.Body.Position);
        other.Battle.Leave();
        // Both are out of the match now, so the positions can only come from what was kept of
        // their last reports.
        other.PlayUntil(() => match.People.All(seat => !seat.IsPresent));

        cable.Mend();
        _game.PlayUntil(() => copy.identity.isMine);
        _game.AwaitRelay();
        Assert.InRange(Vector3.Distance(last, ship.Body.Position), 0, 8);
        Assert.InRange(Vector3.Distance(othersLast, copy.Body.Position), 0, 8);
    }

    /// <summary>A shot that is asked for too soon after the last, or after the ship was made, is dropped.</summary>
    private static void DropCharge(PlayedGame game, LSTurret rack)
    {
        // The rack must be full on entry: the last wait compares with the full number, so an
        // earlier drop would end it at once.
        game.PlayUntil(rack.IsReloadReady);
        rack.Fire();
        game.PlayUntil(() => rack.AmmunitionCount < rack.DefaultAmmunitionCount);
    }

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
            // Done before he presses to battle, so that the ship enters the match with the next
            // component in slot 5.
            PlayerShipComponents fitted = player.OwnShip(player.Items["equiped_ship_id"]).Components!;
            fitted.SetInuseComponent(5, fitted.GetInuseComponent(5) + 1);
        });
        _game.PressToBattle();
        other.PressToBattle();
        _game.PlayUntil(() => _game.Match is not null);
        // Waits on the first game's engine until a person is present, so he is in before the
        // second one reaches the fight and becomes the host.
        _game.Engine.PlayUntil(() => _game.Match!.People.Any(seat => seat.IsPresent), seconds: 60);
        Match match = _game.ReachFight();
        Assert.Same(match, other.ReachFight());
        return (other, match);
    }
}
