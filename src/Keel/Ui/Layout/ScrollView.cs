using System.Numerics;

namespace Keel;

/// <summary>
/// Lets the player move what lies in a panel: by wheel, drag and throw. Its content is the panel's first child. What fits
/// as a whole stays put, and a drag that an inner view can't follow moves the outer one.
/// </summary>
public sealed class ScrollView : Component
{
    private const float WheelStep = 220,
        Friction = 4.5f,
        Slow = 20;

    private Rect _extent;
    private Vector2 _velocity,
        _dragged;
    private Vector2? _target;
    private float _strength;
    private bool _isHeld,
        _isThrown;

    /// <summary>Until it was moved it stays at its start, however much its content grows.</summary>
    private bool _hasMoved;

    public ScrollAxis Axis { get; set; }

    /// <summary>What moves; the first child as long as none is named.</summary>
    public Node? Content { get; set; }

    /// <summary>Comes to rest with a child in the middle, as page by page.</summary>
    public bool CenterChildren { get; set; }

    /// <summary>Raised when it comes to rest on a child.</summary>
    public Signal<Node> Centered { get; } = new();

    public Signal Moved { get; } = new();

    public Signal DragEnded { get; } = new();

    /// <summary>The player holds the content.</summary>
    public bool IsDragged { get; private set; }

    /// <summary>How far along it stands, 0 at the start and 1 at the end of the longer way.</summary>
    public float Progress
    {
        get
        {
            (Vector2 from, Vector2 to) = Limits();
            Vector2 way = to - from,
                at = Position - from;
            return Axis == ScrollAxis.Horizontal ? Part(at.X, way.X) : Part(at.Y, way.Y);

            static float Part(float at, float way) => MathF.Abs(way) < 0.01f ? 0 : Math.Clamp(at / way, 0, 1);
        }
        set
        {
            (Vector2 from, Vector2 to) = Limits();
            Stop();
            _hasMoved = value > 0;
            MoveTo(Position + Along(Vector2.Lerp(from, to, Math.Clamp(value, 0, 1)) - Position));
        }
    }

    /// <summary>How much of the content shows at once, 1 when all of it does.</summary>
    public float ShownPart
    {
        get
        {
            Measure();
            Rect view = View;
            float part =
                Axis == ScrollAxis.Horizontal ? view.Width / Math.Max(1, _extent.Width) : view.Height / Math.Max(1, _extent.Height);
            return Math.Min(1, part);
        }
    }

    /// <summary>Back to the start, at once.</summary>
    public void Reset() => Progress = 0;

    /// <summary>Glides so far that a child shows as a whole; it stays if it does already.</summary>
    public void Show(Node child, float strength = 12)
    {
        Rect place = PlaceOf(child),
            view = View;
        Vector2 move = Vector2.Max(view.Min - place.Min, Vector2.Zero) + Vector2.Min(view.Max - place.Max, Vector2.Zero);
        Glide(Position + move, strength);
    }

    /// <summary>Glides until a child stands in the middle, or as near as the content's ends allow.</summary>
    public void CenterOn(Node child, float strength = 12) => Glide(Position + Along(View.Center - PlaceOf(child).Center), strength);

    public void Glide(Vector2 position, float strength = 12)
    {
        _hasMoved = true;
        _target = Clamp(position);
        _strength = strength;
        _velocity = default;
    }

    /// <summary>Stays where it is from now on.</summary>
    public void Stop()
    {
        _target = null;
        _velocity = default;
        _isThrown = false;
    }

    internal bool CanMove(Vector2 way)
    {
        (Vector2 from, Vector2 to) = Limits();
        bool sideways = Axis != ScrollAxis.Vertical && MathF.Abs(to.X - from.X) > 0.5f;
        bool upright = Axis != ScrollAxis.Horizontal && MathF.Abs(to.Y - from.Y) > 0.5f;
        return Axis == ScrollAxis.Both ? sideways || upright
            : MathF.Abs(way.X) > MathF.Abs(way.Y) ? sideways
            : upright;
    }

    /// <summary>A wheel turned up and down moves a row sideways too, if nothing else wants it.</summary>
    internal bool CanWheel => CanMove(Vector2.UnitX) || CanMove(Vector2.UnitY);

    internal void Hold()
    {
        _isHeld = true;
        Stop();
    }

    internal void Drag(Vector2 by)
    {
        IsDragged = _isHeld = _hasMoved = true;
        by = Along(by);
        Vector2 beyond = Position - Clamp(Position);
        if (beyond.X * by.X > 0)
            by.X *= 0.4f;
        if (beyond.Y * by.Y > 0)
            by.Y *= 0.4f;
        _dragged += by;
        MoveTo(Position + by);
    }

    internal void LetGo()
    {
        if (!IsDragged)
            return;
        IsDragged = _isHeld = false;
        _isThrown = true;
        if (CenterChildren)
            GlideToNearest();
        DragEnded.Raise();
    }

    internal void Wheel(Vector2 turned)
    {
        float step = turned.Y != 0 ? turned.Y : turned.X;
        Vector2 by = Axis == ScrollAxis.Horizontal ? new Vector2(step, 0) : new Vector2(0, -step);
        _isHeld = false;
        Vector2 from = _target ?? Position;
        if (CenterChildren)
            TurnPage(View.Center + Position - from, by);
        else
            Glide(from + by * WheelStep, 16);
    }

    protected override void OnHidden()
    {
        Stop();
        IsDragged = _isHeld = false;
    }

