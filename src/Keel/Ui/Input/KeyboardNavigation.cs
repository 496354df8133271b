using System.Numerics;

namespace Keel;

/// <summary>
/// Does with the keyboard what the mouse does: Tab and the arrows go from control to control, Enter and Space press the one that
/// has the keys. To the controls it is one more pointer. The mouse takes over again as soon as it moves. Space presses nothing until
/// another of these keys was used: whoever still fires with it when the results open must not press their buttons.
/// </summary>
public sealed class KeyboardNavigation
{
    private const double FirstRepeat = 0.4,
        NextRepeats = 0.12;

    /// <summary>A new screen may come part by part; so long the keys wait for it.</summary>
    private const double ScreenTime = 0.2;
    private const float SliderStep = 0.05f;

    /// <summary>Pixels that an unsteady table may move the mouse.</summary>
    private const float Unsteady = 3;

    private static readonly Key[] s_keys = [Key.Tab, Key.Up, Key.Down, Key.Left, Key.Right, Key.Enter, Key.Space];

    private readonly Ui _ui;
    private readonly Engine _engine;

    /// <summary>
    /// The controls that were left for what they opened, the latest last. A screen may be made anew until the player returns.
    /// </summary>
    private readonly List<(TouchArea Area, string Path)> _left = [];

    private readonly HashSet<Key> _before = [];
    private readonly PointerState[] _pointer = new PointerState[1];
    private Vector2 _mouse;
    private Key _held;
    private double _repeatAt,
        _lostAt,
        _restsUntil;
    private string _path = "";
    private bool _isOn,
        _isPressing,
        _isSpaceMeant;

    internal KeyboardNavigation(Ui ui, Engine engine) => (_ui, _engine) = (ui, engine);

    /// <summary>Switched off while the keys mean something else, as in a battle.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>The control that has the keys; null while the mouse is used.</summary>
    public TouchArea? Target
    {
        get;
        private set
        {
            if (value is not null && value != field)
                _path = value.Node.Path;
            field = value;
        }
    }

    /// <summary>What shows of it, in window pixels; null while it is typed into.</summary>
    public Rect? Place { get; private set; }

    /// <summary>Ignores the keys for some seconds, while the player may still be using them for something else.</summary>
    public void Rest(double seconds) => _restsUntil = _engine.Time.RealNow + seconds;

    /// <summary>Once a frame, with all keys that are down. Returns the pointers that the controls get.</summary>
    internal ReadOnlySpan<PointerState> Update(ReadOnlySpan<PointerState> pointers, Vector2 wheel, ReadOnlySpan<Key> down)
    {
        Key struck = Struck(down);
        bool usesMouse = IsMouseUsed(pointers) || wheel != default;
        Place = null;
        bool isOff = !IsEnabled || _engine.Time.RealNow < _restsUntil;
        if (isOff || _engine.Input.Mouse.IsCaptured || usesMouse && struck == Key.None)
        {
            _isOn = false;
            _isPressing = false;
            _isSpaceMeant = false;
            _held = Key.None;
            Target = null;
            _left.Clear();
            return pointers;
        }
        // With Alt, Tab goes to another window.
        if (struck != Key.None && !_ui.Locks.IsLocked && !down.Contains(Key.LeftAlt))
            Take(struck, isBackwards: down.Contains(Key.LeftShift) || down.Contains(Key.RightShift));
        _isPressing &= down.Contains(Key.Enter) || down.Contains(Key.Space);
        if (!_isOn || _ui.Focus is not null)
            return pointers;
        return Follow() is { } at ? Point(at) : [];
    }

    private ReadOnlySpan<PointerState> Point(Vector2 at)
    {
        _pointer[0] = new PointerState(PointerState.Keyboard, at, _isPressing);
        return _pointer;
    }

