/*
 * Joins the player's tasks with their configuration and turns them into sorted goals. Known drops
 * tasks that are waiting or have no entry in TaskDicForRank, and the filtering Of builds on it, so
 * the lookup in the other Of finds its entry. Collect asks the server for the reward, marks the
 * task as rewarded and announces the change, which lets lists that observe it redraw.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Live;

/// <summary>The player's tasks as goals.</summary>
public static class TaskGoals
{
    /// <summary>
    /// A link of -1 gives a goal no way to go; 11 and 12 mark it as fought in a battle.
    /// </summary>
    private const long NoLink = -1,
        RegularBattle = 11,
        LadderBattle = 12;

    private static UserData Player => UserData.Instance;

    /// <summary>A task that waits for another is not shown yet.</summary>
    public static IEnumerable<PlayerTask> Known =>
        Player.TaskList.Where(task =>
            task.Status is TasksStaus.proceed or TasksStaus.finished or TasksStaus.rewarded
            && GameDataManager.ShareManager.TaskDicForRank.ContainsKey(task.Id)
        );

    /// <summary>Those to be collected come first, and those that are over last.</summary>
    public static IEnumerable<Goal> Of(Func<TaskConfig, bool> isWanted) =>
        Known
            .Where(task => TaskManager.Instance.GetTaskConf(task.Id) is { } type && isWanted(type))
            .OrderBy(task =>
                task.Status switch
                {
                    TasksStaus.finished => 0,
                    TasksStaus.proceed => 1,
                    _ => 2,
                }
            )
            .ThenBy(task => task.Id)
            .Select(Of);

    /// <summary>
    /// Throws if the task's id is not in TaskDicForRank, so a caller that does not go through Known
    /// must check that first. Any status other than finished or rewarded becomes Open.
    /// </summary>
    public static Goal Of(PlayerTask task)
    {
        TaskAndReward type = GameDataManager.ShareManager.TaskDicForRank[task.Id];
        return new Goal(
            type.i18n_name,
            type.i18n_detail,
            task.Status switch
            {
                TasksStaus.finished => GoalState.Reached,
                TasksStaus.rewarded => GoalState.Collected,
                _ => GoalState.Open,
            }
        )
        {
            // The count and target come from the player's task, but the texts and link from the
            // configuration. Rewards are chosen by the rank kept in the task, not by the player's
            // present level.
            Value = task.CurrentVal,
            Target = task.TargetVal,
            Rewards = type.RewardsAt(task.PlayerRank),
            Go = type.link == NoLink ? null : () => ItemManager.ChangeMenuByLink(type.link),
            IsBattle = type.link is RegularBattle or LadderBattle,
            Collect = answered => Collect(task.Id, answered),
        };
    }

    /// <param name="answered">Runs when the server has answered, whatever it said.</param>
    public static void Collect(long taskId, Action answered)
    {
        if (
            Player.GetTask(taskId) is not { } task
            || !GameDataManager.ShareManager.TaskDicForRank.TryGetValue(taskId, out TaskAndReward? type)
        )
            return;
        // Worked out before the request, so the panel can show them even if the task is gone from
        // the list when the answer comes.
        List<PlayerItem> rewards = Replacement.MarkReplaced(type.RewardsAt(task.PlayerRank));
        Commands.Task.ReceiveTaskReward.Ask(
            taskId,
            _ =>
            {
                // Looked up again because the list may have changed during the request; a missing
                // task is passed over.
                Player.GetTask(taskId)?.Status = TasksStaus.rewarded;
                GameUtil.ShowItemsPanel(rewards, "任务奖励");
                // Comes after the status is set, so observers that rebuild their goals see the
                // task as collected and not as still reached.
                NotificationCenter.DefaultCenter.Announce(PlayerTopics.TasksChanged);
                answered();
            },
            answered,
            textPrefix: "E_TaskReceiveError_"
        );
    }
}
