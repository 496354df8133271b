/*
 * Applies pushed progress to the records that Player holds, then posts a topic for most kinds so
 * that the screens follow. Tasks, achievements and activities are updated entry by entry; season
 * data is replaced whole, unless it belongs to an earlier season. OnService_Game_PlayerDataChanged
 * and OnService_Task_SeasonTasksRefresh unpack combined pushes and pass the parts to the handlers
 * for single ones, so a change to such a handler affects both ways in.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>Progress in achievements, tasks, seasons and campaigns.</remarks>
public sealed partial class ServicePushHandlers
{
    private void OnService_Player_AchievementsChanged(ChangedAchievements changed)
    {
        // Steps of achievements that the player has no record of are skipped.
        foreach (AchievementStep step in changed.AchievementSteps)
            if (Player.PlayerAchievesInfo?.Achievements.Find(achievement => achievement.Id == step.AchievementId) is { } achievement)
                achievement.CurrentVal = step.CurrentVal;
        Post(PlayerTopics.AchievementsChanged);
    }

    private void OnService_Player_ActivitiesChanged(ChangedActivities changed)
    {
        foreach (ActivityChange change in changed.changes)
            Player.UpdateActivity(change);
        Post(PlayerTopics.ActivitiesChanged);
    }

    private void OnService_Task_TaskStepChanged(ChangedTasks changed)
    {
        Log.Default.Info($"OnService_Task_TaskStepChanged count{changed.TaskSteps.Count}");
        // Until the list has been sent, steps are dropped. AddTask would otherwise create a list
        // from this push alone, and mTasks would no longer be null although most tasks might be
        // missing.
        if (Player.mTasks is null)
            return;
        foreach (TaskStep step in changed.TaskSteps)
        {
            (long id, long current, TasksStaus status) = (step.TaskId, step.CurrentVal, step.Status);
            Log.Default.InfoFormat("OnService_Task_TaskStepChanged taskId:{0}  CurrentVal:{1} Status:{2}", id, current, status);
            // A known task gets its new value and status in place. An unknown one is added only
            // when its configuration says that it belongs to a season pass, with the target taken
            // from there, because a step carries none.
            if (Player.GetTask(id) is { } task)
                (task.CurrentVal, task.Status) = (current, status);
            else if (TaskManager.Instance.GetTaskConf(id) is { Category: TaskCategory.SeasonPass } type)
                Player.AddTask(
                    new PlayerTask
                    {
                        Id = id,
                        CurrentVal = current,
                        TargetVal = type.ConditionVal,
                        Status = status,
                    }
                );
        }
        Post(PlayerTopics.TasksChanged);
    }

    /// <summary>A season pass has new tasks for the day, the week or the season.</summary>
    private void OnService_Task_SeasonTasksRefresh(ChangedSeasonTasks changed)
    {
        Log.Default.InfoFormat(
            "OnService_Task_SeasonTasksRefresh newTasks:{0}  removeTaskList:{1}",
            changed.Tasks?.TaskSteps.Count ?? 0,
            string.Join(',', changed.RemovedTaskIds)
        );
        if (changed.SeasonPass is { } pass)
        {
            // A pass already held keeps its object and takes only the new attributes, so whoever
            // refers to it sees them.
            if (Player.GetItemData(pass.Id) is { } held)
                held.Attributes = pass.Attributes;
            else
                Player.PlayerItems?.Items.Add(pass);
        }
        // Goes before the removals, so an id that is in both lists ends up removed. The handler
        // returns early without a task list, and the removals then do nothing.
        if (changed.Tasks is { TaskSteps.Count: > 0 } tasks)
            OnService_Task_TaskStepChanged(tasks);
        foreach (long id in changed.RemovedTaskIds)
            Player.RemoveTask(id);
        // Posted again after the handler's own post, since tasks may have been removed since, or
        // the push may hold removals only.
        Post(PlayerTopics.TasksChanged);
    }

    private void OnService_Season_SeasonDataChanged(PlayerSeasonData data)
    {
        // With season 5 held, data of season 4 is dropped, while that of 5 or 6 replaces it.
        // Missing season data counts as season 0.
        if (Player.SeasonInfo is not { } info || data.SeasonId < (info.SeasonData?.SeasonId ?? 0))
            return;
        info.SeasonData = data;
        Post(PlayerTopics.SeasonChanged);
    }

    private void OnService_Campaign_FriendShipCooldownChanged(PlayerFriendShipCooldown cooldown)
    {
        // Creates the campaign record when there is none, so that the cooldown is kept.
        List<PlayerFriendShipCooldown> cooldowns = (Player.CampaignBattles ??= new PlayerCampaignBattles()).Cooldowns;
        if (cooldowns.Find(other => other.PlayerId == cooldown.PlayerId) is { } known)
            known.ReadyAt = cooldown.ReadyAt;
        else
            cooldowns.Add(cooldown);
    }

    /// <summary>Several changes in one push, each as if it had come by itself.</summary>
    private void OnService_Game_PlayerDataChanged(PlayerDataChanged changed)
    {
        // Parts that are null are left out. The handlers run one after another and post their own
        // topics, so listeners to an early topic may run before the later parts are applied.
        if (changed.ShipData is { } ship)
            OnService_Player_ShipExperienceChanged(ship);
        if (changed.SailorData is { } sailors)
            OnService_Sailor_SailorChanged(sailors);
        if (changed.SeasonData is { } season)
            OnService_Season_SeasonDataChanged(season);
        if (changed.Achievements is { } achievements)
            OnService_Player_AchievementsChanged(achievements);
        if (changed.Tasks is { } tasks)
            OnService_Task_TaskStepChanged(tasks);
        if (changed.PvpData is { } pvp)
            OnService_Player_PlayerDayPvpChanged(pvp);
        if (changed.SprintRaceData is { } race)
            OnService_Player_SprintRaceDataChanged(race);
    }
}
