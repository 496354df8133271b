using System.Numerics;

namespace Keel;

// Queries see the true poses of the last step, allocate nothing, and skip triggers unless asked for them.
public sealed partial class PhysicsWorld
{
    /// <summary>Stands for an endless ray, and keeps the box around it finite.</summary>
    private const float Farthest = 1e6f;

    private readonly List<Collider> _candidates = [];

    /// <summary>The first collider along a ray. One that the ray starts in is not hit.</summary>
    /// <param name="direction">Of any length.</param>
    /// <param name="layers">One bit for each layer that counts, as <see cref="Layers.Mask"/> gives them.</param>
    public bool Raycast(
        Vector3 from,
        Vector3 direction,
        out RayHit hit,
        float distance = Farthest,
        uint layers = AllLayers,
        bool triggers = false
    ) => SphereCast(from, 0, direction, out hit, distance, layers, triggers);

    /// <summary>Whether anything of the layers lies between two points.</summary>
    public bool Linecast(Vector3 from, Vector3 to, out RayHit hit, uint layers = AllLayers) =>
        Raycast(from, to - from, out hit, Vector3.Distance(from, to), layers);

    /// <summary>Fills the list with one hit for each collider along a ray, nearest first.</summary>
    public void RaycastAll(
        Vector3 from,
        Vector3 direction,
        List<RayHit> hits,
        float distance = Farthest,
        uint layers = AllLayers,
        bool triggers = false
    ) => SphereCastAll(from, 0, direction, hits, distance, layers, triggers);

    /// <summary>The first collider that a moving sphere touches. One that it touches from the start is hit at distance 0.</summary>
    public bool SphereCast(
        Vector3 from,
        float radius,
        Vector3 direction,
        out RayHit hit,
        float distance = Farthest,
        uint layers = AllLayers,
        bool triggers = false
    )
    {
        hit = default;
        Sweep sweep = FindCandidates(from, radius, direction, distance, layers, triggers);
        foreach (Collider collider in _candidates)
            if (collider.Cast(sweep, out RayHit next) && (hit.Collider is null || next.Distance < hit.Distance))
                (hit, sweep) = (next, sweep with { Length = next.Distance });
        return hit.Collider is not null;
    }

    /// <summary>Fills the list with one hit for each collider that a moving sphere touches, nearest first.</summary>
    public void SphereCastAll(
        Vector3 from,
        float radius,
        Vector3 direction,
        List<RayHit> hits,
        float distance = Farthest,
        uint layers = AllLayers,
        bool triggers = false
    )
    {
        hits.Clear();
        Sweep sweep = FindCandidates(from, radius, direction, distance, layers, triggers);
        foreach (Collider collider in _candidates)
        {
            if (!collider.Cast(sweep, out RayHit hit))
                continue;
            int at = hits.Count;
            while (at > 0 && hits[at - 1].Distance > hit.Distance)
                at--;
            hits.Insert(at, hit);
        }
    }

    /// <summary>Fills the list with the colliders that a sphere touches: by layer, then in the order they were shown.</summary>
    public void OverlapSphere(Vector3 centre, float radius, List<Collider> found, uint layers = AllLayers, bool triggers = false)
    {
        found.Clear();
        FindCandidates(centre, radius, Vector3.UnitY, 0, layers, triggers);
        foreach (Collider collider in _candidates)
            if (collider.Touches(centre, radius))
                found.Add(collider);
    }

    private Sweep FindCandidates(Vector3 from, float radius, Vector3 direction, float distance, uint layers, bool triggers)
    {
        float length = direction.Length();
        Sweep sweep =
            length > 1e-12f
                ? new Sweep(from, direction / length, MathF.Min(distance, Farthest), radius)
                : new Sweep(from, -Vector3.UnitY, 0, radius);
        Index.Refresh();
        Index.Collect(sweep.Bounds, layers, triggers, _candidates);
        return sweep;
    }
}
