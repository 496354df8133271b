using System.Numerics;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Turns a robot's destination, gear and depth into rudder and throttle in every step, and backs off after a collision.</summary>
public sealed class AIMoveController() : ShipControl(ShipDriver.Robot), IContactListener
{
    public const float FullAhead = 2;

    private NavAgent _agent = null!;
    private Lookout _lookout = null!;
    private CollisionRecovery _recovery = null!;
    private float _voyage;
    private long _maxSpeed;

    /// <summary>Where the ship was spawned, until a task or a script sets it.</summary>
    public Vector3 TargetPosition { get; set; }

    public bool CollisionOccur => _recovery.IsTouching;

    /// <summary>The depth level to hold, 0 to 3.</summary>
    public int Depth { get; set; }

    /// <summary>The gear to hold, from -1 to 2.</summary>
    public float Stall { get; set; } = FullAhead;

    public float Level1Depth => Ship.Physics.DepthLevel[1];

    /// <summary>The water that this ship can sail; null on the open sea.</summary>
    public NavMesh? Waters => _agent.Mesh;

    /// <summary>On: round land and other ships. Off: straight at the destination.</summary>
    public void SetNavAgentEnabled(bool isEnabled) => _agent.Enabled = isEnabled;

    public void SetAgentSpeed(float gear) => _agent.Speed = GameUtil.GetMpsByKt(Ship.maxVelocity) * gear * 0.5f;

    public void CancelAstern() => _recovery.ShouldAstern = false;

    void IContactListener.OnContactBegin(in Contact contact) => _recovery.Begin(contact);

    void IContactListener.OnContactEnd(in Contact contact) => _recovery.End(contact);

    protected override void OnCreated()
    {
        _agent = Node.Part<NavAgent>("Navigator");
        _agent.Radius = Ship.ShipLength / 2;
        _lookout = new Lookout(Ship);
        _recovery = new CollisionRecovery(Ship);
        TargetPosition = Ship.locationPos;
    }

    protected override void OnShown()
    {
        _recovery.Forget();
        Depth = Ship.Physics.Depth;
    }

    protected override void OnStep()
    {
        _recovery.Update();
        ShipPhysics physics = Ship.Physics;
        physics.Steer =
            !_agent.Enabled ? SteerStraight()
            : _recovery.IsAlongside ? 0
            : SteerByNavigation();
        physics.Stall =
            !Ship.Battle.GamePrepareFinished ? 0
            : _recovery.ShouldAstern ? -1
            : Stall;
        physics.Depth = _recovery.ShouldStayDown ? Math.Max(Depth, 1) : Depth;

        float knots = GameUtil.GetKtByMps(Ship.Body.Velocity.Length());
        _maxSpeed = Math.Max(_maxSpeed, (long)knots);
        _voyage += GameUtil.GetWorldLengthByGameLength(Ship.Body.Velocity.Length() * Engine.Time.StepLength);
    }

    private static float Sign(float value) => value < 0 ? -1 : 1;

    private float SteerByNavigation()
    {
        _agent.Destination = TargetPosition;
        Vector3 way = InShipFrame(_lookout.Correct(_agent.DesiredVelocity));
        float rudder = way.Z < 0 ? Sign(way.X) : Math.Clamp(way.X, -1, 1);
        // Going astern, the same rudder would swing the bow away from the course and back into the obstacle.
        return Ship.Physics.ForwardSpeed < 0 ? -rudder : rudder;
    }

    private float SteerStraight()
    {
        Vector3 way = InShipFrame(TargetPosition - Ship.Body.Position);
        return way.Z > 0 || _recovery.ShouldAstern ? Sign(way.X) : way.X / MathF.Max(way.Length(), 1e-6f);
    }

    private Vector3 InShipFrame(Vector3 direction) => Vector3.Transform(direction, Quaternion.Conjugate(Ship.Body.Rotation));

    private void OnShipPropertyChanged()
    {
        SetAgentSpeed(FullAhead);
        _agent.LookAhead = Math.Clamp(_agent.Speed / MathF.Max(Ship.maxTurningVelocity, 1e-3f), 15, 40);
    }

    private void SendDrivePacketsToServer()
    {
        if (BattleManager.Mode == BattleManager.BattleMode.PVP && Ship.IsLocalPlayer && _voyage > 0)
            Ship.Battle.SendDrivePackets(new BattleDrive { Distance = (long)_voyage, Speed = _maxSpeed });
    }
}
