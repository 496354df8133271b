using Keel;

namespace Ostrel.Client.Live;

/// <summary>An event with goals to reach, each with a reward of its own.</summary>
public class GoalsPage : ActivityPage
{
    public ActivityHead Head = null!;
    public Node Rows = null!;
    public Template Row = null!;

    protected override void Fill()
    {
        Head.Show(Activity);
        Rows.FillRows(Row, ActivityGoals.Of(Activity), static (row, goal) => row.Need<GoalRow>().Show(goal));
    }
}
