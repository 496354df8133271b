using System.Numerics;

namespace Keel;

/// <summary>
/// The triangles of a mesh, solid from both sides: land, walls. It is meant to stand still, since each move sorts the
/// triangles anew; two of them never touch.
/// </summary>
public sealed class MeshCollider : Collider
{
    private readonly List<Triangle> _near = [];
    private Mesh? _mesh;
    private TriangleTree _tree = TriangleTree.Empty;

    public Mesh? Mesh
    {
        get => _mesh;
        set => Change(ref _mesh, value);
    }

    internal override bool Cast(in Sweep sweep, out RayHit hit)
    {
        bool isHit = _tree.Cast(sweep, out float distance, out Vector3 normal);
        hit = isHit ? new RayHit(this, sweep.At(distance) - normal * sweep.Radius, normal, distance) : default;
        return isHit;
    }

    internal override bool Touches(Vector3 centre, float radius) => _tree.Nearest(centre, radius) is not null;

    internal override void Touch(in Convex other, float margin, List<TouchPoint> points)
    {
        _tree.Collect(other.Bounds.Grown(margin), _near);
        foreach (Triangle triangle in _near)
            if (triangle.Touch(other, margin, out TouchPoint point))
                points.Add(point);
    }

    private protected override Bounds BoundsAt(in Pose pose) => default;

    private protected override Bounds PlaceAt(in Pose pose)
    {
        _tree = _mesh is null ? TriangleTree.Empty : TriangleTree.Of(_mesh, pose);
        return _tree.Bounds;
    }

    private protected override Vector3 Nearest(Vector3 point) => _tree.Nearest(point, float.PositiveInfinity) ?? Node.Position;
}
