/*
 * Breaks the link between client and server during play, and checks what the player sees and what
 * the server has counted. All tests but the last log in through a Cable, enter a fight or lesson,
 * then cut, delay or intercept, let time pass and mend. Cut and Mend concern the whole cable
 * unless told Wires.Port, the wire behind ServiceConnection, so a match can go on while the port
 * is lost. The last test uses no cable: a second login from the same device drives the player out.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Battle;
using Ostrel.Client.Campaigns;
using Ostrel.Client.Tutorials;
using Ostrel.Server.Battles;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.App;

/// <summary>What becomes of a player in a match, a campaign battle or a lesson when the network fails.</summary>
public sealed class BattleLinkTests : IDisposable
{
    private readonly PlayedGame _game = new();

    public BattleLinkTests()
    {
        // Puts the lasting timers on this game's clock, so that they follow the time the test lets
        // pass. xUnit makes a new instance for each test, so each has its own game and timers.
        Timeout.Lasting = new Timeout(_game.Clock);
    }

    private static bool ShowsLoss => LoadingScreen.Instance.InternetConnect.Active;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_window_that_comes_back_as_the_link_dies_neither_locks_a_match_nor_sets_the_clock_wrong()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.StartMatch();
        // An interceptor that gives null leaves the link dead though it still counts as connected;
        // setting the property itself to null, as below, takes the interceptor away.
        cable.Intercept = static _ => null;
        _game.Engine.Receivers.Broadcast("OnApplicationPause", false);
        Assert.False(_game.Engine.Ui.Locks.IsLocked);
        cable.Cut(Cable.Wires.Port);
        _game.PlayUntil(() => !OnlineManager.ServiceConnection.IsConnected);
        _game.PassTries(seconds: 20);
        cable.Intercept = null;
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.AwaitServer();
        Assert.InRange(OnlineManager.ShareManager().TimestampDiffWithServer, -1000, 1000);
    }

    [Fact]
    public void A_match_goes_on_while_its_player_is_told_what_has_changed_in_port()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.StartMatch();
        cable.Cut(Cable.Wires.Port);
        _game.PlayUntil(() => !OnlineManager.ServiceConnection.IsConnected);
        // Slows the answers, so that calls made after reconnecting are still awaited when the test
        // looks; they must not lock the screen meanwhile.
        cable.Delay = TimeSpan.FromSeconds(0.3);
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => OnlineManager.ServiceConnection.Awaited.Count > 0);
        Assert.False(_game.Engine.Ui.Locks.IsLocked);
    }

    [Fact]
    public void A_campaign_battle_stands_still_without_a_link_and_ends_when_it_stays_lost()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.Give("experience", 5000);
        PVEManager.Instance.Begin(PVEManager.Tables.Battle(1)!, UserData.Instance.Ships!.Ships[0]);
        _game.PlayUntil(() => _game.Battle?.RestTime > 0);
        BattleManager battle = _game.Battle!;

        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);
        // The remaining time is the measure: it must stay equal through ten seconds without a link
        // and fall again once that is mended.
        long left = battle.RestTime;
        _game.PassTries(seconds: 10);
        Assert.Equal(left, battle.RestTime);
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => battle.RestTime < left);

        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);
        _game.PassTries(seconds: 44);
        Button ok = _game.Message("ServiceNdeeRelogin").OkButton;
        // The link is back before the click, yet the click must lead to the login: once this
        // message is up, the battle is lost. The time scale must then be 1 again, not that of a
        // halted game.
        cable.Mend();
        ok.Click();
        _game.PlayUntil(_game.OffersLogin);
        Assert.Equal(1, _game.Engine.Time.Scale);
    }

    [Fact]
    public void A_lesson_stands_still_without_a_link()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        BeginnersGuideManager
            .ShareManager()
            .StartBattleTutorial(GameShip.GameShipType.Destroyer, BattleTutorial.TutorialChapter.move_tutorial);
        _game.PlayUntil(() => GameShip.playerShip is not null);
        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);
        Assert.Equal(0, _game.Engine.Time.Scale);
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => _game.Engine.Time.Scale == 1);
    }

    [Fact]
    public void A_campaign_battle_that_was_granted_over_a_dying_link_is_entered_and_paid_once()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.Give("experience", 5000);
        // Set before Begin, so that the server counts the entry while its answer is still under
        // way; the cut then loses the answer but not the entry.
        cable.Delay = TimeSpan.FromSeconds(2);
        PVEManager.Instance.Begin(PVEManager.Tables.Battle(1)!, UserData.Instance.Ships!.Ships[0]);
        _game.PlayUntil(() => Entries() == 1);
        cable.Cut();
        cable.Delay = default;
        cable.Mend();

        _game.PlayUntil(() => _game.Battle?.RestTime > 0);
        // Trying again after the loss must not raise the server's count, or the player would pay
        // twice.
        Assert.Equal(1, Entries());

        long Entries() => _game.OnServer(player => player.Get<PlayerCampaignBattles>().Battles.Sum(record => record.DayEnterCount));
    }

    [Fact]
    public void The_result_of_a_match_that_ended_without_a_link_to_the_port_is_shown_when_that_is_back()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        Match match = _game.StartMatch();
        cable.Cut(Cable.Wires.Port);
        _game.PlayUntil(() => !OnlineManager.ServiceConnection.IsConnected);
        // However slow this machine is, he need not log in again.
        OnlineManager.ShareManager().OnSlept(TimeSpan.FromDays(1));
        match.WinBy(_game.PlayerId);
        _game.PlayUntil(() => _game.Battle!.IsBattleEnd);
        // Only the port is cut, so the end of the match still reaches the client, but its result
        // does not, and now the loss has to show.
        _game.Play(seconds: 15, frameLength: 0.1);
        Assert.True(ShowsLoss);

        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.Shown<BattleMvpPanel>();
        Assert.False(ShowsLoss);
        // A second cut proves that hiding the notice did not switch it off for good.
        cable.Cut(Cable.Wires.Port);
        _game.PlayUntil(() => ShowsLoss);
    }

    [Fact]
    public void A_lost_link_to_the_port_shows_when_the_player_leaves_a_fight_that_went_on_without_it()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.StartMatch();
        cable.Cut(Cable.Wires.Port);
        _game.PlayUntil(() => !OnlineManager.ServiceConnection.IsConnected);
        OnlineManager.ShareManager().OnSlept(TimeSpan.FromDays(1));
        _game.Engine.Play(seconds: 1);
        // While the fight runs on, the port's loss stays hidden; it has to show once the player
        // has left.
        Assert.False(ShowsLoss);
        _game.Battle!.Leave();
        _game.PlayUntil(() => ShowsLoss && SceneLoader.loadedSceneName == SceneLoader.Main);
        cable.Mend();
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => !ShowsLoss);
    }

    [Fact]
    public void A_match_that_waits_for_its_link_shows_it_also_when_that_to_the_port_is_back()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.StartMatch();
        cable.Cut();
        _game.PlayUntil(() => ShowsLoss && !OnlineManager.ServiceConnection.IsConnected);
        cable.Mend(Cable.Wires.Port);
        _game.PassTries(seconds: 2);
        _game.PlayUntil(() => OnlineManager.ServiceConnection.IsConnected);
        // Gives the notice a moment in which it could wrongly vanish: the port is connected, but
        // the battle's link is still cut.
        _game.Engine.Play(seconds: 0.1);
        Assert.True(ShowsLoss);
        cable.Mend();
        _game.PlayUntil(() => !ShowsLoss);
    }

    [Fact]
    public void The_result_of_a_match_is_awaited_also_while_the_link_to_the_port_is_dead_and_looks_alive()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        Match match = _game.StartMatch();
        cable.Intercept = static _ => null;
        match.WinBy(_game.PlayerId);
        _game.PlayUntil(() => _game.Battle!.IsBattleEnd);
        _game.Play(seconds: 20, frameLength: 0.1);
        // The client has no sign that its link is dead, so the result must still arrive after the
        // interceptor is gone.
        Assert.True(OnlineManager.ServiceConnection.IsConnected);

        cable.Intercept = null;
        _game.PassTries(seconds: 15);
        _game.Shown<BattleMvpPanel>();
    }

    [Fact]
    public void Whoever_has_left_his_match_waits_no_longer_for_a_lost_link_than_others()
    {
        _game.Logged.ExpectLostLink();
        using Cable cable = _game.LogInByCable();
        _game.StartMatch();
        _game.Battle!.Leave();
        // Waits for the main scene, so that the cut meets a player who is out of the match; 44
        // seconds then bring the same message as in the campaign battle.
        _game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Main && !MidScene.loadedMidScene);
        cable.Cut();
        _game.PlayUntil(() => ShowsLoss);
        _game.PassTries(seconds: 44);
        _game.Message("ServiceNdeeRelogin");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_sent_away_from_a_match_is_told_on_top_also_while_it_loads_and_leaves_his_ship_to_others(bool hasBegun)
    {
        _game.LogIn();
        _game.PressToBattle();
        // Takes the player either into the fight, or only as far as the server counting him
        // present.
        if (hasBegun)
            _game.ReachFight();
        else
            _game.PlayUntil(() => _game.Match?.People[0].IsPresent == true);
        Match match = _game.Match!;
        // The same device id logs in a second time, which drives out the first connection.
        using var elsewhere = new TestPlayer(_game.Server!.Address, DeviceLogin.GetUUID());

        Button ok = _game.Message(Constants.DuplicateConnection).OkButton;
        // The server must count him as absent even before he has answered the message, which in
        // turn has to stay on top while play goes on.
        _game.PlayUntil(() => !match.People[0].IsPresent);
        _game.Engine.Play(seconds: 1);
        Assert.True(_game.IsOnTop(ok));
        ok.Click();
        _game.PlayUntil(_game.OffersLogin);
        Assert.Null(_game.Engine.Singles.Get<BattleLoadingScene>());
    }
}
