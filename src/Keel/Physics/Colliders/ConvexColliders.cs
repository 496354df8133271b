/*
 * Reduces each collider to one Convex, an inner box with a radius around it, on which casts,
 * contacts and nearest points work. Measure supplies the sizes, ShapeAt builds the shape and
 * PlaceAt stores it. Cast, Touch and Nearest read the stored shape as it is, so Place must run
 * first after a move or a changed property.
 */
using System.Numerics;

namespace Keel;

/// <summary>A box, sphere or capsule: the shapes that a moving body can have.</summary>
public abstract class ConvexCollider : Collider
{
    private Vector3 _center;
    private Convex _placed;

    /// <summary>In the node's space.</summary>
    public Vector3 Center
    {
        get => _center;
        set => Change(ref _center, value);
    }

    internal ref readonly Convex Placed => ref _placed;

    internal override bool Cast(in Sweep sweep, out RayHit hit)
    {
        bool isHit = _placed.Cast(sweep, out float distance, out Vector3 normal);
        hit = isHit ? new RayHit(this, _placed.Nearest(sweep.At(distance)), normal, distance) : default;
        return isHit;
    }

    internal override void Touch(in Convex other, float margin, List<TouchPoint> points)
    {
        if (TouchPoint.Find(other, _placed, _placed.Rotation, _placed.Centre, margin, out TouchPoint point))
            points.Add(point);
    }

    /// <summary>The half size of the shape's inner box, and how far the shape reaches beyond that.</summary>
    private protected abstract (Vector3 Half, float Radius) Measure(Vector3 scale);

    /// <summary>
    /// Leaves the stored shape alone, so that BoundsInBody can measure in the body's space without
    /// disturbing queries.
    /// </summary>
    private protected override Bounds BoundsAt(in Pose pose) => ShapeAt(pose).Bounds;

    private protected override Bounds PlaceAt(in Pose pose) => (_placed = ShapeAt(pose)).Bounds;

    private protected override Vector3 Nearest(Vector3 point) => _placed.Nearest(point);

    /// <summary>
    /// A mirroring scale is negative and would turn the half size negative, hence Abs; the centre
    /// still follows the signed scale.
    /// </summary>
    private Convex ShapeAt(in Pose pose)
    {
        (Vector3 half, float radius) = Measure(Vector3.Abs(pose.Scale));
        return new Convex(pose.ToOutside(_center), pose.Rotation, half, radius);
    }
}

public sealed class BoxCollider : ConvexCollider
{
    private Vector3 _size = Vector3.One;

    public Vector3 Size
    {
        get => _size;
        set => Change(ref _size, value);
    }

    private protected override (Vector3 Half, float Radius) Measure(Vector3 scale) => (_size * scale / 2, 0);
}

public sealed class SphereCollider : ConvexCollider
{
    private float _radius = 0.5f;

    public float Radius
    {
        get => _radius;
        set => Change(ref _radius, value);
    }

    /// <summary>
    /// A sphere stays round under uneven scale by taking the largest factor: radius 0.5 at scale
    /// (1, 3, 2) becomes 1.5.
    /// </summary>
    private protected override (Vector3 Half, float Radius) Measure(Vector3 scale) =>
        (default, _radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
}
