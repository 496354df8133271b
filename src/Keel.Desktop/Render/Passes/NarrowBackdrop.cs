namespace Keel.Desktop;

/// <summary>
/// At the lowest quality sea and sky, which fill most of a picture, are drawn half as wide and stretched. Perspective flattens
/// waves and clouds, so their detail lies in the rows and little of it is lost.
/// </summary>
internal sealed unsafe class NarrowBackdrop : IDisposable
{
    private RenderTarget? _narrow;

    public void Begin(RenderTarget picture)
    {
        int width = (picture.Width + 1) / 2;
        if (_narrow?.Width != width || _narrow.Height != picture.Height)
        {
            _narrow?.Dispose();
            _narrow = new RenderTarget(width, picture.Height, Gl.Rgba8, Gl.DepthComponent24);
        }
        _narrow.Begin();
        Gl.DepthMask(1);
        Gl.Disable(Gl.Blend);
        Gl.Clear(Gl.DepthBufferBit);
    }

    /// <summary>Fills colour and depth of the picture, and goes on drawing there.</summary>
    public void StretchInto(RenderTarget picture)
    {
        Gl.BindFramebuffer(Gl.ReadFramebuffer, _narrow!.Framebuffer);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, picture.Framebuffer);
        Gl.BlitFramebuffer(0, 0, _narrow.Width, _narrow.Height, 0, 0, picture.Width, picture.Height, Gl.ColorBufferBit, Gl.Linear);
        Gl.BlitFramebuffer(0, 0, _narrow.Width, _narrow.Height, 0, 0, picture.Width, picture.Height, Gl.DepthBufferBit, Gl.Nearest);
        picture.Begin();
    }

    public void Dispose() => _narrow?.Dispose();
}
