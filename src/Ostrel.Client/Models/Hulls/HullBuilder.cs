using System.Numerics;

namespace Ostrel.Client.Models;

/// <summary>Plates the lines of a hull and lays its decks.</summary>
public sealed class HullBuilder(ShapeBuilder shape, HullLines lines, HullPaint paint)
{
    /// <summary>The dark band at the waterline, metres.</summary>
    private float BootBelow => -BootAbove;

    private float BootAbove { get; } = 0.25f + lines.Beam * 0.015f;

    private static readonly float[] s_belowWater = [1, 0.98f, 0.9f, 0.7f, 0.38f];
    private static readonly float[] s_aboveWater = [0.22f, 0.5f, 0.78f, 1];
    private static readonly float[] s_belowWaterCoarse = [1, 0.9f];
    private static readonly float[] s_aboveWaterCoarse = [1];

    private record struct Station(float At, float Deck);

    public void Build()
    {
        Station[] stations = Stations();
        Shell(stations);
        Decks(stations);
        if (lines.Form.Stern == Stern.Transom)
            Transom(stations[0]);
        if (lines.Form.Belt)
            Belt();
        if (shape.Detail.IsNear)
            UnderwaterGear();
    }

    private Station[] Stations()
    {
        int count = shape.Detail.Pick(46, 20, 9);
        var stations = new List<Station>(count + 2);
        float step = lines.Form.Break;
        for (int i = 0; i <= count; i++)
        {
            float t = i * 2f / count - 1;
            float at = 0.45f * t + 0.55f * MathF.Sin(t * MathF.PI / 2);
            if (lines.HasBreak && at > step && (stations.Count == 0 || stations[^1].At <= step))
            {
                stations.Add(new Station(step, lines.Deck(step, forecastle: false)));
                stations.Add(new Station(step, lines.Deck(step, forecastle: true)));
            }
            stations.Add(new Station(at, lines.Deck(at)));
        }
        return [.. stations];
    }

    private void Shell(Station[] stations)
    {
        bool coarse = shape.Detail.IsFar;
        float[] below = coarse ? s_belowWaterCoarse : s_belowWater,
            above = coarse ? s_aboveWaterCoarse : s_aboveWater;
        int columns = stations.Length,
            rows = below.Length + 2 + above.Length;
        var points = new Vector3[columns * rows];
        for (int c = 0; c < columns; c++)
        {
            (float at, float deck) = stations[c];
            float keel = lines.Keel(at);
            float boot = MathF.Min(BootAbove, deck * 0.4f);
            for (int r = 0; r < rows; r++)
            {
                float y =
                    r < below.Length ? MathF.Min(-keel * below[r], BootBelow)
                    : r == below.Length ? BootBelow
                    : r == below.Length + 1 ? boot
                    : boot + (deck - boot) * above[r - below.Length - 2];
                points[r * columns + c] = lines.Side(at, y, deck) * new Vector3(-1, 1, 1);
            }
        }
        Vector3[] normals = Normals(points, columns);
        Bands(points, normals, columns, below.Length);
        Mirror(points, columns);
        Mirror(normals, columns);
        Bands(points, normals, columns, below.Length);
    }

    /// <summary>Bottom, waterline band and topside meet in sharp lines, so each is a skin of its own.</summary>
    private void Bands(Vector3[] points, Vector3[] normals, int columns, int boot)
    {
        Band(0, boot, paint.Bottom);
        Band(boot, boot + 1, paint.Boot);
        Band(boot + 1, points.Length / columns - 1, paint.Side);

        void Band(int from, int to, Paint color)
        {
            var range = new Range(from * columns, (to + 1) * columns);
            shape.Skin(points.AsSpan(range), normals.AsSpan(range), columns, [color]);
        }
    }

    /// <summary>Makes starboard's side of port's. Seen from outside, the bow changes hands, so the rows turn round.</summary>
    private static void Mirror(Vector3[] values, int columns)
    {
        for (int r = 0; r < values.Length; r += columns)
            values.AsSpan(r, columns).Reverse();
        for (int i = 0; i < values.Length; i++)
            values[i].X = -values[i].X;
    }

    private static Vector3[] Normals(Vector3[] points, int columns)
    {
        int rows = points.Length / columns;
        var normals = new Vector3[points.Length];
        for (int r = 0; r < rows; r++)
        {
            for (int c = 0; c < columns; c++)
            {
                Vector3 forward = At(r, c + 1) - At(r, c - 1),
                    up = At(r + 1, c) - At(r - 1, c);
                var normal = Vector3.Cross(forward, up);
                normals[r * columns + c] = normal.LengthSquared() < 1e-8f ? -Vector3.UnitX : Vector3.Normalize(normal);
            }
        }
        return normals;

        Vector3 At(int r, int c) => points[Math.Clamp(r, 0, rows - 1) * columns + Math.Clamp(c, 0, columns - 1)];
    }

