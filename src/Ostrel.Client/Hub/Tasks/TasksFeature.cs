using Orvanta.Common.proto;
using Ostrel.Client.Live;

namespace Ostrel.Client.Hub;

/// <summary>Shows dots while tasks and achievements have rewards to collect.</summary>
public sealed class TasksFeature : Feature
{
    public const string Dot = "refreshTask",
        RewardsDot = "refreshReward";

    public override IEnumerable<RedDot> RedDots =>
        [
            new(TipsManager.REFRESH_ACHIEVE, MainUIMenu.AchievePanel, () => UserData.Instance.CanDoAchieve.Count > 0),
            new(Dot, MainUIMenu.TaskPanel, HasFinishedTask),
            new(RewardsDot, MainUIMenu.RewardPanel, () => HasFinishedTask() || UserData.Instance.CanDoAchieve.Count > 0),
        ];

    private static bool HasFinishedTask() => TaskGoals.Known.Any(task => task.Status == TasksStaus.finished);
}
