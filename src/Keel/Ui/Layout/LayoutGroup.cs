using System.Numerics;
using System.Runtime.CompilerServices;

namespace Keel;

/// <summary>
/// Puts the children of its node in place. It notices by itself when some come, go or change their size; hidden and dying
/// ones take no place.
/// </summary>
public abstract class LayoutGroup : Arranger
{
    private int _seen;
    private bool _isOld = true;

    /// <summary>Between children, sideways and up and down.</summary>
    public Vector2 Gap { get; set; }

    /// <summary>Between the children and the sides of the node's widget.</summary>
    public Vector2 Padding { get; set; }

    /// <summary>Where the children stand as a whole when the node's widget is larger.</summary>
    public Pivot Align { get; set; } = Pivot.TopLeft;

    /// <summary>The node's widget takes the size that its children need: "wide", "high" or "both".</summary>
    public FitAxes Fits { get; set; }

    /// <summary>Children glide to a new place instead of jumping there.</summary>
    public bool Glides { get; set; }

    /// <summary>Puts the children in place now; otherwise it happens before the next drawing.</summary>
    public void Arrange()
    {
        List<Node> shown = Engine.Scheduler.RentNodes();
        foreach (Node child in Node.Children)
        {
            if (!child.ActiveInTree)
                continue;
            child.Arranger?.ArrangeIfOld();
            shown.Add(child);
        }
        Widget? widget = Node.Widget;
        Vector2 size = Measure(shown, (widget?.Size ?? Vector2.Zero) - Padding * 2) + Padding * 2;
        if (widget is not null && Fits != FitAxes.None)
            widget.Size = new Vector2(
                (Fits & FitAxes.Wide) != 0 ? size.X : widget.Width,
                (Fits & FitAxes.High) != 0 ? size.Y : widget.Height
            );
        Rect room = widget?.Rect ?? default;
        Vector2 part = Align.Part();
        Vector2 min = room.Min + (room.Size - size) * part;
        Extent = new Rect(min, min + size);
        Place(shown, new Vector2(min.X + Padding.X, min.Y + size.Y - Padding.Y));
        Engine.Scheduler.ReturnNodes(shown);
        _seen = Look();
        _isOld = false;
    }

    internal override void ArrangeIfOld()
    {
        if (IsShown && (_isOld || _seen != Look()))
            Arrange();
    }

    /// <summary>The size that the children need, without padding.</summary>
    protected abstract Vector2 Measure(List<Node> children, Vector2 room);

    /// <summary>Moves the children, the first of them to the given corner.</summary>
    protected abstract void Place(List<Node> children, Vector2 topLeft);

    protected static Vector2 SizeOf(Node child)
    {
        if (child.Widget is not { } widget)
            return Vector2.Zero;
        Vector3 scale = child.LocalScale;
        return widget.Size * new Vector2(scale.X, scale.Y);
    }

    /// <summary>Puts a child's widget into a cell, at its side or in the middle.</summary>
    protected void Put(Node child, Vector2 topLeft, Vector2 cell, Vector2 part)
    {
        Vector2 size = SizeOf(child);
        Vector2 min = new Vector2(topLeft.X, topLeft.Y - cell.Y) + (cell - size) * part;
        Vector2 at = min + size * (child.Widget?.Pivot.Part() ?? Vector2.Zero);
        var place = new Vector3(at, child.LocalPosition.Z);
        if (child.LocalPosition == place)
            return;
        if (Glides && !_isOld)
            child.GetOrAdd<SpringPosition>().Go(place, 14);
        else
            child.LocalPosition = place;
    }

    protected override void OnShown() => _isOld = true;

    /// <summary>One number for all that the arrangement depends on.</summary>
    private int Look()
    {
        int seen = Node.Widget is { } own ? Mix(17, own.Size) : 17;
        IReadOnlyList<Node> children = Node.Children;
        for (int i = 0; i < children.Count; i++)
        {
            Node child = children[i];
            if (!child.ActiveInTree)
                continue;
            child.Arranger?.ArrangeIfOld();
            seen = seen * 31 + RuntimeHelpers.GetHashCode(child);
            if (child.Widget is { } w)
                seen = Mix(seen, w.Size);
        }
        return seen;
    }

    private static int Mix(int seen, Vector2 size) =>
        (seen * 31 + BitConverter.SingleToInt32Bits(size.X)) * 31 + BitConverter.SingleToInt32Bits(size.Y);
}

[Flags]
public enum FitAxes
{
    None = 0,
    Wide = 1,
    High = 2,
    Both = 3,
}
