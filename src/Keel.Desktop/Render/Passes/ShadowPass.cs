using System.Numerics;

namespace Keel.Desktop;

/// <summary>Draws what the sun sees of the surroundings of the camera, so that later passes know what lies in shadow.</summary>
internal sealed unsafe class ShadowPass(ShaderLibrary shaders, SharedTextures shared) : IDisposable
{
    private readonly ModelList _models = new();
    private RenderTarget? _map;

    /// <summary>Gives the way from the world into the map, 0..1 on all axes.</summary>
    public Matrix4x4 Draw(GraphicsWorld world, Camera camera, Vector3 toLight)
    {
        RenderTarget map = Map(world.Quality);
        Matrix4x4 view = ViewFrom(toLight, camera, map.Width);
        _models.Collect(world, ModelList.Kind.Shadow, camera.Layers, view, camera.Node.Position);

        map.Begin();
        Gl.DepthMask(1);
        Gl.Clear(Gl.DepthBufferBit);
        Gl.Enable(Gl.DepthTest);
        Gl.Disable(Gl.Blend);
        Gl.Disable(Gl.CullFaceCap);
        Gl.Enable(Gl.PolygonOffsetFill);
        Gl.PolygonOffset(2, 4);
        // What stands between the sun and the map's space still throws its shadow.
        Gl.Enable(Gl.DepthClamp);
        ShaderProgram program = shaders.Get("depth");
        program.Use();
        program.Set("view", view);
        _models.Draw(static _ => { });
        Gl.Disable(Gl.DepthClamp);
        Gl.Disable(Gl.PolygonOffsetFill);
        Gl.Enable(Gl.CullFaceCap);
        return view * Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f);
    }

    public void Dispose()
    {
        _models.Dispose();
        _map?.Dispose();
    }

    private RenderTarget Map(QualityLevel quality)
    {
        int size = quality switch
        {
            QualityLevel.Low => 1024,
            QualityLevel.Medium => 1536,
            _ => 2048,
        };
        if (_map?.Width == size)
            return _map;
        _map?.Dispose();
        _map = new RenderTarget(size, size, 0, Gl.DepthComponent24);
        Gl.BindTexture(Gl.Texture2D, _map.Depth);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMinFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureMagFilter, Gl.Linear);
        Gl.TexParameteri(Gl.Texture2D, Gl.TextureCompareMode, Gl.CompareRefToTexture);
        shared.Set("shadowMap", _map.Depth);
        return _map;
    }

    private static Matrix4x4 ViewFrom(Vector3 toLight, Camera camera, int texels)
    {
        Vector3 eye = camera.Node.Position,
            forward = camera.Node.Forward;
        // The size goes in steps, and the middle in whole texels: otherwise the shadows' edges would crawl.
        float size = MathF.Pow(1.5f, MathF.Round(MathF.Log(Math.Clamp(MathF.Abs(eye.Y) * 1.8f + 22, 30, 260), 1.5f)));
        Vector3 middle = eye + new Vector3(forward.X, 0, forward.Z) * (size * 0.75f);
        middle.Y = 0;
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Angles.LookAlong(-toLight)));
        var at = Vector3.Transform(middle, turn);
        float texel = size * 2 / texels;
        at = new Vector3(MathF.Round(at.X / texel) * texel, MathF.Round(at.Y / texel) * texel, at.Z);
        return turn * Matrix4x4.CreateTranslation(-at) * Camera.Orthographic(size, size, -size * 1.5f, size * 1.5f);
    }
}
