using System.Numerics;

namespace Keel;

/// <summary>
/// Light on its way through clear air, haze and ozone around a round earth. Everything the sky shows comes from here: its
/// blue, the white horizon, the red of a low sun. Lengths are in kilometres, light is relative to the sun's outside the air.
/// </summary>
internal sealed class Atmosphere
{
    private const float Ground = 6360,
        Top = 6460;
    private const float AirHeight = 8,
        HazeHeight = 1.2f;
    private const float HazeForward = 0.78f;
    private const int Heights = 32,
        Sides = 64;

    private static readonly Vector3 s_air = new(5.802e-3f, 13.558e-3f, 33.1e-3f);
    private static readonly Vector3 s_ozone = new(0.455e-3f, 1.317e-3f, 0.060e-3f);

    private readonly float _hazeScatter,
        _hazeLoss;
    private readonly Vector3[] _transmittance = new Vector3[Heights * Sides];
    private readonly Vector3[] _echo = new Vector3[Heights * Sides];

    /// <param name="haze">1 is clear sea air, 5 a dull day.</param>
    public Atmosphere(float haze)
    {
        _hazeScatter = 3.996e-3f * haze;
        _hazeLoss = 4.40e-3f * haze;
        Fill(_transmittance, Transmittance);
        Fill(_echo, Echo);
    }

    /// <summary>What is left of the sun's light at sea level.</summary>
    public Vector3 SunAtSea(float sunHeight) => Look(_transmittance, 0.02f, sunHeight);

    /// <summary>The sky's light from one direction, without the sun's disc.</summary>
    public Vector3 Radiance(Vector3 direction, Vector3 sun, int steps = 24)
    {
        var eye = new Vector3(0, Ground + 0.05f, 0);
        float length = ToSphere(eye, direction, Top);
        float cosine = Vector3.Dot(direction, sun);
        float airPhase = 3 / (16 * MathF.PI) * (1 + cosine * cosine);
        float hazePhase = HazePhase(cosine);

        Vector3 light = Vector3.Zero,
            through = Vector3.One;
        float from = 0;
        for (int i = 0; i < steps; i++)
        {
            // Short steps near the eye, where the air is thick.
            float end = (i + 1f) / steps;
            float to = length * end * end;
            Vector3 point = eye + direction * ((from + to) / 2);
            float radius = point.Length(),
                height = radius - Ground,
                sunHeight = Vector3.Dot(point, sun) / radius;
            (Vector3 air, float haze, Vector3 loss) = At(height);
            Vector3 step = Exp(-loss * (to - from));
            Vector3 sunLight = InEarthShadow(radius, sunHeight) ? Vector3.Zero : Look(_transmittance, height, sunHeight);
            Vector3 scattered =
                sunLight * (air * airPhase + new Vector3(haze * hazePhase)) + Look(_echo, height, sunHeight) * (air + new Vector3(haze));
            light += through * scattered * (Vector3.One - step) / loss;
            through *= step;
            from = to;
        }
        return light;
    }

    private (Vector3 Air, float Haze, Vector3 Loss) At(float height)
    {
        height = MathF.Max(height, 0);
        Vector3 air = s_air * MathF.Exp(-height / AirHeight);
        float density = MathF.Exp(-height / HazeHeight);
        float ozone = MathF.Max(0, 1 - MathF.Abs(height - 25) / 15);
        return (air, _hazeScatter * density, air + new Vector3(_hazeLoss * density) + s_ozone * ozone);
    }

    private Vector3 Transmittance(float height, float cosine)
    {
        const int steps = 32;
        var from = new Vector3(0, Ground + height, 0);
        var direction = new Vector3(MathF.Sqrt(MathF.Max(0, 1 - cosine * cosine)), cosine, 0);
        float step = ToSphere(from, direction, Top) / steps;
        Vector3 depth = Vector3.Zero;
        for (int i = 0; i < steps; i++)
            depth += At((from + direction * ((i + 0.5f) * step)).Length() - Ground).Loss * step;
        return Exp(-depth);
    }

