using Keel;
using Ostrel.Client.Battle;
using Ostrel.Client.Live;
using Ostrel.Client.Modes;
using Ostrel.Client.Seasons;
using Ostrel.Client.Tutorials;

namespace Ostrel.Client.Hub;

/// <summary>Looks for what awaits a player who comes to the hub: reports of battles, the day's reward, a promotion, news.</summary>
public sealed class HubGreeting : HubPart
{
    private const double RankingNewsSeconds = 900;

    public MainSceneButtons Buttons = null!;

    private static UserData Player => UserData.Instance;

    public override void OnHubReady() => GetSummarizes();

    public override void OnHubInitialised() => CheckDailyAward();

    public override void OnHubRunning()
    {
        SimulationGameManager.Instance.CheckToShowTotalSummarize();
        Player.GetNotices(static _ => { });
        Schedule(ShowRankingRevolvingDoor, after: 0, every: RankingNewsSeconds);
    }

    public override void OnHubShownAgain()
    {
        GetSummarizes();
        CheckDailyAward();
        SimulationGameManager.Instance.CheckToShowTotalSummarize();
    }

    /// <summary>A battle ended while the player was away. Its report comes as a push.</summary>
    private static void GetSummarizes()
    {
        long now = OnlineManager.ServerNowTimestamp;
        if (Player.WaitReportBattleIds.Values.FirstOrDefault(due => due < now) != 0)
            OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(Commands.Player.GetSummarizes, 0L, null);
    }

    /// <summary>Nothing greets a player who has no name yet.</summary>
    private void CheckDailyAward()
    {
        if (!this.Exists() || Naming.IsDue)
            return;
        if (Player.DailyReward is null)
        {
            FirstDays.Fetch(CheckDailyAward);
            return;
        }
        Buttons.checkRecruitState();
        TipsHelper.Instance?.CheckUpdateRank(BattleSummarizeController.CheckSummarize);
        Buttons.checkDailyState();
    }

    private static void ShowRankingRevolvingDoor()
    {
        if (!RankManager.Instance.IsRankingOpen() || !RankManager.Instance.IsLevelOpen())
            return;
        RevolvingDoorManager.Instace.AddMarqueeRankingStart(RankManager.Instance.DailyOpenPeriods);
        NotificationCenter.DefaultCenter.PostNotification(RevolvingDoorManager.Topic);
    }
}
