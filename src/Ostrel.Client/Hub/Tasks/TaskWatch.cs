using Keel;

namespace Ostrel.Client.Hub;

/// <summary>Keeps the player's tasks and achievements current while the hub is there, and notifies the screens that show them.</summary>
[Single(NewestWins = true)]
public sealed class TaskWatch : HubPart
{
    public MainSceneTaskPanel Tracker = null!;

    /// <summary>Null outside the hub.</summary>
    public static TaskWatch? Instance => Engine.Current.Singles.Get<TaskWatch>();

    private static UserData Player => UserData.Instance;

    public override void OnHubReady()
    {
        this.Observe(PlayerTopics.TasksChanged, CheckPlayerTaskInformation);
        this.Observe(PlayerTopics.AchievementsChanged, CheckPlayerAchieveInformation);
        Schedule(CountMinutes, after: 1, every: 1);
    }

    public override void OnHubInitialised() => OnHubShownAgain();

    public override void OnHubShownAgain()
    {
        CheckPlayerTaskInformation();
        CheckPlayerAchieveInformation();
    }

    /// <summary>Shows the tasks; they are fetched if they are not known yet.</summary>
    public void CheckPlayerTaskInformation()
    {
        if (Player.mTasks is null)
            GetPlayerTaskInfo();
        else
            ShowTasks();
    }

    /// <summary>Fetches the tasks anew, if the player's rank has any.</summary>
    public void GetPlayerTaskInfo()
    {
        if (GameDataManager.ShareManager.GetCurrentRankId() < UserData.GetUnLockRank("task"))
            return;
        Commands.Task.GetTaskInfo.Read(
            reply =>
            {
                long now = OnlineManager.ServerNowTimestamp;
                Player.PlayerOnlineTimesUpdateTime = now;
                Player.SetTaskList(reply.Tasks);
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.TasksChanged);
                // At the turn of the day our clock may be a moment ahead, and these are still yesterday's.
                if (this.Exists() && reply.RefreshAt > 0 && reply.RefreshAt <= now)
                    Schedule(GetPlayerTaskInfo, after: 1);
            },
            OnlineManager.LogFailure
        );
    }

    /// <summary>Sorts the achievements and refreshes their red dot; they are fetched if they are not known yet.</summary>
    public static void CheckPlayerAchieveInformation()
    {
        if (Player.PlayerAchievesInfo is not { } progress)
        {
            long id = Player.Info!.Id;
            Commands.Player.GetAchievements.Read(
                id,
                reply =>
                {
                    Player.PlayerAchievesInfo = reply;
                    CheckPlayerAchieveInformation();
                },
                OnlineManager.LogFailure
            );
            return;
        }
        Player.cachaPlayerlevel = Player.PlayerLevel;
        ILookup<AchievesStaus, Rules.Catalogue.AchievesReward> levels = new AchievementStates(
            ItemManager.AchievementDictionary,
            progress,
            Player.PlayerLevel
        ).Sort();
        Player.DoneAchieve = [.. levels[AchievesStaus.Done]];
        Player.CanDoAchieve = [.. levels[AchievesStaus.CanDo]];
        Player.DoingAchieve = [.. levels[AchievesStaus.Doing]];
        TipsManager.Instance.RefreshAchieveTips();
        RefreshMenu(achievements: true);
    }

    private void CountMinutes()
    {
        if (OnlineMinutes.Count() is not { } due)
            return;
        if (due.Count > 0)
            OnlineMinutes.Confirm(due, ShowTasks);
        ShowTasks();
    }

    private static void RefreshMenu(bool achievements)
    {
        TipsManager.Instance.Refresh(TasksFeature.Dot);
        TipsManager.Instance.Refresh(TasksFeature.RewardsDot);
        TipsManager.Instance.RefreshActivityTips();
        MainUISwitchContrller menus = MainUISwitchContrller.Instance;
        if (menus.CurrentMenu is MainUIMenu.RewardPanel or MainUIMenu.TaskPanel or MainUIMenu.AchievePanel)
            menus.CurrentMenuGo?.SendDown("RefreshSystemRewardPanel", achievements);
    }

    private void ShowTasks()
    {
        if (!this.Exists())
            return;
        Tracker.RefreshTask();
        RefreshMenu(achievements: false);
    }
}
