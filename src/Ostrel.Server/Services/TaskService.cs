/*
 * Passes a player's questions about tasks, and his claims to their rewards, to the task office,
 * which is looked up at each call and receives the player from world.Serve.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Tasks and their rewards.</summary>
public sealed class TaskService(GameWorld world)
{
    public PlayerTaskInfo GetTaskInfo(Session caller) => world.Serve(caller, world.Get<TaskOffice>().Tell);

    public ChangedTasks CheckTaskSteps(Session caller, Ints tasks) =>
        world.Serve(caller, player => world.Get<TaskOffice>().CountMinutes(player, tasks.Values));

    public ReceiveTaskRewardResponse ReceiveTaskReward(Session caller, long task) =>
        world.Serve(caller, player => world.Get<TaskOffice>().Reward(player, task));
}
