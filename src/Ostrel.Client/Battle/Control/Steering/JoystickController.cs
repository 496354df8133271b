using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Keeps the gear and rudder that the player orders, hands them to the ship's physics, and logs the voyage.</summary>
public abstract class JoystickController() : ShipControl(ShipDriver.Player)
{
    private Vector3 _lastPosition;
    private float _voyage;
    private long _maxKnots;

    /// <summary>Of the player's ship, while the player drives her.</summary>
    public static JoystickController? Own => GameShip.playerShip?.Node.Get<JoystickController>() is { IsShown: true } own ? own : null;

    /// <summary>The gear in force, from -1 (astern) to 2 (full ahead).</summary>
    public float Stall { get; private set; }

    /// <summary>The gear that the controls show. It comes into force once the rudder is whole.</summary>
    public int OrderedStall { get; private set; }

    /// <summary>From -1 (port) to 1 (starboard).</summary>
    public float TurningInput { get; private set; }

    /// <summary>Sets the gear whatever the damage: for scripts.</summary>
    public int UnSafeSetStall
    {
        set => Stall = OrderedStall = Math.Clamp(value, Helm.Astern, Helm.FullAhead);
    }

    public float GetTurningStallValue() => TurningInput;

    public void OnStallChanged(float gear)
    {
        OrderedStall = Math.Clamp((int)gear, Helm.Astern, Helm.FullAhead);
        if (!Ship.IsRudderDamaged)
            Stall = OrderedStall;
    }

    public void OnTurningStallChanged(float rudder)
    {
        if (!Ship.IsRudderDamaged)
            TurningInput = rudder;
    }

    public void SendDrivePacketsToServer()
    {
        if (BattleManager.Mode == BattleManager.BattleMode.PVP)
            Ship.Battle.SendDrivePackets(
                new BattleDrive { Distance = (long)GameUtil.GetWorldLengthByGameLength(_voyage), Speed = _maxKnots }
            );
    }

    protected override void OnStarted()
    {
        // Whoever has restarted his game finds his ship under way. Older clients don't tell the gear.
        UnSafeSetStall = Node.Need<GameShipRemote>().Gear ?? Ship.Physics.GearInForce;
        this.Observe(SteeringSignals.Current.Gear, OnStallChanged);
        this.Observe(SteeringSignals.Current.Rudder, OnTurningStallChanged);
        this.Observe(CarrierTopics.OnCarrierViewChanged, () => TurningInput = 0);
    }

    protected override void OnShown() => _lastPosition = Node.Position;

    protected override void OnStep()
    {
        if (Stall != OrderedStall && !Ship.IsRudderDamaged)
            Stall = OrderedStall;
        (Ship.Physics.Steer, Ship.Physics.Stall) = (TurningInput, Stall);
        _maxKnots = Math.Max(_maxKnots, (long)GameUtil.GetKtByMps(Ship.Body.Velocity.Length()));
        _voyage += Vector3.Distance(Node.Position, _lastPosition);
        _lastPosition = Node.Position;
    }

    /// <summary>The steering keys now choose whom to watch.</summary>
    protected void OnShipSink()
    {
        if (!Ship.IsLocalPlayer || GameScene.Instance is not { } screen)
            return;
        screen.HideControlButtons();
        screen.GameStallSlider.Active = false;
    }
}

/// <summary>Steers a surface ship, and reports when she runs aground.</summary>
public sealed class DDMoveController : JoystickController, IContactListener
{
    void IContactListener.OnContactBegin(in Contact contact)
    {
        bool isLand = (Engine.Layers.Mask("Terrain", "rock") >> contact.Other.Node.Layer & 1) != 0;
        if (!IsShown || !isLand || Vector3.Dot(contact.Normal, contact.RelativeVelocity) >= 0)
            return;
        BattleInfoManager.Instance?.AddInfo("BattleInfoShipOnTheRock");
        GameJoystick.Reset();
    }
}

/// <summary>Steers a submarine, and takes her to the ordered depth.</summary>
public sealed class SSMoveController : JoystickController
{
    /// <summary>The ordered depth level.</summary>
    public int Depth { get; private set; }

    public void On_OnDiveFloatDepthChanged(int level)
    {
        if (level != Depth)
            GameSoundManager.Instance.PlayUISFX("float_dive");
        Depth = level;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        this.Observe(SSControlPanel.On_OnDiveFloatDepthChanged, On_OnDiveFloatDepthChanged);
        // A player who has restarted his game finds his boat submerged as he left her. Between two levels she would bob up first.
        Depth = Ship.Physics.NearestLevel(Node.Position.Y);
        if (Depth > 0)
            Ship.Body.Position = Ship.Body.Position with { Y = Ship.Physics.DepthLevel[Depth] };
        Engine.Singles.Get<SSControlPanel>()?.ShowLevel(Depth);
    }

    protected override void OnStep()
    {
        base.OnStep();
        Ship.Physics.Depth = Depth;
    }
}
