namespace Keel.Desktop;

/// <summary>
/// Draws the clouds of a picture by themselves, at half its size: at medium quality they would take as long as all the rest of
/// the sky, and are soft enough to be stretched.
/// </summary>
internal sealed unsafe class CloudPass(ShaderLibrary shaders, SharedTextures shared) : IDisposable
{
    private RenderTarget? _clouds;

    /// <summary>Changes the target that is drawn to.</summary>
    public void Draw(RenderTarget picture)
    {
        RenderTarget.Fit(ref _clouds, (picture.Width + 1) / 2, (picture.Height + 1) / 2, Gl.Rgba16F).Begin();
        shared.Set("cloudPicture", _clouds.Color);
        Gl.ClearColor(0, 0, 0, 0);
        Gl.Clear(Gl.ColorBufferBit);
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.ClipDistance0);
        ShaderProgram program = shaders.Get("clouds");
        program.Use();
        shared.Bind(program);
        FullScreen.Draw();
        Gl.Disable(Gl.ClipDistance0);
    }

    public void Dispose() => _clouds?.Dispose();
}
