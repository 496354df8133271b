using Ostrel.Client.Live;
using static Ostrel.Client.Live.RewardPanel;

namespace Ostrel.Client.Hub;

/// <summary>Shows dots while tasks and achievements have rewards to collect.</summary>
public sealed class TasksFeature : Feature
{
    public const string Dot = "refreshTask",
        RewardsDot = "refreshReward";

    public override IEnumerable<RedDot> RedDots =>
        [
            new(TipsManager.REFRESH_ACHIEVE, MainUIMenu.AchievePanel, () => UserData.Instance.CanDoAchieve.Count > 0),
            // Tasks of events and season passes are collected there, and have the dots of those.
            new(Dot, MainUIMenu.TaskPanel, () => HasReward(Page.Daily, Page.Weekly, Page.Growth)),
            new(RewardsDot, MainUIMenu.RewardPanel, () => HasReward(Page.Rewards)),
        ];

    /// <summary>
    /// Pushes that came while the link was down are lost, such as those at the end of a battle. The hub fetches tasks that are not known.
    /// </summary>
    public override void OnConnected()
    {
        if (TaskWatch.Instance is { } watch)
            watch.GetPlayerTaskInfo();
        else
            UserData.Instance.ForgetTasks();
    }
}