    private void Decks(Station[] stations)
    {
        for (int i = 0; i + 1 < stations.Length; i++)
        {
            Vector3 a = Edge(stations[i]),
                b = Edge(stations[i + 1]);
            if (stations[i].At == stations[i + 1].At)
            {
                shape.Wall(a with { X = -a.X }, b with { X = -b.X }, b, a, paint.House);
                continue;
            }
            float margin = shape.Detail.IsNear ? MathF.Min(0.9f, lines.Beam * 0.03f) : 0;
            Vector3 innerA = a with { X = MathF.Max(a.X - margin, 0) },
                innerB = b with { X = MathF.Max(b.X - margin, 0) };
            shape.Quad(Port(innerA), Port(innerB), innerB, innerA, paint.Deck);
            if (margin == 0)
                continue;
            shape.Quad(innerA, innerB, b, a, paint.SteelDeck);
            shape.Quad(Port(a), Port(b), Port(innerB), Port(innerA), paint.SteelDeck);
        }

        Vector3 Edge(Station s) => lines.Side(s.At, s.Deck, s.Deck);
        static Vector3 Port(Vector3 p) => p with { X = -p.X };
    }

    private void Transom(Station stern)
    {
        float keel = lines.Keel(stern.At);
        ReadOnlySpan<float> heights = [-keel, -keel * 0.9f, -keel * 0.6f, BootBelow, BootAbove, stern.Deck];
        for (int i = 0; i + 1 < heights.Length; i++)
        {
            Vector3 a = lines.Side(stern.At, heights[i], stern.Deck),
                b = lines.Side(stern.At, heights[i + 1], stern.Deck);
            Paint color =
                heights[i] < BootBelow ? paint.Bottom
                : heights[i] < BootAbove ? paint.Boot
                : paint.Side;
            shape.Quad(a with { X = -a.X }, b with { X = -b.X }, b, a, color);
        }
    }

    /// <summary>Armour that stands out from the side, with a ledge on top. It grows thin towards both ends.</summary>
    private void Belt()
    {
        const float Thickness = 0.45f,
            From = -0.52f,
            To = 0.5f;
        int steps = shape.Detail.Pick(16, 6, 0);
        float top = lines.Deck(0) * 0.56f;
        for (int i = 0; i < steps; i++)
        {
            float s0 = From + (To - From) * i / steps,
                s1 = From + (To - From) * (i + 1) / steps;
            for (int side = -1; side <= 1; side += 2)
            {
                Vector3 Out(float s, float y, float by)
                {
                    Vector3 p = lines.Side(s, y);
                    float thick = Math.Clamp(6 * MathF.Min(s - From, To - s), 0.05f, 1);
                    return p with { X = side * (p.X + by * thick) };
                }
                Strip(
                    Out(s0, BootAbove, Thickness),
                    Out(s1, BootAbove, Thickness),
                    Out(s1, top, Thickness),
                    Out(s0, top, Thickness),
                    paint.Side
                );
                Strip(
                    Out(s0, BootBelow, 0.1f),
                    Out(s1, BootBelow, 0.1f),
                    Out(s1, BootAbove, Thickness),
                    Out(s0, BootAbove, Thickness),
                    paint.Boot
                );
                Strip(Out(s0, top, Thickness), Out(s1, top, Thickness), Out(s1, top + 0.7f, 0), Out(s0, top + 0.7f, 0), paint.Side);

                void Strip(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Paint color)
                {
                    if (side > 0)
                        shape.Quad(a, d, c, b, color);
                    else
                        shape.Quad(b, c, d, a, color);
                }
            }
        }
    }

    private void UnderwaterGear()
    {
        float l = lines.Length,
            d = lines.Draught;
        int shafts = lines.Beam > 13 ? 2 : 1;
        for (int side = -1; side <= 1; side += 2)
        {
            for (int i = 0; i < shafts; i++)
            {
                float x = side * lines.Beam * (0.13f + 0.14f * i),
                    z = -l * (0.425f - 0.05f * i),
                    y = -d * 0.72f;
                var hub = new Vector3(x, y, z);
                shape.Tube(new Vector3(x * 0.9f, -d * 0.8f, z + l * 0.12f), hub, 0.3f, paint.Bottom, 6);
                float radius = d * 0.24f;
                for (int blade = 0; blade < 3; blade++)
                {
                    (float sin, float cos) = MathF.SinCos(blade * MathF.Tau / 3);
                    Vector3 Out(float along, float across, float back) =>
                        hub + new Vector3(cos * along - sin * across, sin * along + cos * across, back) * radius;
                    shape.Sheet(Out(0.1f, -0.1f, 0), Out(0.9f, -0.35f, 0.15f), Out(1, 0.25f, -0.15f), Out(0.1f, 0.1f, -0.1f), paint.Metal);
                }
            }
        }
        shape.Block(
            new Vector3(0, -d * 0.92f, -l * 0.462f),
            new Vector2(0.35f, l * 0.016f),
            new Vector2(0.35f, l * 0.022f),
            d * 0.75f,
            0,
            paint.Bottom
        );
    }
}
