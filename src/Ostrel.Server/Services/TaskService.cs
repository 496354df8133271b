using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Tasks and their rewards.</summary>
public sealed class TaskService(GameWorld world)
{
    public PlayerTaskInfo GetTaskInfo(Session caller) => world.Serve(caller, world.Tasks.Tell);

    public ChangedTasks CheckTaskSteps(Session caller, Ints tasks) =>
        world.Serve(caller, player => world.Tasks.CountMinutes(player, tasks.Values));

    public ReceiveTaskRewardResponse ReceiveTaskReward(Session caller, long task) =>
        world.Serve(caller, player => world.Tasks.Reward(player, task));
}
