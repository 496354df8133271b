using Keel;

namespace Ostrel.Client.Live;

/// <summary>An event whose goals are tasks that begin anew each week.</summary>
public sealed class TasksPage : ActivityPage
{
    public ActivityHead Head = null!;
    public Node Rows = null!;
    public Template Row = null!;

    public static IEnumerable<Goal> Goals => TaskGoals.Of(static type => type is { Category: TaskCategory.Activity, reset_type: "week" });

    /// <summary>The dot is looked at anew whenever a task has changed.</summary>
    protected override void OnCreated() => this.Observe(TipsManager.REFRESH_ACTIVITY, Refresh);

    protected override void Fill()
    {
        Head.Show(Activity);
        Rows.FillRows(Row, Goals, static (row, goal) => row.Need<GoalRow>().Show(goal));
    }

    private void Refresh()
    {
        if (Activities.Count > 0)
            Fill();
    }
}
