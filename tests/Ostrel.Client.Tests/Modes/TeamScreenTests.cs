/*
 * Plays team battles with two clients on one server, from the invitation through readiness and the
 * queue to the fight, and checks what becomes of a team when somebody leaves, restarts or loses
 * his link. The constructor logs both in and makes them friends; many tests then start with
 * Invite. Singletons such as TeamManager.Instance stand for the game that acted last, so the order
 * of calls decides whose state a bare line touches, and Enter switches games explicitly.
 * AwaitServer and PlayUntil let messages arrive before the next step relies on them.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Hub;
using Ostrel.Client.Modes;
using Ostrel.Client.Ships;
using Ostrel.Client.Shop;
using Ostrel.Client.Social;
using Ostrel.Client.Tutorials;
using Ostrel.Server.Battles;
using Ostrel.Server.Players;
using Ostrel.Server.Social;

namespace Ostrel.Client.Tests.Modes;

/// <summary>Two friends, each with a game of his own, go into battle side by side.</summary>
public sealed class TeamScreenTests : IDisposable
{
    private readonly PlayedGame _anna = new(),
        _ben;

    public TeamScreenTests()
    {
        _anna.LogIn();
        _ben = _anna.AnotherGame();
        _ben.LogIn();
        (long anna, long ben) = (_anna.PlayerId, _ben.PlayerId);
        _anna.OnServer(player =>
        {
            player.Get<Friendship>().Friends.Add(ben);
            player.Transaction[ben].Get<Friendship>().Friends.Add(anna);
        });
        // Anna logged in before she had a friend, so her client has to ask again; the wait lets
        // the answer arrive before a test looks for Ben in her list.
        FriendManager.Instance.UpdateFriendship();
        _anna.AwaitServer();
    }

    public void Dispose() => _anna.Dispose();

    [Fact]
    public void A_friend_accepts_gets_ready_and_meets_the_leader_on_his_side()
    {
        Invite();
        _ben.Press<TeamMessage>("Accept");
        _anna.PlayUntil(() => TeamManager.Instance is { Mate: not null, IsReady: true, IsLeader: true });
        _ben.Shown<TeamPanel>();
        _anna.Enter();
        FriendManager.Instance.SendMessage(TeamManager.Instance.Mate!.Id, "Coming?", () => { });
        _ben.PlayUntil(() => _ben.Find<TeamPanel>()?.Chat.Message.Text.Contains("Coming?") == true);

        // Accepting has already made Ben ready, so this press takes it back and Start brings Anna
        // only a notice. His second press makes him ready again, and Start then leads to the
        // fight.
        _ben.Press<TeamPanel>("Ready");
        _anna.PlayUntil(() => !TeamManager.Instance.IsReady);
        _anna.Press<TeamPanel>("Start");
        _anna.AwaitNotice("TeamQueueTips");
        // His own button changes only with the reply.
        _ben.AwaitServer();
        _ben.Press<TeamPanel>("Ready");
        _anna.PlayUntil(() => TeamManager.Instance.IsReady);
        _anna.Press<TeamPanel>("Start");

        Match match = _anna.ReachFight();
        _ben.ReachFight();
        // Order sorts by id, so the expected list counts on Anna, who logs in first, having the
        // lower one. It also shows that nobody else is in the match.
        Assert.Equal([_anna.PlayerId, _ben.PlayerId], match.People.Select(seat => seat.Id).Order());
        Assert.Single(match.People.Select(seat => seat.Side).Distinct());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_friend_sails_with_the_ship_chosen_in_the_team_and_not_with_one_chosen_in_port_since(bool isChangedInTeam)
    {
        Invite();
        _ben.Press<TeamMessage>("Accept");
        _anna.PlayUntil(() => TeamManager.Instance is { Mate: not null, IsReady: true });
        _ben.Shown<TeamPanel>();
        (PlayerShip first, PlayerShip other) = (PlayedPort.Own("Erie")!, PlayedPort.Own("Albany")!);
        // With true Ben changes to the Albany through the team and sails with it. With false he
        // equips it in port, and the match still has the Erie. EquipedShipId becomes the Albany
        // either way, so only the match tells the cases apart.
        if (isChangedInTeam)
            TeamManager.Instance.ChangeShip(other);
        else
            GameUtil.EquipShip(other.Id, callback: null);
        _ben.PlayUntil(() => UserData.Instance.EquipedShipId == other.Id);

        _anna.Press<TeamPanel>("Start");
        Match match = _anna.ReachFight();
        _ben.ReachFight();
        Assert.Equal(isChangedInTeam ? other.Id : first.Id, match.People.Single(seat => seat.Id == _ben.PlayerId).Ship.PlayerShipId);
        Assert.Single(match.People.Select(seat => seat.Side).Distinct());
    }

    [Fact]
    public void A_leader_whose_earlier_match_ends_with_a_promotion_stays_with_his_team()
    {
        Invite();
        _ben.Press<TeamMessage>("Accept");
        _anna.PlayUntil(() => TeamManager.Instance is { Mate: not null, IsReady: true });
        // The experience for rank 2 brings up the awards panel while the team is open; once that
        // is closed, TeamPanel must still be there for Start.
        _anna.Give("experience", _anna.World.Get<Ranks>().ExperienceOf(2));
        _anna.Press<UpgradeAwardsPanel>("Ok");

        _anna.Press<TeamPanel>("Start");
        Match match = _anna.ReachFight();
        _ben.ReachFight();
        Assert.Single(match.People.Select(seat => seat.Side).Distinct());
    }

    [Fact]
    public void A_team_whose_server_restarts_while_it_waits_is_over_and_does_not_meet_as_enemies()
    {
        _anna.Logged.ExpectLostLink();
        // Somebody else is in port and might come, so they wait, as long as the clock stands still.
        _anna.AnotherGame().LogIn();
        Invite();
        _ben.Press<TeamMessage>("Accept");
        _anna.PlayUntil(() => TeamManager.Instance is { Mate: not null, IsReady: true });
        _anna.Clock.Stop();
        _anna.Press<TeamPanel>("Start");
        // Both must be queued on the server before it ends, or the restart would not hit a waiting
        // team.
        foreach (PlayedGame game in (PlayedGame[])[_anna, _ben])
        {
            game.Shown<QueueView>();
            game.AwaitServer();
        }
        _anna.EndServer();
        _anna.StartServer();
        _anna.Clock.Resume();
        foreach (PlayedGame game in (PlayedGame[])[_anna, _ben])
        {
            game.Message(Constants.TeamInviterNotHaveTeam).OkButton.Click();
            game.PlayUntil(static () => SceneLoader.loadedSceneName == SceneLoader.Main);
        }
    }

    [Fact]
    public void Who_loses_his_link_as_his_team_is_queued_sails_with_it()
    {
        _anna.Logged.ExpectLostLink();
        // Somebody else is in port and might come, so they wait, as long as the clock stands still.
        _anna.AnotherGame().LogIn();
        _ben.Restart();
        using Cable cable = _ben.LogInByCable();
        Invite();
        _ben.Press<TeamMessage>("Accept");
        _anna.PlayUntil(() => TeamManager.Instance is { Mate: not null, IsReady: true });
        // The server doesn't notice for a while that nothing arrives.
        cable.Intercept = static _ => null;
        _anna.Clock.Stop();
        _anna.Press<TeamPanel>("Start");
        _anna.Shown<QueueView>();
        _anna.AwaitServer();
        // The cable swallowed the news of the queue, so Ben can learn of it only after coming
        // back. The interception ends before the cable is mended, so that the new link carries
        // messages again.
        cable.Cut();
        cable.Intercept = null;
        cable.Mend();
        _ben.Shown<QueueView>();
        _ben.AwaitServer();

        _anna.Clock.Resume();
        // The skipped 40 seconds end the wait for others; the third player, in port but not
        // queued, must not be among the two.
        _anna.Clock.Skip(TimeSpan.FromSeconds(40));
        Match match = _anna.ReachFight();
        _ben.ReachFight();
        Assert.Single(match.People.Select(seat => seat.Side).Distinct());
        Assert.Equal(2, match.People.Count());
    }

    [Fact]
    public void No_way_back_leads_to_a_team_that_ended_while_the_player_looked_at_another_menu()
    {
        Invite();
        _ben.Press<TeamMessage>("Accept");
        _ben.Shown<TeamPanel>();
        // Ben's game acted last, so it is his menu that moves on from TeamPanel. Anna leaves once
        // she has seen him join, and he goes back only after he knows that the team is over.
        MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.Friend);
        _anna.PlayUntil(() => TeamManager.Instance.Mate is not null);
        TeamManager.Instance.Leave();
        _ben.PlayUntil(() => TeamManager.Instance.Mate is null);
        MainUISwitchContrller.Instance.Back();
        Assert.NotEqual(MainUIMenu.TeamPanel, MainUISwitchContrller.Instance.CurrentMenu);
    }

    [Fact]
    public void Who_runs_short_of_diamonds_in_a_team_stays_with_his_mate()
    {
        _anna.SetItem("diamond", 0);
        _anna.Enter();
        TeamManager.JumpTeamBattle(BattleModes.Ladder);
        _anna.Shown<TeamPanel>();
        // Without diamonds, agreeing to the exchange leads towards the shop. In a team it ends
        // with a notice instead, and TeamPanel stays.
        ExchangeGoldPanel.CreateExchangeGoldPanel();
        _anna.Press<ExchangeGoldPanel>("Yes");
        _anna.Press<ConfirmPanel>("Yes");
        _anna.AwaitNotice("Team_OpenShop");
        Assert.NotNull(_anna.Find<TeamPanel>());
    }

    [Fact]
    public void Nobody_is_kept_in_a_team_that_the_server_has_ended()
    {
        _anna.Enter();
        TeamManager.JumpTeamBattle(BattleModes.Ladder);
        _anna.Shown<TeamPanel>();
        // This direct call ends the team on the server without going through TeamManager, so the
        // client still shows it. The left button must then lead out by way of a message.
        Assert.True(_anna.Call<SimpleResponse>("Team.Leave").Success);

        GameTopBar.On_LeftButtonClicked!();
        _anna.Message("Team_SomeoneLeave").OkButton.Click();
        _anna.PlayUntil(() => MainUISwitchContrller.Instance.CurrentMenu == MainUIMenu.BattleModeSelect);
    }

    [Fact]
    public void Friends_who_have_each_opened_a_team_can_join_one()
    {
        _ben.Enter();
        TeamManager.JumpTeamBattle(BattleModes.Ladder);
        _ben.Shown<TeamPanel>();
        // The server must know Ben's own team before Anna invites him, or there would not be two
        // open teams.
        _ben.AwaitServer();
        _anna.Enter();
        TeamManager.JumpTeamBattle(BattleModes.Ladder);

        Assert.True(_anna.Shown<TeamFriendItem>().Invite.Node.Active);
        _anna.Press<TeamFriendItem>("Invite");
        _ben.Press<TeamMessage>("Accept");
        _anna.PlayUntil(() => TeamManager.Instance is { Mate: not null, IsReady: true, IsLeader: true });
        _ben.PlayUntil(() => !TeamManager.Instance.IsLeader);
        Assert.True(_ben.Find<TeamPanel>()!.ReadyButton.Active);
    }

    [Fact]
    public void An_invitation_goes_with_its_leader()
    {
        Invite();
        // Invite ends in Ben's game; without Enter it would be Ben who leaves.
        _anna.Enter();
        TeamManager.Instance.Leave();
        _ben.PlayUntil(() => _ben.Find<TeamMessage>() is null);
        Assert.Null(TeamManager.Instance.Invitation);
    }

    [Fact]
    public void An_invitation_stays_when_the_port_is_made_anew_and_is_refused_by_whoever_leaves_it()
    {
        Invite();
        TeamMessage shown = _ben.Find<TeamMessage>()!;
        SceneLoader.LoadScene(SceneLoader.Main);
        // The port made anew builds another TeamMessage, so the wait is for one that differs from
        // the first. Anna's wait for the server then gives a wrong refusal time to arrive before
        // Invited is checked.
        _ben.PlayUntil(() => _ben.Find<TeamMessage>() is { } again && again != shown);
        _anna.AwaitServer();
        Assert.Single(TeamManager.Instance.Invited);

        _ben.Enter();
        SceneLoader.LoadScene(SceneLoader.Campaign);
        _anna.PlayUntil(() => TeamManager.Instance.Invited.Count == 0);
    }

    [Fact]
    public void Nobody_is_invited_out_of_a_lesson()
    {
        _ben.Enter();
        BeginnersGuideManager
            .ShareManager()
            .StartBattleTutorial(GameShip.GameShipType.Carrier, BattleTutorial.TutorialChapter.move_tutorial);
        _ben.PlayUntil(() => Lesson.Current is not null && !MidScene.loadedMidScene);
        _ben.AwaitServer();
        string ben = $"{_ben.PlayerId}";

        _anna.Enter();
        TeamManager.JumpTeamBattle(BattleModes.Ladder);
        // Friend entries are found by a node named after the player id, so this reads Ben's and
        // nobody else's.
        _anna.PlayUntil(() => _anna.Find<TeamPanel>()?.Node.Descendant(ben)?.Need<TeamFriendItem>().Status.Key == "ShipInBattle");
        Assert.False(_anna.Find<TeamPanel>()!.Node.Descendant(ben)!.Need<TeamFriendItem>().Invite.Node.Active);
    }

    [Fact]
    public void The_ship_chosen_in_port_sails_after_an_invitation()
    {
        Invite();
        PlayerShip chosen = UserData.Instance.Ships!.Ships.First(ship => ship.Id != UserData.Instance.EquipedShipId);
        MainSceneData.Instance.CurrentShip = GameDataManager.ShareManager.GetShipProto(chosen.PiShipId)!;

        // A ship in need of repair stops the acceptance but not the invitation, so the same
        // message can be accepted once RepairGold is back to 0.
        chosen.RepairGold = 1;
        _ben.Press<TeamMessage>("Accept");
        _ben.AwaitNotice("ShipNeedRepair");
        chosen.RepairGold = 0;
        _ben.Press<TeamMessage>("Accept");
        _anna.PlayUntil(() => TeamManager.Instance.Mate?.PiShipId == chosen.PiShipId, "the friend's ship");
        Assert.Equal(chosen.Id, _ben.OnServer(player => player.Info.PlayerShipId));
    }

    [Fact]
    public void Whoever_restarts_his_game_can_be_invited_again()
    {
        Invite();
        _ben.Restart();
        // The old invitation must be gone from Anna's list before she can send another. Her team
        // stays open, so the button is pressed directly and not through Invite.
        _anna.PlayUntil(() => TeamManager.Instance.Invited.Count == 0);
        _ben.LogIn();
        _anna.Press<TeamFriendItem>("Invite");
        _ben.Shown<TeamMessage>();
    }

    [Fact]
    public void Looking_at_a_ship_for_sale_does_not_change_the_one_that_sails()
    {
        Invite();
        PlayerShip chosen = UserData.Instance.Ships!.Ships.First(ship => ship.Id != UserData.Instance.EquipedShipId);
        MainSceneData.Instance.CurrentShip = GameDataManager.ShareManager.GetShipProto(chosen.PiShipId)!;
        // The preview comes after the choice: if it replaced the chosen ship, Ben's title and
        // Anna's view of her mate would show the Yamato.
        PreviewShipView.Open(GameDataManager.ShareManager.GetShipProto("Yamato")!);

        _ben.Press<TeamMessage>("Accept");
        Assert.Equal(GameDataManager.ShareManager.GetShipProto(chosen.PiShipId)!.NameKey, _ben.Shown<TeamPanel>().Own.Title.Name.Key);
        _anna.PlayUntil(() => TeamManager.Instance.Mate?.PiShipId == chosen.PiShipId, "the friend's ship");
    }

    /// <summary>
    /// Opens Anna's team and returns once Ben sees the invitation, still unanswered. Ben's game has
    /// then acted last, so bare singleton calls that follow are his.
    /// </summary>
    private void Invite()
    {
        _anna.Enter();
        TeamManager.JumpTeamBattle(BattleModes.Ladder);
        _anna.Press<TeamFriendItem>("Invite");
        _ben.Shown<TeamMessage>();
    }
}
