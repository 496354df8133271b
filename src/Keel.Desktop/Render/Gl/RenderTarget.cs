/*
 * Owns a framebuffer and the textures attached to it, so that one pass can draw into them and a
 * later one can read them. The constructor makes everything at once and leaves framebuffer 0
 * bound. Begin then turns drawing to this target, and nothing here turns it back. The owner must
 * call Dispose with the context current, as no finalizer frees the names.
 */
using System.Diagnostics.CodeAnalysis;

namespace Keel.Desktop;

/// <summary>Textures that a pass draws into: a colour, a depth, or both.</summary>
internal sealed unsafe class RenderTarget : IDisposable
{
    private readonly uint _framebuffer;

    public RenderTarget(int width, int height, int colorFormat, int depthFormat = 0, bool mipmaps = false)
    {
        // NewTexture reads both sizes, so they are set before any texture is made.
        Width = width;
        Height = height;
        _framebuffer = Gl.NewFramebuffer();
        Gl.BindFramebuffer(Gl.Framebuffer, _framebuffer);
        if (colorFormat != 0)
        {
            Color = NewTexture(colorFormat, Gl.Rgba, Gl.UnsignedByte, mipmaps ? Gl.LinearMipmapLinear : Gl.Linear);
            Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.ColorAttachment0, Gl.Texture2D, Color, 0);
        }
        else
        {
            // With depth alone, the driver is told that no colour is written or read; otherwise it
            // may call the framebuffer incomplete.
            Gl.DrawBuffer(Gl.Zero);
            Gl.ReadBuffer(Gl.Zero);
        }
        if (depthFormat != 0)
        {
            Depth = NewTexture(depthFormat, Gl.DepthComponent, Gl.UnsignedInt, Gl.Nearest);
            Gl.FramebufferTexture2D(Gl.Framebuffer, Gl.DepthAttachment, Gl.Texture2D, Depth, 0);
        }
        // The check asks about the bound framebuffer, so it comes before the unbinding; the throw
        // comes after, so that a refusal doesn't leave this one bound.
        int status = Gl.CheckFramebufferStatus(Gl.Framebuffer);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        if (status != Gl.FramebufferComplete)
            throw new InvalidOperationException($"The driver refuses a {width} x {height} render target (0x{status:X})");
    }

    public int Width { get; }

    public int Height { get; }

    public uint Color { get; }

    public uint Depth { get; }

    public uint Framebuffer => _framebuffer;

    /// <summary>The colour target that is kept, or a new one in its place if that has another size.</summary>
    public static RenderTarget Fit([NotNull] ref RenderTarget? kept, int width, int height, int colorFormat)
    {
        // Only the size is compared, so a kept target should serve one colour format. A null
        // target has a null width, which equals no number.
        if (kept?.Width == width && kept.Height == height)
            return kept;
        kept?.Dispose();
        return kept = new RenderTarget(width, height, colorFormat);
    }

    public void Begin()
    {
        Gl.BindFramebuffer(Gl.Framebuffer, _framebuffer);
        Gl.Viewport(0, 0, Width, Height);
    }

    public void Dispose()
    {
        Gl.DeleteFramebuffer(_framebuffer);
        if (Color != 0)
            Gl.DeleteTexture(Color);
        if (Depth != 0)
            Gl.DeleteTexture(Depth);
    }

    private uint NewTexture(int format, int layout, int type, int minFilter)
    {
        uint texture = Gl.NewTexture();
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.TexImage2D(Gl.Texture2D, 0, format, Width, Height, 0, layout, type, null);
        // This only makes room for the smaller levels; they must be generated again after a pass
        // has drawn.
        if (minFilter == Gl.LinearMipmapLinear)
            Gl.GenerateMipmap(Gl.Texture2D);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, minFilter);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, minFilter == Gl.Nearest ? Gl.Nearest : Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapS, Gl.ClampToEdge);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureWrapT, Gl.ClampToEdge);
        return texture;
    }
}
