using System.Numerics;
using Keel;
using Ostrel.Client.Ships;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Hub;

/// <summary>
/// The harbour behind the hub and its menus, with one ship in it, by day or by night as the server's clock has it. It stays
/// when the scene changes, until a battle needs the screen.
/// </summary>
public sealed class UIBackgroundScene : Component
{
    /// <summary>Posted when a ship that was asked for can't be built.</summary>
    public const string ShipNotShown = "ShipNotShown";

    /// <summary>How the ship lies: a little off the line of the quay.</summary>
    private const float ShipYaw = -10;

    private static readonly ProgramValue<UIBackgroundScene?> s_instance = new();
    private static readonly LoginValue<Action?> s_onstart = new();

    public CameraSwipe CS = null!;
    public HarbourScenery Scenery = null!;

    /// <summary>What is there only by day, and only by night: sky, lights, boats.</summary>
    public Node DayObjects = null!,
        NightObjects = null!;

    /// <summary>It is always night.</summary>
    public bool ForceNight;

    private long _currentShipProtoId = -1;
    private Routine? _building;

    /// <summary>Who waits for the ship that is being built. A skin that she is asked for meanwhile makes them wait longer.</summary>
    private Action? _awaiting;

    /// <summary>The last ship stays until the next is built, so that the berth doesn't flicker.</summary>
    private Node? _leaving;

    /// <summary>The loaded harbour, or null.</summary>
    public static UIBackgroundScene? Instance
    {
        get => s_instance.Value;
        private set => s_instance.Value = value;
    }

    /// <summary>Raised once, when the next harbour is loaded.</summary>
    public static event Action? Onstart
    {
        add => s_onstart.Value += value;
        remove => s_onstart.Value -= value;
    }

    /// <summary>Called once, when the harbour is next shown.</summary>
    public Action? PreviewShip { get; set; }

    /// <summary>Called once, with the next ship.</summary>
    public Action<Node>? OnShipCreated { get; set; }

    /// <summary>The ship on display, or null.</summary>
    public Node? TargetShip { get; private set; }

    /// <summary>The ship's skin was changed: she is made anew when she is next asked for.</summary>
    public bool ParternChanged { get; set; }

    public string ShipKeyNamePostfix { get; private set; } = "";

    public bool IsNight { get; private set; }

    /// <summary>Shows a ship of a type in place of the current one.</summary>
    /// <param name="isLock">She is away: her berth stays empty.</param>
    /// <param name="callback">Called when she is there; not if she was already.</param>
    public void ShowShipById(long shipId, bool isLock, Action? callback, string postfix)
    {
        if (TargetShip.Exists() && shipId == _currentShipProtoId && !ParternChanged && postfix == ShipKeyNamePostfix)
            return;
        _awaiting = shipId == _currentShipProtoId ? _awaiting + callback : callback;
        (ShipKeyNamePostfix, ParternChanged, _currentShipProtoId) = (postfix, false, shipId);
        (_leaving, TargetShip) = (TargetShip ?? _leaving, null);
        _building?.Stop();
        _building = Run(Fetch(shipId, isLock, postfix));
    }

    /// <summary>Paints the ship that is shown; a skin that needs another model brings that.</summary>
    /// <param name="own">The player's record of the ship, which may hide the skin.</param>
    public void SetTargetShipPattern(long ShipId, Pattern? pattern, Orvanta.Common.proto.PlayerShip? own = null)
    {
        var skin = new ShipPattern { ShipData = own, PatternId = pattern?.Id ?? -1 };
        string postfix = ItemManager.GetPatternPostfix(skin.PatternId);
        if (postfix == ShipKeyNamePostfix && TargetShip.Exists())
            Paint();
        else
            ShowShipById(ShipId, isLock: false, Paint, postfix);

        void Paint() => TargetShip?.SendDown("SetPatternOnShip", skin);
    }

    /// <summary>Draws the harbour, or leaves it undrawn behind what covers it.</summary>
    public void SetBgCameraEnable(bool flag)
    {
        CS.Node.Active = flag;
        if (flag)
            CS.ResetToNormalLookatPoint();
    }

    /// <summary>Takes the harbour from the screen, or brings it back; the ship then has to be asked for again.</summary>
    public void SetVisible(bool flag)
    {
        _currentShipProtoId = -1;
        Node.Active = flag;
    }

    public Vector3 GetShipPosition() => CS.ShipPosition;

    /// <summary>Shows the light of the hour.</summary>
    public static void RefreshBackgroundTime() => Instance?.SetBackgroundTime();

    public void RemoveSelf()
    {
        Node.Destroy();
        if (Instance == this)
            Instance = null;
    }

    protected override void OnCreated()
    {
        Instance?.RemoveSelf();
        Instance = this;
        Node.KeepAcrossScenes();
        this.Observe(PlayerSettings.SensitivityChanged, () => CS.UpdateSensitivityEvent.Raise());
    }

    protected override void OnShown()
    {
        SetBackgroundTime();
        Schedule(SetBackgroundTime, after: 1, every: 1);
        Action? preview = PreviewShip;
        PreviewShip = null;
        preview?.Invoke();
    }

    protected override void OnHidden() => Unschedule(SetBackgroundTime);

    protected override void OnStarted()
    {
        Action? waiting = s_onstart.Value;
        s_onstart.Value = null;
        waiting?.Invoke();
    }

    private void SetBackgroundTime()
    {
        IsNight = ForceNight || OnlineManager.ServerNow.Hour is >= 18 or < 6;
        (DayObjects.Active, NightObjects.Active, Scenery.IsNight) = (!IsNight, IsNight, IsNight);
    }

    private IEnumerable<Wait> Fetch(long shipId, bool isLock, string postfix)
    {
        Node? built = null;
        foreach (Wait wait in GameUtil.CreateModelShip(shipId, (ship, _) => built = ship, visible: !isLock, postfix))
            yield return wait;
        _leaving?.Destroy();
        _leaving = null;
        if (built is null)
            GiveUp();
        else
            Berth(built);
        LoadingScreen.Instance.Hide();
    }

    private void GiveUp()
    {
        (OnShipCreated, _awaiting) = (null, null);
        GameUtil.Infor("ship_not_shown");
        NotificationCenter.DefaultCenter.Announce(ShipNotShown);
    }

    private void Berth(Node ship)
    {
        ship.SetParent(Node);
        ship.LocalPose = Pose.Identity with { Rotation = Angles.ToRotation(0, ShipYaw) };
        TargetShip = ship;
        CS.Follow(ship.Need<DisplayShip>());
        UserData.GunReachOnDisplay = ship.Need<DisplayShip>().GunReach;
        (Action<Node>? created, Action? awaiting) = (OnShipCreated, _awaiting);
        (OnShipCreated, _awaiting) = (null, null);
        created?.Invoke(ship);
        awaiting?.Invoke();
    }
}
