using System.Numerics;

namespace Keel.Desktop;

/// <summary>
/// The sky's light as textures, from which the sky, the haze, the water and shiny things take their colours: one of the clear
/// air, and one with the clouds in it for what mirrors them. Clouds move slowly, so that one is renewed piece by piece.
/// </summary>
internal sealed unsafe class SkyDome(ShaderLibrary shaders, SharedTextures shared) : IDisposable
{
    private const int MirrorSize = 256,
        Pieces = 16;

    private readonly uint _clear = Gl.NewTexture();
    private readonly RenderTarget _mirror = new(MirrorSize, MirrorSize, Gl.Rgba16F, mipmaps: true);
    private Daylight? _current;
    private int _piece;

    /// <summary>Takes over new light. The frame's values must be set before <see cref="DrawMirror"/>.</summary>
    public void Update(Daylight light)
    {
        if (light == _current)
            return;
        _current = light;
        _piece = -1;
        Gl.BindTexture(Gl.Texture2D, _clear);
        fixed (Vector3* texels = light.Dome)
            Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba16F, Daylight.DomeSize, Daylight.DomeSize, 0, Gl.Rgb, Gl.Float, texels);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapT, Gl.ClampToEdge);
        shared.Set("skyDome", _clear);
        shared.Set("skyMirror", _mirror.Color);
    }

    public void DrawMirror()
    {
        _mirror.Begin();
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        if (_piece >= 0)
        {
            Gl.Enable(Gl.ScissorTest);
            Gl.Scissor(0, _piece * MirrorSize / Pieces, MirrorSize, MirrorSize / Pieces);
        }
        ShaderProgram program = shaders.Get("dome");
        program.Use();
        shared.Bind(program);
        FullScreen.Draw();
        Gl.Disable(Gl.ScissorTest);
        _piece = (_piece + 1) % Pieces;
        if (_piece != 0)
            return;
        Gl.BindTexture(Gl.Texture2D, _mirror.Color);
        Gl.GenerateMipmap(Gl.Texture2D);
    }

    public void Dispose()
    {
        Gl.DeleteTexture(_clear);
        _mirror.Dispose();
    }
}
