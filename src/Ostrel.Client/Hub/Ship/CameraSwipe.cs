using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>
/// Circles the ship on display: swipes turn the view, pinches and the mouse wheel bring it closer. From the side the whole
/// ship is in the picture, from ahead or astern the near end of her. A screen can send it to one of her weapons.
/// </summary>
public sealed class CameraSwipe : Component
{
    private const string LookAtComponent = "ChangeLookAtShipComponentNotify";
    private const float NormalHeight = 1.35f, NotchesPerUnit = 10, TurnPerSecond = 5;

    private DisplayShip? _ship;
    private Vector3 _goal, _velocity;
    private float _heightOffset = NormalHeight, _angle = 90;
    private float _desiredDistance, _distanceSwipe, _distanceVelocity;
    private float? _goalYaw;

    public bool CanSlide = true;

    /// <summary>The view turns slowly by itself.</summary>
    public bool CameraAutoRotate = true;

    /// <summary>How much closer a pinch over half the screen brings the ship.</summary>
    public float MouseWheelSensitivity = 5;

    /// <summary>How far up and down the view can be turned, in degrees.</summary>
    public float Y_MinLimit = -40, Y_MaxLimit = 80;

    /// <summary>Seconds by which the view lags behind.</summary>
    public float DistanceSmooth = 0.05f, X_Smooth = 0.05f, Y_Smooth = 0.1f;

    /// <summary>Where the view stands: yaw and pitch around the ship.</summary>
    public float mouseX = 180, mouseY;

    public float Distance = 15;

    /// <summary>The point of the ship that the view is on.</summary>
    public Vector3 ShipPosition { get; private set; }

    /// <summary>How close the view comes and how far it goes: the ship's size decides.</summary>
    public float DistanceMin { get; private set; } = 3;

    public float DistanceMax { get; private set; } = 25;

    /// <summary>Degrees by which a swipe over half the screen turns the view.</summary>
    public float X_MouseSensitivity { get; private set; }

    public float Y_MouseSensitivity { get; private set; }

    /// <summary>For whoever changes the setting.</summary>
    public Signal UpdateSensitivityEvent { get; } = new();

    private Gestures Gestures => Engine.Input.Gestures;

    /// <summary>Takes the ship to circle.</summary>
    public void Follow(DisplayShip ship)
    {
        _ship = ship;
        ShipPosition = _goal = ship.Node.Position;
        DistanceMin = MathF.Max(ship.Width * 2, 2);
        DistanceMax = ship.Length * 0.5f;
        _distanceSwipe = _desiredDistance = (DistanceMin + DistanceMax) * 0.8f;
    }

    public void UpdateSwipSensitivity()
    {
        float sensitivity = Engine.Preferences.GetFloat("SwipSensitivity", 0.5f);
        (X_MouseSensitivity, Y_MouseSensitivity) = (720 * sensitivity, 360 * sensitivity);
    }

    /// <summary>Leaves a weapon and looks at the whole ship.</summary>
    public void ResetToNormalLookatPoint()
    {
        if (_ship.Exists()) RefreshTargetLookPoint(_ship);
        (_heightOffset, _goalYaw) = (NormalHeight, null);
    }

    public void ResetToNormalLookatAndDistance()
    {
        if (!_ship.Exists()) return;
        ResetToNormalLookatPoint();
        _desiredDistance = _distanceSwipe;
    }

    protected override void OnCreated()
    {
        UpdateSwipSensitivity();
        UpdateSensitivityEvent.Add(UpdateSwipSensitivity);
        NotificationCenter.DefaultCenter.AddObserver(this, LookAtComponent, args => ChangeLookAtShipComponent(args.FirstOrDefault() as string));
    }

    protected override void OnShown()
    {
        Gestures.Swiped.Add(HandleOn_Swipe);
        Gestures.Pinched.Add(HandleOn_Pinch);
        Gestures.WheelTurned.Add(HandleOn_ScrollWheel);
    }

    protected override void OnHidden()
    {
        Gestures.Swiped.Remove(HandleOn_Swipe);
        Gestures.Pinched.Remove(HandleOn_Pinch);
        Gestures.WheelTurned.Remove(HandleOn_ScrollWheel);
    }

