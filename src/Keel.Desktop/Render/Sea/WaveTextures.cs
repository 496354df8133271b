using System.Numerics;

namespace Keel.Desktop;

/// <summary>The waves of this frame as textures, one layer for each band. The ships' water height comes from the same numbers.</summary>
internal sealed unsafe class WaveTextures : IDisposable
{
    private readonly uint _displacement = NewTexture(),
        _slope = NewTexture();

    public void Update(WaveField waves, SharedTextures shared)
    {
        for (int band = 0; band < WaveField.Bands; band++)
        {
            Upload(_displacement, band, waves.All[band].Displacement);
            Upload(_slope, band, waves.All[band].Slope);
        }
        foreach (uint texture in stackalloc[] { _displacement, _slope })
        {
            Gl.BindTexture(Gl.Texture2DArray, texture);
            Gl.GenerateMipmap(Gl.Texture2DArray);
        }
        shared.Set("waveDisplacement", _displacement);
        shared.Set("waveSlope", _slope);
    }

    public void Dispose()
    {
        Gl.DeleteTexture(_displacement);
        Gl.DeleteTexture(_slope);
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
