/*
 * Turns the levels of an event into goals, reading the player's progress, the task behind a step
 * and the texts in the player's language as the sequence is enumerated. State and value are fixed
 * at that moment, so a later change shows only when the goals are built again. Two actions run
 * later: Go closes the event window and follows the task's link, while Collect asks the server for
 * the reward.
 */
using Orvanta.Common.proto;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Live;

/// <summary>The levels of events as goals.</summary>
public static class ActivityGoals
{
    private const long RegularBattle = 11;

    private static ActivityManager Events => ActivityManager.Instance;

    public static IEnumerable<Goal> Of(Activity activity) => activity.Levels.Select(level => Of(activity, level));

    private static Goal Of(Activity activity, ActivityLevel level)
    {
        // Null while the player has no record of this level, which makes the goal open with a
        // value of 0.
        PlayerActivityLevel? progress = Events.ProgressOf(level);
        // A step that is a task leads to where that task is done.
        long task = activity.ShowTemplate == ActivityShowTemplate.LinkTaskTemplate ? level.Target.FirstOrDefault() : 0,
            link = TaskManager.Instance.GetTaskConf(task)?.Link ?? 0;
        string name = ActivityManager.GetLanguageString(level.LevelName);
        // The level counts itself, so more than 1 means another has the same name; two levels
        // named "Win" become "Win 1" and "Win 2".
        bool isRepeated = activity.Levels.Count(other => ActivityManager.GetLanguageString(other.LevelName) == name) > 1;
        return new Goal(
            isRepeated ? $"{name} {level.Level}" : name,
            ActivityManager.GetLanguageString(level.LevelDetail),
            progress?.Status switch
            {
                StatusType.CanRewared => GoalState.Reached,
                StatusType.HasRewared => GoalState.Collected,
                _ => GoalState.Open,
            }
        )
        {
            Value = progress?.Value ?? 0,
            Target = level.TargetValue,
            Rewards = level.Rewards,
            IsBattle = link == RegularBattle,
            Go = link > 0 ? () => Leave(link) : null,
            Collect = answered => Events.ReceiveActivityReward(level, answered),
        };
    }

    private static void Leave(long link)
    {
        NotificationCenter.DefaultCenter.Announce(ShowItemsFormBoxControl.CloseActivities);
        ItemManager.ChangeMenuByLink(link);
    }
}
