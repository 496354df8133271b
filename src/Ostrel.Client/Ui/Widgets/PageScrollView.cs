using Keel;

namespace Ostrel.Client.Ui;

/// <summary>On a grid that is one row in a scroll view: moves it by as many cells as show at once.</summary>
public sealed class PageScrollView : Component
{
    public float springStrength = 8;

    /// <summary>The cell at the left edge.</summary>
    private int _first;

    public void NextPage() => Turn(1);

    public void PreviousPage() => Turn(-1);

    private void Turn(int pages)
    {
        if (Node.GetAbove<ScrollView>() is not { } view)
        {
            Log.Default.Warn($"{nameof(PageScrollView)} requires {nameof(ScrollView)} object in order to work");
            return;
        }
        Grid grid = Node.Need<Grid>();
        List<Node> cells = [.. Node.Children.Where(cell => cell.ActiveInTree)];
        if (cells.Count == 0)
            return;
        int perPage = Math.Max(1, (int)((view.Node.Need<Widget>().Width + grid.Gap.X) / (grid.Cell.X + grid.Gap.X)));
        _first = Math.Clamp(_first + (pages * perPage), 0, Math.Max(0, cells.Count - perPage));
        GameUtil.SetScrollviewChildPosition(view, cells[_first], ScrollViewPosition.left, springStrength);
    }
}
