using System.Numerics;

namespace Keel;

/// <summary>
/// The corners that jut into the free space, and the straight lines between them. A shortest path bends only at such corners and
/// only grazes them, so all other lines are left out.
/// </summary>
internal sealed class NavGraph
{
    private readonly NavBorder _border;
    private readonly Corner[] _corners;
    private readonly int[][] _links;

    public NavGraph(Vector2[][] rings, NavBorder border)
    {
        _border = border;
        _corners = [.. rings.SelectMany(JuttingCorners)];
        List<int>[] links = [.. _corners.Select(static _ => new List<int>())];
        for (int a = 0; a < _corners.Length; a++)
        for (int b = 0; b < a; b++)
        {
            if (!_corners[b].IsGrazedFrom(_corners[a].At) || !Reaches(_corners[b].At, a))
                continue;
            links[a].Add(b);
            links[b].Add(a);
        }
        _links = [.. links.Select(static list => list.ToArray())];
    }

    /// <param name="Back">Unit vector along the edge that arrives here, pointing away from the corner.</param>
    /// <param name="Ahead">Unit vector along the edge that leaves.</param>
    private readonly record struct Corner(Vector2 At, Vector2 Back, Vector2 Ahead)
    {
        /// <summary>Both edges lie on one side of the line. The slack admits lines that run along an edge.</summary>
        public bool IsGrazedFrom(Vector2 point)
        {
            Vector2 way = At - point;
            float back = NavBorder.Cross(way, Back),
                ahead = NavBorder.Cross(way, Ahead);
            return back * ahead >= 0 || MathF.Min(MathF.Abs(back), MathF.Abs(ahead)) < NavBorder.Inset * 2;
        }
    }

    /// <summary>Appends the corners between two free points that have no straight line between them. False if there is no way.</summary>
    public bool Search(Vector2 from, Vector2 to, List<Vector3> path)
    {
        // A* from the goal back to the start, so that the chain of parents is in travelling order.
        Span<float> cost = stackalloc float[_corners.Length];
        Span<int> parent = stackalloc int[_corners.Length],
            open = stackalloc int[_corners.Length];
        int count = 0;
        for (int i = 0; i < _corners.Length; i++)
        {
            (cost[i], parent[i]) = (float.MaxValue, -1);
            if (Reaches(to, i))
                (cost[i], open[count++]) = (Vector2.Distance(to, _corners[i].At), i);
        }
        while (count > 0)
        {
            int best = MostPromising(open[..count], cost, from),
                corner = open[best];
            open[best] = open[--count];
            if (Reaches(from, corner))
            {
                for (; corner >= 0; corner = parent[corner])
                    path.Add(new Vector3(_corners[corner].At.X, 0, _corners[corner].At.Y));
                return true;
            }
            foreach (int next in _links[corner])
            {
                float through = cost[corner] + Vector2.Distance(_corners[corner].At, _corners[next].At);
                if (through >= cost[next])
                    continue;
                if (cost[next] == float.MaxValue)
                    open[count++] = next;
                (cost[next], parent[next]) = (through, corner);
            }
        }
        return false;
    }

    private int MostPromising(ReadOnlySpan<int> open, ReadOnlySpan<float> cost, Vector2 target)
    {
        int best = 0;
        float least = float.MaxValue;
        for (int i = 0; i < open.Length; i++)
        {
            float estimate = cost[open[i]] + Vector2.Distance(_corners[open[i]].At, target);
            if (estimate < least)
                (best, least) = (i, estimate);
        }
        return best;
    }

    private bool Reaches(Vector2 point, int corner) => _corners[corner].IsGrazedFrom(point) && !_border.Crosses(point, _corners[corner].At);

    private static IEnumerable<Corner> JuttingCorners(Vector2[] ring)
    {
        for (int i = 0; i < ring.Length; i++)
        {
            Vector2 back = Vector2.Normalize(ring[(i + ring.Length - 1) % ring.Length] - ring[i]),
                ahead = Vector2.Normalize(ring[(i + 1) % ring.Length] - ring[i]);
            if (NavBorder.Cross(back, ahead) > 0)
                yield return new Corner(NavBorder.Inner(ring, i), back, ahead);
        }
    }
}