    protected override void OnFrame()
    {
        float passed = Math.Min(Engine.Time.RealDelta, 0.1f);
        if (passed <= 0)
            return;
        if (IsDragged)
        {
            _velocity = Vector2.Lerp(_velocity, _dragged / passed, Math.Min(1, passed * 20));
            _dragged = default;
            return;
        }
        if (_isHeld && !IsTouched())
            _isHeld = false;
        if (_isHeld)
            return;
        if (_target is null && _velocity != default)
            Coast(passed);
        // Across its way the content stands where its anchors put it, which may have changed since the target was set.
        Vector2 to = _target is { } target ? Position + Along(target - Position) : Rest();
        if (Vector2.DistanceSquared(to, Position) < 0.25f)
        {
            if (_target is not null || Position != to)
                MoveTo(to);
            if (_target is not null || _isThrown && _velocity == default)
                Arrive();
            return;
        }
        if (_target is null && _velocity != default)
            return;
        MoveTo(Vector2.Lerp(Position, to, 1 - MathF.Exp(-(_target is null ? 14 : _strength) * passed)));
    }

    private Vector2 Rest()
    {
        if (_hasMoved)
            return Clamp(Position);
        MoveTo(Position + Along(Limits().From - Position));
        return Position;
    }

    private Node? Moving =>
        Content.Exists() ? Content
        : Node.Children.Count > 0 ? Node.Children[0]
        : null;

    private Vector2 Position => Moving is { } c ? new Vector2(c.LocalPosition.X, c.LocalPosition.Y) : default;

    private Rect View => (Node.Widget ?? Node.Get<Widget>())?.Rect ?? default;

    private bool IsTouched()
    {
        foreach (TouchArea area in Node.AllBelow<TouchArea>())
            if (area.IsPressed)
                return true;
        return false;
    }

    private void Coast(float passed)
    {
        MoveTo(Position + _velocity * passed);
        bool isBeyond = Vector2.DistanceSquared(Position, Clamp(Position)) > 1;
        _velocity *= MathF.Exp(-(isBeyond ? 25 : Friction) * passed);
        if (_velocity.Length() < Slow)
            _velocity = default;
    }

    private void Arrive()
    {
        _target = null;
        _isThrown = false;
        if (CenterChildren && Nearest(View.Center) is { } child)
            Centered.Raise(child);
    }

    /// <summary>Goes on from the child at a point to its neighbour.</summary>
    private void TurnPage(Vector2 from, Vector2 by)
    {
        if (by == default || Nearest(from) is not { } child)
            return;
        Rect place = PlaceOf(child);
        CenterOn(Nearest(place.Center - Vector2.Normalize(by) * place.Size)!);
    }

    private void GlideToNearest()
    {
        Vector2 ahead = _velocity.LengthSquared() < 200 * 200 ? default : Vector2.Normalize(_velocity) * View.Size / 2;
        if (Nearest(View.Center - ahead) is { } child)
            CenterOn(child);
    }

    private Node? Nearest(Vector2 point)
    {
        Node? nearest = null;
        float least = float.MaxValue;
        for (int i = 0; i < Moving?.Children.Count; i++)
        {
            Node child = Moving.Children[i];
            if (!child.ActiveInTree)
                continue;
            float distance = Vector2.DistanceSquared(PlaceOf(child).Center, point);
            if (distance >= least)
                continue;
            least = distance;
            nearest = child;
        }
        return nearest;
    }

    /// <summary>A child that was just made has its place only once the content is arranged.</summary>
    private Rect PlaceOf(Node child)
    {
        Measure();
        return Widget.Transfer(child.Widget?.Rect ?? default, child, Node);
    }

    private void MoveTo(Vector2 position)
    {
        if (Moving is not { } content || Position == position)
            return;
        content.LocalPosition = new Vector3(position, content.LocalPosition.Z);
        Moved.Raise();
    }

    private Vector2 Along(Vector2 way) =>
        Axis switch
        {
            ScrollAxis.Vertical => way with { X = 0 },
            ScrollAxis.Horizontal => way with { Y = 0 },
            _ => way,
        };

    private Vector2 Clamp(Vector2 position)
    {
        (Vector2 from, Vector2 to) = Limits();
        var inside = Vector2.Clamp(position, Vector2.Min(from, to), Vector2.Max(from, to));
        return position + Along(inside - position);
    }

    /// <summary>Where the content stands at its start (left, top) and at its end.</summary>
    private (Vector2 From, Vector2 To) Limits()
    {
        Measure();
        Rect view = View;
        var start = new Vector2(view.Min.X - _extent.Min.X, view.Max.Y - _extent.Max.Y);
        var end = new Vector2(Math.Min(start.X, view.Max.X - _extent.Max.X), Math.Max(start.Y, view.Min.Y - _extent.Min.Y));
        return (start, end);
    }

    private void Measure()
    {
        if (Moving is not { } content)
            return;
        content.Arranger?.ArrangeIfOld();
        _extent = content.Arranger?.Extent ?? content.Widget?.Rect ?? BoundsOfChildren(content);
    }

    private static Rect BoundsOfChildren(Node content)
    {
        Rect? bounds = null;
        foreach (Node child in content.Children)
        {
            if (!child.ActiveInTree || child.Widget is not { } widget)
                continue;
            Rect rect = widget.RectIn(content);
            bounds = bounds?.Union(rect) ?? rect;
        }
        return bounds ?? default;
    }
}
