using System.Numerics;

namespace Keel;

/// <summary>
/// The light of one moment: the sky's dome and the light that falls from it, exposed as an eye would that got used to it.
/// By night the moon takes the sun's place.
/// </summary>
public sealed class Daylight
{
    /// <summary>The dome is a disc in a square picture: the zenith in the middle, the horizon at its rim.</summary>
    public const int DomeSize = 128;

    private const float MoonStrength = 0.012f;

    /// <summary>An eye sees more in the shade than a picture would: the sky counts for more than its share.</summary>
    private const float SkyGain = 1.35f;

    public Daylight(Vector3 sun, float haze, float brightness = 1)
    {
        Sun = Vector3.Normalize(sun);
        Moon = Vector3.Normalize(new Vector3(-Sun.X, MathF.Max(0.35f, -Sun.Y), -Sun.Z));
        var air = new Atmosphere(haze);
        float night = Math.Clamp((-Sun.Y - 0.03f) / 0.09f, 0, 1);
        IsNight = night > 0.5f;

        float zenith = Luminance(air.Radiance(Vector3.UnitY, Moon, 8));
        var dome = new Vector3[DomeSize * DomeSize];
        var toSource = Vector3.Normalize(Source with { Y = 0 } + new Vector3(0, 0, 1e-4f));
        Vector3 up = Vector3.Zero,
            towards = Vector3.Zero,
            away = Vector3.Zero;
        float weightUp = 0,
            weightSide = 0;
        Parallel.For(
            0,
            DomeSize,
            row =>
            {
                for (int column = 0; column < DomeSize; column++)
                {
                    Vector3 direction = DomeDirection(column, row, out _);
                    Vector3 light = air.Radiance(direction, Sun);
                    if (night > 0)
                        light += SeenAtNight(air.Radiance(direction, Moon, 8), zenith) * (MoonStrength * night);
                    dome[row * DomeSize + column] = light;
                }
            }
        );
        for (int i = 0; i < dome.Length; i++)
        {
            Vector3 direction = DomeDirection(i % DomeSize, i / DomeSize, out bool inside),
                light = dome[i];
            // The picture is finer near the horizon: a texel there counts for less of the sky.
            if (!inside || direction.Y < 0.01f)
                continue;
            float size = MathF.Sqrt(direction.Y) / MathF.Max(1 - MathF.Sqrt(direction.Y), 0.02f);
            up += light * (size * direction.Y);
            weightUp += size * direction.Y;
            float faces = Vector3.Dot(direction, toSource) * size;
            if (faces > 0)
                towards += light * faces;
            else
                away -= light * faces;
            weightSide += MathF.Abs(faces) / 2;
        }
        Vector3 direct = IsNight ? air.SunAtSea(Moon.Y) * (MoonStrength * night) : air.SunAtSea(Sun.Y) * (Sun.Y < -0.01f ? 0 : 1);
        up /= weightUp;
        towards /= weightSide;
        away /= weightSide;

        // A low sun leaves the ground dim, but what stands upright is as bright as ever.
        float bright = Luminance(up) * MathF.PI + Luminance(direct) * float.Lerp(0.4f, 1, MathF.Max(Source.Y, 0));
        Exposure = 4.8f * brightness / MathF.Pow(MathF.Max(bright, 1e-5f), 0.6f);
        Ambient = up * (MathF.PI * Exposure * SkyGain);
        Horizon = (towards + away) * (MathF.PI / 2 * Exposure * SkyGain);
        Glow = (towards - away) * (MathF.PI / 2 * Exposure * SkyGain);
        Direct = direct * Exposure;
        Dome = dome;
        for (int i = 0; i < dome.Length; i++)
            dome[i] *= Exposure * SkyGain;
    }

    /// <summary>Towards the sun, also when it is below the horizon.</summary>
    public Vector3 Sun { get; }

    public Vector3 Moon { get; }

    public bool IsNight { get; }

    /// <summary>Towards the light that throws the shadows.</summary>
    public Vector3 Source => IsNight ? Moon : Sun;

    /// <summary>Light that reaches a surface which faces the sun or moon.</summary>
    public Vector3 Direct { get; }

    /// <summary>Light that reaches a surface which faces straight up, from the sky alone.</summary>
    public Vector3 Ambient { get; }

    /// <summary>The same for a wall that the sun passes by.</summary>
    public Vector3 Horizon { get; }

    /// <summary>How much more of it a wall gets that looks to the sun's side of the sky, and how much less one that looks away.</summary>
    public Vector3 Glow { get; }

    public float Exposure { get; }

    public Vector3[] Dome { get; }

    private static Vector3 DomeDirection(int column, int row, out bool inside)
    {
        float x = (column + 0.5f) / DomeSize * 2 - 1,
            z = (row + 0.5f) / DomeSize * 2 - 1;
        float r = MathF.Max(MathF.Sqrt(x * x + z * z), 1e-4f);
        inside = r <= 1;
        float low = MathF.Max(1 - r, 0),
            y = low * low,
            flat = MathF.Sqrt(1 - y * y);
        return new Vector3(x / r * flat, y, z / r * flat);
    }

    private static float Luminance(Vector3 light) => Vector3.Dot(light, new Vector3(0.2126f, 0.7152f, 0.0722f));

    /// <summary>A moonlit sky is a dim day's sky, but eyes that are used to the dark see it blue and without its bright horizon.</summary>
    private static Vector3 SeenAtNight(Vector3 light, float zenith)
    {
        float brightness = MathF.Max(Luminance(light), 1e-9f);
        return Vector3.Lerp(light, new Vector3(0.5f, 0.95f, 2.1f) * brightness, 0.8f) * MathF.Min(MathF.Pow(zenith / brightness, 0.55f), 1);
    }
}
