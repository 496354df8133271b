/*
 * Plays the team calls from end to end on an Arena with two logged-in players, anna and ben, and
 * checks both the caller's reply and the push that reaches the other one. Create, Befriend, Accept
 * and Queue wrap the single steps, and QueueBoth runs them through to a queued team. The order
 * matters: an invitation is refused without a team and then without a friendship, and queuing is
 * refused to a member who does not lead. Time is moved on with Pass, so that queues and deadlines
 * run out without real waiting.
 */
using Orvanta.Common.proto;
using Ostrel.Server.Captains;
using Ostrel.Server.Social;

namespace Ostrel.Server.Tests;

/// <summary>Two players come together and meet on the same side, or one of them brings a computer captain.</summary>
public sealed class TeamTests : IDisposable
{
    private readonly Arena _arena = new(settings => settings with { HasComputerCaptains = true });
    private readonly TestPlayer _anna,
        _ben;

    /// <summary>
    /// The arena's field initializer runs before this, so its server can already take the two
    /// logins.
    /// </summary>
    public TeamTests() => (_anna, _ben) = (_arena.Server.LogIn("anna"), _arena.Server.LogIn("ben"));

    public void Dispose() => _arena.Dispose();

    [Fact]
    public void Friends_invite_get_ready_and_sail_on_the_same_side()
    {
        // At this point anna has neither a team nor ben's friendship, and the missing team is
        // reported first. Each step below takes away one obstacle and so uncovers the next answer.
        Assert.Equal(Constants.TeamInviterNotHaveTeam, _anna.Refused("Team.Invite", _ben.Id));
        Create(_anna);
        Assert.Equal(Constants.TeamInviteeNotFriend, _anna.Refused("Team.Invite", _ben.Id));
        Befriend(_ben.Id);
        _anna.Do("Team.Invite", _ben.Id);
        Assert.Equal(Constants.TeamAlreadyInvite, _anna.Refused("Team.Invite", _ben.Id));

        TeamPlayerInfo invitation = _ben.Push<TeamPlayerInfo>();
        Assert.Equal((_anna.Id, true, Arena.Ladder), (invitation.Id, invitation.Leader, invitation.ModeId));
        Assert.Equal([_anna.Id, _ben.Id], Accept(_ben).members.Select(member => member.Id));
        Assert.Equal(_ben.Id, _anna.Push<TeamPlayerInfo>().Id);

        // Status 0 makes the leader's queue call fail with TeamNotReady, and 1 lets it through.
        // The change also reaches anna as a push.
        _ben.Do("Team.MemberSetStaus", new TeamInfo { ModeId = Arena.Ladder, Status = 0 });
        Assert.Equal(0, _anna.Push<MemberInfo>().Status);
        Assert.Equal(Constants.TeamNotReady, Queue(_anna).Error);
        _ben.Do("Team.MemberSetStaus", new TeamInfo { ModeId = Arena.Ladder, Status = 1 });
        // Ben is ready by now, so the refusal can only come from his not being the leader.
        Assert.Equal(Constants.TeamQueueNotLeader, Queue(_ben).Error);
        Assert.True(Queue(_anna).Success);
        Assert.True(_ben.Push<GameQueueResponse>().Success);

        // Each client queues by itself when it shows the queue.
        Assert.True(_arena.Queue(_ben).Success);
        _arena.Pass(0.6);
        // The two are picked out by a TeamNumber other than 0. Comparing the sorted Ids also
        // proves that nobody else in the battle has one.
        List<BattlePlayer> team = _ben.Push<GameGo>().MatchedPlayers.FindAll(player => player.TeamNumber != 0);
        Assert.Equal([_anna.Id, _ben.Id], team.Select(player => player.Id).Order());
        // A shared team number alone would not put them on the same side, so the alliance is
        // compared as well.
        Assert.Equal(team[0].Seat!.Alliance, team[1].Seat!.Alliance);
    }

    [Fact]
    public void A_computer_captain_comes_at_once_in_a_ship_of_the_same_grade()
    {
        ComputerCaptains captains = _arena.World.Get<ComputerCaptains>();
        // The captains get ready in the background. SpinUntil gives false after a minute, which
        // fails the test here and not at the index below.
        Assert.True(SpinWait.SpinUntil(() => captains.Ready.IsCompleted, 60_000));
        Captain captain = captains.All[^1];
        Create(_anna);
        Befriend(captain.Id);
        _anna.Do("Team.Invite", captain.Id);
        // Nobody calls Team.Accept for the captain: the invitation itself brings anna the push of
        // his joining.
        Assert.Equal(captain.Id, _anna.Push<TeamPlayerInfo>().Id);
        Assert.True(Queue(_anna).Success);
        // Somebody else is in port, and might come.
        _arena.Pass(40);

        GameGo go = _anna.Push<GameGo>();
        // He is looked up by name, since in a battle a computer captain has an Id below zero,
        // while people are above it.
        BattlePlayer mate = go.MatchedPlayers.Single(player => player.Name == captain.Name);
        BattlePlayer anna = go.MatchedPlayers.Single(player => player.Id == _anna.Id);
        Assert.True(mate.Id < 0);
        Assert.Equal((anna.TeamNumber, anna.Seat!.Alliance), (mate.TeamNumber, mate.Seat!.Alliance));
        // The grade is written as a number and not read from anna's ship, so it has to follow if
        // new players start in another one.
        Assert.Equal(1, _arena.World.Tables.Catalogue.ShipsById[mate.BattlePlayerShip!.PlayerShip!.PiShipId].Stars);
    }

