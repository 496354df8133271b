/*
 * Plays whole matches as a lone player would and compares what his game shows with what the
 * server's Match holds. Most tests log in, start a match, disturb it by a restart, a broken link
 * or a stopped server, and play frames until the game has recovered. PlayedGame gives access to
 * both sides, and a Cable lets a test hold, change or cut the traffic between them. Where the link
 * is to break, Logged is told before that happens.
 */
using System.Buffers.Binary;
using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Server.Battles;

namespace Ostrel.Client.Tests.Battle;

public sealed class MatchTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Sailors without a talent are passed over, and First throws if none has one. It is used on
    /// the server's ship and on the game's, so that their counts can be compared.
    /// </summary>
    private static TalentUseInfo Talent(PlayerShipData ship) =>
        ship.SailorData!.Sailors.Select(sailor => sailor.TalentInfo).OfType<TalentUseInfo>().First();

    [Fact]
    public void A_new_player_presses_the_button_fights_and_is_paid()
    {
        _game.LogIn();
        // Read before the match, as the pay shows only as a difference.
        long gold = UserData.Instance.GetItem("gold");

        Match match = _game.StartMatch();
        BattleManager battle = _game.Battle!;
        Assert.Equal("ladder", match.Mode.Key);
        // Compares the order too: the game must list the ships as the match lists its seats. With
        // one person in the match, his game runs all of them.
        Assert.Equal(match.Seats.Select(seat => seat.Id), battle.GetAllShips().Select(ship => ship.playerId));
        Assert.All(battle.GetAllShips(), ship => Assert.True(ship.identity.isMine));

        GameShip enemy = battle.GetAllShips().First(ship => !ship.isAlliance);
        _game.PlayUntil(() =>
        {
            // No shell arrives in the first seconds.
            _game.Hit(enemy.playerId);
            return enemy.CurDurability < enemy.durability;
        });

        BattleSummarize summary = _game.EndMatch();
        Assert.Equal((BattleResult.win, 3), (summary.Summarize!.Result, summary.Summarize.Sinks));
        Assert.True(UserData.Instance.GetItem("gold") > gold);
        // The summary alone is not the end: the game must also close the battle and drop the
        // relay's link.
        _game.PlayUntil(() => battle.IsBattleEnd && !HWManager.isConnected);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_match_goes_on_where_it_stood_after_the_computer_slept(bool isMinimised)
    {
        _game.Logged.ExpectLostLink();
        _game.LogIn();
        Match match = _game.StartMatch();
        // Upper bound for the check at the end. Though the clock skips an hour, the time left must
        // still be at least 1 and no more than this.
        long left = _game.Battle!.RestTime;
        // The game's own server sleeps as well.
        GameSettings.Current = GameSettings.Current with
        {
            HasOwnServer = true,
        };
        Suspension suspension = _game.Engine.Suspension;
        suspension.Update(isMinimised, DateTime.UnixEpoch);
        _game.Clock.Skip(TimeSpan.FromHours(1));
        // The two updates lie an hour apart, as does the clock. The link must be given up within
        // this call, since no frame is played before the check.
        suspension.Update(isMinimised, DateTime.UnixEpoch.AddHours(1));
        Assert.False(HWManager.isConnected);

        _game.PlayUntil(() => HWManager.isConnected && match.People.Single().IsPresent);
        // One more second, so that an end of the battle that arrives just after the return is
        // noticed.
        _game.Play(1);
        Assert.False(match.IsOver || _game.Battle!.IsBattleEnd);
        Assert.InRange(_game.Battle!.RestTime, 1, left);
    }

    [Fact]
    public void Whoever_restarts_his_game_in_mid_battle_can_take_his_ship_back_and_win()
    {
        _game.LogIn();
        Match match = _game.StartMatch();
        long lost = match.Seats.First(seat => !seat.IsPerson).Id;
        match.Sink(lost, _game.PlayerId);
        // Circle number 1 is entry 0 of the area list. The referee is advanced by hand, a second
        // at a time, until the circle has an owner, so the capture is complete before the game
        // restarts.
        match.Referee.Enter(match.People[0].Id, number: 1);
        while (match.Referee.Describe(now: 0).Area[0].OWnerAlliance == 0)
            match.Referee.Advance(seconds: 1);

        _game.Restart();
        Assert.Same(match, _game.Rejoin());
        CaptureIcon circle = _game.Shown<CaptureBar>().Node.GetBelow<CaptureIcon>()!;
        // Read with no frame played after the rejoin: the circle has to be shown as his at once,
        // and without the effect.
        Assert.Equal(("plate-ally", false), (circle.Face.Name, circle.Effect.Node.Active));
        _game.PlayUntil(() => GameShip.playerShip is { stopMove: false });
        Assert.True(_game.Battle!.PlayerBattleDatas[lost].ShipData.IsSunk);
        Assert.Null(_game.Engine.Singles.Get<BattleLoadingScene>());
        Assert.Equal(BattleResult.win, _game.EndMatch().Summarize!.Result);
    }

    [Fact]
    public void Supplies_talents_and_weapons_of_a_player_who_restarts_his_game_are_as_he_left_them()
    {
        _game.LogIn();
        // Done before the match starts, so that the ship sails with sailors who have a talent;
        // Talent would throw otherwise.
        _game.OnServer(static player =>
            player
                .Get<PlayerSailors>()
                .Sailors.ForEach(static sailor => (sailor.Talent, sailor.Proficiency) = (new() { Id = 1, Level = 1 }, 1_000_000))
        );
        PlayerShipData onServer = _game.StartMatch().People.Single().Ship;
        // Looks the item up anew on each call, because a restart replaces the whole interface and
        // an item kept from before would be a dead one.
        SupplyBattleItem Smoke() =>
            _game.Root.AllBelow<SupplyBattleItem>().First(item => item.itemProto.SubFamilie.KeyName == "smoke_generator");
        Smoke().OnBtnBattleItem();
        _game.PlayUntil(() => Smoke().Node.Numbers().Count > 0);
        List<string> usesLeft = Smoke().Node.Texts();
        ShipWeapons weapons = GameShip.playerShip!.Weapons;
        weapons.DepthChargeRacks[0].Fire();
        _game.Play(1);
        (int charges, float tubesReadyIn) = (weapons.DepthChargeRacks[0].AmmunitionCount, weapons.TorpedoTubes[0].RestReloadTime);
        // Makes sure that something was used up. Were the racks full and the tubes ready, the
        // comparisons after the restart would prove nothing.
        Assert.NotEqual((weapons.DepthChargeRacks[0].DefaultAmmunitionCount, 0), (charges, tubesReadyIn));
        DateTimeOffset leftAt = _game.Clock.GetUtcNow();
        // Used on the server after the last frame before the restart, so the new game can learn of
        // it only from the server.
        Talent(onServer).Use(onServer.Rules.Now);

        _game.Restart();
        _game.Rejoin();
        _game.PlayUntil(() => Smoke().Node.Texts().Count > 0);
        Assert.Equal(usesLeft, Smoke().Node.Texts());
        Assert.NotEmpty(Smoke().Node.Numbers());
        _game.PlayUntil(() => Talent(GameShip.playerShip!.ShipData!).UsedTimes == Talent(onServer).UsedTimes);
        weapons = GameShip.playerShip!.Weapons;
        Assert.Equal(charges, weapons.DepthChargeRacks[0].AmmunitionCount);
        // The server lets a game run a few seconds ahead.
        double away = (_game.Clock.GetUtcNow() - leftAt).TotalSeconds + 6;
        // With 20 seconds left on leaving and 4 gone since, away is 10 and anything from 10 to 20
        // passes. A reload that began again from a longer time would fall outside.
        Assert.InRange(weapons.TorpedoTubes[0].RestReloadTime, tubesReadyIn - away, tubesReadyIn);
    }

    [Fact]
    public void Smoke_stays_where_it_was_laid_while_the_link_breaks_and_comes_back()
    {
        _game.Logged.ExpectLostLink();
        _game.LogIn();
        _game.StartMatch();
        GameShip ship = GameShip.playerShip!,
            enemy = _game.Battle!.GetAllShips().First(any => !any.isAlliance);
        _game.Root.AllBelow<SupplyBattleItem>().First(item => item.itemProto.SubFamilie.KeyName == "smoke_generator").OnBtnBattleItem();
        _game.PlayUntil(() => ship.HasStatus(BuffStatus.buff_incr_hide_rate));
        bool hasEnded = false;
        // Added only once the smoke is in force. The flag stays set after a removal, even if the
        // status is put back at once.
        ship.BuffRemoved.Add(status => hasEnded |= status.BuffStatus == BuffStatus.buff_incr_hide_rate);

        HWManager.Disconnect();
        _game.PlayUntil(() =>
        {
            // The relay hears of it only when he is back, and has sent him the state of all ships.
            _game.Hit(enemy.playerId);
            return enemy.CurDurability < enemy.durability;
        });
        // The hit has arrived, so the state of all ships has been received again. A smoke that was
        // taken off and laid anew on the way would have set the flag.
        Assert.False(hasEnded);
    }

    [Fact]
    public void The_squadrons_of_a_player_who_restarts_his_game_are_where_he_left_them()
    {
        _game.LogIn();
        _game.Board("Langley");
        _game.StartMatch();
        // Asks the current player ship each time, as the restart makes a new ship with new
        // squadrons.
        List<GamePlane> Squadrons() => GameShip.playerShip!.Node.Need<CarrierPlaneController>().Planes;
        // A point on the surface, 600 ahead of the ship.
        Squadrons()[0].GoToAttack(GameShip.playerShip!.Node.Position with { Y = 0 } + GameShip.playerShip.Node.Forward * 600);
        _game.PlayUntil(() => Squadrons()[0].State == PlaneState.Flying);
        _game.Play(1);
        Vector3 target = Squadrons()[0].TargetPosition;

        _game.Restart();
        _game.Rejoin();
        Assert.Equal((PlaneState.Flying, target), (Squadrons()[0].State, Squadrons()[0].TargetPosition));
        // The second squadron was given no order, so it shows that only the first one's state is
        // carried over.
        Assert.Equal(PlaneState.Ready, Squadrons()[1].State);
        // The restored squadron must also obey orders, not just look right.
        Squadrons()[0].GoBack();
        _game.PlayUntil(() => Squadrons()[0].State == PlaneState.Ready);
    }

    [Fact]
    public void He_is_not_asked_to_take_his_ship_back_once_the_battle_is_over()
    {
        _game.LogIn();
        Match match = _game.StartMatch();
        _game.Restart();
        // Logs in without rejoining, so that the question stays open while the match ends.
        _game.LogIn();
        _game.Message("match_recall");
        match.WinBy(_game.PlayerId);
        _game.Shown<BriefBattleReport>();
        Assert.Null(_game.Find<ConfirmPanel>());
    }

    [Fact]
    public void A_submarine_stays_down_and_on_her_course_while_her_player_restarts_his_game()
    {
        _game.LogIn();
        _game.Board("Gato");
        _game.StartMatch();
        _game.Shown<SSControlPanel>().OnDiveButtonClicked();
        GameShip boat = GameShip.playerShip!;
        // Two radians about the vertical, kept in course for the comparison after the restart.
        Quaternion course = boat.Body.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, 2);
        GameStallSlider.On_StallChange.Raise(Helm.FullAhead);
        _game.PlayUntil(() => boat.Node.Position.Y < -2 && boat.Physics.GearInForce == Helm.FullAhead);
        // She is at full ahead when the order changes, so the order found after the restart must
        // be this last one, not the gear she had reached before.
        GameStallSlider.On_StallChange.Raise(Helm.Astern);
        // She reports her place every two seconds.
        double reported = _game.Engine.Time.Now + 2.5;
        _game.PlayUntil(() => _game.Engine.Time.Now > reported);

        _game.Restart();
        _game.Rejoin();
        _game.Play(0.5);

        Assert.Equal((1, 1), (_game.Shown<SSControlPanel>().Level, GameShip.playerShip!.Physics.Depth));
        Assert.Equal(Helm.Astern, JoystickController.Own!.OrderedStall);
        Assert.InRange(GameShip.playerShip.Node.Position.Y, -3.5, -1.5);
        // The dot product of two unit vectors is the cosine of the angle between them, so 0.99
        // allows about 8 degrees off her course.
        Assert.InRange(Vector3.Dot(GameShip.playerShip.Node.Forward, Vector3.Transform(Vector3.UnitZ, course)), 0.99, 1.01);
    }

    /// <summary>His ship has been taken for it already.</summary>
    [Fact]
    public void Whoever_leaves_the_queue_a_moment_too_late_is_asked_in_port_to_join_his_match()
    {
        using Cable cable = _game.LogInByCable();
        using var isOnHisWay = new ManualResetEventSlim();
        byte[] go = new byte[sizeof(ushort)];
        // The command's id as it stands in a packet, high byte first, to be found behind the first
        // six bytes.
        BinaryPrimitives.WriteUInt16BigEndian(go, Service.CommonService[Commands.Game.Go.Name].FullId);
        cable.Intercept = packet =>
        {
            // Holds this one packet back until the event is set; all others pass at once. That
            // leaves him time to quit while the server already has a match for him.
            if (packet.AsSpan(6).StartsWith(go))
                isOnHisWay.Wait();
            return packet;
        };
        _game.PressToBattle();
        _game.PlayUntil(() => _game.Match is not null && _game.Engine.Singles.Get<BattleLoadingScene>() is not null);
        _game.Engine.Singles.Need<BattleLoadingScene>().OnReturnButtonClicked();
        _game.PlayUntil(() => _game.Engine.Singles.Get<BattleLoadingScene>() is null);
        // Released only after the loading scene has gone, so the call to battle reaches a player
        // who is back in port.
        isOnHisWay.Set();

        _game.Message("match_recall").OkButton.Click();
        _game.ReachFight();
    }

    [Fact]
    public void Whoever_reaches_the_port_but_not_his_battle_can_turn_back()
    {
        using Cable cable = _game.LogInByCable();
        // Cuts the relay alone, so he still gets a match but no way into the battle.
        cable.Cut(Cable.Wires.Relay);
        _game.PressToBattle();
        _game.PlayUntil(() => _game.Engine.Singles.Get<BattleLoadingScene>() is { PlayerInfoContainer.Node.Active: true });
        Button back = _game.Engine.Singles.Need<BattleLoadingScene>().ReturnButton;
        Assert.False(back.Node.Active);
        // The way back is hidden at first and must have appeared after 41 seconds, played in
        // frames of a tenth to need fewer of them.
        _game.Play(seconds: 41, frameLength: 0.1);
        Assert.True(back.Node.Active);
        back.Click();
        _game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
    }

    [Fact]
    public void A_link_that_has_died_without_a_word_is_given_up_and_made_anew()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.StartMatch();
        var counter = new FastCounter(_game.Clock);
        Util.Clock = new ZonedClock(counter);
        // Swallows the contents of each frame while the connection itself stays open, so nothing
        // but the silence can tell the game that the link is dead.
        cable.Tamper = static _ => [];
        _game.PlayUntil(() =>
        {
            // Adds a second per frame to the elapsed time, which brings the time limit near
            // without a real wait.
            counter.Skip(TimeSpan.FromSeconds(1));
            return !HWManager.isConnected;
        });
        // Must come before the wait, or the new link would be as silent as the old one.
        cable.Tamper = null;
        _game.PlayUntil(() => HWManager.isInChannel);
    }

    [Fact]
    public void A_player_whose_ship_was_sunk_while_his_link_was_lost_is_not_told_that_he_sank_her()
    {
        _game.Logged.ExpectLostLink();
        _game.LogIn();
        Match match = _game.StartMatch();
        // The link goes first, so he learns of the sinking from the state he receives on his
        // return and not from a report at the time.
        HWManager.Disconnect();
        match.Sink(_game.PlayerId, match.Seats.First(seat => seat.Side != match.People[0].Side).Id);
        _game.PlayUntil(() => _game.Root.Texts().Contains(Localized.Text("pveTip3")));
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
        // The game has to notice the loss before the server starts again, and it then meets a
        // server that knows nothing of the match.
        _game.PlayUntil(() => !HWManager.isConnected);
        _game.StartServer();

        _game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main);
        Assert.Null(_game.Engine.Singles.Get<BattleLoadingScene>());
        // Zero means that the ship is not held by the battle that has vanished.
        Assert.Equal(0, UserData.Instance.GetShip(UserData.Instance.EquipedShipId)!.UnlockAt);
    }

    [Fact]
    public void Nobody_has_to_wait_for_the_end_of_a_battle_whose_server_is_gone()
    {
        _game.Logged.ExpectLostLink();
        _game.LogIn();
        _game.PressToBattle();
        _game.ReachFight();
        _game.EndServer();
        _game.PlayUntil(() => _game.Engine.Ui.Locks.IsLocked);

        _game.Play(45);
        // Declining keeps him waiting under the lock, and after another 45 seconds he is asked
        // again. Accepting takes him to the loading scene and frees the interface.
        _game.Message("match_unreachable").CancleButton.Click();
        Assert.True(_game.Engine.Ui.Locks.IsLocked);
        _game.Play(45);
        _game.Message("match_unreachable").OkButton.Click();
        _game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Loading && !_game.Engine.Ui.Locks.IsLocked);
    }

    [Fact]
    public void A_message_that_came_while_the_match_was_loading_can_be_answered_in_the_fight()
    {
        _game.LogIn();
        _game.PressToBattle();
        _game.PlayUntil(() => _game.Match is not null);
        // Raised between the making of the match and the fight, while the loading scene is up.
        // That scene must not leave the button covered.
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
            // Frames are gathered from the start, hostile or not, so that there is a stock of real
            // ones to mangle.
            seen.Add(frame);
            if (!isHostile)
                return frame;
            List<byte> bytes = [.. frame];
            for (int i = 0; i < 40; i++, mangled++)
            {
                // A copy, so that the frame in the stock stays whole.
                byte[] copy = [.. seen[random.Next(seen.Count)]];
                // Leaves the first four bytes alone and changes one of the rest. Half of the new
                // values are below 64, which makes small numbers more frequent than chance would.
                copy[random.Next(4, copy.Length)] = (byte)random.Next(random.Next(2) == 0 ? 64 : 256);
                // A relay may end the battle, with a schedule too.
                if (
                    copy
                    is not [_, _, _, _, (byte)Packet.Custom, 6 or 13 or 17 or 18, ..]
                        and not [_, _, _, _, (byte)Packet.ResponseJoinChannel, ..]
                )
                    bytes.AddRange(copy);
            }
            // The true frame goes first and unchanged, so the match itself can go on among the
            // nonsense.
            return [.. bytes];
        };
        Match match = _game.StartMatch();
        Seat enemy = match.Seats.First(seat => seat.Side != match.People[0].Side);
        // A hit and a sinking before the hostile phase add their frames to the stock.
        _game.Hit(enemy.Id);
        match.Sink(enemy.Id, _game.PlayerId);

        isHostile = true;
        _game.PlayUntil(() =>
        {
            _game.Hit(enemy.Id);
            // Asks the relay for an answer in each round, since mangled frames are sent only along
            // with a true one.
            _game.Battle!.Reports.Send(HawserPacket.Packet.RecheckAlivePlayerIds);
            Thread.Sleep(10);
            // Each true frame counts 40, including copies that are left out, so this takes 101
            // frames.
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

    /// <summary>Only the time that has passed runs ahead, not the date.</summary>
    private sealed class FastCounter(TimeProvider clock) : TimeProvider
    {
        private long _skipped;

        public override DateTimeOffset GetUtcNow() => clock.GetUtcNow();

        /// <summary>
        /// Counts in the units of TimestampFrequency, as Skip does. At 10,000,000 a second,
        /// skipping one second adds 10,000,000.
        /// </summary>
        public override long GetTimestamp() => base.GetTimestamp() + _skipped;

        public void Skip(TimeSpan time) => _skipped += (long)(time.TotalSeconds * TimestampFrequency);
    }
}
