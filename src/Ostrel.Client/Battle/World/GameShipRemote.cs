using System.Numerics;
using Hawser;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Exactly one client simulates each ship. On that client this reports her pose; on the others it extrapolates the reports and eases
/// the hull towards them. It also picks the driver whenever the owner changes.
/// </summary>
public sealed class GameShipRemote : ShipComponent
{
    private const byte SyncAllCall = 61,
        PositionCall = 62,
        RotationCall = 63,
        GearCall = 64,
        VelocityCall = 65,
        OwnerCall = 66;
    private const double PositionPeriod = 2,
        MotionPeriod = 0.5;
    private const float FollowRate = 2,
        SmallestMove = 1,
        SmallestTurn = 0.1f;

    /// <summary>
    /// Seconds for which a report is extrapolated. One that claims to be older comes from a wrong clock, and after a lost link a copy that
    /// sailed on would cross the islands.
    /// </summary>
    private const float OldestReport = 5;

    private Vector3 _position,
        _velocity;
    private Quaternion _rotation;
    private double _heardAt;

    /// <summary>What whoever runs the ship has last ordered of her engine; null while nobody has told.</summary>
    public int? Gear { get; private set; }

    private Body Body => Ship.Body;

    public static BattleManager.AIType GetAIType(GameShip.GameShipType type) =>
        (BattleManager.IsMatch, type) switch
        {
            (false, GameShip.GameShipType.Submarine) => BattleManager.AIType.PVESubmarine,
            (false, _) => BattleManager.AIType.PVEDestroyer,
            (_, GameShip.GameShipType.Destroyer) => BattleManager.AIType.Destroyer,
            (_, GameShip.GameShipType.Submarine) => BattleManager.AIType.Submarine,
            (_, GameShip.GameShipType.Carrier) => BattleManager.AIType.Carrier,
            (_, GameShip.GameShipType.Battleship) => BattleManager.AIType.Battleship,
            _ => BattleManager.AIType.Cruiser,
        };

    public void RecoganizeToAll(long ownerId) => identity.Send(OwnerCall, Target.AllSaved, ownerId);

    public void Reorganize(long ownerId)
    {
        if (identity.ownerID == ownerId)
            return;
        identity.ownerID = ownerId;
        Reorganize();
    }

    public void Reorganize()
    {
        bool isMine = identity.isMine;
        Ship.Physics.IsMine = isMine;
        (_position, _rotation, _velocity, _heardAt) = (Body.Position, Body.Rotation, Body.Velocity, Engine.Time.Now);
        ShipDriver driver =
            !isMine ? ShipDriver.Remote
            : Ship.IsLocalPlayer && !BattleManager.IsAutoCombat ? ShipDriver.Player
            : ShipDriver.Robot;
        Ship.SetDriver(driver, GetAIType(Ship.ShipType));

        UnscheduleAll();
        if (!isMine || BattleManager.Mode != BattleManager.BattleMode.PVP)
            return;
        Schedule(ReportPosition, after: MotionPeriod, every: PositionPeriod);
        Schedule(ReportMotion, after: MotionPeriod, every: MotionPeriod);
    }

    /// <summary>Puts the ship somewhere at once, as after a rejoin.</summary>
    public void Place(Vector3 position, Quaternion rotation) =>
        (Body.Position, Body.Rotation) = (_position, _rotation) = (position, rotation);

    protected override void OnCreated()
    {
        identity.On<Vector3, Quaternion, Vector3, long>(SyncAllCall, SyncAll);
        identity.On<Vector3, long>(PositionCall, SyncTargetPos);
        identity.On<Quaternion>(RotationCall, SyncTargetRot);
        identity.On<int>(GearCall, SyncGear);
        identity.On<Vector3>(VelocityCall, SyncTargetVel);
        identity.On<long>(OwnerCall, Reorganize);
    }

    protected override void OnStep()
    {
        if (Ship.Physics.IsMine || Ship.Physics.IsFrozen)
            return;
        float step = Engine.Time.StepLength;
        if (Engine.Time.Now > _heardAt + OldestReport)
            _velocity = Vector3.Zero;
        _position = Ship.Physics.KeepOnMap(_position + _velocity * step);
        _position.Y = MathF.Min(_position.Y, ShipPhysics.HighestRise);
        Body.Position = Vector3.Lerp(Body.Position, _position, FollowRate * step);
        Body.Rotation = Quaternion.Slerp(Body.Rotation, _rotation, FollowRate * step);
        // Only reports move a copy: a bump from another hull must not send it drifting or spinning.
        (Body.Velocity, Body.AngularVelocity) = (_velocity, Vector3.Zero);
    }

    private void SyncAll(Vector3 position, Quaternion rotation, Vector3 velocity, long timestamp)
    {
        if (identity.isMine)
            return;
        SyncTargetVel(velocity);
        SyncTargetPos(position, timestamp);
        SyncTargetRot(rotation);
        Place(_position, _rotation);
    }

    private void SyncTargetPos(Vector3 position, long timestamp)
    {
        if (!identity.isMine)
            _position = position + _velocity * Math.Clamp((OnlineManager.ServerNowTimestamp - timestamp) / 1000f, 0, OldestReport);
    }

    private void SyncTargetRot(Quaternion rotation)
    {
        if (!identity.isMine && rotation.LengthSquared() is > 0.01f and < 100)
            _rotation = Quaternion.Normalize(rotation);
    }

    private void SyncTargetVel(Vector3 velocity)
    {
        if (!identity.isMine)
            (Body.Velocity, _heardAt) = (_velocity = Vector3.Clamp(velocity, new Vector3(-100), new Vector3(100)), Engine.Time.Now);
    }

    private void SyncGear(int gear)
    {
        if (!identity.isMine)
            Gear = gear;
    }

    private void ReportPosition()
    {
        if (Vector3.Distance(_position, Body.Position) <= SmallestMove)
            return;
        _position = Body.Position;
        identity.SendQuickly(PositionCall, Target.Others, _position, OnlineManager.ServerNowTimestamp);
    }

    private void ReportMotion()
    {
        identity.SendQuickly(VelocityCall, Target.OthersSaved, Body.Velocity);
        int gear = (int)MathF.Round(Ship.Physics.Stall);
        if (gear != Gear && HWManager.isInChannel)
        {
            Gear = gear;
            identity.SendQuickly(GearCall, Target.OthersSaved, gear);
        }
        // For small turns the angle is twice the length of the difference's vector part.
        Quaternion turn = Body.Rotation * Quaternion.Conjugate(_rotation);
        if (2 * new Vector3(turn.X, turn.Y, turn.Z).Length() * Angles.ToDegrees <= SmallestTurn)
            return;
        _rotation = Body.Rotation;
        identity.SendQuickly(RotationCall, Target.Others, _rotation);
    }

    private void OnNetworkPlayerJoin(Player player)
    {
        if (identity.isMine)
            identity.SendToPlayer(SyncAllCall, player.id, Body.Position, Body.Rotation, Body.Velocity, OnlineManager.ServerNowTimestamp);
    }
}
