using System.Numerics;

namespace Keel;

/// <summary>Cells of one size, row by row.</summary>
public sealed class Grid : LayoutGroup
{
    private int _columns;
    private Vector2 _gap;

    /// <summary>A cell's size; the first child's own as long as none is given.</summary>
    public Vector2 Cell { get; set; }

    /// <summary>0: as many as fit into the node's widget.</summary>
    public int Columns { get; set; }

    /// <summary>Wider gaps let the columns reach from side to side, also those of a row that is not full.</summary>
    public bool Justifies { get; set; }

    protected override Vector2 Measure(List<Node> children, Vector2 room)
    {
        if (children.Count == 0)
            return Vector2.Zero;
        Vector2 cell = CellOf(children);
        _columns = Columns > 0 ? Columns : Math.Max(1, (int)((room.X + Gap.X + 0.01f) / (cell.X + Gap.X)));
        int rows = (children.Count + _columns - 1) / _columns;
        _gap = Gap;
        if (Justifies && _columns > 1)
            _gap.X = Math.Max(Gap.X, (room.X - _columns * cell.X) / (_columns - 1));
        return new Vector2(Math.Min(_columns, children.Count), rows) * (cell + _gap) - _gap;
    }

    protected override void Place(List<Node> children, Vector2 topLeft)
    {
        if (children.Count == 0)
            return;
        Vector2 cell = CellOf(children),
            step = cell + _gap;
        for (int i = 0; i < children.Count; i++)
            Put(children[i], topLeft + new Vector2(i % _columns * step.X, -(i / _columns) * step.Y), cell, new Vector2(0.5f));
    }

    private Vector2 CellOf(List<Node> children) => Cell == Vector2.Zero ? SizeOf(children[0]) : Cell;
}
