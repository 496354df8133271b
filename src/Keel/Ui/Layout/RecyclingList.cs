/*
 * Before a drawing, ArrangeIfOld works out which items the scroll view covers, takes the rows of
 * all others into a stack of spare ones, and gives those to the items that came into view. Items
 * run row by row, downwards from the node's origin, so their y is negative. A new row is placed
 * and filled once; after a change marks the list old, all shown rows are done again.
 */
using System.Numerics;

namespace Keel;

/// <summary>
/// Shows thousands of rows with a few nodes: those that leave the scroll view come back at its other side with new content.
/// </summary>
public sealed class RecyclingList : Arranger
{
    private readonly Dictionary<int, Node> _shown = [];
    private readonly Stack<Node> _spare = new();
    private readonly List<int> _gone = [];
    private ScrollView? _view;
    private Vector2 _row;
    private int _count;
    private bool _isOld = true;

    public Template? Row { get; set; }

    /// <summary>Writes an item into a row. Rows are used again and again, so it sets all that differs between items.</summary>
    public Action<Node, int>? Fill { get; set; }

    /// <summary>
    /// Must be above 0, as lines and places are found by dividing by it.
    /// </summary>
    public int Columns
    {
        get;
        set
        {
            _isOld |= field != value;
            field = value;
        }
    } = 1;

    public Vector2 Gap { get; set; }

    public int Count
    {
        get => _count;
        set
        {
            _count = Math.Max(0, value);
            _isOld = true;
        }
    }

    /// <summary>Fills all rows that show again.</summary>
    public void Refresh() => _isOld = true;

    /// <summary>The row that shows an item now, or null.</summary>
    public Node? RowOf(int index) => _shown.GetValueOrDefault(index);

    /// <summary>Scrolls so far that an item shows.</summary>
    public void Show(int index)
    {
        if (_view is null)
            return;
        Rect view = ViewHere(),
            place = PlaceOf(index);
        // At most one part counts for a row smaller than the view. With the view from -600 to -200
        // and a row from -700 to -600, the content moves up by 100.
        float move = Math.Max(0, view.Min.Y - place.Min.Y) + Math.Min(0, view.Max.Y - place.Max.Y);
        _view.Glide(new Vector2(Node.LocalPosition.X, Node.LocalPosition.Y + move));
    }

    protected override void OnShown()
    {
        _view = Node.GetAbove<ScrollView>();
        _isOld = true;
    }

    internal override void ArrangeIfOld()
    {
        if (!IsShown || Row is null || _view is null || !MeasureRow())
            return;
        // Rounds up, so a last line that isn't full counts: 10 items in 3 columns make 4 lines.
        int lines = (_count + Columns - 1) / Columns;
        Vector2 step = _row + Gap;
        Extent = new Rect(0, -(lines * step.Y - Gap.Y), Columns * step.X - Gap.X, 0);
        Rect view = ViewHere();
        int first = Math.Clamp((int)MathF.Floor(-view.Max.Y / step.Y), 0, lines) * Columns;
        int end = Math.Min(_count, Math.Clamp((int)MathF.Ceiling(-view.Min.Y / step.Y), 0, lines) * Columns);

        _gone.Clear();
        foreach (int index in _shown.Keys)
            if (index < first || index >= end)
                _gone.Add(index);
        // Rows are given back before any is taken, so that scrolling reuses them instead of
        // spawning more.
        foreach (int index in _gone)
        {
            _spare.Push(_shown[index]);
            _shown.Remove(index);
        }
        for (int i = first; i < end; i++)
        {
            bool isNew = !_shown.TryGetValue(i, out Node? row);
            if (isNew)
                _shown.Add(i, row = TakeRow());
            if (isNew || _isOld)
                PutRow(row!, i);
            if (isNew || _isOld)
                Fill?.Invoke(row!, i);
        }
        // Only what is still spare after the loop is switched off.
        foreach (Node spare in _spare)
            spare.Active = false;
        _isOld = false;
    }

    private Rect ViewHere() => Widget.Transfer(_view!.Node.Widget?.Rect ?? default, _view.Node, Node);

    private Rect PlaceOf(int index)
    {
        Vector2 step = _row + Gap;
        var topLeft = new Vector2(index % Columns * step.X, -(index / Columns) * step.Y);
        return new Rect(topLeft.X, topLeft.Y - _row.Y, topLeft.X + _row.X, topLeft.Y);
    }

    private void PutRow(Node row, int index)
    {
        Rect place = PlaceOf(index);
        // The position is that of the pivot, not of a corner: a row of 100 by 40 with a centred
        // pivot stands at (50, -20) for item 0.
        row.LocalPosition = new Vector3(place.Min + place.Size * (row.Widget?.Pivot.Part() ?? default), 0);
    }

    private Node TakeRow()
    {
        if (!_spare.TryPop(out Node? row))
            return Row!.Spawn(Node);
        row.Active = true;
        return row;
    }

    /// <summary>All rows are as large as the first.</summary>
    private bool MeasureRow()
    {
        if (_row != default)
            return true;
        if (_count == 0)
            return false;
        // The sample joins the spare rows, so it is used for an item later.
        Node sample = Row!.Spawn(Node);
        _row = sample.Widget?.Size ?? default;
        _spare.Push(sample);
        return _row.Y > 0;
    }
}
