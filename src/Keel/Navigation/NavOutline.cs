using System.Numerics;
using NetTopologySuite.Geometries;
using NetTopologySuite.Operation.Buffer;
using NetTopologySuite.Simplify;

namespace Keel;

/// <summary>Works out the outline of the free space between obstacles. It allocates a lot, so it runs only when a mesh is built.</summary>
internal static class NavOutline
{
    /// <summary>How far the outline may stray from the exact one, as a part of the clearance. Fewer corners make faster searches.</summary>
    private const float Tolerance = 0.15f;

    private const float Thinnest = 0.5f;

    /// <summary>The rings of the largest connected free region, each with the free side on its left.</summary>
    public static Vector2[][] Trace(Vector2 size, IEnumerable<Vector2[]> obstacles, float clearance)
    {
        GeometryFactory factory = GeometryFactory.Default;
        var rounding = new BufferParameters { QuadrantSegments = 3 };
        Geometry[] grown =
        [
            .. obstacles
                .Select(ring => factory.CreatePolygon([.. ring.Append(ring[0]).Select(p => new Coordinate(p.X, p.Y))]))
                .Select(obstacle => obstacle.Buffer(clearance * (1 + Tolerance), rounding)),
        ];
        var free = factory.ToGeometry(new Envelope(clearance, size.X - clearance, clearance, size.Y - clearance));
        if (grown.Length > 0)
            free = free.Difference(TopologyPreservingSimplifier.Simplify(factory.BuildGeometry(grown).Union(), clearance * Tolerance));
        // Shrinking and growing again closes slits and blunts wedges that are too thin to hold a point.
        var sharp = new BufferParameters { JoinStyle = JoinStyle.Mitre, MitreLimit = 1.5 };
        free = free.Buffer(-Thinnest, sharp);
        if (free.IsEmpty)
            throw new ArgumentException("The obstacles leave no free space", nameof(obstacles));

        Polygon largest = Largest(Largest(free).Buffer(Thinnest / 2, sharp));
        return [Points(largest.Shell, counterclockwise: true), .. largest.Holes.Select(hole => Points(hole, counterclockwise: false))];
    }

    private static Polygon Largest(Geometry parts) =>
        (Polygon)Enumerable.Range(0, parts.NumGeometries).Select(parts.GetGeometryN).MaxBy(part => part.Area)!;

    private static Vector2[] Points(LinearRing ring, bool counterclockwise)
    {
        Vector2[] points = [.. ring.Coordinates.Select(c => new Vector2((float)c.X, (float)c.Y)).Distinct()];
        if (ring.IsCCW != counterclockwise)
            Array.Reverse(points);
        return points;
    }
}
