/*
 * Plays the end of campaign battle 1 in a whole client and checks what the player sees and what
 * progress is kept. The constructor starts the battle, so each test opens inside a running mission
 * and then ends it by victory, sinking or quitting. The two link tests restart the game, log in
 * through a cable they can delay or cut, and call Begin again.
 */
using System.Net.Sockets;
using Ostrel.Client.Battle;
using Ostrel.Client.Campaigns;

namespace Ostrel.Client.Tests.Campaigns;

public sealed class MissionEndTests : IDisposable
{
    private readonly PlayedPort _port = new();

    public MissionEndTests()
    {
        _port.SetItem("experience", 5000);
        Begin();
    }

    private PlayedGame Game => _port.Game;

    [Fact]
    public void A_victory_is_committed_with_the_stars_that_were_met()
    {
        Game.Clock.Skip(TimeSpan.FromMinutes(1));
        Mission.Current!.GameOver(true);
        Game.Shown<PVEBattleEndPopupPanel>();

        Rules.Campaigns.CampaignBattleNodeData_t battle = PVEManager.Tables.Battle(1)!;
        // Stars are counted from zero; star 0 stays unmet although the battle is won.
        Assert.Equal([false, true, true], Enumerable.Range(0, 3).Select(star => PVEManager.Progress.HasStar(battle, star)));
    }

    [Fact]
    public void A_defeat_tells_its_reason()
    {
        BattleManager.Current.OnPVEShipSunk(BattleManager.Current.LocalPlayerId);
        Assert.StartsWith(Localized.Text("mission_sunk"), Game.Shown<PVEBattleEndPopupPanel>().Advice.Text);
    }

    [Fact]
    public void Quitting_from_the_pause_leads_to_the_chart_with_time_running()
    {
        // Taken before quitting, because Mission.Current is null once the chart is reached.
        PVEManager.PVEBattleData run = Mission.Current!.BattleData;
        PauseGamePanel.Show()!.OnBtnQuit();
        Game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Campaign && Mission.Current is null);
        Game.Play(5);

        Assert.Equal((1, false), (Game.Engine.Time.Scale, Game.Engine.Ui.Locks.IsLocked));
        Assert.Equal(PVEManager.BattleResult.Unknown, run.Result);
    }

    [Fact]
    public void A_victory_that_a_dead_link_has_swallowed_is_reported_again()
    {
        Game.Logged.ExpectLostLink();
        Game.Restart();
        using Cable cable = Game.LogInByCable();
        Begin();
        Game.Clock.Skip(TimeSpan.FromMinutes(1));
        // Holds the victory report on its way, so that the cut at the radar loses it. The delay is
        // cleared before mending, or the repeated report would be held up too.
        cable.Delay = TimeSpan.FromMinutes(1);
        Mission.Current!.GameOver(true);
        Game.PlayUntil(static () => LoadingScreen.Instance.Radar.Active, "the report");
        cable.Cut();
        cable.Delay = default;
        cable.Mend();
        Game.Shown<PVEBattleEndPopupPanel>();
        Assert.True(PVEManager.Progress.IsPassed(PVEManager.Tables.Battle(1)));
    }

    [Fact]
    public void A_victory_that_a_dying_link_does_not_even_take_is_reported_again()
    {
        Game.Logged.ExpectLostLink();
        Game.Restart();
        using Cable cable = Game.LogInByCable();
        Begin();
        Game.Clock.Skip(TimeSpan.FromMinutes(1));
        PVEManager.PVEBattleData run = PVEManager.Instance.CurrentBattleData!;
        (run.Result, run.BattleScore) = (PVEManager.BattleResult.BattleWin, 1);
        // What is under way keeps the server from closing its end at once.
        cable.Delay = TimeSpan.FromMinutes(1);
        OnlineManager.ServiceConnection.RequestAsync(Commands.System.GetNotices);
        // Closes only the sending half: the report that follows cannot be written, while the
        // socket can still receive. The request above must go out first.
        OnlineManager.ServiceConnection.Connection!.Socket.Shutdown(SocketShutdown.Send);
        // Called directly, without GameOver, hence the result and score set by hand above.
        PVEManager.Instance.OnPVEBattleEnd();
        Game.Play(seconds: 0.1);
        cable.Cut();
        cable.Delay = default;
        cable.Mend();
        Game.Shown<PVEBattleEndPopupPanel>();
        Assert.True(PVEManager.Progress.IsPassed(PVEManager.Tables.Battle(1)));
    }

    public void Dispose() => _port.Dispose();

    /// <summary>
    /// Returns once the opening film plays, so callers may rely on Mission.Current being set.
    /// </summary>
    private void Begin()
    {
        PVEManager.Instance.Begin(PVEManager.Tables.Battle(1)!, PlayedPort.Own("Erie")!);
        Game.PlayUntil(() => Mission.Current?.Screen.Cinema.IsPlaying == true);
    }
}