    /// <summary>The key that was pressed in this frame, or is held so long that it repeats.</summary>
    private Key Struck(ReadOnlySpan<Key> down)
    {
        Key struck = Key.None;
        double now = _engine.Time.RealNow;
        foreach (Key key in s_keys)
        {
            if (!down.Contains(key))
                _before.Remove(key);
            else if (_before.Add(key))
                (struck, _held, _repeatAt) = (key, key, now + FirstRepeat);
        }
        if (struck != Key.None || _held is Key.None or Key.Enter or Key.Space || !_before.Contains(_held) || now < _repeatAt)
            return struck;
        _repeatAt = now + NextRepeats;
        return _held;
    }

    private bool IsMouseUsed(ReadOnlySpan<PointerState> pointers)
    {
        foreach (PointerState pointer in pointers)
        {
            if (pointer.IsDown)
                return true;
            if (pointer.Id != PointerState.Mouse || Vector2.Distance(pointer.Position, _mouse) <= Unsteady)
                continue;
            _mouse = pointer.Position;
            return true;
        }
        return false;
    }

    private void Take(Key key, bool isBackwards)
    {
        // A field takes all keys but the one that leaves it.
        if (_ui.Focus is { } field)
        {
            if (key != Key.Tab)
                return;
            (_isOn, Target) = (true, field.Node.TouchArea);
            _ui.SetFocus(null);
        }
        _isSpaceMeant |= key != Key.Space;
        List<Control> controls = Controls();
        int at = controls.FindIndex(control => control.Area == Target);
        if (!_isOn || at < 0)
        {
            _isOn = true;
            Begin(controls, isPressed: key == Key.Enter);
        }
        else if (key is Key.Enter or Key.Space)
            _isPressing = _isSpaceMeant && Target!.Node.Get<Slider>() is null;
        else if (key == Key.Tab)
            GoTo(controls[(at + (isBackwards ? controls.Count - 1 : 1)) % controls.Count], isTab: true);
        else if (!Slide(key) && Next(controls, controls[at].Place, WayOf(key)) is { } next)
            GoTo(next);
    }

    /// <summary>Begins at the default button, which Enter presses at once; else at the first that doesn't close the screen.</summary>
    private void Begin(List<Control> controls, bool isPressed)
    {
        List<Control> answers = controls.FindAll(IsAnswer);
        if (answers is [var only])
            (Target, _isPressing) = (only.Area, isPressed);
        else if (controls.Count > 0)
            GoTo(controls[Math.Max(0, controls.FindIndex(static control => !EscapeKey.Clicks(control.Area.Node)))]);
    }

    private void GoTo(in Control control, bool isTab = false)
    {
        Target = control.Area;
        for (Node? node = Target.Node; node is not null; node = node.Parent)
            if (node.Get<ScrollView>() is { IsShown: true } view)
                view.CenterOn(Target.Node);
        if (isTab)
            _ui.SetFocus(Target.Node.Get<TextInput>());
    }

    /// <summary>
    /// Where the pointer is. What has gone or was covered gives the keys to what came instead, or back to what was left for it.
    /// </summary>
    private Vector2? Follow()
    {
        if (_ui.Locks.IsLocked)
            return null;
        if (Target is { IsShown: true } target)
            foreach (ref readonly DrawItem item in _ui.DrawList.Items)
                if (item.Widget == target.Node.Widget && TryReach(item, out Control same))
                {
                    Place = same.Place;
                    return same.Point;
                }
        List<Control> controls = Controls();
        bool hasAnswer = controls.Exists(IsAnswer);
        for (int i = _left.Count - 1; i >= 0; i--)
        {
            (TouchArea Area, string Path) left = _left[i];
            int at = controls.FindIndex(control =>
                control.Area == left.Area || !left.Area.Exists() && !hasAnswer && control.Area.Node.Path == left.Path
            );
            if (at < 0)
                continue;
            _left.RemoveRange(i, _left.Count - i);
            (Target, _isPressing) = (controls[at].Area, false);
            return null;
        }
        if (Target is { } lost)
        {
            _left.RemoveAll(left => left.Path == _path);
            _left.Add((lost, _path));
            (Target, _isPressing, _lostAt) = (null, false, _engine.Time.RealNow);
        }
        if (hasAnswer || _engine.Time.RealNow >= _lostAt + ScreenTime)
            Begin(controls, isPressed: false);
        return null;
    }

