using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Smooth noise that is the same on every machine, since all players of a battle must get the same land.</summary>
internal static class GradientNoise
{
    /// <summary>About -1 to 1, with hills one unit apart.</summary>
    public static float At(float x, float y)
    {
        float left = MathF.Floor(x),
            low = MathF.Floor(y),
            fx = x - left,
            fy = y - low,
            u = Smoothing.SmoothStep(fx),
            v = Smoothing.SmoothStep(fy);
        int ix = (int)left,
            iy = (int)low;
        float a = Slope(ix, iy, fx, fy),
            b = Slope(ix + 1, iy, fx - 1, fy),
            c = Slope(ix, iy + 1, fx, fy - 1),
            d = Slope(ix + 1, iy + 1, fx - 1, fy - 1);
        return ((a + (b - a) * u) * (1 - v) + (c + (d - c) * u) * v) * 1.9f;
    }

    public static float At(Vector2 point, float wavelength) => At(point.X / wavelength, point.Y / wavelength);

    /// <summary>Several sizes of noise on top of each other, about -1 to 1.</summary>
    public static float Layered(Vector2 point, float wavelength, int octaves)
    {
        float x = point.X / wavelength,
            y = point.Y / wavelength,
            sum = 0,
            size = 0.7f;
        for (int i = 0; i < octaves; i++, size *= 0.5f)
        {
            sum += At(x, y) * size;
            (x, y) = (x * 1.7f - y * 1.2f + 17.3f, x * 1.2f + y * 1.7f);
        }
        return sum;
    }

    /// <summary>Crests that branch into spurs, about 0 to 1. The finer folds grow on the higher ground.</summary>
    public static float Ridged(Vector2 point, float wavelength, int octaves)
    {
        float x = point.X / wavelength,
            y = point.Y / wavelength,
            sum = 0,
            size = 0.6f,
            weight = 1;
        for (int i = 0; i < octaves; i++, size *= 0.44f)
        {
            float crest = 1 - MathF.Abs(At(x, y));
            sum += crest * crest * size * weight;
            weight = MathF.Min(crest * 1.2f, 1);
            (x, y) = (x * 1.7f - y * 1.2f + 17.3f, x * 1.2f + y * 1.7f);
        }
        return sum;
    }

    /// <summary>0 to 1, and unrelated to that of any other pair.</summary>
    public static float Chance(int x, int y) => (Hash(x, y) >> 8) / 16777216f;

    /// <summary>0 up to <paramref name="from"/>, 1 from <paramref name="to"/> on, and smooth between.</summary>
    public static float Step(float from, float to, float value) => Smoothing.SmoothStep((value - from) / (to - from));

    private static float Slope(int x, int y, float dx, float dy)
    {
        uint hash = Hash(x, y);
        return ((hash & 0xFFFF) / 32768f - 1) * dx + ((hash >> 16) / 32768f - 1) * dy;
    }

    private static uint Hash(int x, int y)
    {
        uint hash = (uint)x * 0x9E3779B1 + (uint)y * 0x85EBCA77;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash = (hash ^ hash >> 13) * 0x297A2D39;
        return hash ^ hash >> 16;
    }
}
