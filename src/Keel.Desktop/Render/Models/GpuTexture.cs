/*
 * Gives the card's name for a texture, uploading its pixels when the version has changed. A
 * texture backed by a RenderTarget skips all that and yields the target's colour. An upload or a
 * change of anisotropy binds the texture to the active unit, pushing out what was there.
 */
namespace Keel.Desktop;

/// <summary>A picture on the graphics card.</summary>
internal sealed unsafe class GpuTexture
{
    private readonly uint _name = Gl.NewTexture();
    private int _version = -1;
    private int _anisotropy = 1;

    private GpuTexture() { }

    /// <summary>Without a graphics card a look from the side costs many times one from above: then there is only the plain one.</summary>
    public static int MostAnisotropy { get; set; } = 16;

    ~GpuTexture()
    {
        // Only the number is captured, so the queue doesn't keep this object alive.
        uint name = _name;
        GpuGarbage.Add(() => Gl.DeleteTexture(name));
    }

    public static uint Of(Texture texture)
    {
        if (texture.Uploaded is RenderTarget target)
            return target.Color;
        var gpu = (GpuTexture?)texture.Uploaded;
        if (gpu is null)
            texture.Uploaded = gpu = new GpuTexture();
        if (gpu._version != texture.Version)
            gpu.Upload(texture);
        // A wish for 0 becomes 1, and one for 32 becomes 16 at the default limit. The limit must
        // be at least 1, or Clamp throws.
        int anisotropy = Math.Clamp(texture.Anisotropy, 1, MostAnisotropy);
        if (gpu._anisotropy != anisotropy)
            gpu.SetAnisotropy(anisotropy);
        return gpu._name;
    }

    private void Upload(Texture texture)
    {
        _version = texture.Version;
        Gl.BindTexture(Gl.Texture2D, _name);
        fixed (byte* pixels = texture.Pixels)
            Gl.TexImage2D(Gl.Texture2D, 0, Gl.Rgba8, texture.Width, texture.Height, 0, Gl.Rgba, Gl.UnsignedByte, pixels);
        // The driver has copied the pixels by now, so they can go; before TexImage2D they could
        // not.
        texture.ReleasePixels();
        Gl.GenerateMipmap(Gl.Texture2D);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.LinearMipmapLinear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, Gl.Linear);
        // Repeating is what a new texture does by default.
        if (texture.Repeats)
            return;
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapT, Gl.ClampToEdge);
    }

    private void SetAnisotropy(int anisotropy)
    {
        _anisotropy = anisotropy;
        Gl.BindTexture(Gl.Texture2D, _name);
        Gl.TexParameterf(Gl.Texture2D, Gl.TextureMaxAnisotropy, anisotropy);
    }
}
