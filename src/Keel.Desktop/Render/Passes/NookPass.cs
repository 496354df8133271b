namespace Keel.Desktop;

/// <summary>Finds the nooks of a picture, which less of the sky's light reaches: they give small things their depth.</summary>
internal sealed class NookPass(ShaderLibrary shaders) : IDisposable
{
    private RenderTarget? _open;

    /// <summary>A texture that says how open each pixel lies, 0..1.</summary>
    public uint Draw(RenderTarget picture)
    {
        if (_open?.Width != picture.Width || _open.Height != picture.Height)
        {
            _open?.Dispose();
            _open = new RenderTarget(picture.Width, picture.Height, Gl.R8);
        }
        _open.Begin();
        ShaderProgram program = shaders.Get("nooks");
        program.Use();
        program.SetTexture("depth", picture.Depth);
        FullScreen.Draw();
        return _open.Color;
    }

    public void Dispose() => _open?.Dispose();
}
