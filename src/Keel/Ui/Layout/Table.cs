using System.Numerics;

namespace Keel;

/// <summary>
/// Children of any size in rows and columns; each column is as wide as its widest. With one column it is a stack, with none
/// a single row.
/// </summary>
public sealed class Table : LayoutGroup
{
    private readonly List<float> _widths = [],
        _heights = [];

    /// <summary>0: all in one row.</summary>
    public int Columns { get; set; }

    /// <summary>Where a child stands within its cell.</summary>
    public Pivot CellAlign { get; set; } = Pivot.Left;

    protected override Vector2 Measure(List<Node> children, Vector2 room)
    {
        _widths.Clear();
        _heights.Clear();
        int columns = Columns > 0 ? Columns : Math.Max(1, children.Count);
        for (int i = 0; i < children.Count; i++)
        {
            int column = i % columns,
                row = i / columns;
            if (column == _widths.Count)
                _widths.Add(0);
            if (row == _heights.Count)
                _heights.Add(0);
            Vector2 size = SizeOf(children[i]);
            _widths[column] = Math.Max(_widths[column], size.X);
            _heights[row] = Math.Max(_heights[row], size.Y);
        }
        return new Vector2(Sum(_widths, Gap.X), Sum(_heights, Gap.Y));
    }

    protected override void Place(List<Node> children, Vector2 topLeft)
    {
        Vector2 part = CellAlign.Part(),
            at = topLeft;
        for (int i = 0; i < children.Count; i++)
        {
            int column = i % _widths.Count,
                row = i / _widths.Count;
            Put(children[i], at, new Vector2(_widths[column], _heights[row]), part);
            at.X += _widths[column] + Gap.X;
            if (column == _widths.Count - 1)
                at = new Vector2(topLeft.X, at.Y - _heights[row] - Gap.Y);
        }
    }

    private static float Sum(List<float> lengths, float gap)
    {
        float sum = 0;
        foreach (float length in lengths)
            sum += length;
        return sum + Math.Max(0, lengths.Count - 1) * gap;
    }
}
