using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>
/// Circles the ship on display: swipes turn the view, pinches and the mouse wheel bring it closer. Whatever her size and the
/// window's shape, she fills the free middle of the hub. The camera stays over open water and clear of her. A screen can
/// send it to one of her weapons.
/// </summary>
public sealed class CameraSwipe : Component
{
    private const float TurnPerSecond = 5,
        ZoomPerNotch = 0.88f,
        NotchesPerPinch = 10,
        Closest = 0.3f,
        Farthest = 1.3f;

    /// <summary>In parts of the window's height: what the hub's columns take on each side, and how large the ship is shown.</summary>
    private const float Column = 0.38f,
        NarrowestShip = 0.64f,
        WidestShip = 1.15f,
        HighestShip = 0.36f;

    /// <summary>The view is on a point this part of its distance above the water, so that she lies a little below the middle.</summary>
    private const float Rise = 0.07f;

    /// <summary>How close the camera comes to water and steel.</summary>
    private const float Clearance = 0.45f;

    /// <summary>Where the shore keeps the camera from going far enough, its view widens by up to this factor.</summary>
    private const float Widest = 1.4f;

    private DisplayShip? _ship;
    private Camera _camera = null!;
    private Vector3? _weapon;
    private float _zoom = 1,
        _halfView;
    private float _yaw,
        _pitch,
        _yawVelocity,
        _pitchVelocity,
        _distanceVelocity,
        _shift;

    public bool CanSlide = true;

    /// <summary>The view turns slowly by itself.</summary>
    public bool CameraAutoRotate = true;

    /// <summary>How far down the view can be turned, in degrees.</summary>
    public float Y_MinLimit = 2,
        Y_MaxLimit = 60;

    /// <summary>Seconds by which the view lags behind.</summary>
    public float DistanceSmooth = 0.25f,
        X_Smooth = 0.12f,
        Y_Smooth = 0.12f;

    /// <summary>Where the view is going: yaw and pitch around the ship.</summary>
    public float mouseX = 180,
        mouseY = 8;

    /// <summary>Two corners of the space in which nothing stands that the camera could run into.</summary>
    public Vector3 OpenFrom = new(-1000),
        OpenTo = new(1000);

    /// <summary>Shows the ship so many window heights left of the middle, for a menu that covers the right side.</summary>
    public float SideShift { get; set; }

    /// <summary>How far away the view is, were nothing in its way.</summary>
    public float Distance { get; private set; }

    /// <summary>The point of the ship that the view is on.</summary>
    public Vector3 ShipPosition { get; private set; }

    /// <summary>Degrees by which a swipe over half the screen turns the view.</summary>
    public float X_MouseSensitivity { get; private set; }

    public float Y_MouseSensitivity { get; private set; }

    /// <summary>For whoever changes the setting.</summary>
    public Signal UpdateSensitivityEvent { get; } = new();

    private Gestures Gestures => Engine.Input.Gestures;

    /// <summary>Takes the ship to circle, and shows all of her.</summary>
    public void Follow(DisplayShip ship)
    {
        (_ship, _zoom) = (ship, 1);
        ResetToNormalLookatPoint();
    }

    public void UpdateSwipSensitivity()
    {
        float sensitivity = PlayerSettings.Sensitivity;
        (X_MouseSensitivity, Y_MouseSensitivity) = (720 * sensitivity, 360 * sensitivity);
    }

    /// <summary>Leaves a weapon and looks at the ship, from as far as the player last chose.</summary>
    public void ResetToNormalLookatPoint() => _weapon = null;

