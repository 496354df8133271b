using System.Numerics;

namespace Ostrel.Client.Battle;

/// <summary>Traces the outlines of the land with marching squares.</summary>
internal static class Shoreline
{
    /// <summary>Ships run aground at this depth, a little off the visible shore.</summary>
    public const float Level = -0.6f;

    private const float Tolerance = 0.6f;

    /// <summary>Closed rings with the land on their left. Land that leaves the grid is cut off there.</summary>
    public static Vector2[][] Trace(Relief relief)
    {
        Dictionary<(int, int, bool), (Vector2 Point, (int, int, bool) Next)> crossings = [];
        Span<(int X, int Y)> corners = stackalloc (int, int)[4];
        Span<float> above = stackalloc float[4];
        for (int row = -1; row < relief.Rows; row++)
        for (int column = -1; column < relief.Columns; column++)
        {
            corners[0] = (column, row);
            corners[1] = (column + 1, row);
            corners[2] = (column + 1, row + 1);
            corners[3] = (column, row + 1);
            for (int i = 0; i < 4; i++)
                above[i] = Above(relief, corners[i].X, corners[i].Y);
            for (int i = 0; i < 4; i++)
            {
                int next = (i + 1) % 4;
                if (above[i] <= 0 || above[next] > 0)
                    continue;
                int entry = (i + 3) % 4;
                while (above[entry] > 0)
                    entry = (entry + 3) % 4;
                Vector2 land = relief.PointAt(corners[i].X, corners[i].Y),
                    water = relief.PointAt(corners[next].X, corners[next].Y);
                // Cliffs rise much faster than the seabed falls, so the distance comes from the depth alone.
                float part = Math.Clamp(-above[next] / (Landmass.SeabedSlope * relief.Cell), 0.02f, 0.98f);
                crossings[Edge(corners, i)] = (Vector2.Lerp(water, land, part), Edge(corners, entry));
            }
        }

        var rings = new List<Vector2[]>();
        foreach ((int, int, bool) start in crossings.Keys.ToArray())
        {
            var ring = new List<Vector2>();
            for (
                (int, int, bool) edge = start;
                crossings.Remove(edge, out (Vector2 Point, (int, int, bool) Next) crossing);
                edge = crossing.Next
            )
                ring.Add(crossing.Point);
            if (ring.Count > 0)
                rings.Add(Simplified(ring));
        }
        return [.. rings];
    }

    private static float Above(Relief relief, int column, int row) =>
        column < 0 || row < 0 || column >= relief.Columns || row >= relief.Rows ? Relief.SeaFloor : relief[column, row] - Level;

    /// <summary>Names a side of a cell the same way for both cells that share it.</summary>
    private static (int, int, bool) Edge(ReadOnlySpan<(int X, int Y)> corners, int side)
    {
        (int x, int y) = corners[side < 2 ? side : (side + 1) % 4];
        return (x, y, side % 2 == 0);
    }

    /// <summary>Drops points that lie almost on the line between their neighbours.</summary>
    private static Vector2[] Simplified(List<Vector2> ring)
    {
        var kept = new List<Vector2> { ring[0] };
        for (int anchor = 0, end = 2; end <= ring.Count; end++)
        {
            var along = Vector2.Normalize(ring[end % ring.Count] - ring[anchor]);
            for (int i = anchor + 1; i < end; i++)
            {
                Vector2 offset = ring[i] - ring[anchor];
                if (MathF.Abs(along.X * offset.Y - along.Y * offset.X) <= Tolerance)
                    continue;
                kept.Add(ring[anchor = end - 1]);
                break;
            }
        }
        return kept.Count < 4 ? [.. ring] : [.. kept];
    }
}
