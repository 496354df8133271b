using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Data;

/// <remarks>The player's tasks and activities, and how often he opened boxes.</remarks>
public sealed partial class UserData
{
    /// <summary>The player's tasks by id; null until the server has sent them.</summary>
    public Dictionary<long, PlayerTask>? mTasks { get; private set; }

    public IEnumerable<PlayerTask> TaskList => mTasks?.Values ?? Enumerable.Empty<PlayerTask>();

    /// <summary>How often the player opened each package.</summary>
    public List<OpenPackageInfo> OpenPackageTimes { get; set; } = [];

    public void SetTaskList(IEnumerable<PlayerTask> taskList)
    {
        mTasks = [];
        foreach (PlayerTask task in taskList)
            AddTask(task);
    }

    public void ForgetTasks() => mTasks = null;

    /// <summary>Adds a task, in place of one of its id.</summary>
    public void AddTask(PlayerTask task) => (mTasks ??= [])[task.Id] = task;

    public void RemoveTask(long taskId) => mTasks?.Remove(taskId);

    public PlayerTask? GetTask(long taskId) => mTasks?.GetValueOrDefault(taskId);

    /// <summary>Takes the levels of an activity that changed. Of one that the player already takes part in, nothing else changes.</summary>
    public void UpdateActivity(ActivityChange change)
    {
        if (PlayerActivitys.Find(activity => activity.Id == change.ActivityId) is not { } held)
        {
            held = new PlayerActivity
            {
                Id = change.ActivityId,
                CurrentVal = change.CurrentVal,
                Status = change.Status,
            };
            PlayerActivitys.Add(held);
        }
        held.NextResetTimestamp = change.NextResetTimestamp;
        foreach (PlayerActivityLevel pushed in change.Levels)
        {
            if (held.Levels.Find(level => level.Level == pushed.Level) is not { } level)
            {
                held.Levels.Add(pushed);
                continue;
            }
            (level.Status, level.Value) = (pushed.Status, pushed.Value);
            level.Data.Clear();
            level.Data.AddRange(pushed.Data);
        }
    }

    /// <summary>The first ship among rewards, which is shown in a special way.</summary>
    public static PlayerItem? CheckRewardsisShip(AchievesReward achieveReward) => FirstShip(achieveReward.dic);

    /// <param name="minrank">The player level whose rewards are meant.</param>
    public static PlayerItem? CheckRewardsisShip(TaskAndReward taskAndReward, long minrank) =>
        taskAndReward.Rewards.TryGetValue(minrank, out IReadOnlyDictionary<long, PlayerItem>? rewards) ? FirstShip(rewards) : null;

    /// <summary>The rank from which a feature can be used.</summary>
    public static long GetUnLockRank(string feature)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne("SELECT rank_id FROM player_rank_unlock_prototypes WHERE keyname = ?", feature);
        return row?.GetInt("rank_id") ?? 2;
    }

    public OpenPackageInfo? GetOpenPackageTimes(long PackageId) => OpenPackageTimes.Find(info => info.PackageId == PackageId);

    public void SetOpenPackageTimes(OpenPackageInfo info)
    {
        if (GetOpenPackageTimes(info.PackageId) is { } earlier)
            OpenPackageTimes.Remove(earlier);
        OpenPackageTimes.Add(info);
    }

    private static PlayerItem? FirstShip(IReadOnlyDictionary<long, PlayerItem> rewards) =>
        rewards.Values.FirstOrDefault(reward => ItemManager.GetItemProto(reward.Id) is { IsShip: true });
}
