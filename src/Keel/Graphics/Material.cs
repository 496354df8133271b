using System.Numerics;

namespace Keel;

/// <summary>How a surface looks: a shader and its values by name. Several meshes may share one.</summary>
/// <remarks>
/// The shader "lit" knows "roughness" (0..1), "metal" (0..1) and "glow" (light of its own, in times its colour).
/// </remarks>
public sealed class Material(string shader = "lit")
{
    private static int s_count;

    private readonly Dictionary<string, Vector4> _values = [];
    private readonly Dictionary<string, Texture> _textures = [];

    /// <summary>Name of a shader under content/shaders.</summary>
    public string Shader { get; set; } = shader;

    public Color Color { get; set; } = Color.White;

    public Texture? Texture { get; set; }

    /// <summary>How often the texture repeats, and where it begins.</summary>
    public Vector2 TextureScale { get; set; } = Vector2.One;

    public Vector2 TextureOffset { get; set; }

    /// <summary>Drawn after everything solid, from far to near.</summary>
    public bool Transparent { get; set; }

    /// <summary>Adds its light to what lies behind it, as fire does. For transparent ones.</summary>
    public bool Additive { get; set; }

    /// <summary>Drawn from behind as well.</summary>
    public bool TwoSided { get; set; }

    public bool CastsShadow { get; set; } = true;

    /// <summary>The water mirrors it. Not for marks that lie on the water: their thin lines would show below them once more.</summary>
    public bool IsMirrored { get; set; } = true;

    public IReadOnlyDictionary<string, Vector4> Values => _values;

    public IReadOnlyDictionary<string, Texture> Textures => _textures;

    internal Dictionary<string, Vector4> ValueTable => _values;

    internal Dictionary<string, Texture> TextureTable => _textures;

    /// <summary>Identifies the material, so that equal ones are drawn together.</summary>
    internal int Id { get; } = Interlocked.Increment(ref s_count);

    public Material Set(string name, float value) => Set(name, new Vector4(value, 0, 0, 0));

    public Material Set(string name, Color value) => Set(name, value.ToVector());

    public Material Set(string name, Vector4 value)
    {
        _values[name] = value;
        return this;
    }

    public Material Set(string name, Texture value)
    {
        _textures[name] = value;
        return this;
    }

    public Material Copy()
    {
        var copy = new Material(Shader)
        {
            Color = Color,
            Texture = Texture,
            TextureScale = TextureScale,
            TextureOffset = TextureOffset,
            Transparent = Transparent,
            Additive = Additive,
            TwoSided = TwoSided,
            CastsShadow = CastsShadow,
            IsMirrored = IsMirrored,
        };
        foreach ((string name, Vector4 value) in _values)
            copy._values[name] = value;
        foreach ((string name, Texture value) in _textures)
            copy._textures[name] = value;
        return copy;
    }
}
