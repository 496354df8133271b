using System.Numerics;

namespace Keel;

/// <summary>All waves of a sea at one moment. The renderer draws this very surface, so a ship floats where its water is seen.</summary>
internal sealed class WaveField
{
    public const int Size = 64,
        Bands = 4;

    /// <summary>Bands whose waves move the surface; the others only shade it.</summary>
    public const int Shaping = 3;

    private static readonly float[] s_lengths = [397, 251, 83, 17.3f];
    private static readonly float[] s_turns = [0.1f, 0.76f, 1.31f, 2.2f];

    private readonly float _breaking;
    private double _time = double.NaN;

    public WaveField(float windSpeed, float windYaw, float swell, float amplitude)
    {
        _breaking = MathF.Max(4 - 0.23f * windSpeed, 1.1f);
        var wind = new WindSpectrum(windSpeed, 0.84f, amplitude);
        (float sin, float cos) = MathF.SinCos(windYaw * Angles.ToRadians);
        var along = new Vector2(sin, cos);
        for (int i = 0; i < Bands; i++)
        {
            int band = i;
            All[i] = new WaveBand(Size, s_lengths[i], s_turns[i], Density, seed: 17 + i);

            float Density(Vector2 k)
            {
                float share = Share(band, k.Length());
                if (share == 0)
                    return 0;
                float ahead = Vector2.Dot(k, along),
                    aside = k.X * along.Y - k.Y * along.X;
                // Waves run with the wind; few cross it, hardly any come against it.
                float direction = ahead > 0 ? 1.9f : 0.1f;
                return share * (wind.Density(ahead, aside) * direction + Swell(k, along, swell * amplitude));
            }
        }
    }

    public WaveBand[] All { get; } = new WaveBand[Bands];

    public void MoveTo(double time, float choppiness)
    {
        if (time == _time)
            return;
        float passed = double.IsNaN(_time) ? 1 : (float)Math.Abs(time - _time);
        _time = time;
        foreach (WaveBand band in All)
            band.Simulate(time, choppiness, _breaking, MathF.Exp(-passed * 0.45f));
    }

    /// <summary>The surface's height above a point, in metres, as the first bands shape it.</summary>
    public float HeightAt(Vector2 point, int bands = Shaping)
    {
        // The water above the point came from beside it: look for the place that was moved here.
        Vector2 rest = point;
        Vector3 moved = Vector3.Zero;
        for (int i = 0; i < 4; i++)
        {
            moved = Vector3.Zero;
            for (int band = 0; band < bands; band++)
                moved += All[band].Sample(rest);
            rest = point - new Vector2(moved.X, moved.Z);
        }
        return moved.Y;
    }

    /// <summary>Each wave length belongs to one band; the longest waves are split between two, so that neither repeats visibly.</summary>
    private static float Share(int band, float k)
    {
        float length = 2 * MathF.PI / k;
        return band switch
        {
            0 => length > 110 ? 1
            : length > 15 ? 0.5f
            : 0,
            1 => length is > 15 and <= 110 ? 0.5f : 0,
            2 => length is > 3.2f and <= 15 ? 1 : 0,
            _ => length is > 0.6f and <= 3.2f ? 1 : 0,
        };
    }

    /// <summary>Long low waves of a far storm, which come from another side than the wind.</summary>
    private static float Swell(Vector2 k, Vector2 wind, float height)
    {
        const float length = 118,
            spread = 0.16f;
        if (height <= 0)
            return 0;
        var from = new Vector2(wind.X * 0.62f - wind.Y * 0.78f, wind.X * 0.78f + wind.Y * 0.62f);
        float peak = 2 * MathF.PI / length,
            width = peak * spread;
        float distance = (k - from * peak).LengthSquared();
        return height * height * 0.06f / (2 * MathF.PI * width * width) * MathF.Exp(-distance / (2 * width * width));
    }
}