    protected override void OnCreated()
    {
        _camera = Node.Need<Camera>();
        (_yaw, _pitch, _halfView) = (mouseX, mouseY, MathF.Tan(_camera.FieldOfView / 2 * Angles.ToRadians));
        UpdateSwipSensitivity();
        UpdateSensitivityEvent.Add(UpdateSwipSensitivity);
        this.Observe(ShipTopics.LookAtComponent, args => ChangeLookAtShipComponent(args.FirstOrDefault() as string));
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

    protected override void OnLateFrame()
    {
        if (!_ship.Exists())
            return;
        float passed = Engine.Time.Delta,
            lag = _weapon is null ? 1 : 4;
        if (CameraAutoRotate && _weapon is null)
            mouseX += TurnPerSecond * passed;
        _yaw = Smoothing.Damp(_yaw, mouseX, ref _yawVelocity, X_Smooth * lag, passed);
        _pitch = Smoothing.Damp(_pitch, mouseY, ref _pitchVelocity, Y_Smooth * lag, passed);
        Node.Rotation = Angles.ToRotation(_pitch, _yaw);

        (Vector3 point, float distance) = Goal(_ship);
        if (Distance == 0)
            (ShipPosition, Distance) = (point, distance);
        ShipPosition = Vector3.Lerp(ShipPosition, point, Smoothing.Part(1 / DistanceSmooth, passed));
        Distance = Smoothing.Damp(Distance, distance, ref _distanceVelocity, DistanceSmooth, passed);
        Place(_ship);
        _shift = float.Lerp(_shift, SideShift, Smoothing.Part(1 / DistanceSmooth, passed));
        Node.Rotation = Angles.ToRotation(_pitch, _yaw + MathF.Atan(2 * _shift * _halfView) / Angles.ToRadians);
    }

    private (Vector3 Point, float Distance) Goal(DisplayShip ship)
    {
        if (_weapon is { } weapon)
            return (weapon, MathF.Max(ship.Width * 2, 2) * 1.2f);
        Vector2 window = Engine.Ui.WindowSize;
        float wide = Math.Clamp(window.X / MathF.Max(window.Y, 1) - 2 * Column, NarrowestShip, WidestShip);
        var framing = ShipFraming.Of(ship.Hull, ship.ToOwn(Node.Forward), new Vector2(wide, 2 * HighestShip) * _halfView);
        float distance = framing.Distance * _zoom;
        return (ship.Node.WorldPose.ToOutside(new Vector3(0, MathF.Max(distance * Rise, ship.Hull.Max.Y / 4), framing.Along)), distance);
    }

    private void Place(DisplayShip ship)
    {
        Vector3 back = -Node.Forward;
        Bounds around = new(ship.Hull.Min - new Vector3(Clearance), ship.Hull.Max + new Vector3(Clearance));
        float least = ShipFraming.WayOut(around, ship.ToOwn(ShipPosition - ship.Node.Position), ship.ToOwn(back));
        float most = ShipFraming.WayOut(new Bounds(OpenFrom, OpenTo), ShipPosition, back);
        float distance = MathF.Min(MathF.Max(Distance, least), most);
        Vector3 place = ShipPosition + back * distance;
        Node.Position = place with { Y = MathF.Max(place.Y, Clearance) };
        _camera.FieldOfView = 2 * MathF.Atan(_halfView * Math.Clamp(Distance / distance, 1, Widest)) / Angles.ToRadians;
    }

    private void HandleOn_Swipe(Swipe swipe)
    {
        if (!CanSlide)
            return;
        Vector2 part = swipe.Delta / (Engine.Ui.WindowSize / 2);
        mouseX += X_MouseSensitivity * part.X;
        mouseY = Math.Clamp(mouseY - Y_MouseSensitivity * part.Y, Y_MinLimit, Y_MaxLimit);
        ResetToNormalLookatPoint();
    }

    private void HandleOn_Pinch(float apart) => HandleOn_ScrollWheel(NotchesPerPinch * apart / (Engine.Ui.WindowSize.X / 2));

    private void HandleOn_ScrollWheel(float notches) => _zoom = Math.Clamp(_zoom * MathF.Pow(ZoomPerNotch, notches), Closest, Farthest);

    /// <summary>Swings the short way round to the ship's first weapon of a kind; without one it looks at all of her.</summary>
    /// <param name="component">Key name of the kind.</param>
    private void ChangeLookAtShipComponent(string? component)
    {
        if (!_ship.Exists())
            return;
        _weapon = component is null ? null : _ship.PlaceOf(component);
        if (_weapon is not null)
            (mouseX, mouseY) = (_yaw + Angles.Difference(_yaw, Angles.FromRotation(_ship.Node.Rotation).Y - 90), 22);
    }
}