    [Fact]
    public void Without_its_leader_a_team_and_its_invitations_are_over()
    {
        TestPlayer cleo = _arena.Server.LogIn("cleo");
        Create(_anna);
        Befriend(_ben.Id);
        Befriend(cleo.Id);
        _anna.Do("Team.Invite", _ben.Id);
        _anna.Do("Team.Invite", cleo.Id);
        Accept(_ben);
        // With ben in the team, cleo is sent the inviter's Id, and her own acceptance is then
        // refused as if anna had no team, though anna and ben still have theirs.
        Assert.Equal(_anna.Id, cleo.Push<ProtoInt64>().Value);
        Assert.Equal(Constants.TeamInviterNotHaveTeam, Accept(cleo).Error);

        _anna.Do("Team.Leave");
        Assert.True(_ben.Push<TeamPlayerInfo>().Leader);
        // The team ends with its leader and is not handed on to ben, so there is nothing left for
        // him to leave.
        Assert.Equal(Constants.PlayerNotHaveTeam, _ben.Refused("Team.Leave"));
    }

    [Fact]
    public void Who_accepts_again_since_the_answer_was_lost_is_in_the_team()
    {
        Create(_anna);
        Befriend(_ben.Id);
        _anna.Do("Team.Invite", _ben.Id);
        Accept(_ben);
        // A repeated acceptance is answered with the same member list and no error, so a client
        // may simply send it again.
        Assert.Equal([_anna.Id, _ben.Id], Accept(_ben).members.Select(member => member.Id));
    }

    [Fact]
    public void A_team_that_is_not_queued_in_time_is_over()
    {
        Create(_anna);
        Befriend(_ben.Id);
        _anna.Do("Team.Invite", _ben.Id);
        Accept(_ben);
        // Ben's change of status after 35 seconds does not start the time anew: 10 seconds later,
        // at 45, the team is over, and he is pushed the Ids of both members.
        _arena.Pass(35);
        _ben.Do("Team.MemberSetStaus", new TeamInfo { ModeId = Arena.Ladder, Status = 1 });
        _arena.Pass(10);
        Assert.Equal([_anna.Id, _ben.Id], _ben.Push<Ints>().Values);
        Assert.Equal(Constants.TeamQueueNotHaveTeam, Queue(_anna).Error);
    }

    [Fact]
    public void Who_loses_his_link_leaves_his_team()
    {
        Create(_anna);
        Befriend(_ben.Id);
        _anna.Do("Team.Invite", _ben.Id);
        Accept(_ben);
        Assert.Equal(_ben.Id, _anna.Push<TeamPlayerInfo>().Id);

        _ben.Dispose();
        // Joining and leaving are told by the same kind of push with the same Id, so the one for
        // joining is read before the link goes.
        Assert.Equal(_ben.Id, _anna.Push<TeamPlayerInfo>().Id);
        using TestPlayer ben = _arena.Server.LogIn("ben");
        // The friendship outlives the link, so the new invitation needs no second Befriend.
        _anna.Do("Team.Invite", ben.Id);
    }

    [Theory]
    [InlineData(101, true)]
    [InlineData(105, false)]
    [InlineData(106, false)]
    public void Who_goes_to_a_campaign_or_a_room_leaves_his_team(int scene, bool stays)
    {
        Create(_anna);
        Befriend(_ben.Id);
        _anna.Do("Team.Invite", _ben.Id);
        Accept(_ben);
        _anna.Do("Player.EnterScene", scene);
        // Ben's own Team.Leave serves as the probe: it succeeds while he still has a team and
        // fails once anna's change of scene has ended it.
        Assert.Equal(stays, _ben.Call<SimpleResponse>("Team.Leave").Success);
    }

