using System.Numerics;

namespace Keel;

/// <summary>
/// A stick on the screen that the player pushes with a finger, the mouse or the keys of its axes. Whoever steers listens
/// here or reads the axes.
/// </summary>
public sealed class Stick : Component
{
    private TouchArea _touch = null!;
    private bool _isMoving;

    /// <summary>How far the stick can be pushed, in units of the screen.</summary>
    public float Reach { get; set; } = 150;

    /// <summary>Follows the finger.</summary>
    public Node? Knob { get; set; }

    public string AxisX { get; set; } = "Horizontal";

    public string AxisY { get; set; } = "Vertical";

    public bool TakesKeys { get; set; } = true;

    /// <summary>A finger or the mouse is on it.</summary>
    public bool IsTouched => _touch is { IsPressed: true };

    /// <summary>How far it is pushed: at most 1 long, y forward.</summary>
    public Vector2 Push { get; private set; }

    public Signal MoveStarted { get; } = new();

    /// <summary>Raised in each frame in which the stick is held or pushed.</summary>
    public Signal<Vector2> Moved { get; } = new();

    public Signal MoveEnded { get; } = new();

    protected override void OnCreated()
    {
        _touch = Node.GetOrAdd<TouchArea>();
        // With a handler the area keeps its drags to itself.
        _touch.DragStarted.Add(static () => { });
    }

    protected override void OnFrame()
    {
        InputState input = Engine.Input;
        if (_touch.IsPressed)
        {
            Push = _touch.PointerAt / Reach;
            if (Push.Length() > 1)
                Push = Vector2.Normalize(Push);
            (input[AxisX], input[AxisY]) = (Push.X, Push.Y);
        }
        else
        {
            (input[AxisX], input[AxisY]) = (0, 0);
            Push = TakesKeys ? new Vector2(input[AxisX], input[AxisY]) : default;
            if (Push.Length() > 1)
                Push = Vector2.Normalize(Push);
        }
        if (Knob.Exists())
            Knob.LocalPosition = new Vector3(Push * Reach, Knob.LocalPosition.Z);
        Tell(_touch.IsPressed || Push != default);
    }

    protected override void OnHidden()
    {
        (Engine.Input[AxisX], Engine.Input[AxisY]) = (0, 0);
        Push = default;
        Tell(isMoving: false);
    }

    private void Tell(bool isMoving)
    {
        bool wasMoving = _isMoving;
        _isMoving = isMoving;
        if (isMoving && !wasMoving)
            MoveStarted.Raise();
        if (isMoving)
            Moved.Raise(Push);
        else if (wasMoving)
            MoveEnded.Raise();
    }
}
