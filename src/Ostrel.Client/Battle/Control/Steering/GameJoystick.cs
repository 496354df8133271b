using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The steering pad. In joystick mode it gives gear and rudder, and the keys push it; with the slider shown it only reports how it is
/// pushed, and the slider takes the rudder from that.
/// </summary>
[Single]
public sealed class GameJoystick : Component
{
    private const float FullPush = 0.9f;

    public Stick Pad = null!;
    public Sprite JMoveLine = null!,
        JMoveTouchSprite = null!;
    public Node DirectionArrow = null!;

    /// <summary>Spreads from the middle when the pad is touched.</summary>
    public CircleChange Ripple = null!;

    private GearShift _shift;

    public static Signal OnStickMoveStart => SteeringSignals.Current.StickTouched;

    public static Signal<Vector2> OnStickMove => SteeringSignals.Current.StickMoved;

    public static Signal OnStickMoveEnd => SteeringSignals.Current.StickReleased;

    public static Signal<float> On_StallChange => SteeringSignals.Current.Gear;

    public static Signal<float> On_TurningStallChange => SteeringSignals.Current.Rudder;

    /// <summary>How a finger or the mouse pushes the pad; zero while only keys do.</summary>
    public static Vector2 Touch => Engine.Current.Singles.Get<GameJoystick>()?.Pad is { IsTouched: true } pad ? pad.Push : default;

    private static bool Steers => GameScene.Instance is { EasyMove.ActiveInTree: true, GameStallSlider.ActiveInTree: false };

    /// <summary>In joystick mode, stops the engine and centres the rudder.</summary>
    public static void Reset()
    {
        if (!Steers)
            return;
        On_StallChange.Raise(0);
        On_TurningStallChange.Raise(0);
    }

    public void On_JoystickMoveStart()
    {
        OnStickMoveStart.Raise();
        Ripple.Change();
    }

    public void On_JoystickMove(Vector2 push) => OnStickMove.Raise(push);

    public void On_JoystickMoveEnd()
    {
        OnStickMoveEnd.Raise();
        if (Steers && PlayerSettings.AutoStop)
            On_StallChange.Raise(0);
    }

    protected override void OnCreated()
    {
        Pad.MoveStarted.Add(On_JoystickMoveStart);
        Pad.Moved.Add(On_JoystickMove);
        Pad.MoveEnded.Add(On_JoystickMoveEnd);
    }

    protected override void OnFrame()
    {
        bool steers = Steers;
        Pad.TakesKeys = steers && !MouseCapture.IsPanelOpen;
        ShowPush(Pad.Push);
        if (!steers || JoystickController.Own is not { } helm)
            return;
        float seconds = Engine.Time.Delta;
        On_TurningStallChange.Raise(Helm.EaseRudder(helm.TurningInput, Helm.Direction(Pad.Push.X), seconds, centresFast: true));
        if (_shift.Hold(Helm.Direction(Pad.Push.Y), seconds, helm.Ship.shiftTime) is not 0 and var notches)
            On_StallChange.Raise(helm.OrderedStall + notches);
    }

    private void ShowPush(Vector2 push)
    {
        float length = push.Length();
        JMoveTouchSprite.Node.Active = JMoveLine.Node.Active = length > 0;
        DirectionArrow.Active = length > FullPush;
        if (length == 0)
            return;
        JMoveLine.Width = length * Pad.Reach;
        JMoveLine.Node.LocalAngles = DirectionArrow.LocalAngles = new Vector3(0, 0, MathF.Atan2(push.Y, push.X) * Angles.ToDegrees);
    }
}