    protected override void OnDestroyed() => NotificationCenter.DefaultCenter.RemoveObserver(this, LookAtComponent);

    protected override void OnLateFrame()
    {
        if (!_ship.Exists()) return;
        if (_goalYaw is null && _heightOffset == NormalHeight) RefreshTargetLookPoint(_ship);
        float passed = Engine.Time.Delta;
        if (CameraAutoRotate) mouseX += TurnPerSecond * passed;
        Distance = Smoothing.Damp(Distance, _desiredDistance, ref _distanceVelocity, DistanceSmooth, passed);
        ShipPosition = Vector3.Lerp(ShipPosition, _goal, Smoothing.Part(2, passed));

        Vector3 lookAt = ShipPosition + new Vector3(0, _heightOffset, 0);
        Vector3 wanted = lookAt + Vector3.Transform(new Vector3(0, 0, -Distance), Angles.ToRotation(mouseY, mouseX));
        Vector3 at = Node.Position;
        Node.Position = new Vector3(
            Smoothing.Damp(at.X, wanted.X, ref _velocity.X, X_Smooth, passed),
            Smoothing.Damp(at.Y, wanted.Y, ref _velocity.Y, Y_Smooth, passed),
            Smoothing.Damp(at.Z, wanted.Z, ref _velocity.Z, X_Smooth, passed));
        Node.LookAt(lookAt);

        if (_goalYaw is not { } yaw) return;
        mouseX += (yaw - mouseX) * Smoothing.Part(2, passed);
        if (MathF.Abs(yaw - mouseX) < 1) _goalYaw = null;
    }

    private void HandleOn_Swipe(Swipe swipe)
    {
        if (!CanSlide) return;
        Vector2 part = swipe.Delta / (Engine.Ui.WindowSize / 2);
        mouseX += X_MouseSensitivity * part.X;
        mouseY = Math.Clamp((mouseY - Y_MouseSensitivity * part.Y) % 360, Y_MinLimit, Y_MaxLimit);
        ResetToNormalLookatPoint();
    }

    private void HandleOn_Pinch(float apart) => ComeCloser(apart / (Engine.Ui.WindowSize.X / 2));

    private void HandleOn_ScrollWheel(float notches) => ComeCloser(notches / NotchesPerUnit);

    private void ComeCloser(float units)
    {
        _desiredDistance = Math.Clamp(_desiredDistance - units * MouseWheelSensitivity, DistanceMin, DistanceMax);
        if (_ship.Exists()) _distanceSwipe = _desiredDistance / Nearness(_ship);
    }

    /// <summary>Looking along the ship moves the point to her near end; that and looking down bring the view closer.</summary>
    private void RefreshTargetLookPoint(DisplayShip ship)
    {
        float nearness = Nearness(ship);
        float along = Steepness * ship.Length * MathF.Cos(_angle * Angles.ToRadians) * -0.5f;
        _goal = ship.Node.Position + new Vector3(0, 0, along);
        _desiredDistance = Math.Clamp(nearness * _distanceSwipe, DistanceMin, DistanceMax);
    }

    /// <summary>0 looking straight down, 1 at the horizon.</summary>
    private float Steepness => Angles.Between(Node.Forward, -Vector3.UnitY) / 90;

    /// <summary>The part of the distance from abeam that is left in the present direction.</summary>
    private float Nearness(DisplayShip ship)
    {
        if (Steepness > 0.12f) _angle = Math.Clamp(Angles.Between(Node.Forward, ship.Node.Forward), 2, 175);
        return MathF.Max(Steepness * MathF.Sin(_angle * Angles.ToRadians), 0.02f);
    }

    /// <summary>Goes up to the ship's first weapon of a kind; without one it looks at all of her.</summary>
    /// <param name="component">Key name of the kind.</param>
    private void ChangeLookAtShipComponent(string? component)
    {
        if (!_ship.Exists()) return;
        if (component is null || _ship.PlaceOf(component) is not { } weapon)
        {
            ResetToNormalLookatAndDistance();
            return;
        }
        _goal = weapon;
        _goalYaw = mouseX + Angles.Difference(mouseX, Angles.FromRotation(_ship.Node.Rotation).Y - 90);
        (mouseY, _heightOffset, _desiredDistance) = (22, 0, DistanceMin * 1.2f);
    }
}
