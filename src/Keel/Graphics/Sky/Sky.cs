using System.Numerics;

namespace Keel;

/// <summary>The sky of a scene: time of day, clouds, haze. It lights everything below it.</summary>
public sealed class Sky : Component
{
    private const float Latitude = 32 * Angles.ToRadians,
        Declination = 14 * Angles.ToRadians;

    private static Daylight? s_noon;

    private Daylight? _light;
    private Vector3 _lightSun;
    private (float, float) _lightAir;

    /// <summary>0..24, the sun being highest at 12. Below 0 the scene's sun light decides by its direction.</summary>
    public float Hour { get; set; } = -1;

    /// <summary>Turns the whole sky: where north lies, in degrees from the world's z.</summary>
    public float North { get; set; }

    /// <summary>How much of the sky they cover, 0..1.</summary>
    public float Clouds { get; set; } = 0.45f;

    /// <summary>How many seconds the clouds have drifted already: a thousand more bring others overhead.</summary>
    public float Drift { get; set; }

    /// <summary>1 is clear sea air, 5 a dull day.</summary>
    public float Haze { get; set; } = 1;

    /// <summary>Makes all its light brighter than an eye would see it: for nights in which something is to be looked at.</summary>
    public float Brightness { get; set; } = 1;

    /// <summary>At this distance things are half lost in the haze.</summary>
    public float Visibility { get; set; } = 900;

    /// <summary>The light that this sky gives. It is worked out anew when the sun has moved by a fair part of a degree.</summary>
    public Daylight Light
    {
        get
        {
            Vector3 sun = SunDirection();
            if (_light is null || _lightAir != (Haze, Brightness) || Vector3.DistanceSquared(sun, _lightSun) > 2e-5f)
            {
                _light = new Daylight(sun, Haze, Brightness);
                _lightSun = sun;
                _lightAir = (Haze, Brightness);
            }
            return _light;
        }
    }

    /// <summary>For scenes without a sky of their own.</summary>
    internal static Daylight Noon => s_noon ??= new Daylight(new Vector3(0.4f, 0.7f, -0.5f), 1);

    protected override void OnShown() => Engine.Graphics.Sky = this;

    protected override void OnHidden()
    {
        if (Engine.Graphics.Sky == this)
            Engine.Graphics.Sky = null;
    }

    private Vector3 SunDirection()
    {
        if (Hour < 0)
            return Engine.Graphics.Sun is { } sun ? -sun.Node.Forward : Vector3.Normalize(new Vector3(0.4f, 0.7f, -0.5f));
        (float sinHour, float cosHour) = MathF.SinCos((Hour - 12) * 15 * Angles.ToRadians);
        (float sinLat, float cosLat) = MathF.SinCos(Latitude);
        (float sinDec, float cosDec) = MathF.SinCos(Declination);
        var direction = new Vector3(
            -cosDec * sinHour,
            sinLat * sinDec + cosLat * cosDec * cosHour,
            cosLat * sinDec - sinLat * cosDec * cosHour
        );
        return Vector3.Transform(direction, Angles.ToRotation(0, North));
    }
}
