using System.Numerics;

namespace Keel;

/// <summary>What the water mirrors.</summary>
public enum SeaReflection
{
    /// <summary>Only the sky.</summary>
    Sky,

    /// <summary>Ships and land as well.</summary>
    Scene,
}

/// <summary>The sea at height 0, as far as the eye reaches.</summary>
public sealed class Sea : Component
{
    private WaveField? _waves;
    private (float, float, float, float) _wavesFor;

    /// <summary>Metres of water that make one unit of the scene: ships are drawn larger than the map, and the waves with them.</summary>
    public float MetresPerUnit { get; set; } = 8;

    /// <summary>In metres a second: 3 is a light breeze, 8 brings the first white crests, 14 a rough sea.</summary>
    public float WindSpeed { get; set; } = 8;

    /// <summary>Where the wind blows to.</summary>
    public float WindYaw { get; set; } = 60;

    /// <summary>How much of a far storm's long waves arrives here: 0 in a harbour, 1 at sea.</summary>
    public float Swell { get; set; } = 1;

    /// <summary>Makes all waves higher or lower than the wind would.</summary>
    public float Waves { get; set; } = 1;

    /// <summary>How sharp the crests are.</summary>
    public float Choppiness { get; set; } = 1;

    /// <summary>Still water: its height is 0 everywhere, and it is drawn without waves that move it.</summary>
    public bool IsFlat { get; set; }

    /// <summary>The colour that light takes on its way through deep water and back.</summary>
    public Color DeepColor { get; set; } = new(0.0035f, 0.019f, 0.036f);

    public Color ShallowColor { get; set; } = new(0.03f, 0.20f, 0.21f);

    /// <summary>Shallows and surf; null on the open sea.</summary>
    public Shore? Shore { get; set; }

    /// <summary>White crests. Hulls and wakes have their foam in any case.</summary>
    public bool HasFoam { get; set; } = true;

    public bool HasShadows { get; set; } = true;

    /// <summary>The ground shines through shallow water.</summary>
    public bool IsClear { get; set; } = true;

    public SeaReflection Reflection { get; set; } = SeaReflection.Scene;

    /// <summary>Light that the waves gather moves over what lies under water, and falls in rays through it.</summary>
    public bool HasSunRays { get; set; } = true;

    /// <summary>Short waves move the surface as well, not only the long ones.</summary>
    public bool HasShortWaves { get; set; } = true;

    /// <summary>A camera that dives passes the surface softly; else at once.</summary>
    public bool DivesSoftly { get; set; } = true;

    /// <summary>Rings and spokes of triangles between the camera and the horizon.</summary>
    public int GridResolution { get; set; } = 128;

    /// <summary>How fast smoke drifts, in units a second: above the masts it blows harder than at the surface.</summary>
    internal Vector3 Breeze =>
        new Vector3(MathF.Sin(WindYaw * Angles.ToRadians), 0, MathF.Cos(WindYaw * Angles.ToRadians)) * (WindSpeed * 2 / MetresPerUnit);

    internal int ShapingBands => HasShortWaves ? WaveField.Shaping : WaveField.Shaping - 1;

    /// <summary>The waves of this frame.</summary>
    internal WaveField Field
    {
        get
        {
            (float, float, float, float) wanted = (WindSpeed, WindYaw, Swell, Waves);
            if (_waves is null || _wavesFor != wanted)
            {
                _waves = new WaveField(WindSpeed, WindYaw, Swell, Waves * Waves);
                _wavesFor = wanted;
            }
            _waves.MoveTo(Engine.Time.RealNow, Choppiness);
            return _waves;
        }
    }

    /// <summary>The height of the surface above or below a point, as it is drawn.</summary>
    public float HeightAt(Vector3 point) =>
        IsFlat ? 0 : Field.HeightAt(new Vector2(point.X, point.Z) * MetresPerUnit, ShapingBands) / MetresPerUnit;

    protected override void OnShown() => Engine.Graphics.Sea = this;

    protected override void OnHidden()
    {
        if (Engine.Graphics.Sea == this)
            Engine.Graphics.Sea = null;
    }
}
