using System.Numerics;
using Hawser;
using Keel;
using Orvanta.Common.Battle;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>
/// A carrier's squadron: one networked object that flies as one body. Its owner's client runs the sortie; the others steer their copy
/// towards the same target and follow the owner's reports.
/// </summary>
public abstract partial class GamePlane : HWBehaviour
{
    private const float LitSeconds = 1;

    private double _litUntil;

    public float FlyHeight = 30,
        AttackHeight = 25,
        LandingHeight = 5;

    /// <summary>Also the id of its network object.</summary>
    public int PlaneId => Data.ObdectId;

    public long PlayerId => Carrier.playerId;

    public GameShip Carrier { get; private set; } = null!;

    public PlaneData Data { get; private set; } = null!;

    public PlaneType PlaneType => Data.Type;

    /// <summary>Where on the carrier it starts and lands.</summary>
    public Node DeckPoint { get; private set; } = null!;

    public Body Body => field ??= Node.Need<Body>();

    public PlaneState State { get; private set; }

    public bool OnCarrier => State is PlaneState.Ready or PlaneState.Landing or PlaneState.Supplying or PlaneState.ReLoading;

    public bool IsAirborne => !OnCarrier && State != PlaneState.Destroy;

    public bool CanControl => State is PlaneState.Ready or PlaneState.TakeOff or PlaneState.Flying;

    /// <summary>In the air with a target.</summary>
    public bool IsOutbound => State is PlaneState.TakeOff or PlaneState.Flying or PlaneState.Attacking;

    /// <summary>The weapons are released and not yet replaced.</summary>
    public bool AmmunitionExhausted { get; private set; }

    /// <summary>Null when the order names a point, or the ship was lost from sight.</summary>
    public GameShip? TargetShip
    {
        get => field.Exists() ? field : null;
        private set;
    }

    /// <summary>The ordered point, or where a lost target was last seen.</summary>
    public Vector3 TargetPosition { get; private set; }

    public float CruiseSpeed => GameUtil.GetPlaneMpsByKt((float)Data.Velocity);

    public float Speed =>
        CruiseSpeed
        * State switch
        {
            PlaneState.Attacking => AttackPace,
            PlaneState.Returning => ReturnPace,
            _ => 1,
        };

    /// <summary>Degrees a second.</summary>
    public float turnSpeed => (float)Data.TurnSpeed;

    public float AttackDistance => GameUtil.GetGameLengthByWorldLength((float)Data.AttackDistance);

    /// <summary>The other side sees it, for a second after each sighting.</summary>
    public bool Lighten
    {
        get => IsAirborne && Engine.Time.Now < _litUntil;
        set => _litUntil = value ? Engine.Time.Now + LitSeconds : 0;
    }

    /// <summary>The local player sees it.</summary>
    public bool Visible { get; private set; }

    public Signal<bool> VisibleChanged { get; } = new();

    public Signal<GamePlane> StateChanged { get; } = new();

    /// <summary>A new order arrived, or the target was lost.</summary>
    public Signal TargetChanged { get; } = new();

    private BattleManager Battle => Carrier.Battle;

    private SphereCollider Collider => field ??= Node.Need<SphereCollider>();

    /// <summary>Called by the spawner before the squadron's components are created.</summary>
    public void SetData(PlaneData data, GameShip carrier, Node deckPoint)
    {
        (Data, Carrier, DeckPoint) = (data, carrier, deckPoint);
        TargetPosition = deckPoint.Position with { Y = FlyHeight };
        (Node.Position, Node.Rotation) = (deckPoint.Position, deckPoint.Rotation);
        (Collider.Radius, Collider.Enabled) = (data.TeamAlivePlanes * SquadronFormation.Spacing / 2, false);
    }

    /// <summary>Takes off if it is ready; a squadron in the air only changes its target.</summary>
    public void GoToAttack(GameShip ship)
    {
        if (!CanControl)
            return;
        AimAt(ship, ship.Body.Position);
        SendTarget();
        Launch();
    }

    /// <inheritdoc cref="GoToAttack(GameShip)"/>
    public void GoToAttack(Vector3 point)
    {
        if (!CanControl)
            return;
        AimAt(null, point);
        SendTarget();
        Launch();
    }

    public void GoBack()
    {
        if (State is PlaneState.Flying or PlaneState.Attacking)
            ChangeState(PlaneState.Returning);
    }

    /// <summary>Where the screen draws the end of its way.</summary>
    public virtual Vector3 GetTargetPositionForUIDraw() =>
        State is PlaneState.Returning or PlaneState.Landing ? Carrier.Node.Position
        : IsOutbound && TargetShip is { } ship ? ship.Node.Position with { Y = FlyHeight }
        : TargetPosition;

    protected override void OnCreated()
    {
        ListenToOwner();
        if (Carrier.IsLocalPlayer)
            this.Observe(BattleManager.AddBuffOnPlane, args => AddBuffOnPlane((BuffStatusInfo)args[0]!));
    }

    protected override void OnFrame() => RefreshVisibility();

    protected override void OnDestroyed() => Battle.RemoveGamePlane(this);

    /// <summary>Sends the attack's statistics to the server.</summary>
    protected void ReportAttack(BattleAttackType type, double damage)
    {
        if (BattleManager.Mode != BattleManager.BattleMode.PVP || Data.TeamAlivePlanes < 1)
            return;
        var attack = new BattleAttack
        {
            Count = (int)(Data.TeamAlivePlanes * Data.CarryBullets),
            Type = type,
            Value = (int)damage,
            At = OnlineManager.ServerNowTimestamp,
        };
        attack.LauncherIds.Add(PlaneId);
        Battle.SendAttackPackets(attack);
    }

    /// <summary>
    /// After a lost link the server may not know that the squadron has taken off, so that flak would not harm it, or that it has landed and
    /// its losses are replaced. The server ignores what it knows already.
    /// </summary>
    internal void RepeatCommand()
    {
        if (!identity.isMine || State == PlaneState.Destroy)
            return;
        if (State is PlaneState.Supplying or PlaneState.ReLoading or PlaneState.Ready)
            Resupply();
        SendCommand(IsAirborne ? PlaneCommandId.TakeOff : PlaneCommandId.Land);
    }

    private void AimAt(GameShip? ship, Vector3 point)
    {
        (TargetShip, TargetPosition) = (ship, point with { Y = FlyHeight });
        TargetChanged.Raise();
    }

    private void Launch()
    {
        if (State == PlaneState.Ready)
            TakeOff();
        SendCommand(PlaneCommandId.TakeOff);
    }

    private void SendCommand(PlaneCommandId command) =>
        Battle.Reports.Send(
            HawserPacket.Packet.PlaneCommand,
            new PlaneCommand
            {
                ObjectId = PlaneId,
                Command = command,
                Now = OnlineManager.ServerNowTimestamp,
            }
        );

    private void RefreshVisibility()
    {
        bool visible = Carrier.isAlliance ? IsAirborne : Lighten;
        if (visible != Visible)
            VisibleChanged.Raise(Visible = visible);
    }
}
