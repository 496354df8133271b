using Orvanta.Common.proto;
using Ostrel.Server.Mail;
using Ostrel.Server.Seasons;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerTaskInfo), "PlayerTaskInfo")]

namespace Ostrel.Server.Tasks;

/// <summary>Gives players their tasks and counts what they do for them.</summary>
public sealed class TaskOffice(GameWorld world) : IGoalCounter, IExpiringRewards
{
    private readonly List<TaskRule> _rules = world.Tables.Read("SelectTaskRules", TaskRule.Read);

    private readonly ILookup<long, (long Rank, string Rewards)> _rewards = world
        .Tables.Read(
            "SelecctTaskAndReward",
            row => (Task: row.GetInt("task_id"), Rank: row.GetInt("minrank"), Rewards: row.GetString("rewards")!)
        )
        .ToLookup(row => row.Task, row => (row.Rank, row.Rewards));

    /// <summary>The player's tasks, with the time that he has been here counted in.</summary>
    public PlayerTaskInfo Tell(Player player)
    {
        CountMinutes(player, []);
        return Read(player);
    }

    /// <summary>All tasks that the player has now. New ones come with his rank, and daily and weekly ones begin anew.</summary>
    public PlayerTaskInfo Read(Player player)
    {
        PlayerTaskInfo tasks = player.Get<PlayerTaskInfo>();
        long rank = player.Items["rank"],
            now = world.Clock.UnixNow;
        long[] passes = [.. world.Get<SeasonPassOffice>().Running(player)];
        List<PlayerItem> left = [];
        foreach (TaskRule rule in _rules.Where(rule => rule.IsForEverybody && rule.Rank <= rank || passes.Contains(rule.SeasonPass)))
        {
            PlayerTask? task = tasks.Tasks.Find(held => held.Id == rule.Id);
            if (task is not null && !IsOver(rule, task.CreateAt))
                continue;
            if (task is null)
                tasks.Tasks.Add(task = new PlayerTask { Id = rule.Id });
            else
                left.AddRange(TakeRewards(task));
            task.PlayerRank = rank;
            task.CurrentVal = 0;
            task.TargetVal = rule.Target;
            task.Status = TasksStaus.proceed;
            task.CreateAt = now;
            task.UpdateAt = now;
            if (rule.After != 0)
                task.Status = TasksStaus.unstarted;
            if (rule.Goal == GoalKind.Rank)
                Advance(task, rank, isTotal: true);
            if (rule.Goal == GoalKind.Muster)
                Advance(task, 1, isTotal: true);
        }
        Forward(player, left);
        StartFollowers(player, tasks.Tasks);
        tasks.RefreshAt = world.Calendar.NextDay;
        return tasks;
    }

    /// <summary>The player did something that tasks may ask for.</summary>
    /// <param name="isTotal">The amount is what he has in all, not what comes to it.</param>
    public void Count(Player player, GoalKind goal, long amount = 1, bool isTotal = false)
    {
        List<PlayerTask> tasks = Read(player).Tasks;
        foreach (PlayerTask task in tasks.Where(task => Counts(task, goal)))
        {
            Advance(task, amount, isTotal);
            Push(player, task);
        }
        StartFollowers(player, tasks);
    }

    /// <summary>Counts the time that the player was here since he was last asked, for tasks that want it.</summary>
    public ChangedTasks CountMinutes(Player player, IReadOnlyList<long> taskIds)
    {
        Presence presence = player.Get<Presence>();
        long now = world.Clock.UnixNow;
        if (presence.CountedUntil == 0 || presence.CountedUntil > now)
            presence.CountedUntil = now;
        long minutes = (now - presence.CountedUntil) / 60_000;
        presence.CountedUntil += minutes * 60_000;

        var steps = new ChangedTasks();
        foreach (PlayerTask task in Read(player).Tasks)
        {
            // What he spent here before the task began, as on the evening before, is not for it.
            if (Counts(task, GoalKind.MinuteOnline))
                Advance(task, task.CreateAt > now ? minutes : Math.Min(minutes, (now - task.CreateAt) / 60_000), isTotal: false);
            if (taskIds.Contains(task.Id))
                steps.TaskSteps.Add(StepOf(task));
        }
        return steps;
    }

    public ReceiveTaskRewardResponse Reward(Player player, long taskId)
    {
        if (Tell(player).Tasks.Find(held => held.Id == taskId) is not { } task)
            throw new Refusal(nameof(ReceiveTaskRewardResponse.ReceiveTaskRewardError.TaskInvalid));
        if (task.Status == TasksStaus.rewarded)
            throw new Refusal(nameof(ReceiveTaskRewardResponse.ReceiveTaskRewardError.HasReceived));
        if (task.Status != TasksStaus.finished)
            throw new Refusal(nameof(ReceiveTaskRewardResponse.ReceiveTaskRewardError.Unfinished));
        world.Grants.Give(player, TakeRewards(task), ItemChangedReason.ReasonTaskRewad);
        return new ReceiveTaskRewardResponse { TaskId = taskId, ReceiveAt = task.UpdateAt };
    }

