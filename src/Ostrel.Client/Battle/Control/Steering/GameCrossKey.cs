using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The four steering buttons beside the slider, each with its key. A key shifts one notch a press; a button takes a shift time between
/// presses. Held, both go on shifting.
/// </summary>
public sealed class GameCrossKey : Component
{
    public Button LeftButton = null!,
        RightButton = null!,
        ForwardButton = null!,
        BackwardButton = null!;

    private Arm _left,
        _right,
        _forward,
        _backward;
    private GearShift _shift;
    private double _nextPress;

    public static Signal<float> On_StallChange => SteeringSignals.Current.Gear;

    public float mStall => JoystickController.Own?.OrderedStall ?? 0;

    /// <summary>-1, 0 or 1: the side that is held.</summary>
    public int Turn => Direction(_right, _left);

    protected override void OnStarted()
    {
        _left = new(LeftButton);
        _right = new(RightButton);
        _forward = new(ForwardButton);
        _backward = new(BackwardButton);
        Listen(_forward, 1);
        Listen(_backward, -1);
    }

    protected override void OnFrame()
    {
        if (JoystickController.Own is { } helm)
            Shift(_shift.Hold(Direction(_forward, _backward), Engine.Time.Delta, helm.Ship.shiftTime));
    }

    private static int Direction(Arm more, Arm less) => (more.IsHeld ? 1 : 0) - (less.IsHeld ? 1 : 0);

    private void Listen(Arm arm, int notches)
    {
        arm.Key.Pressed.Add(() => Shift(notches));
        arm.Touch.Pressed.Add(() => OnButtonPressed(notches));
    }

    private void OnButtonPressed(int notches)
    {
        if (JoystickController.Own is not { } helm || Engine.Time.Now < _nextPress)
            return;
        _nextPress = Engine.Time.Now + helm.Ship.shiftTime;
        Shift(notches);
    }

    private void Shift(int notches)
    {
        if (notches != 0)
            On_StallChange.Raise(mStall + notches);
    }

    private readonly struct Arm(Button button)
    {
        public TouchArea Touch { get; } = button.Node.Need<TouchArea>();

        public Hotkey Key { get; } = button.Node.GetBelow<Hotkey>()!;

        public bool IsHeld => Touch.IsPressed || Key.IsHeld;
    }
}
