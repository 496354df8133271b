using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>What a projectile meets on its way or in its blast. All projectiles of a battle share one, with its lists.</summary>
internal sealed class ProjectileQueries(Engine engine)
{
    private readonly uint _zones = engine.Layers.Mask(ShipBodyForProjectileHit.Layer),
        _land = engine.Layers.Mask("Terrain"),
        _planes = engine.Layers.Mask("Plane");
    private readonly List<RayHit> _hits = [];
    private readonly List<Collider> _colliders = [];
    private readonly List<HullHit> _blasted = [];

    /// <summary>The first land or foreign hull on a way. Only the centre meets land, or a torpedo would blow up on every shallow.</summary>
    public bool Sweep(Vector3 from, Vector3 to, float radius, long ownerId, out RayHit first)
    {
        bool isHit = engine.Physics.Linecast(from, to, out first, _land);
        engine.Physics.SphereCastAll(from, radius, to - from, _hits, isHit ? first.Distance : Vector3.Distance(from, to), _zones);
        foreach (RayHit hit in _hits)
        {
            if (ZoneOf(hit.Collider).Ship.playerId == ownerId)
                continue;
            first = hit;
            return true;
        }
        return isHit;
    }

    /// <summary>The nearest zone of each foreign ship within a sphere. The list is valid until the next call.</summary>
    public List<HullHit> ShipsWithin(Vector3 centre, float radius, long ownerId)
    {
        _blasted.Clear();
        engine.Physics.OverlapSphere(centre, radius, _colliders, _zones);
        foreach (Collider collider in _colliders)
        {
            var hit = new HullHit(ZoneOf(collider), collider.ClosestPoint(centre), Vector3.UnitY);
            if (hit.Ship.playerId == ownerId)
                continue;
            int at = 0;
            while (at < _blasted.Count && _blasted[at].Ship != hit.Ship)
                at++;
            if (at == _blasted.Count)
                _blasted.Add(hit);
            else if (Vector3.DistanceSquared(hit.Point, centre) < Vector3.DistanceSquared(_blasted[at].Point, centre))
                _blasted[at] = hit;
        }
        return _blasted;
    }

    /// <summary>The hit zones along a ray, nearest first. The list is valid until the next call.</summary>
    public List<RayHit> ZonesAlong(Vector3 from, Vector3 direction, float distance)
    {
        engine.Physics.RaycastAll(from, direction, _hits, distance, _zones);
        return _hits;
    }

    /// <summary>The squadrons along a way, nearest first; those within the radius if it has no length. Valid until the next call.</summary>
    public List<RayHit> PlanesAlong(Vector3 from, Vector3 to, float radius)
    {
        engine.Physics.SphereCastAll(from, radius, to - from, _hits, Vector3.Distance(from, to), _planes, triggers: true);
        return _hits;
    }

    public static ShipBodyForProjectileHit ZoneOf(Collider collider) => collider.Node.Need<ShipBodyForProjectileHit>();
}
