using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Hub;

/// <summary>The three tasks that matter most now, beside the ship. The player can fold them away.</summary>
public sealed class MainSceneTaskPanel : Component
{
    private const int Slots = 3;

    /// <summary>Kept from one visit of the hub to the next.</summary>
    private static readonly ProgramValue<bool> s_isShowTask = new(true);

    public Template TaskItem = null!;
    public Node TaskGrid = null!;
    public Label TaskTitle = null!;

    /// <summary>All that can be seen; there is nothing without tasks.</summary>
    public Node Body = null!;
    public TweenRotation Arrow = null!;

    /// <summary>Marks rewards while the tasks are folded away.</summary>
    public Node Dot = null!;

    private readonly List<MainSceneTaskItem> _items = [];
    private int _claimable;

    /// <summary>
    /// Tasks to collect come before those in progress, a newcomer's before the day's, and what is collected only fills up.
    /// </summary>
    public static IEnumerable<PlayerTask> Pick(IEnumerable<PlayerTask> tasks) =>
        tasks
            .Where(task =>
                task.Status is TasksStaus.proceed or TasksStaus.finished or TasksStaus.rewarded
                && CategoryOf(task) is TaskCategory.Newbie or TaskCategory.Daily
                && GameDataManager.ShareManager.TaskDicForRank.ContainsKey(task.Id)
            )
            .OrderBy(task => (task.Status == TasksStaus.rewarded, CategoryOf(task), task.Status == TasksStaus.proceed, task.Id))
            .Take(Slots);

    public void RefreshTask()
    {
        List<PlayerTask> tasks = [.. Pick(UserData.Instance.TaskList)];
        Body.Active = tasks.Count > 0;
        while (_items.Count < tasks.Count)
            _items.Add(MakeItem());
        for (int slot = 0; slot < _items.Count; slot++)
        {
            _items[slot].Node.Active = slot < tasks.Count;
            if (slot < tasks.Count)
                _items[slot].SetInfo(GameDataManager.ShareManager.TaskDicForRank[tasks[slot].Id], tasks[slot]);
        }
        TaskTitle.Key = tasks.Exists(task => CategoryOf(task) == TaskCategory.Daily) ? "Task" : "NewbieTaskTitle";

        int claimable = tasks.Count(task => task.Status == TasksStaus.finished);
        if (claimable > _claimable)
            s_isShowTask.Value = true;
        _claimable = claimable;
        Fold();
    }

    private static TaskCategory? CategoryOf(PlayerTask task) => TaskManager.Instance.GetTaskConf(task.Id)?.Category;

    private void OnShowOrHideTask()
    {
        s_isShowTask.Value = !s_isShowTask.Value;
        Fold();
    }

    private void Fold()
    {
        TaskGrid.Active = s_isShowTask.Value;
        Dot.Active = !s_isShowTask.Value && _claimable > 0;
        Arrow.Go(new Vector3(0, 0, s_isShowTask.Value ? 0 : 180), seconds: 0.2f);
    }

    private MainSceneTaskItem MakeItem()
    {
        Node made = TaskItem.Spawn(TaskGrid);
        made.Name = $"TaskItem{_items.Count}";
        return made.Need<MainSceneTaskItem>();
    }
}
