using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Turns and tilts the view by the player's input, and keeps it at its distance behind the ship.</summary>
public sealed partial class GameFreeLookCamera : Component
{
    internal const float NormalFOVAngle = 60;

    private const float DegreesPerInput = 0.3f,
        TiltPerTurn = 0.7f,
        MaxFreeTilt = 20,
        MaxFreeSniperTilt = 10,
        TiltPerSecond = 10,
        DistancePerSecond = 3;

    /// <summary>The node that stands back from the rig's root.</summary>
    public Node Orbit = null!;
    public HandHeldCamera HandCamera = null!;
    public Camera Eye = null!;

    private float _turnSpeedNormal;

    // What the player chose, and what is shown on the way there. The look angle counts from the hand-held camera's bearing.
    private float _look,
        _shownLook,
        _tilt,
        _shownTilt,
        _shownDistance;

    public enum HorizontalSwipeDirection
    {
        Left = 0,
        Right = 1,
        Both = 2,
    }

    /// <summary>The motion of this frame: x turns right, y looks up.</summary>
    public Vector2 InputValue { get; set; }

    public float CameraDistance { get; set; } = 6;

    /// <summary>A tutorial lets the view turn one way only.</summary>
    public HorizontalSwipeDirection HorizontalSwipeDir { get; set; } = HorizontalSwipeDirection.Both;

    public void LookAlong(Vector3 direction) => _look = _shownLook = LookAngleOf(direction);

    public void SetTiltAndLookAngle(float tilt, float look) => (_tilt, _look) = (tilt, look);

    public void Reset() => SetTiltAndLookAngle(0, 0);

    public void SetWorldTiltAngle(float degrees) => _tilt = degrees;

    public void UpdateSwipSensivitity(float sensitivity) => _turnSpeedNormal = DegreesPerInput * sensitivity;

    /// <summary>The hand-held camera has turned so far, and the view must not.</summary>
    internal void KeepDirection(float degrees) => (_look, _shownLook) = (_look - degrees, _shownLook - degrees);

    internal void JumpToOrbit()
    {
        _shownDistance = CameraDistance;
        HandCamera.RiseAboveShip();
    }

    internal void Turn(float seconds)
    {
        if (seconds <= 0)
            return;
        // Slower with the zoom, so that the picture moves alike under the hand at every magnification.
        Vector2 turn = InputValue * (_turnSpeedNormal * Eye.FieldOfView / NormalFOVAngle);
        _look += HorizontalSwipeDir switch
        {
            HorizontalSwipeDirection.Left => MathF.Min(turn.X, 0),
            HorizontalSwipeDirection.Right => MathF.Max(turn.X, 0),
            _ => turn.X,
        };
        _look = Angles.Difference(0, _look);
        if (GunShip is not null && UnderSniper)
            ChangeRange(turn.Y);
        else if (GunShip is null || turn.Y != 0)
            _tilt = Math.Clamp(_tilt - turn.Y * TiltPerTurn, 0, UnderSniper ? MaxFreeSniperTilt : MaxFreeTilt);
    }

    internal void Place(float seconds)
    {
        float caughtUp = UnderSniper ? Smoothing.Part(SniperTurnSmoothing, seconds) : 1;
        _shownLook = _look - Angles.Difference(_shownLook, _look) * (1 - caughtUp);
        if (UnderSniper && GunShip is not null)
            _shownTilt = _tilt = TiltToRange(caughtUp);
        else
            _shownTilt = float.Lerp(_shownTilt, _tilt, UnderSniper ? caughtUp : Smoothing.Part(TiltPerSecond, seconds));
        float yaw = HandCamera.Bearing + _shownLook;
        Node.Rotation = Angles.ToRotation(_shownTilt, yaw);

        _shownDistance = float.Lerp(_shownDistance, CameraDistance, Smoothing.Part(DistancePerSecond, seconds));
        (float sin, float cos) = MathF.SinCos(yaw * Angles.ToRadians);
        Orbit.LocalPosition = UnderSniper ? Vector3.Zero : new Vector3(sin, 0, cos) * -_shownDistance;
        Zoom(seconds);
    }

    protected override void OnCreated() => UpdateSwipSensivitity(PlayerSettings.Sensitivity);

    private float LookAngleOf(Vector3 direction) => Angles.Difference(HandCamera.Bearing, Angles.YawOf(direction));
}
