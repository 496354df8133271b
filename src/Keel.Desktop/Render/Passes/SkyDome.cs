using System.Numerics;

namespace Keel.Desktop;

/// <summary>The sky's light as a texture, from which the sky, the haze, the water and shiny things take their colours.</summary>
internal sealed unsafe class SkyDome : IDisposable
{
    private readonly uint _texture = Gl.NewTexture();
    private Daylight? _current;

    public void Update(Daylight light, SharedTextures shared)
    {
        if (light == _current) return;
        _current = light;
        Gl.BindTexture(Gl.Texture2D, _texture);
        fixed (Vector3* texels = light.Dome)
            Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba16F, Daylight.DomeSize, Daylight.DomeSize, 0, Gl.Rgb, Gl.Float, texels);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapT, Gl.ClampToEdge);
        shared.Set("skyDome", _texture);
    }

    public void Dispose() => Gl.DeleteTexture(_texture);
}
