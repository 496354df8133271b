using Keel;

namespace Ostrel.Client.Live;

/// <summary>A goal in a list: how far the player is, what it pays, and a button that leads to it or collects the reward.</summary>
public sealed class GoalRow : Component
{
    public Label Title = null!,
        Detail = null!,
        Count = null!;
    public ProgressBar Bar = null!;
    public RewardShelf Rewards = null!;
    public Button Go = null!,
        Collect = null!;
    public Label GoText = null!;

    /// <summary>Shown while the reward waits, and after it was collected.</summary>
    public Node Light = null!,
        Done = null!;

    /// <summary>Of the bar while the goal is open, and when it is reached.</summary>
    public Color OpenColor,
        ReachedColor;

    private Goal? _goal;

    public void Show(Goal goal)
    {
        _goal = goal;
        (Title.Key, Detail.Key) = (goal.Title, goal.Detail);
        long value = goal.State == GoalState.Open ? Math.Min(goal.Value, goal.Target) : goal.Target;
        Count.Text = $"{GameUtil.ConvertToString(value)} / {GameUtil.ConvertToString(goal.Target)}";
        Bar.Value = (float)value / Math.Max(1, goal.Target);
        Bar.Front!.Color = goal.State == GoalState.Open ? OpenColor : ReachedColor;
        Count.Node.Active = Bar.Node.Active = goal.Target > 0;
        Rewards.Show([.. goal.Rewards]);

        Go.Node.Active = goal is { State: GoalState.Open, Go: not null };
        GoText.Key = goal.IsBattle ? "PVEStartBattleTitle" : "Path";
        Collect.Node.Active = Light.Active = goal.State == GoalState.Reached;
        Collect.CanPress = true;
        Done.Active = goal.State == GoalState.Collected;
        Title.Alpha = Detail.Alpha = Rewards.Node.Need<Widget>().Alpha = Done.Active ? 0.5f : 1;
    }

    private void OnGo() => _goal?.Go?.Invoke();

    private void OnCollect()
    {
        if (_goal?.Collect is { } collect)
            Collect.Send(collect);
    }
}
