using System.Numerics;

namespace Keel;

/// <summary>The mouse or one finger, in window pixels.</summary>
public readonly record struct PointerState(int Id, Vector2 Position, bool IsDown)
{
    /// <summary>The mouse hovers; fingers don't.</summary>
    public const int Mouse = 0;

    /// <summary>Stands on the control that has the keys.</summary>
    internal const int Keyboard = -1;
}

/// <summary>
/// Takes the pointers to the topmost touch area under them: hover, press, click and drag. Drags that no area wants go to
/// the scroll view around it.
/// </summary>
public sealed class PointerRouter
{
    /// <summary>A press that moves less than this is still a click, in units.</summary>
    private const float ClickReach = 14;

    /// <summary>Two presses at one place within so many seconds are a double click.</summary>
    public const double DoubleClickSeconds = 0.3;

    private readonly Ui _ui;
    private readonly Engine _engine;
    private readonly List<Tracked> _tracked = [];
    private (TouchArea? Area, Vector2 Place, double Time) _lastPress;

    internal PointerRouter(Ui ui, Engine engine) => (_ui, _engine) = (ui, engine);

    private sealed class Tracked
    {
        public int Id;
        public Vector2 Start,
            Last;
        public bool IsDown,
            IsDragging,
            IsInside;
        public TouchArea? Pressed,
            Over;
        public ScrollView? Scrolled;
        public float Scale = 1;
    }

    /// <summary>Where the pointer was that moved or was pressed last, in window pixels.</summary>
    public Vector2 Last { get; private set; }

    /// <summary>A pointer went down at this pixel, on a widget or not.</summary>
    public Signal<Vector2> Pressed { get; } = new();

    /// <summary>Something here wants the pointer: gestures of the camera leave it alone.</summary>
    public bool IsTaken(int id)
    {
        foreach (Tracked t in _tracked)
            if (t.Id == id)
                return t.IsDown ? t.Pressed is not null : t.Over is not null;
        return false;
    }

    /// <summary>The topmost touch area at a place of the window.</summary>
    public TouchArea? Find(Vector2 pixel) => Find(pixel, out _);

    /// <summary>Once a frame: where the pointers are now, and how far the wheel turned.</summary>
    public void Update(ReadOnlySpan<PointerState> pointers, Vector2 wheel = default)
    {
        bool locked = _ui.Locks.IsLocked;
        foreach (PointerState p in pointers)
        {
            Tracked t = Track(p);
            TouchArea? under = locked ? null : Find(p.Position, out t.Scale);
            Vector2 moved = (p.Position - t.Last) / t.Scale;
            t.Last = Last = p.Position;
            Hover(t, p.Id is PointerState.Mouse or PointerState.Keyboard || p.IsDown ? under : null);
            if (t.Pressed is not null && t.Pressed != under)
                Follow(t.Pressed, p.Position);
            if (p.IsDown && !t.IsDown)
            {
                Pressed.Raise(p.Position);
                Press(t, under);
            }
            else if (p.IsDown && t.Pressed is not null)
                Move(t, under, moved, locked);
            else if (!p.IsDown && t.IsDown)
                Release(t, under);
            t.IsDown = p.IsDown;
            if (p.Id == PointerState.Mouse && wheel != default)
                (ScrollAbove(under, wheel) ?? AnyScrollAbove(under))?.Wheel(wheel);
        }
        for (int i = _tracked.Count - 1; i >= 0; i--)
            if (!Has(pointers, _tracked[i].Id))
                Forget(_tracked[i]);
    }

    private TouchArea? Find(Vector2 pixel, out float scale)
    {
        ReadOnlySpan<DrawItem> items = _ui.DrawList.Items;
        scale = _ui.Screens.Count > 0 ? _ui.Screens[^1].Scale : 1;
        for (int i = items.Length - 1; i >= 0; i--)
        {
            ref readonly DrawItem item = ref items[i];
            if (item.Widget.IsDestroyed || item.Widget.Node.TouchArea is not { IsShown: true } area)
                continue;
            if (!item.Clip.Contains(pixel))
                continue;
            Vector2 point = item.Placement.Undo(pixel);
            if (!item.Widget.Rect.Grow(area.Margin).Contains(point))
                continue;
            area.PointerAt = point;
            return area;
        }
        return null;
    }

    /// <summary>An area that is held knows where the pointer is, outside of it too.</summary>
    private void Follow(TouchArea area, Vector2 pixel)
    {
        foreach (ref readonly DrawItem item in _ui.DrawList.Items)
            if (item.Widget == area.Node.Widget)
                area.PointerAt = item.Placement.Undo(pixel);
    }

