using System.Numerics;

namespace Keel.Desktop;

/// <summary>Where a camera draws: a picture in light rather than colours, with smooth edges, unless the quality is lowest.</summary>
internal sealed unsafe class PictureTarget : IDisposable
{
    /// <summary>From so many pixels on they are so fine that two samples make smooth edges of them; four take twice the memory.</summary>
    private const int FinePixels = 6_000_000;

    private readonly uint _framebuffer,
        _color,
        _depth;

    /// <param name="hasAlpha">Without it light takes half the memory.</param>
    public PictureTarget(int width, int height, QualityLevel quality, bool hasAlpha)
    {
        int format =
            quality == QualityLevel.Low ? Gl.Rgba8
            : hasAlpha ? Gl.Rgba16F
            : Gl.R11G11B10F;
        Plain = new RenderTarget(width, height, format, Gl.DepthComponent24);
        if (quality == QualityLevel.Low)
            return;
        int samples = quality < QualityLevel.Best && width * height > FinePixels ? 2 : 4;
        _framebuffer = Gl.NewFramebuffer();
        Gl.BindFramebuffer(Gl.Framebuffer, _framebuffer);
        _color = Attach(Gl.ColorAttachment0, format, samples);
        _depth = Attach(Gl.DepthAttachment, Gl.DepthComponent24, samples);
    }

    /// <summary>The picture so far, to be read by later passes.</summary>
    public RenderTarget Plain { get; }

    /// <summary>Whether a camera drew here in this frame.</summary>
    public bool IsUsed { get; set; }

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

    private uint Attach(int place, int format, int samples)
    {
        uint buffer;
        Gl.GenRenderbuffers(1, &buffer);
        Gl.BindRenderbuffer(Gl.Renderbuffer, buffer);
        Gl.RenderbufferStorageMultisample(Gl.Renderbuffer, samples, format, Plain.Width, Plain.Height);
        Gl.FramebufferRenderbuffer(Gl.Framebuffer, place, Gl.Renderbuffer, buffer);
        return buffer;
    }
}

/// <summary>The targets of all cameras: one for the window, and for those with a picture of their own one of each size.</summary>
internal sealed class PictureTargets : IDisposable
{
    private readonly Dictionary<(int Width, int Height), PictureTarget> _targets = [];
    private PictureTarget? _window;
    private QualityLevel _quality;

    /// <param name="scale">Size of the picture in that of its target.</param>
    public PictureTarget For(Camera camera, QualityLevel quality, float scale)
    {
        if (quality != _quality)
            Dispose();
        _quality = quality;
        var exact = Vector2.Max(camera.PictureSize * scale, Vector2.One);
        (int Width, int Height) size = ((int)exact.X, (int)exact.Y);
        if (camera.Target is null)
            return ForWindow(size);
        if (!_targets.TryGetValue(size, out PictureTarget? target))
            _targets[size] = target = new PictureTarget(size.Width, size.Height, quality, hasAlpha: true);
        target.IsUsed = true;
        return target;
    }

    /// <summary>Ends a frame. Many a camera takes one picture and is gone.</summary>
    public void FreeUnused()
    {
        foreach (((int Width, int Height) size, PictureTarget target) in _targets)
        {
            if (!target.IsUsed)
            {
                target.Dispose();
                _targets.Remove(size);
            }
            target.IsUsed = false;
        }
    }

    /// <summary>Where the finished picture goes: the texture of the camera, or null for the window.</summary>
    public static RenderTarget? Result(Camera camera)
    {
        if (camera.Target is null)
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
        byte[] pixels = new byte[row * picture.Height];
        if (picture.Uploaded is not RenderTarget target)
            return pixels;
        byte[] fromBelow = new byte[pixels.Length];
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
        _window?.Dispose();
        _window = null;
    }

    /// <summary>It takes hundreds of megabytes, so the old one goes first when the window is resized.</summary>
    private PictureTarget ForWindow((int Width, int Height) size)
    {
        if (_window is { Plain: var plain } && (plain.Width, plain.Height) == size)
            return _window;
        _window?.Dispose();
        return _window = new PictureTarget(size.Width, size.Height, _quality, hasAlpha: false);
    }
}
