/*
 * Makes a material ready to draw: uploads its textures, puts its shader in use, fills in values
 * and samplers, then sets culling and blending. ShaderLibrary may hand back "lit" for a broken
 * shader, so the loops follow the program's own lists, not the material's.
 */
using System.Numerics;

namespace Keel.Desktop;

/// <summary>Hands a material's values and textures to its shader.</summary>
internal sealed unsafe class MaterialBinder(ShaderLibrary shaders, SharedTextures shared)
{
    private readonly uint _white = White();

    public void Use(Material material)
    {
        // An upload binds its texture, so all come first: later it would push out the one that was bound before it.
        if (material.Texture is not null)
            GpuTexture.Of(material.Texture);
        foreach (Texture texture in material.TextureTable.Values)
            GpuTexture.Of(texture);
        ShaderProgram program = shaders.Get(material.Shader);
        program.Use();
        // A program keeps its values between materials, so each is written every time, with the
        // default where the material has none. Numbers and vectors set by name must therefore come
        // after this call.
        foreach (ref readonly ShaderProgram.Uniform value in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(program.Values))
            ShaderProgram.Set(
                value,
                value.Name switch
                {
                    "tint" => material.Color.ToVector(),
                    "textureArea" => new Vector4(material.TextureScale, material.TextureOffset.X, material.TextureOffset.Y),
                    _ => material.ValueTable.TryGetValue(value.Name, out Vector4 own) ? own : value.Default,
                }
            );
        foreach (ref readonly ShaderProgram.Uniform sampler in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(program.Samplers))
            ShaderProgram.SetTexture(sampler, TextureFor(material, sampler.Name));
        if (material.TwoSided)
            Gl.Disable(Gl.CullFaceCap);
        else
            Gl.Enable(Gl.CullFaceCap);
        // Additive adds to what is there instead of covering it. Blending itself isn't switched on
        // here.
        if (material.Transparent)
            Gl.BlendFunc(Gl.SrcAlpha, material.Additive ? Gl.One : Gl.OneMinusSrcAlpha);
    }

    private uint TextureFor(Material material, string name)
    {
        if (name == "picture")
            return material.Texture is null ? _white : GpuTexture.Of(material.Texture);
        if (material.TextureTable.TryGetValue(name, out Texture? own))
            return GpuTexture.Of(own);
        // Names that the material doesn't fill are looked up among the shared textures.
        return shared.Find(name, _white);
    }

    private static uint White()
    {
        uint texture = Gl.NewTexture(),
            pixel = uint.MaxValue;
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba8, 1, 1, 0, Gl.Rgba, Gl.UnsignedByte, &pixel);
        // The default filter wants smaller levels, which this single pixel doesn't have.
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.Nearest);
        return texture;
    }
}
