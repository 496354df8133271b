using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// The carrier's top view: high above the sea, facing north, panned by mouse and keys. It runs while it is enabled. The battle is still
/// heard from the ship: up there it would be silent.
/// </summary>
public sealed class CarrierCameraController : Component
{
    private const float EarHeight = 12;

    private const float BaseMapWidth = 768,
        OpenSeaWidth = 2048,
        LookAhead = 32,
        CatchUpRate = 8;

    // In camera heights, so that the picture moves alike on every map.
    private const float PanPerPixel = 0.003f,
        PanPerSecond = 1.5f;

    private Vector2 _mapRange,
        _dragged;

    /// <summary>The point in the middle of the view. It stays for the next time that the view opens.</summary>
    private Vector3? _focus;
    private Quaternion _originRotation;
    private float _sensitivity;
    private MapIcon? _frame;
    private Node _ear = null!;

    public float cameraHeight { get; private set; }

    /// <summary>Off while the mouse does something else.</summary>
    public bool FollowsMouse { get; set; } = true;

    /// <summary>From the point in the middle of the view to the camera.</summary>
    private Vector3 Offset => new Vector3(0, 1, -1 / MathF.Tan(Constants.CameraAngle * Angles.ToRadians)) * cameraHeight;

    public void UpdateSwipSensivitity(float sensitivity) => _sensitivity = sensitivity;

    protected override void OnCreated()
    {
        _sensitivity = PlayerSettings.Sensitivity;
        _ear = new Node("Ear", Node, active: false);
        _ear.Add<SoundListener>();
        this.Observe(Engine.Input.Gestures.Swiped, swipe => _dragged += swipe.Delta);
    }

    protected override void OnShown()
    {
        _mapRange = BattleManager.Instance?.MapSize ?? default;
        cameraHeight = MathF.Max(1, (_mapRange.X > 0 ? _mapRange.X : OpenSeaWidth) / BaseMapWidth) * Constants.CameraHeight;
        (_originRotation, _dragged) = (Node.LocalRotation, Vector2.Zero);
        _focus ??= PlaneSteering.Flat(GameShip.playerShip?.Node is { } ship ? ship.Position + ship.Forward * LookAhead : Node.Position);
        Node.Rotation = Angles.ToRotation(Constants.CameraAngle, 0);
        _ear.Active = true;
    }

    protected override void OnHidden()
    {
        _ear.Active = false;
        Node.LocalRotation = _originRotation;
        _frame?.Node.Active = false;
        BattleMap.Instance?.View.Follows = GameShip.playerShip?.Node;
    }

    protected override void OnFrame()
    {
        InputState input = Engine.Input;
        float seconds = Engine.Time.Delta;
        // A drag holds on to the sea, the captured mouse moves the aim point over it.
        Vector2 pan = ((FollowsMouse ? input.Mouse.Look : default) - _dragged) * (PanPerPixel * _sensitivity);
        _dragged = Vector2.Zero;
        if (!MouseCapture.IsPanelOpen && !Engine.Ui.Locks.IsLocked)
            pan += new Vector2(Axis(KeyAction.Starboard, KeyAction.Port), Axis(KeyAction.Ahead, KeyAction.Astern)) * PanPerSecond * seconds;
        Vector3 focus = _focus.GetValueOrDefault() + new Vector3(pan.X, 0, pan.Y) * cameraHeight;
        if (_mapRange != Vector2.Zero)
            focus = Vector3.Clamp(focus, Vector3.Zero, new Vector3(_mapRange.X, 0, _mapRange.Y));
        _focus = focus;
        Node.Position = Vector3.Lerp(Node.Position, focus + Offset, Smoothing.Part(CatchUpRate, seconds));
        Node.Rotation = Angles.ToRotation(Constants.CameraAngle, 0);
        if (GameShip.playerShip?.Node is { } ship)
            _ear.Position = ship.Position + Vector3.UnitY * EarHeight;
        ShowOnMap();
    }

    /// <summary>The mini-map goes with the view, and frames what it shows.</summary>
    private void ShowOnMap()
    {
        if (BattleMap.Instance is not { } map || Engine.Graphics.MainCamera is not { } camera)
            return;
        map.View.Follows = Node;
        _frame ??= map.Add("CarrierCamera", Node);
        (_frame.Target, _frame.Place, _frame.Node.Active) = (null, Node.Position - Offset, true);
        float height = 2 * Offset.Length() * MathF.Tan(camera.FieldOfView * Angles.ToRadians / 2) * map.View.Scale;
        Vector2 screen = GameScene.Instance!.Screen.Size;
        _frame.Node.Need<Widget>().Size = Vector2.Round(screen * (height / screen.Y));
    }

    private float Axis(KeyAction more, KeyAction less) => (Engine.Input.IsDown(more) ? 1 : 0) - (Engine.Input.IsDown(less) ? 1 : 0);

    public static class Constants
    {
        public const float CameraAngle = 70,
            CameraHeight = 80;
    }
}
