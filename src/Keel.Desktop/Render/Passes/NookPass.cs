namespace Keel.Desktop;

/// <summary>Finds the nooks of a picture, which less of the sky's light reaches: they give small things their depth.</summary>
internal sealed class NookPass(ShaderLibrary shaders) : IDisposable
{
    private RenderTarget? _open;

    /// <summary>A texture that says how open each pixel lies, 0..1.</summary>
    public uint Draw(RenderTarget picture)
    {
        RenderTarget.Fit(ref _open, picture.Width, picture.Height, Gl.R8).Begin();
        ShaderProgram program = shaders.Get("nooks");
        program.Use();
        program.SetTexture("depth", picture.Depth);
        FullScreen.Draw();
        return _open.Color;
    }

    public void Dispose() => _open?.Dispose();
}
