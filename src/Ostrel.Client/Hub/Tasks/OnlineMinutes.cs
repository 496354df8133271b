using Orvanta.Common.proto;

namespace Ostrel.Client.Hub;

/// <summary>Moves the tasks on that ask for time in the game. The server counts too, and is asked only near a task's end.</summary>
internal static class OnlineMinutes
{
    private const long OnlineTime = 5,
        Minute = 60_000;

    private static UserData Player => UserData.Instance;

    /// <summary>Adds the whole minutes that have passed since the last time.</summary>
    /// <returns>The tasks that are done or nearly so; null if no minute has passed.</returns>
    public static List<long>? Count()
    {
        long minutes = (OnlineManager.ServerNowTimestamp - Player.PlayerOnlineTimesUpdateTime) / Minute;
        if (Player.mTasks is null || minutes <= 0)
            return null;
        Player.PlayerOnlineTimesUpdateTime += minutes * Minute;
        List<long> due = [];
        foreach (PlayerTask task in Player.TaskList.Where(IsCounting))
        {
            task.CurrentVal = Math.Min(task.TargetVal, task.CurrentVal + minutes);
            if (task.CurrentVal == task.TargetVal)
                task.Status = TasksStaus.finished;
            if (task.CurrentVal >= task.TargetVal - 1)
                due.Add(task.Id);
        }
        return due;
    }

    /// <summary>Takes the server's count in place of ours.</summary>
    public static void Confirm(List<long> taskIds, Action confirmed)
    {
        var request = new Ints();
        request.Values.AddRange(taskIds);
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Task.CheckTaskSteps,
            request,
            reply =>
            {
                foreach (TaskStep step in reply.TaskSteps)
                    if (Player.GetTask(step.TaskId) is { } task)
                        (task.CurrentVal, task.Status) = (step.CurrentVal, step.Status);
                confirmed();
            },
            OnlineManager.LogFailure
        );
    }

    private static bool IsCounting(PlayerTask task) =>
        task.Status == TasksStaus.proceed
        && GameDataManager.ShareManager.TaskDicForRank.GetValueOrDefault(task.Id)?.condition_type == OnlineTime;
}