    /// <summary>Light that was scattered more than once: nearly the same from all sides, so a few directions are enough.</summary>
    private Vector3 Echo(float height, float sunHeight)
    {
        const int directions = 12,
            steps = 8;
        var from = new Vector3(0, Ground + height, 0);
        var sun = new Vector3(MathF.Sqrt(MathF.Max(0, 1 - sunHeight * sunHeight)), sunHeight, 0);
        Vector3 first = Vector3.Zero,
            passedOn = Vector3.Zero;
        for (int d = 0; d < directions; d++)
        {
            float y = (d + 0.5f) / directions * 2 - 1,
                turn = d * 2.399963f,
                flat = MathF.Sqrt(1 - y * y);
            var direction = new Vector3(flat * MathF.Cos(turn), y, flat * MathF.Sin(turn));
            float toGround = ToSphere(from, direction, Ground);
            float step = (toGround > 0 ? toGround : ToSphere(from, direction, Top)) / steps;
            Vector3 through = Vector3.One;
            for (int i = 0; i < steps; i++)
            {
                Vector3 point = from + direction * ((i + 0.5f) * step);
                float radius = point.Length(),
                    h = radius - Ground,
                    mu = Vector3.Dot(point, sun) / radius;
                (Vector3 air, float haze, Vector3 loss) = At(h);
                Vector3 scatter = air + new Vector3(haze),
                    left = Exp(-loss * step);
                Vector3 part = through * scatter * (Vector3.One - left) / loss;
                if (!InEarthShadow(radius, mu))
                    first += part * Look(_transmittance, h, mu) / (4 * MathF.PI);
                passedOn += part;
                through *= left;
            }
        }
        first /= directions;
        passedOn /= directions;
        return first / (Vector3.One - passedOn);
    }

    private static void Fill(Vector3[] table, Func<float, float, Vector3> value)
    {
        for (int h = 0; h < Heights; h++)
        for (int a = 0; a < Sides; a++)
        {
            float part = (float)h / (Heights - 1),
                side = (float)a / (Sides - 1) * 2 - 1;
            table[h * Sides + a] = value(0.01f + part * part * (Top - Ground - 0.02f), side * MathF.Abs(side));
        }
    }

    /// <summary>Tables are fine near the ground and near the horizon, where the light changes fastest.</summary>
    private static Vector3 Look(Vector3[] table, float height, float cosine)
    {
        float h = MathF.Sqrt(Math.Clamp(height / (Top - Ground), 0, 1)) * (Heights - 1);
        float a = (MathF.CopySign(MathF.Sqrt(MathF.Abs(cosine)), cosine) + 1) / 2 * (Sides - 1);
        int h0 = Math.Min((int)h, Heights - 2),
            a0 = Math.Clamp((int)a, 0, Sides - 2);
        int at = h0 * Sides + a0;
        return Vector3.Lerp(
            Vector3.Lerp(table[at], table[at + 1], a - a0),
            Vector3.Lerp(table[at + Sides], table[at + Sides + 1], a - a0),
            h - h0
        );
    }

    private static float HazePhase(float cosine)
    {
        const float g = HazeForward;
        return 3 / (8 * MathF.PI) * (1 - g * g) * (1 + cosine * cosine) / ((2 + g * g) * MathF.Pow(1 + g * g - 2 * g * cosine, 1.5f));
    }

    private static bool InEarthShadow(float radius, float cosine) => cosine < 0 && radius * MathF.Sqrt(1 - cosine * cosine) < Ground;

    /// <summary>The way to the far side of a sphere around the earth's centre; to the near side from outside; 0 past it.</summary>
    private static float ToSphere(Vector3 from, Vector3 direction, float radius)
    {
        float b = Vector3.Dot(from, direction),
            c = from.LengthSquared() - radius * radius,
            d = b * b - c;
        if (d < 0)
            return 0;
        return c > 0 ? -b - MathF.Sqrt(d) : -b + MathF.Sqrt(d);
    }

    private static Vector3 Exp(Vector3 v) => new(MathF.Exp(v.X), MathF.Exp(v.Y), MathF.Exp(v.Z));
}
