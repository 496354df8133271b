namespace Keel.Desktop;

/// <summary>Draws the models that a camera sees: the solid ones by material, the transparent ones from far to near.</summary>
internal sealed unsafe class ModelPass(ShaderLibrary shaders, SharedTextures shared) : IDisposable
{
    private readonly ModelList _models = new();
    private readonly MaterialBinder _binder = new(shaders, shared);
    private ModelList.UseMaterial? _use;

    public void DrawSolid(GraphicsWorld world, in PictureView view)
    {
        _models.Collect(world, ModelList.Kind.Solid, view.Layers, view.ViewProjection, view.Eye);
        Gl.Enable(Gl.DepthTest);
        Gl.DepthMask(1);
        Gl.Disable(Gl.Blend);
        _models.Draw(_use ??= _binder.Use);
        Gl.Enable(Gl.CullFaceCap);
    }

    /// <param name="isMirror">The picture is the one that the water mirrors.</param>
    public void DrawTransparent(GraphicsWorld world, in PictureView view, bool isMirror = false)
    {
        _models.Collect(world, isMirror ? ModelList.Kind.Mirrored : ModelList.Kind.Transparent, view.Layers, view.ViewProjection, view.Eye);
        if (_models.Count == 0)
            return;
        Gl.Enable(Gl.DepthTest);
        Gl.DepthMask(0);
        Gl.Enable(Gl.Blend);
        _models.Draw(_use ??= _binder.Use);
        Gl.DepthMask(1);
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.CullFaceCap);
    }

    public void Dispose() => _models.Dispose();
}
