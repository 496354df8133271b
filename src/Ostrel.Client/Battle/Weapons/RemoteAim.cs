using System.Numerics;
using Hawser;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Turns a ship's guns on the other clients to what her owner aims at: a locked target, or a point that is sent now and then.</summary>
public sealed class RemoteAim : ShipComponent
{
    public const uint AimPointId = 1;

    private const byte PointCall = 122,
        LockCall = 125;

    private uint _sentId,
        _heardId;
    private Node? _point;

    private Node Point => _point ??= new Node("RemoteAimTarget" + Ship.playerId);

    internal void SendLock(uint targetId)
    {
        if (targetId == _sentId || !HWManager.isInChannel)
            return;
        _sentId = targetId;
        Log.Default.InfoFormat("sync lock target: playerId={0}, targetId={1}", Ship.playerId, targetId);
        identity.Send(LockCall, Target.OthersSaved, targetId);
    }

    internal void SendPoint(Vector3 point) => identity.SendBatched(PointCall, Target.Others, point);

    protected override void OnCreated()
    {
        identity.On<uint>(LockCall, SyncLockTarget);
        identity.On<Vector3>(PointCall, SyncRemoteAimTargetPosition);
    }

    protected override void OnDestroyed() => _point?.Destroy();

    private void SyncLockTarget(uint targetId)
    {
        if (identity.isMine || targetId == _heardId)
            return;
        _heardId = targetId;
        Log.Default.InfoFormat("lock target: playerId={0}, targetId={1}", Ship.playerId, targetId);
        // Whoever comes back may hear of a target that is gone.
        if (Ship.ShipType != GameShip.GameShipType.Submarine)
            AimGuns(targetId == AimPointId ? Point : GameUtil.FindTargetById(targetId));
    }

    private void SyncRemoteAimTargetPosition(Vector3 point)
    {
        if (identity.isMine || !float.IsFinite(point.LengthSquared()))
            return;
        Point.Position = point;
        if (_heardId != AimPointId)
            AimGuns(Point);
        _heardId = AimPointId;
    }

    /// <summary>A point jumps from one report to the next, so only a real target is led.</summary>
    private void AimGuns(Node? target)
    {
        foreach (LSTurret gun in Ship.Mounts)
        {
            if (gun.ProjectileType != LSTurret.Projectile_Type.Bullet)
                continue;
            gun.EnablePrediction = target != _point;
            gun.SetTarget(target);
        }
    }
}
