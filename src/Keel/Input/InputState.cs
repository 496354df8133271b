using System.Numerics;

namespace Keel;

/// <summary>
/// What the player does with mouse, fingers and keys. The window updates it once a frame; a test does the same by hand.
/// </summary>
public sealed class InputState
{
    private readonly Ui _ui;
    private readonly HashSet<Key> _down = [];
    private readonly HashSet<Key> _downBefore = [];
    private readonly Dictionary<string, Axis> _axes = new(StringComparer.OrdinalIgnoreCase);
    private bool _isEscapeHeld;

    internal InputState(Ui ui)
    {
        _ui = ui;
        Gestures = new Gestures(ui);
        BindAxis("Horizontal", [Key.Left, Key.A], [Key.Right, Key.D]);
        BindAxis("Vertical", [Key.Down, Key.S], [Key.Up, Key.W]);
    }

    private sealed class Axis
    {
        public Key[] Less = [],
            More = [];
        public float Pushed;
    }

    /// <summary>Taps, swipes and pinches that no widget took.</summary>
    public Gestures Gestures { get; }

    public Mouse Mouse { get; } = new();

    /// <summary>False while another window has the keyboard.</summary>
    public bool HasWindowFocus { get; set; } = true;

    /// <summary>Gives what the player's keyboard has in the place of an American letter: on a French one Z for W.</summary>
    public Func<char, char> Layout { get; set; } = static letter => letter;

    public bool IsDown(Key key) => _down.Contains(key);

    public bool IsAnyDown(ReadOnlySpan<Key> keys)
    {
        foreach (Key key in keys)
            if (IsDown(key))
                return true;
        return false;
    }

    /// <summary>The key went down in this frame.</summary>
    public bool WasPressed(Key key) => _down.Contains(key) && !_downBefore.Contains(key);

    public bool WasReleased(Key key) => !_down.Contains(key) && _downBefore.Contains(key);

    /// <summary>Where an axis stands, -1..1: pushed by its keys, or else by what a stick on the screen set last.</summary>
    public float this[string axis]
    {
        get
        {
            if (!_axes.TryGetValue(axis, out Axis? a))
                return 0;
            int keys = (IsAnyDown(a.More) ? 1 : 0) - (IsAnyDown(a.Less) ? 1 : 0);
            return keys != 0 ? keys : a.Pushed;
        }
        set => Find(axis).Pushed = Math.Clamp(value, -1, 1);
    }

    public void BindAxis(string axis, Key[] less, Key[] more)
    {
        Axis a = Find(axis);
        (a.Less, a.More) = (less, more);
    }

    /// <summary>Once a frame, before it is played: the pointers, how far the wheel turned, and the keys that are down.</summary>
    /// <param name="motion">How far the mouse moved, in pixels with y down.</param>
    public void Update(
        ReadOnlySpan<PointerState> pointers,
        Vector2 wheel = default,
        ReadOnlySpan<Key> keysDown = default,
        Vector2 motion = default
    )
    {
        pointers = Mouse.Update(pointers, _ui.Locks.IsLocked ? default : motion);
        _downBefore.Clear();
        foreach (Key key in _down)
            _downBefore.Add(key);
        _down.Clear();
        // Letters that are typed into a field steer no ship.
        if (_ui.Focus is null && !_ui.Locks.IsLocked)
        {
            foreach (Key key in keysDown)
                _down.Add(key);
            if (Mouse.IsTriggerDown)
                _down.Add(Key.MouseLeft);
            if (wheel.Y != 0)
                _down.Add(wheel.Y > 0 ? Key.WheelUp : Key.WheelDown);
        }
        // A key that is still held when a field or a lock lets go is no new press.
        if (!_isEscapeHeld && IsDown(Key.Escape))
            EscapeKey.Route(_ui);
        _isEscapeHeld = keysDown.Contains(Key.Escape);
        _ui.Pointers.Update(_ui.Keyboard.Update(pointers, wheel, keysDown), wheel);
        Gestures.Update(pointers, wheel.Y);
    }

    private Axis Find(string name)
    {
        if (!_axes.TryGetValue(name, out Axis? axis))
            _axes.Add(name, axis = new Axis());
        return axis;
    }
}
