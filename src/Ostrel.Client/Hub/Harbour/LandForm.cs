using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>
/// The shape of the land around the bay, in scene units. The ship lies at the origin; the quay runs along its port side, hills
/// close the bay to the north, west and south, and to the east lies the open sea with a few islands.
/// </summary>
public sealed class LandForm
{
    /// <summary>Edge of the quay: land begins west of it.</summary>
    public const float QuayX = -32,
        QuayNorth = 62,
        QuaySouth = -78;

    /// <summary>Height and depth of the level ground behind the quay.</summary>
    public const float QuayHeight = 0.42f,
        QuayDepth = 34;

    /// <summary>So deep that no light comes back from there.</summary>
    public const float SeaFloor = -7;

    private static readonly Vector3[] s_islands = [new(430, 40, 60), new(520, -190, 85), new(330, -330, 46), new(560, 230, 70)];

    private readonly float[] _grid = new float[256 * 256];

    public LandForm(int seed = 3)
    {
        var random = new Random(seed);
        for (int i = 0; i < _grid.Length; i++)
            _grid[i] = random.NextSingle();
    }

    /// <summary>Height of the ground; below 0 it is sea floor.</summary>
    public float HeightAt(float x, float z)
    {
        float inland = Inland(x, z);
        // The quay is dredged, so that ships can lie alongside.
        if (inland <= 0)
            return MathF.Max(inland * 0.35f - (x < 0 && z is > QuaySouth and < QuayNorth ? 3 : 0), SeaFloor);
        float shore = QuayHeight * 0.8f * Smoothing.SmoothStep(inland / 2.5f);
        float beside = MathF.Max(MathF.Max(z - QuayNorth, QuaySouth - z), x - QuayX);
        float behind = float.Lerp(QuayDepth, 5, Smoothing.SmoothStep(beside / 70));
        float rise = Smoothing.SmoothStep((inland - behind) / 170),
            mountains = Smoothing.SmoothStep((inland - 190) / 300);
        float hills = 4 + 44 * Ridges(x * 0.0075f + 7, z * 0.0075f) + mountains * 120 * Ridges(x * 0.0042f + 40, z * 0.0042f + 11);
        return shore + rise * hills + Smoothing.SmoothStep((inland - behind) / 40) * (3.5f + 4 * Noise(x * 0.04f, z * 0.04f));
    }

    /// <summary>How much of the sky a place sees, about 1 on a plain: less in gullies, more on ridges.</summary>
    public float OpennessAt(float x, float z, float reach)
    {
        float around = HeightAt(x + reach, z) + HeightAt(x - reach, z) + HeightAt(x, z + reach) + HeightAt(x, z - reach);
        return Math.Clamp(1 + (HeightAt(x, z) - around / 4) / reach * 2.2f, 0.4f, 1.2f);
    }

    public Vector3 NormalAt(float x, float z, float step = 1)
    {
        float dx = HeightAt(x + step, z) - HeightAt(x - step, z),
            dz = HeightAt(x, z + step) - HeightAt(x, z - step);
        return Vector3.Normalize(new Vector3(-dx, 2 * step, -dz));
    }

    /// <summary>Smooth noise, 0..1.</summary>
    public float Noise(float x, float y)
    {
        int x0 = (int)MathF.Floor(x),
            y0 = (int)MathF.Floor(y);
        float fx = Smoothing.SmoothStep(x - x0),
            fy = Smoothing.SmoothStep(y - y0);
        float a = At(x0, y0),
            b = At(x0 + 1, y0),
            c = At(x0, y0 + 1),
            d = At(x0 + 1, y0 + 1);
        return (a + (b - a) * fx) * (1 - fy) + (c + (d - c) * fx) * fy;
    }

    /// <summary>Crests that branch into spurs, 0..1: the finer folds grow only on the higher ones.</summary>
    private float Ridges(float x, float y)
    {
        float sum = 0,
            size = 0.55f,
            weight = 1;
        for (int i = 0; i < 4; i++, size *= 0.48f)
        {
            float fold = Noise(x, y) * 2 - 1,
                crest = 1.06f - MathF.Sqrt(fold * fold + 0.012f);
            sum += crest * crest * size * weight;
            weight = MathF.Min(crest * 1.3f, 1);
            (x, y) = (x * 1.7f - y * 1.25f + 17, x * 1.25f + y * 1.7f);
        }
        return sum;
    }

    /// <summary>How far a point lies behind the shore; below 0 it is in the water.</summary>
    private float Inland(float x, float z)
    {
        float wobble = (Noise(x * 0.03f, z * 0.03f) - 0.5f) * 26;
        float west = QuayX - x + (z > QuayNorth || z < QuaySouth ? wobble * 0.6f : 0);
        float north = MathF.Min(z - 92 - x * 0.12f + wobble, 175 - x + wobble * 2);
        float south = MathF.Min(-z - 118 + x * 0.1f + wobble, 120 - x + wobble * 2);
        float land = MathF.Max(west, MathF.Max(north, south));
        foreach (Vector3 island in s_islands)
            land = MathF.Max(land, island.Z - Vector2.Distance(new(x, z), new(island.X, island.Y)) + wobble);
        return land;
    }

    private float At(int x, int y) => _grid[(y & 255) << 8 | x & 255];
}