    [Theory]
    [InlineData(5, 2)]
    [InlineData(21, 1)]
    public void Who_loses_his_link_in_the_queue_is_waited_for_a_while(int secondsAway, int people)
    {
        QueueBoth();
        _ben.Connection.Stop();
        // The server must have noticed the loss before time is moved on, or the seconds away would
        // not count as absence.
        Assert.True(SpinWait.SpinUntil(() => _arena.World.Online.Find(_ben.Id) is null, 30_000));
        // A later Pass fills up the wait: 5 seconds are followed by Max(1, 11 - 5) = 6, which
        // makes 11, and 21 by Max(1, 11 - 21) = 1, which makes 22.
        _arena.Pass(secondsAway);
        if (people == 2)
        {
            _ben.Connect();
            _ben.Call<RecheckSessionResponse>("Player.RecheckSession", new RecheckSessionRequest { Token = _ben.Token, Udid = "device" });
            Assert.True(_arena.Queue(_ben).Success);
        }
        // Those who wait for somebody else have done so for ten seconds then.
        _arena.Pass(Math.Max(1, 11 - secondsAway));

        // Pushes are gathered over many polls, so that a cancellation which came before the battle
        // can still be checked afterwards.
        List<object?> news = [];
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    news.AddRange(_anna.TakePushes().Select(static push => push.Body));
                    return news.OfType<GameGo>().Any();
                },
                30_000
            )
        );
        // After 21 seconds anna must have been told that ben is out of the queue; after 5 seconds
        // she must not.
        Assert.Equal(people == 1, news.OfType<CancelQueueResponse>().Any(left => left.Id == _ben.Id));
        BattlePlayer[] met = [.. news.OfType<GameGo>().Last().MatchedPlayers.Where(static player => player.Id > 0)];
        Assert.Equal(people, met.Length);
        Assert.Single(met.Select(static player => player.Seat!.Alliance).Distinct());
    }

    [Fact]
    public void Who_was_on_a_dead_link_when_his_team_was_queued_hears_of_it_over_the_next_one()
    {
        QueueBoth();
        _ben.Connect();
        _ben.Call<RecheckSessionResponse>("Player.RecheckSession", new RecheckSessionRequest { Token = _ben.Token, Udid = "device" });
        Assert.True(_ben.Push<GameQueueResponse>().Success);
    }

    [Fact]
    public void Who_leaves_his_team_in_the_queue_for_a_battle_of_his_own_leaves_the_other_waiting_there()
    {
        QueueBoth();
        // Queuing alone in another mode takes ben out of the team's queue. Anna's place stays, and
        // after the wait she is the only person in her battle.
        Assert.True(_arena.Queue(_ben, Arena.Regular).Success);
        CancelQueueResponse left = _anna.Push<CancelQueueResponse>();
        Assert.Equal((_ben.Id, false), (left.Id, left.Leader));
        _arena.Pass(40);
        Assert.Single(_anna.Push<GameGo>().MatchedPlayers, static player => player.Id > 0);
    }

    [Fact]
    public void Two_carriers_form_no_team_since_a_side_takes_only_one()
    {
        (TestPlayer anna, TestPlayer ben) = (_arena.Promote(_anna, "Langley"), _arena.Promote(_ben, "Ranger"));
        // The carrier's Id is kept now, because ben changes ships below and ShipOf would then give
        // another one.
        long carrier = _arena.ShipOf(ben).Id;
        Create(anna);
        Befriend(ben.Id);
        anna.Do("Team.Invite", ben.Id);
        // The ship is checked on acceptance and not on invitation. The refusal does not use up the
        // invitation, as the second Accept below succeeds without a new one.
        Assert.Equal(Constants.LimitTeamShipTypes, Accept(ben).Error);

        _arena.Change(ben, (player, _) => _arena.World.Harbour.Equip(player, player.Ships.First(ship => ship.Id != carrier).Id));
        Assert.True(Accept(ben).Success);
        // The rule holds inside the team too, or a member could join in another ship and then
        // change back.
        Assert.Equal(Constants.LimitTeamShipTypes, ben.Refused("Team.ChangeShip", carrier));
    }

    /// <summary>Somebody else is in port and might come, so they wait.</summary>
    private void QueueBoth()
    {
        _arena.Server.LogIn("cleo");
        Create(_anna);
        Befriend(_ben.Id);
        _anna.Do("Team.Invite", _ben.Id);
        Accept(_ben);
        Assert.True(Queue(_anna).Success);
        _ben.Push<GameQueueResponse>();
    }

    private void Create(TestPlayer player) =>
        player.Do("Team.Create", new CreateTeam { ModeId = Arena.Ladder, PlayerShipId = _arena.ShipOf(player).Id });

    /// <summary>
    /// The inviter is _anna whoever accepts, so a test that uses this must let her lead. A refusal
    /// comes back in Error.
    /// </summary>
    private TeamAcceptResponse Accept(TestPlayer player) =>
        player.Call<TeamAcceptResponse>(
            "Team.Accept",
            new TeamInvitation
            {
                FriendPlayerId = _anna.Id,
                PlayerShipId = _arena.ShipOf(player).Id,
                ModelId = Arena.Ladder,
            }
        );

    private static GameQueueResponse Queue(TestPlayer leader) =>
        leader.Call<GameQueueResponse>("Team.Queue", new TeamInfo { ModeId = Arena.Ladder });

    /// <summary>
    /// Writes the friendship straight into the records of both players in one transaction, without
    /// the invitation calls.
    /// </summary>
    private void Befriend(long id) =>
        _arena.World.Do(transaction =>
        {
            transaction[_anna.Id].Get<Friendship>().Friends.Add(id);
            transaction[id].Get<Friendship>().Friends.Add(_anna.Id);
            return true;
        });
}
