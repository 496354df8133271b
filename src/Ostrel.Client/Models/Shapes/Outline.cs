using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>
/// Plans of houses, platforms and turrets: points (x, z) clockwise as seen from above, around the middle.
/// </summary>
public static class Outline
{
    /// <summary>For <see cref="Round"/>: as houses on ships are.</summary>
    public const float PlatedRoundness = 0.62f;

    public static Vector2[] Rectangle(float width, float length) => Cut(width, length, 0, 0);

    /// <summary>A rectangle whose front and back corners are cut off.</summary>
    public static Vector2[] Cut(float width, float length, float front, float back)
    {
        float x = width / 2,
            z = length / 2;
        var points = new List<Vector2>(8);
        Corner(-1, front, z);
        Corner(1, front, z);
        Corner(1, back, -z);
        Corner(-1, back, -z);
        return [.. points];

        void Corner(int side, float cut, float end)
        {
            if (cut <= 0)
            {
                points.Add(new Vector2(side * x, end));
                return;
            }
            var alongSide = new Vector2(side * x, end - MathF.Sign(end) * cut);
            var alongEnd = new Vector2(side * MathF.Max(x - cut, 0), end);
            bool sideFirst = side < 0 == end > 0;
            points.Add(sideFirst ? alongSide : alongEnd);
            points.Add(sideFirst ? alongEnd : alongSide);
        }
    }

    /// <summary>Straight sides, a front and a back that bulge by so many metres; 0 leaves that end square.</summary>
    /// <param name="roundness">Below 1, an end is flatter in the middle and rounder at its corners, as plates are bent.</param>
    public static Vector2[] Round(float width, float length, float front, float back, int sides = 10, float roundness = 1)
    {
        float x = width / 2,
            z = length / 2;
        var points = new List<Vector2>(sides * 2 + 4);
        Arc(1, front);
        Arc(-1, back);
        return [.. points];

        void Arc(int end, float bulge)
        {
            if (bulge <= 0)
            {
                points.Add(new Vector2(-end * x, end * z));
                points.Add(new Vector2(end * x, end * z));
                return;
            }
            for (int i = 0; i <= sides; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.PI * i / sides);
                float across = MathF.CopySign(MathF.Pow(MathF.Abs(cos), roundness), cos),
                    ahead = MathF.Pow(MathF.Max(sin, 0), roundness);
                points.Add(new Vector2(-end * across * x, end * (z - bulge + ahead * bulge)));
            }
        }
    }

    public static Vector2[] Circle(float radius, int sides)
    {
        var points = new Vector2[sides];
        for (int i = 0; i < sides; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * (i + 0.5f) / sides);
            points[i] = new Vector2(sin * radius, cos * radius);
        }
        return points;
    }

    /// <summary>The same plan, wider by so many metres on all sides.</summary>
    public static Vector2[] Grow(ReadOnlySpan<Vector2> outline, float metres)
    {
        var grown = new Vector2[outline.Length];
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 before = Outwards(outline[(i + outline.Length - 1) % outline.Length], outline[i]);
            Vector2 after = Outwards(outline[i], outline[(i + 1) % outline.Length]);
            Vector2 middle = before + after;
            grown[i] = outline[i] + middle * (metres * 2 / MathF.Max(middle.LengthSquared(), 0.5f));
        }
        return grown;
    }

    public static Vector2[] Scale(ReadOnlySpan<Vector2> outline, float x, float z, float shift = 0)
    {
        var scaled = new Vector2[outline.Length];
        for (int i = 0; i < outline.Length; i++)
            scaled[i] = new Vector2(outline[i].X * x, outline[i].Y * z + shift);
        return scaled;
    }

    /// <summary>Whether a point lies within a plan, which must not be hollow.</summary>
    public static bool Contains(ReadOnlySpan<Vector2> outline, Vector2 point)
    {
        for (int i = 0; i < outline.Length; i++)
            if (Vector2.Dot(point - outline[i], Outwards(outline[i], outline[(i + 1) % outline.Length])) > 0)
                return false;
        return true;
    }

    /// <summary>The corners of a plan at a height.</summary>
    public static Vector3[] Raise(ReadOnlySpan<Vector2> outline, float y)
    {
        var corners = new Vector3[outline.Length];
        for (int i = 0; i < outline.Length; i++)
            corners[i] = new Vector3(outline[i].X, y, outline[i].Y);
        return corners;
    }

    /// <summary>The direction away from the plan at an edge.</summary>
    public static Vector2 Outwards(Vector2 from, Vector2 to)
    {
        Vector2 along = to - from;
        return along == Vector2.Zero ? Vector2.Zero : Vector2.Normalize(new Vector2(-along.Y, along.X));
    }
}
