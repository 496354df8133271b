/*
 * Holds the exact tests for one triangle, which TriangleTree and MeshCollider run on those that
 * its boxes let through. Of builds the triangles from a mesh with their corners already in the
 * world, so no test needs a pose. It also drops those with almost no area, which the other methods
 * rely on when they divide by the length of the cross product or of an edge. Both sides count as
 * solid: Cast and Touch turn the normal to suit the side that is met.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Keel;

/// <summary>One triangle of a mesh collider, in the world.</summary>
internal readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C) : ISupportMappable, INearest
{
    /// <summary>A face that pushes a shape out by little more than an edge would is preferred to that edge.</summary>
    private const float SeamDepth = 0.1f;

    public Bounds Bounds => new(Vector3.Min(A, Vector3.Min(B, C)), Vector3.Max(A, Vector3.Max(B, C)));

    public Vector3 Centre => (A + B + C) / 3;

    private Vector3 Cross => Vector3.Cross(B - A, C - A);

    /// <summary>Leaves out triangles without an area, which have no normal.</summary>
    public static Triangle[] Of(Mesh mesh, in Pose pose)
    {
        int corners = mesh.Used < 0 ? mesh.Triangles.Length : mesh.Used;
        var triangles = new List<Triangle>(corners / 3);
        // Indices left over at the end are ignored: 7 corners give two triangles.
        for (int i = 0; i + 2 < corners; i += 3)
        {
            var triangle = new Triangle(
                pose.ToOutside(mesh.Positions[mesh.Triangles[i]]),
                pose.ToOutside(mesh.Positions[mesh.Triangles[i + 1]]),
                pose.ToOutside(mesh.Positions[mesh.Triangles[i + 2]])
            );
            // The cross product is twice the area long, so this keeps areas above about 5e-7.
            if (triangle.Cross.LengthSquared() > 1e-12f)
                triangles.Add(triangle);
        }
        return [.. triangles];
    }

    public Vector3 Nearest(Vector3 point)
    {
        Vector3 cross = Cross;
        // Dividing by the squared length saves normalizing: with a cross of (0, 2, 0) and a point
        // 3 above, 6 / 4 = 1.5, and 1.5 times the cross is the 3 to go down.
        if (IsOver(point, cross, 0))
            return point - cross * (Vector3.Dot(point - A, cross) / cross.LengthSquared());
        return Nearer(point, OnEdge(point, A, B), Nearer(point, OnEdge(point, B, C), OnEdge(point, C, A)));
    }

    public bool Cast(in Sweep sweep, out float distance, out Vector3 normal)
    {
        distance = 0;
        if (sweep.Radius > 0)
            return sweep.Approach(this, ref distance, out normal);
        Vector3 cross = Cross;
        float rate = Vector3.Dot(sweep.Direction, cross);
        // For a ray parallel to the face the rate is 0 and this becomes infinite or NaN, which the
        // range check below turns down for any finite length.
        distance = Vector3.Dot(A - sweep.From, cross) / rate;
        normal = Vector3.Normalize(rate > 0 ? -cross : cross);

        // A little beyond the edges, so that no ray slips through the seam between two triangles.
        return distance >= 0 && distance <= sweep.Length && IsOver(sweep.At(distance), cross, 1e-4f);
    }

    /// <summary>A shape that slides along a wall must not catch on the seams between its triangles.</summary>
    public bool Touch(in Convex shape, float margin, out TouchPoint point)
    {
        if (!TouchPoint.Find(shape, this, Quaternion.Identity, Vector3.Zero, margin, out point))
            return false;
        var face = Vector3.Normalize(Cross);
        if (Vector3.Dot(A - shape.Centre, face) < 0)
            face = -face;
        // The left side is how far the shape reaches through the face's plane. With a depth of
        // 0.02 from the solver's test, a reach of 0.1 is below 0.12 and the face's normal wins; a
        // reach of 0.5 keeps the edge's.
        if (Vector3.Dot(shape.Farthest(face) - A, face) < point.Depth + SeamDepth)
            point = point with { Normal = face };
        return true;
    }

    public void SupportMap(in JVector direction, out JVector result)
    {
        float a = Vector3.Dot(A, direction),
            b = Vector3.Dot(B, direction),
            c = Vector3.Dot(C, direction);
        result =
            a >= b && a >= c ? A
            : b >= c ? B
            : C;
    }

    public void GetCenter(out JVector point) => point = Centre;

    private bool IsOver(Vector3 point, Vector3 cross, float slack)
    {
        // Each product below is the point's barycentric weight times the squared length of the
        // cross, so the slack is a share of the triangle's size, not a distance.
        float least = -slack * cross.LengthSquared();
        return Vector3.Dot(Vector3.Cross(B - A, point - A), cross) >= least
            && Vector3.Dot(Vector3.Cross(C - B, point - B), cross) >= least
            && Vector3.Dot(Vector3.Cross(A - C, point - C), cross) >= least;
    }

    /// <summary>
    /// The clamp keeps the point on the edge: 6 along an edge of length 4 gives 24 / 16 = 1.5, cut
    /// to 1, its end.
    /// </summary>
    private static Vector3 OnEdge(Vector3 point, Vector3 from, Vector3 to) =>
        Vector3.Lerp(from, to, Math.Clamp(Vector3.Dot(point - from, to - from) / Vector3.DistanceSquared(from, to), 0, 1));

    private static Vector3 Nearer(Vector3 point, Vector3 a, Vector3 b) =>
        Vector3.DistanceSquared(point, a) <= Vector3.DistanceSquared(point, b) ? a : b;
}
