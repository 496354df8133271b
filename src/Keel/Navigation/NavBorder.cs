/*
 * Answers whether a point lies in the free region, whether a line crosses its edges and where the
 * nearest point inside is. The constructor cuts each ring into runs of consecutive edges with a
 * box around each; a query passes over runs by their boxes and tests the edges of the rest. Rings
 * must have the free side on their left, since Inner moves corners that way. Contains and Crosses
 * test the exact edges, Closest the inset ones.
 */
using System.Numerics;

namespace Keel;

/// <summary>The edges around the free space, in short runs with bounding boxes so that a query skips most of them.</summary>
internal sealed class NavBorder
{
    /// <summary>Points that are put on the border lie this far inside it, so that rounding never counts them as outside.</summary>
    public const float Inset = 0.05f;

    private const int RunLength = 8;

    private readonly Run[] _runs;

    public NavBorder(Vector2[][] rings) =>
        _runs = [
            .. rings.SelectMany(ring => Enumerable.Range(0, ring.Length).Select(i => Edge.Of(ring, i)).Chunk(RunLength)).Select(Run.Of),
        ];

    /// <param name="InnerFrom">The start, moved inside by the inset.</param>
    private readonly record struct Edge(Vector2 From, Vector2 To, Vector2 InnerFrom, Vector2 InnerTo)
    {
        /// <summary>
        /// The remainder joins the last corner to the first, so a ring must not repeat its first
        /// point: an edge of no length makes Normalize in Inner yield NaN.
        /// </summary>
        public static Edge Of(Vector2[] ring, int i) =>
            new(ring[i], ring[(i + 1) % ring.Length], Inner(ring, i), Inner(ring, (i + 1) % ring.Length));
    }

    private readonly record struct Run(Vector2 Min, Vector2 Max, Edge[] Edges)
    {
        /// <summary>
        /// The first From and then each To cover all corners, because the edges of a run are
        /// consecutive and no run spans two rings.
        /// </summary>
        public static Run Of(Edge[] edges) =>
            new(
                edges.Aggregate(edges[0].From, static (min, edge) => Vector2.Min(min, edge.To)),
                edges.Aggregate(edges[0].From, static (max, edge) => Vector2.Max(max, edge.To)),
                edges
            );
    }

    /// <summary>Positive when <paramref name="b"/> points to the left of <paramref name="a"/>.</summary>
    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>A ring's corner, moved into the free space by the inset.</summary>
    public static Vector2 Inner(Vector2[] ring, int i)
    {
        Vector2 arriving = Vector2.Normalize(ring[i] - ring[(i + ring.Length - 1) % ring.Length]),
            leaving = Vector2.Normalize(ring[(i + 1) % ring.Length] - ring[i]),
            along = Vector2.Normalize(arriving + leaving);
        // A left turn from (1, 0) to (0, 1) moves the corner by about (-0.035, 0.035).
        return ring[i] + new Vector2(-along.Y, along.X) * Inset;
    }

    public bool Contains(Vector2 point)
    {
        bool inside = false;
        foreach (ref readonly Run run in _runs.AsSpan())
        {
            if (point.Y < run.Min.Y || point.Y > run.Max.Y || point.X > run.Max.X)
                continue;
            foreach (ref readonly Edge edge in run.Edges.AsSpan())
            {
                bool rises = edge.To.Y > point.Y;
                // Counts edges hit by a ray towards +X. An end at the point's own height counts as
                // below, which keeps the parity right when the ray meets a corner. For the edge
                // (4, 0) to (4, 2) and the point (1, 1) the cross product is 6 and the edge rises:
                // a hit.
                if (edge.From.Y > point.Y != rises && Cross(edge.To - edge.From, point - edge.From) > 0 == rises)
                    inside = !inside;
            }
        }
        return inside;
    }

    public bool Crosses(Vector2 from, Vector2 to)
    {
        Vector2 min = Vector2.Min(from, to),
            max = Vector2.Max(from, to),
            way = to - from;
        foreach (ref readonly Run run in _runs.AsSpan())
        {
            if (max.X < run.Min.X || min.X > run.Max.X || max.Y < run.Min.Y || min.Y > run.Max.Y)
                continue;
            foreach (ref readonly Edge edge in run.Edges.AsSpan())
            {
                if (Cross(way, edge.From - from) > 0 == Cross(way, edge.To - from) > 0)
                    continue;
                Vector2 along = edge.To - edge.From;
                // Zero counts as the right side, so a line from a point on the edge to its left
                // side crosses.
                if (Cross(along, from - edge.From) > 0 != Cross(along, to - edge.From) > 0)
                    return true;
            }
        }
        return false;
    }

    /// <summary>The closest point just inside the border.</summary>
    public Vector2 Closest(Vector2 point)
    {
        Vector2 best = point;
        float least = float.MaxValue;
        foreach (ref readonly Run run in _runs.AsSpan())
        {
            if (Vector2.DistanceSquared(point, Vector2.Clamp(point, run.Min, run.Max)) >= least)
                continue;
            foreach (ref readonly Edge edge in run.Edges.AsSpan())
            {
                // For an edge from (0, 0) to (4, 0) and the point (5, 1) the fraction 20 / 16 is
                // clamped to 1, which gives the end (4, 0).
                Vector2 along = edge.InnerTo - edge.InnerFrom,
                    on = edge.InnerFrom + along * Math.Clamp(Vector2.Dot(point - edge.InnerFrom, along) / along.LengthSquared(), 0, 1);
                float distance = Vector2.DistanceSquared(point, on);
                if (distance < least)
                    (best, least) = (on, distance);
            }
        }
        return best;
    }
}
