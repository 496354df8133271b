using System.Numerics;

namespace Keel;

/// <summary>A widget's place in the window: where its node's origin lies, and what a unit to the right and up becomes.</summary>
public readonly record struct Placement(Vector2 Origin, Vector2 Right, Vector2 Up)
{
    public bool IsStraight => Right.Y == 0 && Up.X == 0;

    public Vector2 Apply(Vector2 p) => Origin + Right * p.X + Up * p.Y;

    /// <summary>A window pixel in the widget's space; a widget without size holds no point.</summary>
    public Vector2 Undo(Vector2 pixel)
    {
        Vector2 d = pixel - Origin;
        float area = Right.X * Up.Y - Right.Y * Up.X;
        if (MathF.Abs(area) < 1e-9f)
            return new Vector2(float.NaN);
        return new Vector2((d.X * Up.Y - d.Y * Up.X) / area, (d.Y * Right.X - d.X * Right.Y) / area);
    }

    public Rect Apply(in Rect rect)
    {
        Vector2 a = Apply(rect.Min),
            b = Apply(rect.Max);
        if (IsStraight)
            return new Rect(Vector2.Min(a, b), Vector2.Max(a, b));
        Vector2 c = Apply(new Vector2(rect.Min.X, rect.Max.Y)),
            d = Apply(new Vector2(rect.Max.X, rect.Min.Y));
        return new Rect(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
    }
}

/// <summary>One widget as it is drawn and touched in this frame, in window pixels.</summary>
public struct DrawItem
{
    public Widget Widget;
    public Placement Placement;
    public Rect Clip;
    public float Alpha;
    internal int Depth;
    internal int PanelDepth;
    internal bool IsFading;
}

/// <summary>
/// The widgets that show in this frame, from back to front. Made anew each frame by one walk through the screens, so that
/// nothing in it can be out of date.
/// </summary>
public sealed partial class DrawList
{
    private DrawItem[] _items = new DrawItem[256];
    private DrawItem[] _sorted = new DrawItem[256];
    private long[] _keys = new long[256];
    private int _count;
    private bool _panelsInOrder;
    private int _lastPanelDepth;

    public ReadOnlySpan<DrawItem> Items => _items.AsSpan(0, _count);

    internal void Build(List<Screen> screens)
    {
        _count = 0;
        DropFaded();
        foreach (Screen screen in screens)
        {
            if (!screen.IsShown)
                continue;
            screen.FitWindow();
            int first = _count;
            (_lastPanelDepth, _panelsInOrder) = (int.MinValue, true);
            VisitPanel(screen.Node, screen, new Walk(screen, Rect.Everywhere, 1, screen.PanelDepth));
            AddFading(screen);
            // No panel rises above a screen that lies over its own.
            if (!_panelsInOrder)
                Sort(first, static i => i.PanelDepth);
        }
        Array.Clear(_items, _count, _items.Length - _count);
    }

    private readonly record struct Walk(Screen Screen, Rect Clip, float Alpha, int PanelDepth, bool FadesCutLabels = false);

    /// <summary>Gives the items of a panel in the order of their depths; an inner panel moves as one.</summary>
    private void VisitPanel(Node node, Panel panel, in Walk walk)
    {
        int first = _count;
        Add(panel, walk);
        Walk inner = walk with { Alpha = walk.Alpha * panel.Alpha };
        if (panel.Clips)
            inner = inner with
            {
                Clip = walk.Clip.Intersect(Place(node, walk.Screen).Apply(panel.Rect)),
                FadesCutLabels = panel.FadesCutLabels,
            };
        VisitChildren(node, inner);

        int last = int.MinValue;
        for (int i = first; i < _count; i++)
        {
            if (_items[i].Depth < last)
            {
                Sort(first, static item => item.Depth);
                _panelsInOrder = false;
                break;
            }
            last = _items[i].Depth;
        }
        for (int i = first; i < _count; i++)
            _items[i].Depth = panel.Depth;
    }

    private void VisitChildren(Node node, in Walk walk)
    {
        node.Arranger?.ArrangeIfOld();
        IReadOnlyList<Node> children = node.Children;
        for (int i = 0; i < children.Count; i++)
        {
            Node child = children[i];
            if (!child.ActiveInTree)
                continue;
            if (child.Widget is not { IsShown: true } widget)
            {
                VisitChildren(child, walk);
                continue;
            }
            widget.PlaceOnceAFrame();
            if (widget is Panel panel)
            {
                VisitPanel(child, panel, panel.PanelDepth == 0 ? walk : walk with { PanelDepth = panel.PanelDepth });
                continue;
            }
            Add(widget, walk);
            VisitChildren(child, widget.Alpha >= 1 ? walk : walk with { Alpha = walk.Alpha * widget.Alpha });
        }
    }

    private void Add(Widget widget, in Walk walk)
    {
        TouchArea? touch = widget.Node.TouchArea;
        if (!widget.Paints && touch is not { IsShown: true })
            return;
        Placement placement = Place(widget.Node, walk.Screen);
        Rect reach = touch is null ? widget.PaintedRect : widget.PaintedRect.Union(widget.Rect.Grow(touch.Margin));
        if (!placement.Apply(reach).Overlaps(walk.Clip))
            return;

        Append(
            new DrawItem
            {
                Widget = widget,
                Placement = placement,
                Clip = walk.Clip,
                Alpha =
                    walk.Alpha
                    * widget.Alpha
                    * (walk.FadesCutLabels && widget is Label ? Uncut(placement.Apply(widget.Rect), walk.Clip) : 1),
                Depth = widget.Depth,
                PanelDepth = walk.PanelDepth,
            }
        );
    }

    /// <summary>1 for a label that is whole, 0 once a tenth of it is cut off at a side.</summary>
    private static float Uncut(in Rect label, in Rect clip) =>
        Math.Clamp(1 - MathF.Max(clip.Min.X - label.Min.X, label.Max.X - clip.Max.X) / (0.1f * (label.Max.X - label.Min.X) + 1e-3f), 0, 1);

    private void Append(in DrawItem item)
    {
        if (_count == _items.Length)
            Array.Resize(ref _items, _count * 2);
        _items[_count++] = item;
        _panelsInOrder &= item.PanelDepth >= _lastPanelDepth;
        _lastPanelDepth = item.PanelDepth;
    }

    private static Placement Place(Node node, Screen screen)
    {
        Pose pose = node.WorldPose;
        float scale = screen.Scale;
        Vector2 origin = screen.ToWindow(new Vector2(pose.Position.X, pose.Position.Y));
        if (pose.Rotation.IsIdentity)
            return new Placement(origin, new Vector2(pose.Scale.X * scale, 0), new Vector2(0, -pose.Scale.Y * scale));
        Vector3 right = Vector3.Transform(new Vector3(pose.Scale.X, 0, 0), pose.Rotation) * scale;
        Vector3 up = Vector3.Transform(new Vector3(0, pose.Scale.Y, 0), pose.Rotation) * scale;
        return new Placement(origin, new Vector2(right.X, -right.Y), new Vector2(up.X, -up.Y));
    }

    /// <summary>Sorts from <paramref name="first"/> on and keeps the order of equals.</summary>
    private void Sort(int first, Func<DrawItem, int> by)
    {
        int count = _count - first;
        if (_keys.Length < count)
            _keys = new long[_items.Length];
        if (_sorted.Length < count)
            _sorted = new DrawItem[_items.Length];
        for (int i = 0; i < count; i++)
            _keys[i] = ((long)by(_items[first + i]) << 32) | (uint)i;
        _keys.AsSpan(0, count).Sort();
        for (int i = 0; i < count; i++)
            _sorted[i] = _items[first + (int)(uint)_keys[i]];
        _sorted.AsSpan(0, count).CopyTo(_items.AsSpan(first));
        _sorted.AsSpan(0, count).Clear();
    }
}
