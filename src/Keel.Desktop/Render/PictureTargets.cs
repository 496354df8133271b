namespace Keel.Desktop;

/// <summary>Where cameras draw: into a picture as large as its target, in light rather than colours unless the quality is lowest.</summary>
internal sealed unsafe class PictureTargets : IDisposable
{
    private readonly Dictionary<(int Width, int Height), RenderTarget> _targets = [];
    private QualityLevel _quality;

    public RenderTarget For(Camera camera, QualityLevel quality)
    {
        if (quality != _quality) Dispose();
        _quality = quality;
        (int, int) size = (Math.Max((int)camera.PictureSize.X, 1), Math.Max((int)camera.PictureSize.Y, 1));
        if (_targets.TryGetValue(size, out RenderTarget? target)) return target;
        // A window that is being resized asks for many sizes.
        if (_targets.Count > 8) Dispose();
        return _targets[size] = new RenderTarget(size.Item1, size.Item2, quality == QualityLevel.Low ? Gl.Rgba8 : Gl.Rgba16F, Gl.DepthComponent24);
    }

    /// <summary>Where the finished picture goes: the texture that a camera has for its own, or none for the window.</summary>
    public RenderTarget? Result(Camera camera)
    {
        if (camera.Target == null) return null;
        if (camera.Target.Uploaded is RenderTarget made) return made;
        var target = new RenderTarget(camera.Target.Width, camera.Target.Height, Gl.Rgba8);
        camera.Target.Uploaded = target;
        return target;
    }

    public void Dispose()
    {
        foreach (RenderTarget target in _targets.Values) target.Dispose();
        _targets.Clear();
    }
}