    private bool Slide(Key key)
    {
        if (Target!.Node.Get<Slider>() is not { } slider || slider.Upright != key is Key.Up or Key.Down)
            return false;
        float step = slider.Steps > 1 ? 1f / (slider.Steps - 1) : SliderStep;
        slider.Value += key is Key.Right or Key.Up ? step : -step;
        slider.Finished.Raise();
        return true;
    }

    /// <summary>In window pixels, y down.</summary>
    private static Vector2 WayOf(Key key) =>
        key switch
        {
            Key.Up => -Vector2.UnitY,
            Key.Down => Vector2.UnitY,
            Key.Left => -Vector2.UnitX,
            _ => Vector2.UnitX,
        };

    /// <summary>The nearest control that way. One in line counts as nearer than one aside, and one beside is not that way at all.</summary>
    private static Control? Next(List<Control> controls, Rect from, Vector2 way)
    {
        Control? next = null;
        float least = float.MaxValue;
        foreach (Control control in controls)
        {
            Vector2 move = control.Place.Center - from.Center,
                gap = Vector2.Max(Vector2.Max(control.Place.Min - from.Max, from.Min - control.Place.Max), Vector2.Zero);
            Vector2 across = new(MathF.Abs(way.Y), MathF.Abs(way.X));
            float ahead = Vector2.Dot(move, way),
                gapAhead = Vector2.Dot(gap, Vector2.Abs(way)),
                gapAcross = Vector2.Dot(gap, across);
            if (ahead <= 1 || gapAhead <= 0 && gapAcross > 0)
                continue;
            float distance = gapAhead + 6 * gapAcross + 0.1f * (ahead + MathF.Abs(Vector2.Dot(move, across)));
            if (distance < least)
                (next, least) = (control, distance);
        }
        return next;
    }

    private List<Control> Controls()
    {
        List<Control> controls = [];
        foreach (ref readonly DrawItem item in _ui.DrawList.Items)
            if (TryReach(item, out Control control))
                controls.Add(control);
        return controls;
    }

    /// <summary>Finds a point of a control at which the mouse could press it.</summary>
    private bool TryReach(in DrawItem item, out Control control)
    {
        control = default;
        if (item.Widget.IsDestroyed || item.Alpha < 0.01f || item.Widget.Node.TouchArea is not { IsShown: true } area || !IsControl(area))
            return false;
        Rect place = item.Placement.Apply(item.Widget.Rect).Intersect(item.Clip);
        // Whatever takes half the window lies behind the controls, and a click on it closes them.
        if (place.IsEmpty || place.Width * place.Height > _ui.WindowSize.X * _ui.WindowSize.Y / 2)
            return false;
        foreach (
            Vector2 part in (ReadOnlySpan<Vector2>)[new(0.5f, 0.5f), new(0.2f, 0.5f), new(0.8f, 0.5f), new(0.5f, 0.2f), new(0.5f, 0.8f)]
        )
        {
            Vector2 point = place.Min + place.Size * part;
            if (_ui.Pointers.Find(point) != area)
                continue;
            control = new Control(area, place, point);
            return true;
        }
        return false;
    }

    private static bool IsAnswer(Control control) => control.Area.Node.Get<Button>() is { IsDefault: true };

    private static bool IsControl(TouchArea area)
    {
        Node node = area.Node;
        if (node.Get<Button>() is { CanPress: false })
            return false;
        if (node.Get<Toggle>() is not null || node.Get<Slider>() is not null || node.Get<TextInput>() is not null)
            return true;
        return node.Get<Button>() is { } button ? button.Clicked.Count > 0 : area.Clicked.Count > 0;
    }

    private readonly record struct Control(TouchArea Area, Rect Place, Vector2 Point);
}
