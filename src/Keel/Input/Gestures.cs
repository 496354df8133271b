using System.Numerics;

namespace Keel;

/// <summary>A finger on its way over the screen, or the mouse with its button down. In pixels from the lower left.</summary>
public readonly record struct Swipe(Vector2 Start, Vector2 Position, Vector2 Delta);

/// <summary>
/// Taps, swipes with one finger and pinches with two. What starts on a widget stays with the widget, and nothing starts
/// while the input is locked.
/// </summary>
public sealed class Gestures
{
    /// <summary>A touch that moves less than this part of the window's height is a tap.</summary>
    private const float TapReach = 0.01f;

    private readonly Ui _ui;
    private readonly List<Finger> _fingers = [];
    private readonly List<int> _onWidgets = [];
    private float _spread;
    private bool _isSwiping;

    internal Gestures(Ui ui) => _ui = ui;

    private struct Finger
    {
        public int Id;
        public Vector2 Start,
            Last;
    }

    /// <summary>Lets gestures start over widgets as well, as when only the view is shown.</summary>
    public bool PassesWidgets { get; set; }

    /// <summary>A finger was put down or the button pressed, at this place.</summary>
    public Signal<Vector2> Touched { get; } = new();

    public Signal<Vector2> Tapped { get; } = new();

    public Signal<Swipe> SwipeStarted { get; } = new();

    public Signal<Swipe> Swiped { get; } = new();

    public Signal<Swipe> SwipeEnded { get; } = new();

    /// <summary>By how many pixels two fingers moved apart; less than 0 when they closed in.</summary>
    public Signal<float> Pinched { get; } = new();

    /// <summary>Notches of the mouse wheel, positive away from the player.</summary>
    public Signal<float> WheelTurned { get; } = new();

    internal void Update(ReadOnlySpan<PointerState> pointers, float wheel)
    {
        if (_ui.Locks.IsLocked)
        {
            EndSwipe();
            _fingers.Clear();
            return;
        }
        for (int i = _fingers.Count - 1; i >= 0; i--)
            if (!IsDown(pointers, _fingers[i].Id))
                Lift(i);
        for (int i = _onWidgets.Count - 1; i >= 0; i--)
            if (!IsDown(pointers, _onWidgets[i]))
                _onWidgets.RemoveAt(i);
        // A second finger that is put down ends a swipe before the first one moves on.
        foreach (PointerState p in pointers)
            if (p.IsDown && !_onWidgets.Contains(p.Id) && IndexOf(p.Id) < 0)
                Begin(p);
        foreach (PointerState p in pointers)
            if (p.IsDown)
                Follow(p);
        if (_fingers.Count == 2)
            Pinch();
        if (wheel != 0 && (PassesWidgets || !_ui.Pointers.IsTaken(PointerState.Mouse)))
            WheelTurned.Raise(wheel);
    }

    private void Follow(in PointerState p)
    {
        int index = IndexOf(p.Id);
        if (index < 0)
            return;
        Vector2 place = ToPlace(p);
        Finger finger = _fingers[index];
        Vector2 delta = place - finger.Last;
        finger.Last = place;
        _fingers[index] = finger;
        if (_fingers.Count > 1 || delta == default)
            return;
        if (!_isSwiping)
        {
            delta = place - finger.Start;
            if (delta.Length() < TapReach * _ui.WindowSize.Y)
                return;
            _isSwiping = true;
            SwipeStarted.Raise(new Swipe(finger.Start, place, delta));
        }
        Swiped.Raise(new Swipe(finger.Start, place, delta));
    }

    private void Begin(in PointerState p)
    {
        if (!PassesWidgets && _ui.Pointers.IsTaken(p.Id))
        {
            _onWidgets.Add(p.Id);
            return;
        }
        EndSwipe();
        Vector2 place = ToPlace(p);
        _fingers.Add(
            new Finger
            {
                Id = p.Id,
                Start = place,
                Last = place,
            }
        );
        _spread = 0;
        Touched.Raise(place);
    }

    private int IndexOf(int id)
    {
        for (int i = 0; i < _fingers.Count; i++)
            if (_fingers[i].Id == id)
                return i;
        return -1;
    }

    private Vector2 ToPlace(in PointerState p) => new(p.Position.X, _ui.WindowSize.Y - p.Position.Y);

    private void Lift(int index)
    {
        Finger finger = _fingers[index];
        bool wasSwiping = _isSwiping;
        EndSwipe();
        _fingers.RemoveAt(index);
        if (!wasSwiping && _fingers.Count == 0 && Vector2.Distance(finger.Start, finger.Last) < TapReach * _ui.WindowSize.Y)
            Tapped.Raise(finger.Last);
    }

    private void EndSwipe()
    {
        if (!_isSwiping)
            return;
        _isSwiping = false;
        SwipeEnded.Raise(new Swipe(_fingers[0].Start, _fingers[0].Last, default));
    }

    private void Pinch()
    {
        float spread = Vector2.Distance(_fingers[0].Last, _fingers[1].Last);
        if (_spread > 0 && spread != _spread)
            Pinched.Raise(spread - _spread);
        _spread = spread;
    }

    private static bool IsDown(ReadOnlySpan<PointerState> pointers, int id)
    {
        foreach (PointerState p in pointers)
            if (p.Id == id)
                return p.IsDown;
        return false;
    }
}