    /// <summary>The tasks of a season pass that begin anew each day, each week, or never.</summary>
    public IEnumerable<long> OfPass(long pass, string reset) =>
        _rules.Where(rule => rule.SeasonPass == pass && rule.Reset == reset).Select(rule => rule.Id);

    /// <summary>A season pass begins, and its tasks with it.</summary>
    public IEnumerable<TaskStep> BeginPass(Player player, long pass)
    {
        player.Get<PlayerTaskInfo>().Tasks.RemoveAll(task => RuleOf(task)?.SeasonPass == pass);
        return Read(player).Tasks.Where(task => RuleOf(task)?.SeasonPass == pass).Select(StepOf);
    }

    /// <summary>A season pass is over. Its tasks that are done still count for it.</summary>
    public void EndPass(Player player, long pass) =>
        Forward(player, [.. player.Get<PlayerTaskInfo>().Tasks.Where(task => RuleOf(task)?.SeasonPass == pass).SelectMany(TakeRewards)]);

    void IExpiringRewards.Expire(Player player) => Read(player);

    /// <summary>A player logs in: his time here is counted from now on.</summary>
    public void Arrive(Player player) => player.Get<Presence>().CountedUntil = world.Clock.UnixNow;

    private bool Counts(PlayerTask task, GoalKind goal) =>
        task.Status is TasksStaus.proceed or TasksStaus.unstarted && RuleOf(task)?.Goal == goal;

    private TaskRule? RuleOf(PlayerTask task) => _rules.Find(rule => rule.Id == task.Id);

    /// <summary>What a task pays, if it is done and not paid yet. From now on it is.</summary>
    private IEnumerable<PlayerItem> TakeRewards(PlayerTask task)
    {
        if (task.Status != TasksStaus.finished)
            return [];
        (task.Status, task.UpdateAt) = (TasksStaus.rewarded, world.Clock.UnixNow);
        string? rewards = _rewards[task.Id].Where(tier => tier.Rank <= task.PlayerRank).OrderBy(tier => tier.Rank).LastOrDefault().Rewards;
        return world.Tables.Catalogue.ParseRewards(rewards ?? "").Values;
    }

    /// <summary>Experience of a season pass counts at once: the pass may be over before a letter is opened.</summary>
    private void Forward(Player player, List<PlayerItem> rewards) =>
        world.Post.SendUncollected(
            player,
            "mail_task_rewards",
            rewards.FindAll(reward => !world.Get<SeasonPassOffice>().TryEarn(player, reward))
        );

    /// <summary>Shows the tasks that waited for one that is done now. They have counted all along.</summary>
    private void StartFollowers(Player player, List<PlayerTask> tasks)
    {
        foreach (PlayerTask task in tasks.Where(task => task.Status == TasksStaus.unstarted))
        {
            if (!tasks.Exists(first => first.Id == RuleOf(task)?.After && first.Status is TasksStaus.finished or TasksStaus.rewarded))
                continue;
            task.Status = task.CurrentVal >= task.TargetVal ? TasksStaus.finished : TasksStaus.proceed;
            Push(player, task);
        }
    }

    private static void Push(Player player, PlayerTask task) =>
        player.Collect(Commands.Task.TaskStepChanged, change => change.TaskSteps.Add(StepOf(task)));

    private void Advance(PlayerTask task, long amount, bool isTotal)
    {
        task.CurrentVal = Math.Min(task.TargetVal, isTotal ? Math.Max(task.CurrentVal, amount) : task.CurrentVal + amount);
        task.UpdateAt = world.Clock.UnixNow;
        if (task.Status == TasksStaus.proceed && task.CurrentVal >= task.TargetVal)
            task.Status = TasksStaus.finished;
    }

    private bool IsOver(TaskRule rule, long begunAt) =>
        rule.Reset switch
        {
            "day" => !world.Calendar.IsToday(begunAt),
            "week" => Calendar.Monday(world.Calendar.DayOf(begunAt)) != Calendar.Monday(world.Calendar.Today),
            _ => false,
        };

    private static TaskStep StepOf(PlayerTask task) =>
        new()
        {
            TaskId = task.Id,
            CurrentVal = task.CurrentVal,
            Status = task.Status,
        };

    [SavedAs("Presence")]
    private sealed class Presence
    {
        public long CountedUntil { get; set; }
    }

    private sealed record TaskRule(
        long Id,
        TaskCategory Category,
        long Rank,
        GoalKind Goal,
        long Target,
        string Reset,
        long After,
        long SeasonPass
    )
    {
        /// <summary>The others come with an event or a season pass.</summary>
        public bool IsForEverybody =>
            Category is TaskCategory.Newbie or TaskCategory.Daily or TaskCategory.Active
            || (Category, Reset) is (TaskCategory.Activity, "week");

        public static TaskRule Read(IRow row) =>
            new(
                row.GetInt("id"),
                (TaskCategory)row.GetInt("category"),
                row.GetInt("minrank"),
                (GoalKind)row.GetInt("condition_type"),
                row.GetInt("condition_val"),
                row.GetString("reset_type") ?? "",
                row.GetInt("after"),
                row.GetInt("season_pass")
            );
    }
}
