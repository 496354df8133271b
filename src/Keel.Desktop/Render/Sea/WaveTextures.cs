using System.Numerics;

namespace Keel.Desktop;

/// <summary>The waves of this frame as textures, one layer for each band. The ships' water height comes from the same numbers.</summary>
/// <remarks>
/// There are two sets in turn: the card may still be drawing the last frame, and an upload into its textures would wait for that.
/// </remarks>
internal sealed unsafe class WaveTextures : IDisposable
{
    private readonly (uint Displacement, uint Slope)[] _sets = [(NewTexture(), NewTexture()), (NewTexture(), NewTexture())];
    private int _turn;

    public void Update(WaveField waves, SharedTextures shared)
    {
        _turn = (_turn + 1) % _sets.Length;
        (uint displacement, uint slope) = _sets[_turn];
        for (int band = 0; band < WaveField.Bands; band++)
        {
            Upload(displacement, band, waves.All[band].Displacement);
            Upload(slope, band, waves.All[band].Slope);
        }
        foreach (uint texture in stackalloc[] { displacement, slope })
        {
            Gl.BindTexture(Gl.Texture2DArray, texture);
            Gl.GenerateMipmap(Gl.Texture2DArray);
        }
        shared.Set("waveDisplacement", displacement);
        shared.Set("waveSlope", slope);
    }

    public void Dispose()
    {
        foreach ((uint displacement, uint slope) in _sets)
        {
            Gl.DeleteTexture(displacement);
            Gl.DeleteTexture(slope);
        }
    }

    private static void Upload(uint texture, int band, Vector4[] texels)
    {
        Gl.BindTexture(Gl.Texture2DArray, texture);
        fixed (Vector4* first = texels)
            Gl.TexSubImage3D(Gl.Texture2DArray, 0, 0, 0, band, WaveField.Size, WaveField.Size, 1, Gl.Rgba, Gl.Float, first);
    }

    private static uint NewTexture()
    {
        uint texture = Gl.NewTexture();
        Gl.BindTexture(Gl.Texture2DArray, texture);
        Gl.TexImage3D(Gl.Texture2DArray, 0, Gl.Rgba16F, WaveField.Size, WaveField.Size, WaveField.Bands, 0, Gl.Rgba, Gl.Float, null);
        Gl.TexParameteri(Gl.Texture2DArray, Gl.TextureMinFilter, Gl.LinearMipmapLinear);
        Gl.TexParameteri(Gl.Texture2DArray, Gl.TextureMagFilter, Gl.Linear);
        return texture;
    }
}
