namespace Keel.Desktop;

/// <summary>Textures that one pass makes and the shaders of later ones read under a fixed name.</summary>
internal sealed class SharedTextures
{
    private readonly Dictionary<string, uint> _textures = [];

    public void Set(string name, uint texture) => _textures[name] = texture;

    public uint Find(string name, uint otherwise) => _textures.GetValueOrDefault(name, otherwise);

    /// <summary>Gives a program all of them that it asks for.</summary>
    public void Bind(ShaderProgram program)
    {
        foreach (ref readonly ShaderProgram.Uniform sampler in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(program.Samplers))
            if (_textures.TryGetValue(sampler.Name, out uint texture))
                ShaderProgram.SetTexture(sampler, texture);
    }
}
