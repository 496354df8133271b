namespace Keel.Desktop;

/// <summary>A picture on the graphics card.</summary>
internal sealed unsafe class GpuTexture
{
    private readonly uint _name = Gl.NewTexture();
    private int _version = -1;

    private GpuTexture() { }

    ~GpuTexture()
    {
        uint name = _name;
        GpuGarbage.Add(() => Gl.DeleteTexture(name));
    }

    public static uint Of(Texture texture)
    {
        if (texture.Uploaded is RenderTarget target) return target.Color;
        var gpu = (GpuTexture?)texture.Uploaded;
        if (gpu == null) texture.Uploaded = gpu = new GpuTexture();
        if (gpu._version != texture.Version) gpu.Upload(texture);
        return gpu._name;
    }

    private void Upload(Texture texture)
    {
        _version = texture.Version;
        Gl.BindTexture(Gl.Texture2D, _name);
        fixed (byte* pixels = texture.Pixels)
            Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba8, texture.Width, texture.Height, 0, Gl.Rgba, Gl.UnsignedByte, pixels);
        Gl.GenerateMipmap(Gl.Texture2D);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.LinearMipmapLinear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, Gl.Linear);
        Gl.TexParameterf(Gl.Texture2D, Gl.TextureMaxAnisotropy, Math.Clamp(texture.Anisotropy, 1, 16));
        if (texture.Repeats) return;
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapT, Gl.ClampToEdge);
    }
}
