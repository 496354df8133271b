using System.Numerics;
using Hawser;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

public sealed partial class ShipHull
{
    /// <summary>
    /// A projectile of another ship struck this hull; each does so at most once. Every client sees the hit, and the one that drives the
    /// shooter reports it.
    /// </summary>
    internal void ProcessHit(LSProjectile projectile, in HullHit hit)
    {
        GameShip? shooter = projectile.Owner;
        if (shooter is null && projectile.OwnerId != BattleManager.MinefieldId)
            return;
        AttackerTranform = shooter?.Node ?? AttackerTranform;
        if (Ship.isSunk || !(shooter?.identity.isMine ?? BattleManager.Mode == BattleManager.BattleMode.PVE))
            return;
        var report = new UnderAttackPacket
        {
            UnderAttackPlayerId = Ship.playerId,
            AttackPlayerId = projectile.OwnerId,
            Body = hit.Zone.BodyType,
        };
        projectile.Describe(hit, report);
        Ship.Battle.Reports.Send(HawserPacket.Packet.UnderAttack, report);
    }

    /// <summary>The index of the fire point nearest to a point of the world.</summary>
    internal int NearestFirePoint(Vector3 point)
    {
        Vector3 local = Ship.Body.TruePose.ToInside(point);
        Vector3[] fires = Ship.Model.FirePoints;
        int nearest = 0;
        for (int i = 1; i < fires.Length; i++)
            if (Vector3.DistanceSquared(fires[i], local) < Vector3.DistanceSquared(fires[nearest], local))
                nearest = i;
        return nearest;
    }
}

/// <summary>Where a projectile or its blast met a ship.</summary>
/// <param name="Normal">Points out of the hull.</param>
public readonly record struct HullHit(ShipBodyForProjectileHit Zone, Vector3 Point, Vector3 Normal)
{
    public GameShip Ship => Zone.Ship;
}
