using System.Numerics;

namespace Keel;

public partial class Widget
{
    private Anchor? _left,
        _right,
        _top,
        _bottom;
    private bool _isAnchored;
    private long _placedIn = -1;

    public Anchor? Left
    {
        get => _left;
        set => SetAnchor(ref _left, value);
    }

    public Anchor? Right
    {
        get => _right;
        set => SetAnchor(ref _right, value);
    }

    public Anchor? Top
    {
        get => _top;
        set => SetAnchor(ref _top, value);
    }

    public Anchor? Bottom
    {
        get => _bottom;
        set => SetAnchor(ref _bottom, value);
    }

    /// <summary>Moves the widget away from where its anchors put it, along the axes on which it has some: for flying in and out.</summary>
    public Vector2 Shift { get; set; }

    /// <summary>Fills the widget above, less these distances: "stretch=20" or "stretch=0,10" (sideways, up and down).</summary>
    public Vector2 Stretch
    {
        set
        {
            Left = Right = value.X;
            Top = Bottom = value.Y;
        }
    }

    /// <summary>Ties all four sides to the same sides of another object; offsets go right and up.</summary>
    public void AnchorTo(Node target, float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        Left = Anchor.At(0, left, target);
        Bottom = Anchor.At(0, bottom, target);
        Right = Anchor.At(1, right, target);
        Top = Anchor.At(1, top, target);
    }

    /// <summary>Moves and sizes the widget by its anchors now; otherwise it happens before the next drawing.</summary>
    public void PlaceByAnchors()
    {
        if (!_isAnchored)
            return;
        _placedIn = Engine.Time.FrameCount;
        Vector3 scale = Node.LocalScale;
        Vector3 position = Node.LocalPosition;
        Vector2 size = Size,
            pivot = Pivot.Part();
        PlaceAxis(_left, _right, 0, ref position.X, ref size.X, pivot.X, scale.X);
        PlaceAxis(_bottom, _top, 1, ref position.Y, ref size.Y, pivot.Y, scale.Y);
        if (Vector3.DistanceSquared(position, Node.LocalPosition) > 1e-6f)
            Node.LocalPosition = position;
        if (Vector2.DistanceSquared(size, Size) > 1e-6f)
            Size = size;
    }

    internal void PlaceOnceAFrame()
    {
        if (_isAnchored && _placedIn != Engine.Time.FrameCount)
            PlaceByAnchors();
    }

    private void PlaceAxis(Anchor? lowAnchor, Anchor? highAnchor, int axis, ref float position, ref float size, float pivot, float scale)
    {
        // A side that has no anchor, or whose target is gone, holds on to nothing.
        float? low = PlaceSide(lowAnchor, axis, false),
            high = PlaceSide(highAnchor, axis, true);
        if (low is null && high is null)
            return;
        if (low is not null && high is not null)
            size = Math.Max(0, high.Value - low.Value) / (scale == 0 ? 1 : scale);
        position = low is not null ? low.Value + size * scale * pivot : high!.Value - size * scale * (1 - pivot);
        position += Shift[axis];
    }

    private float? PlaceSide(Anchor? anchor, int axis, bool isHighSide)
    {
        if (anchor is not { } a)
            return null;
        Node? target = a.Target ?? (a.TargetPath is null ? WidgetAbove()?.Node : FindNeighbour(a.TargetPath));
        if (!target.Exists())
            return null;
        target.Widget?.PlaceOnceAFrame();
        Rect rect = Transfer(target.Widget?.Rect ?? default, target, Node.Parent);
        return a.Place(rect.Min[axis], rect.Max[axis], isHighSide);
    }

    private Widget? WidgetAbove()
    {
        for (Node? n = Node.Parent; n is not null; n = n.Parent)
            if (n.Widget is { } w)
                return w;
        return null;
    }

    private Node? FindNeighbour(string path)
    {
        for (Node? n = Node.Parent; n is not null; n = n.Parent)
        {
            if (n.Child(path) is { } found && found != Node)
                return found;
            if (n.Name == path)
                return n;
        }
        return null;
    }

    private void SetAnchor(ref Anchor? side, Anchor? value)
    {
        side = value;
        _isAnchored = _left is not null || _right is not null || _top is not null || _bottom is not null;
        _placedIn = -1;
    }
}
