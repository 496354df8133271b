using System.Numerics;

namespace Keel.Desktop;

/// <summary>Where a camera draws: a picture in light rather than colours, with smooth edges, unless the quality is lowest.</summary>
internal sealed unsafe class PictureTarget : IDisposable
{
    private const int Samples = 4;

    private readonly uint _framebuffer,
        _color,
        _depth;

    public PictureTarget(int width, int height, QualityLevel quality)
    {
        int format = quality == QualityLevel.Low ? Gl.Rgba8 : Gl.Rgba16F;
        Plain = new RenderTarget(width, height, format, Gl.DepthComponent24);
        if (quality == QualityLevel.Low)
            return;
        _framebuffer = Gl.NewFramebuffer();
        Gl.BindFramebuffer(Gl.Framebuffer, _framebuffer);
        _color = Attach(Gl.ColorAttachment0, format);
        _depth = Attach(Gl.DepthAttachment, Gl.DepthComponent24);
    }

    /// <summary>The picture so far, to be read by later passes.</summary>
    public RenderTarget Plain { get; }

    public void Begin()
    {
        Plain.Begin();
        if (_framebuffer != 0)
            Gl.BindFramebuffer(Gl.Framebuffer, _framebuffer);
    }

    /// <summary>Brings <see cref="Plain"/> up to date.</summary>
    public void Resolve()
    {
        if (_framebuffer == 0)
            return;
        Gl.BindFramebuffer(Gl.ReadFramebuffer, _framebuffer);
        Gl.BindFramebuffer(Gl.DrawFramebuffer, Plain.Framebuffer);
        int w = Plain.Width,
            h = Plain.Height;
        Gl.BlitFramebuffer(0, 0, w, h, 0, 0, w, h, Gl.ColorBufferBit | Gl.DepthBufferBit, Gl.Nearest);
        Gl.BindFramebuffer(Gl.Framebuffer, _framebuffer);
    }

    public void Dispose()
    {
        Plain.Dispose();
        if (_framebuffer == 0)
            return;
        Gl.DeleteFramebuffer(_framebuffer);
        uint* buffers = stackalloc uint[] { _color, _depth };
        Gl.DeleteRenderbuffers(2, buffers);
    }

    private uint Attach(int place, int format)
    {
        uint buffer;
        Gl.GenRenderbuffers(1, &buffer);
        Gl.BindRenderbuffer(Gl.Renderbuffer, buffer);
        Gl.RenderbufferStorageMultisample(Gl.Renderbuffer, Samples, format, Plain.Width, Plain.Height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, place, Gl.Renderbuffer, buffer);
        return buffer;
    }
}

/// <summary>The targets of all cameras, by size.</summary>
internal sealed class PictureTargets : IDisposable
{
    private readonly Dictionary<(int Width, int Height), PictureTarget> _targets = [];
    private QualityLevel _quality;
    private (int Width, int Height) _window;

    /// <param name="scale">Size of the picture in that of its target.</param>
    public PictureTarget For(Camera camera, QualityLevel quality, float scale)
    {
        if (quality != _quality)
            Dispose();
        _quality = quality;
        Vector2 exact = Vector2.Max(camera.PictureSize * scale, Vector2.One);
        (int Width, int Height) size = ((int)exact.X, (int)exact.Y);
        // A window that is being resized asks for many sizes, each of which takes hundreds of megabytes.
        if (camera.Target == null && size != _window)
        {
            if (_targets.Remove(_window, out PictureTarget? old))
                old.Dispose();
            _window = size;
        }
        if (_targets.TryGetValue(size, out PictureTarget? target))
            return target;
        if (_targets.Count > 8)
            Dispose();
        return _targets[size] = new PictureTarget(size.Width, size.Height, quality);
    }

    /// <summary>Where the finished picture goes: the texture of the camera, or null for the window.</summary>
    public static RenderTarget? Result(Camera camera)
    {
        if (camera.Target == null)
            return null;
        if (camera.Target.Uploaded is RenderTarget made)
            return made;
        var target = new RenderTarget(camera.Target.Width, camera.Target.Height, Gl.Rgba8);
        camera.Target.Uploaded = target;
        return target;
    }

    public static unsafe byte[] Read(RenderTexture picture)
    {
        int row = picture.Width * 4;
        var pixels = new byte[row * picture.Height];
        if (picture.Uploaded is not RenderTarget target)
            return pixels;
        var fromBelow = new byte[pixels.Length];
        Gl.BindFramebuffer(Gl.Framebuffer, target.Framebuffer);
        Gl.PixelStorei(Gl.PackAlignment, 1);
        fixed (byte* first = fromBelow)
            Gl.ReadPixels(0, 0, picture.Width, picture.Height, Gl.Rgba, Gl.UnsignedByte, first);
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        for (int y = 0; y < picture.Height; y++)
            fromBelow.AsSpan(y * row, row).CopyTo(pixels.AsSpan((picture.Height - 1 - y) * row));
        return pixels;
    }

    public void Dispose()
    {
        foreach (PictureTarget target in _targets.Values)
            target.Dispose();
        _targets.Clear();
    }
}
