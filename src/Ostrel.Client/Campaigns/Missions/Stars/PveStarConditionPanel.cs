using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Campaigns;

/// <summary>The star conditions in a corner of the battle screen, and the view that presents them while the time stands still.</summary>
public sealed class PveStarConditionPanel : Component
{
    private const float FlightSeconds = 0.2f;

    public Node Rows = null!;
    public Template Row = null!;

    /// <summary>On the button that folds the rows away.</summary>
    public Sprite Arrow = null!;
    public Node TaskView = null!,
        Tasks = null!;
    public Template Task = null!;

    private readonly List<(PveStarCondition Condition, Label Label, Sprite Star)> _rows = [];
    private Action? _continued;

    public void SetConditions(List<PveStarCondition> conditions)
    {
        _rows.Clear();
        Rows.FillRows(Row, conditions, (row, condition) => _rows.Add((condition, row.Part<Label>("Label"), row.Part<Sprite>("Star"))));
        Refresh();
    }

    public void Refresh()
    {
        foreach ((PveStarCondition condition, Label label, Sprite star) in _rows)
            (label.Text, star.Name) = (condition.Text, condition.GetState() ? "EndYellowStar" : "EndGrayStar");
    }

    public void ShowTask(Action callback)
    {
        (_continued, TaskView.Active) = (_continued + callback, true);
        BattleManager.Current.Pause(this);
        Tasks.FillRows(Task, _rows, static (row, star) => row.Part<Label>("Text").Text = star.Condition.ConditionData.GetConditionLale());
    }

    public void OnBtnContinueGame()
    {
        Action? continued = _continued;
        CloseTask();
        Run(PointOutRows(continued));
    }

    /// <summary>Lets the time run again, without telling the script.</summary>
    public void CloseTask()
    {
        (_continued, TaskView.Active) = (null, false);
        BattleManager.Current.Resume(this);
    }

    private void OnHideOrShowButtonClick()
    {
        Rows.Active = !Rows.Active;
        Arrow.FlipX = !Rows.Active;
    }

    /// <summary>Each star drops into its row, so that the eye finds them there.</summary>
    private IEnumerable<Wait> PointOutRows(Action? then)
    {
        foreach ((_, _, Sprite star) in _rows)
        {
            star.Node.LocalScale *= 4;
            star.Node.GetOrAdd<TweenScale>().Go(System.Numerics.Vector3.One, seconds: 2 * FlightSeconds);
            yield return Wait.Seconds(FlightSeconds);
        }
        then?.Invoke();
    }
}
