using System.Numerics;

namespace Keel;

/// <summary>How a surface looks: a shader and its values by name. Several meshes may share one.</summary>
public sealed class Material(string shader = "lit")
{
    private readonly Dictionary<string, Vector4> _values = [];
    private readonly Dictionary<string, Texture> _textures = [];

    /// <summary>Name of a shader under content/shaders.</summary>
    public string Shader { get; set; } = shader;

    public Color Color { get; set; } = Color.White;

    public Texture? Texture { get; set; }

    /// <summary>Drawn after everything solid, from far to near.</summary>
    public bool Transparent { get; set; }

    public bool CastsShadow { get; set; } = true;

    public IReadOnlyDictionary<string, Vector4> Values => _values;

    public IReadOnlyDictionary<string, Texture> Textures => _textures;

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
        var copy = new Material(Shader) { Color = Color, Texture = Texture, Transparent = Transparent, CastsShadow = CastsShadow };
        foreach ((string name, Vector4 value) in _values) copy._values[name] = value;
        foreach ((string name, Texture value) in _textures) copy._textures[name] = value;
        return copy;
    }
}