    private static void Hover(Tracked t, TouchArea? under)
    {
        if (t.Over == under)
            return;
        if (t.Over is { IsHovered: true } last)
        {
            last.IsHovered = false;
            last.Hovered.Raise(false);
        }
        t.Over = under;
        if (under is null)
            return;
        under.IsHovered = true;
        under.Hovered.Raise(true);
    }

    /// <summary>The second half of a double click is not meant for what the first has brought: it would close or confirm it.</summary>
    private bool IsStray(Tracked t, TouchArea under) =>
        _lastPress.Area is { } first
        && first != under
        && _engine.Time.RealNow - _lastPress.Time < DoubleClickSeconds
        && Vector2.Distance(t.Last, _lastPress.Place) < ClickReach * t.Scale;

    private void Press(Tracked t, TouchArea? under)
    {
        if (under is not null && IsStray(t, under))
            under = null;
        if (under is not null)
            _lastPress = (under, t.Last, _engine.Time.RealNow);
        t.Start = t.Last;
        t.IsDragging = false;
        t.IsInside = true;
        t.Scrolled = null;
        t.Pressed = under;
        if (_ui.Focus is { } focus && (under is null || focus.Node.TouchArea != under))
            _ui.SetFocus(null);
        if (under is null)
            return;
        for (Node? n = under.Node; n is not null; n = n.Parent)
            n.Get<ScrollView>()?.Hold();
        under.IsPressed = true;
        under.Pressed.Raise();
    }

    private static void Move(Tracked t, TouchArea? under, Vector2 moved, bool locked)
    {
        TouchArea pressed = t.Pressed!;
        if (!pressed.IsPressed || locked)
        {
            Drop(t);
            return;
        }
        var delta = new Vector2(moved.X, -moved.Y);
        if (!t.IsDragging && Vector2.Distance(t.Start, t.Last) > ClickReach * t.Scale)
        {
            t.IsDragging = true;
            Vector2 way = (t.Last - t.Start) / t.Scale;
            delta = new Vector2(way.X, -way.Y);
            if (pressed.TakesDrags)
                pressed.DragStarted.Raise();
            else
                t.Scrolled = ScrollAbove(pressed, delta);
        }
        if (t.IsInside && under != pressed)
        {
            t.IsInside = false;
            pressed.DraggedOut.Raise();
        }
        else if (under == pressed)
        {
            t.IsInside = true;
        }
        if (!t.IsDragging || delta == default)
            return;
        if (t.Scrolled.Exists())
            t.Scrolled.Drag(delta);
        else if (pressed.TakesDrags)
            pressed.Dragged.Raise(delta);
    }

    private static void Release(Tracked t, TouchArea? under)
    {
        TouchArea? pressed = t.Pressed;
        bool clicks = pressed is { IsPressed: true } && under == pressed && t.Scrolled is null && !(t.IsDragging && pressed.TakesDrags);
        Drop(t);
        if (clicks && pressed!.IsShown)
            pressed.Clicked.Raise();
    }

    /// <summary>Ends a press without a click.</summary>
    private static void Drop(Tracked t)
    {
        TouchArea? pressed = t.Pressed;
        t.Pressed = null;
        if (t.Scrolled.Exists())
            t.Scrolled.LetGo();
        t.Scrolled = null;
        if (pressed is not { IsPressed: true })
            return;
        pressed.IsPressed = false;
        if (t.IsDragging && pressed.TakesDrags)
            pressed.DragEnded.Raise();
        pressed.Released.Raise();
    }

    /// <summary>The nearest scroll view around an area that can move that way.</summary>
    private static ScrollView? ScrollAbove(TouchArea? area, Vector2 way)
    {
        for (Node? n = area.Exists() ? area.Node : null; n is not null; n = n.Parent)
            if (n.Get<ScrollView>() is { IsShown: true } view && view.CanMove(way))
                return view;
        return null;
    }

    private static ScrollView? AnyScrollAbove(TouchArea? area)
    {
        for (Node? n = area.Exists() ? area.Node : null; n is not null; n = n.Parent)
            if (n.Get<ScrollView>() is { IsShown: true, CanWheel: true } view)
                return view;
        return null;
    }

    private void Forget(Tracked t)
    {
        Hover(t, null);
        Drop(t);
        _tracked.Remove(t);
    }

    private Tracked Track(in PointerState p)
    {
        foreach (Tracked t in _tracked)
            if (t.Id == p.Id)
                return t;
        var added = new Tracked
        {
            Id = p.Id,
            Start = p.Position,
            Last = p.Position,
        };
        _tracked.Add(added);
        return added;
    }

    private static bool Has(ReadOnlySpan<PointerState> pointers, int id)
    {
        foreach (PointerState p in pointers)
            if (p.Id == id)
                return true;
        return false;
    }
}
