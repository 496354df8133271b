/*
 * Refreshes the own ship's gear, rudder and speed displays from JoystickController.Own every late
 * frame, and turns the display transparent while there is no helm. Stick signals drive the four
 * direction marks separately. The gear and rudder steps also remember what was last reported, so
 * feedback is raised on a change and not on every frame. A spawned movement hint is shown and
 * hidden along with this component.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Shows the gear, the rudder and the speed of the own ship, and raises the feedback for changes of speed and course.</summary>
public sealed class ShipVelocityTips : Component
{
    /// <summary>
    /// Stop is the part of a bar that one gear takes, and also the point on the speed bar where the
    /// ship lies still: astern fills the third below it, ahead the two thirds above.
    /// </summary>
    private const float Stop = 1 / 3f,
        GearBarPerSecond = 6.3f,
        RefreshSeconds = 0.1f,
        DimAlpha = 0.6f,
        WheelDegrees = 200;

    /// <summary>The gear. Hidden while the slider, which shows the same, lies in its place.</summary>
    public ProgressBar VelocityTipSlider = null!;
    public ProgressBar TurningVelocitySlider = null!,
        RealTimeVelocitySlider = null!;
    public Numerals RealTimeVelocityLabel = null!;
    public Node Wheel = null!;

    /// <summary>Shown while the stick is pushed that way.</summary>
    public Node Left = null!,
        Right = null!,
        Up = null!,
        Down = null!;

    /// <summary>From full ahead to astern.</summary>
    public List<Widget> VelocityStallLabels = [];

    /// <summary>From hard to port to hard to starboard.</summary>
    public List<Widget> TurningVelocityStallLabels = [];

    public Template MoveHint = null!;

    private Widget _container = null!;
    private Node? _hint;
    private int _reportedGear,
        _reportedSide;
    private double _nextRefresh;
    private string _speedFormat = "";

    public void On_JoystickMove(Vector2 push)
    {
        Left.Active = push.X < 0;
        Right.Active = push.X > 0;
        Up.Active = push.Y > 0;
        Down.Active = push.Y < 0;
    }

    public void On_JoystickMoveEnd() => On_JoystickMove(Vector2.Zero);

    protected override void OnCreated() => _container = Node.Need<Widget>();

    protected override void OnStarted()
    {
        this.Observe(GameJoystick.OnStickMove, On_JoystickMove);
        this.Observe(GameJoystick.OnStickMoveEnd, On_JoystickMoveEnd);
        _hint = MoveHint.Spawn();
    }

    protected override void OnShown()
    {
        ShowHint(true);
        OnLanguageChanged();
    }

    protected override void OnHidden() => ShowHint(false);

    protected override void OnLateFrame()
    {
        JoystickController? helm = JoystickController.Own;
        _container.Alpha = helm is null ? 0 : 1;
        if (helm is null)
            return;
        ShowGear((int)helm.Stall);
        ShowRudder(helm.TurningInput);
        ShowSpeed(helm.Ship);
    }

    private static void Highlight(List<Widget> labels, int index)
    {
        for (int i = 0; i < labels.Count; i++)
            labels[i].Alpha = i == index ? 1 : DimAlpha;
    }

    private void OnLanguageChanged() => _speedFormat = Localized.Text("speed_knots", "0.0");

    private void ShowHint(bool isShown)
    {
        // The hint is null until OnStarted has spawned it, and its node may be gone before this
        // one.
        if (_hint.Exists())
            _hint.Active = isShown;
    }

    private void ShowGear(int gear)
    {
        VelocityTipSlider.Node.Active = GameScene.Instance?.GameStallSlider.Active != true;
        // The bar glides towards its target, which is 0 for astern and a third more for each gear
        // above it.
        VelocityTipSlider.Value = float.Lerp(
            VelocityTipSlider.Value,
            (gear - Helm.Astern) * Stop,
            Smoothing.Part(GearBarPerSecond, Engine.Time.RealDelta)
        );
        // The labels run from full ahead down, so the index counts backwards from the highest
        // gear.
        Highlight(VelocityStallLabels, Helm.FullAhead - gear);
        if (gear == _reportedGear)
            return;
        _reportedGear = gear;
        BattleFeedbackMgr.Instance.Feedback(BattleFeedbackMgr.Trigger.AlterSpeed);
    }

    private void ShowRudder(float rudder)
    {
        TurningVelocitySlider.Value = (rudder + 1) / 2;
        Wheel.LocalAngles = new Vector3(0, 0, -WheelDegrees * rudder);
        // Half steps from -2 to 2 pick one of five labels: a rudder of -0.6 gives -1.2, rounds to
        // -1 and lights index 1.
        int step = (int)MathF.Round(rudder * 2),
            side = Math.Sign(step);
        Highlight(TurningVelocityStallLabels, step + 2);
        // Amidships leaves the reported side as it was, so port, amidships and port again give
        // feedback once; only the opposite side raises it anew.
        if (side == 0 || side == _reportedSide)
            return;
        _reportedSide = side;
        BattleFeedbackMgr.Instance.Feedback(BattleFeedbackMgr.Trigger.AlterCourse);
    }

    private void ShowSpeed(GameShip ship)
    {
        float knots = GameUtil.GetKtByMps(ship.Physics.ForwardSpeed),
            ahead = ship.isUnderWater ? ship.maxVelocityUnderWater : ship.maxVelocity;
        // With a top speed of 30, 15 knots ahead gives 1/3 + 2/3 * 0.5, or about 0.67. Astern the
        // knots are negative, and the bar reaches 0 at the full backing speed.
        RealTimeVelocitySlider.Value = Stop + (knots > 0 ? (1 - Stop) * knots / ahead : Stop * knots / ship.maxBackupVelocity);
        // The bar moves every frame, but the digits change at most ten times a second so that they
        // stay readable.
        if (Engine.Time.RealNow < _nextRefresh)
            return;
        _nextRefresh = Engine.Time.RealNow + RefreshSeconds;
        // Adding zero turns the "-0.0" of a ship that drifts into "0.0".
        RealTimeVelocityLabel.ShowNumber(MathF.Round(knots, 1) + 0f, _speedFormat);
    }
}
