using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>The one way to steer the battle camera: whom it follows, its state, the carrier's top view and shaking.</summary>
/// <remarks>
/// It moves the parts of the rig itself, in order and before the late frame, so that the aim point and everything on the HUD see the
/// view that will be drawn.
/// </remarks>
[Single]
public sealed partial class GameCameraController : Component
{
    private const float InputPerPixel = 0.6f,
        WreckTilt = 8,
        WreckDistanceScale = 1.4f;

    public HandHeldCamera HandCamera = null!;
    public GameFreeLookCamera FreeCamera = null!;
    public ProtectCameraFromWall WallGuard = null!;

    /// <summary>Stands the level views further back, which lifts the ship clear of the controls at the bottom of the screen.</summary>
    public float DistanceScale = 1;

    /// <summary>Moves the free-look node instead of the rig; enabled only while the carrier view is on.</summary>
    public CarrierCameraController? CarrierCamera;

    private readonly CameraShake _shake = new();

    /// <summary>While the mouse is free, dragging over the sea turns the view.</summary>
    private Vector2 _dragged;

    public static GameCameraController? Instance => Engine.Current.Singles.Get<GameCameraController>();

    /// <summary>The player's ship, or the one he watches after sinking; null in between.</summary>
    public GameShip? FollowedShip
    {
        get => field.Exists() ? field : null;
        private set;
    }

    public Node? CameraFollowTransform => FollowedShip?.Node;

    /// <summary>The lock stays on its ship for as long as she is in view.</summary>
    public bool StayLocking { get; set; }

    public bool IsCarrierView { get; private set; }

    /// <summary>False while a script or the carrier view has the camera.</summary>
    public bool IsRigEnabled { get; private set; } = true;

    public Signal<GameShip?> FollowedShipChanged { get; } = new();

    private bool AutoAim { get; set; } = true;

    public bool IsAutoAim() => AutoAim && CurState != StateType.sniper;

    /// <summary>Starts in the gun view, looking along her heading. With null the camera stays where it is.</summary>
    public void SetCameraFollowTransform(GameShip? ship)
    {
        FollowedShip = ship;
        HandCamera.FollowTransform = ship?.Node;
        if (ship is not null)
        {
            ProjectilesContainer.Instance.Spectated = ship;
            FreeCamera.LookAlong(ship.Node.Forward);
            OnBegin(StateType.bullet);
            FreeCamera.JumpToOrbit();
        }
        FollowedShipChanged.Raise(ship);
    }

    /// <summary>The rig rides above that mount until the gun view returns.</summary>
    public void SetTorpedoTurretPivot(Node mount) => HandCamera.FollowTransform = mount;

    public void SetFreeCameraTiltAngle(float degrees) => FreeCamera.SetWorldTiltAngle(degrees);

    /// <summary>The view turns with that enemy from now on. A submarine's view never does, nor any view with a dived ship.</summary>
    public void SetHandCameraEnemyTarget(Node? enemy)
    {
        bool tracks = GameShip.playerShip is { ShipType: not GameShip.GameShipType.Submarine } && enemy is { Position.Y: > -0.5f and < 1 };
        if (IsRigEnabled)
            HandCamera.SetTarget(tracks ? enemy : null);
    }

    public void SetCameraHeight(float height) => HandCamera.CameraHeight = height;

    public void SetCameraHeightAndDistance(float height, float distance) =>
        (HandCamera.CameraHeight, FreeCamera.CameraDistance) = (height, distance);

    /// <summary>A further call restarts the time.</summary>
    public void ShakeCamera(float seconds) => _shake.Start(seconds);

    public void RestShakeCameraFlag() => _shake.Start(0);

    /// <summary>A disabled rig keeps its pose, and whoever disabled it may move the camera.</summary>
    public void SetEnable(bool flag)
    {
        IsRigEnabled = flag;
        // The lock may have changed meanwhile.
        SetHandCameraEnemyTarget(GameShip.playerShip?.Radar.lockTarget?.Node);
    }

    public void SetCarrierView(bool flag)
    {
        IsCarrierView = flag;
        SetEnable(!flag);
        CarrierCamera?.Enabled = flag;
    }

    public void ResetWorldPosition(Node above) => Node.Position = above.Position + Vector3.UnitY * HandCamera.CameraHeight;

    public void PlayTrackAnimation() => Node.GetOrAdd<ShellTracker>().Play(this);

    public bool CheckTorpedoIsLocked() => GameShip.playerShip?.Weapons.TorpedoTubes.Exists(static tube => tube.IsTargetLocked()) == true;

    protected override void OnCreated()
    {
        OnAutoAimChanged(PlayerSettings.AutoAim ? 1 : 0);
        CarrierCamera?.Enabled = false;
        this.Observe(SniperTopics.ModeChanged, args => OnSinperModeChange((bool)args[0]!));
        this.Observe(DDControlPanel.On_AttackModeChange, On_AttackModeChange);
        this.Observe(Engine.Input.Gestures.Swiped, swipe => _dragged += swipe.Delta);
    }

    protected override void OnStarted()
    {
        BattleManager battle = BattleManager.Current;
        battle.PlayerShipLoaded.Add(SetCameraFollowTransform);
        battle.ShipLocked.Add(ship => SetHandCameraEnemyTarget(ship?.Node));
        if (GameShip.playerShip is { } own)
            SetCameraFollowTransform(own);
    }

    protected override void OnFrame()
    {
        if (FollowedShip is { isSunk: true } wreck)
            LetGoOf(wreck);
        Vector2 look = (Engine.Input.Mouse.Look + _dragged) * InputPerPixel;
        _dragged = Vector2.Zero;
        if (!IsRigEnabled)
            return;
        float seconds = Engine.Time.Delta;
        UpdateInput(look);
        FreeCamera.Turn(seconds);
        HandCamera.Follow(seconds);
        FreeCamera.Place(seconds);
        FreeCamera.Node.LocalPosition = _shake.Advance(seconds);
        WallGuard.Guard(FreeCamera.Orbit.LocalPosition.Length(), seconds);
    }

    private void OnAutoAimChanged(int value)
    {
        AutoAim = value == 1 || GameScene.IsInBattleTutorial();
        if (AutoAim && CurState is StateType.bullet or StateType.torpedo)
            SetFreeCameraTiltAngle(0);
    }

    /// <summary>The rig stays above where she sinks, and steps back so that she goes down in full view.</summary>
    private void LetGoOf(GameShip wreck)
    {
        NotificationCenter.DefaultCenter.Announce(SniperTopics.Close);
        if (IsCarrierView)
            SetCarrierView(false);
        SetCameraHeightAndDistanceRelativeToShip(StateType.bullet);
        ResetWorldPosition(wreck.Node);
        SetCameraFollowTransform(null);
        SetFreeCameraTiltAngle(WreckTilt);
        FreeCamera.CameraDistance *= WreckDistanceScale;
    }
}
