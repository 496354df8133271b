using System.Numerics;

namespace Keel.Desktop;

/// <summary>
/// Draws the marks that ships leave on the water into a map seen from above: foam, slopes of their waves, and where the water
/// was smoothed. Its lower half shows the camera's surroundings finely, the upper half everything up to gun range.
/// </summary>
internal sealed unsafe class WakePass(ShaderLibrary shaders, SharedTextures shared) : IDisposable
{
    private const float NearSize = 70,
        FarSize = 600;

    private readonly WakeMesh _trails = new(),
        _hulls = new();
    private RenderTarget? _map;

    /// <summary>The middle of the map and the reach of its two halves, for the sea's shader.</summary>
    public Vector4 Area { get; private set; }

    public void Draw(GraphicsWorld world, Camera camera)
    {
        RenderTarget map = Map(world.Quality);
        Vector3 eye = camera.Node.Position,
            forward = camera.Node.Forward;
        float ahead = Math.Clamp(forward.Y < -0.02f ? eye.Y / -forward.Y : NearSize, 0, NearSize * 0.7f);
        var middle = new Vector2(eye.X + forward.X * ahead, eye.Z + forward.Z * ahead);
        Area = new Vector4(middle, NearSize, FarSize);

        _trails.Clear();
        _hulls.Clear();
        foreach (Wake wake in world.Wakes.Items)
        {
            if (wake.IsDestroyed || Vector3.DistanceSquared(wake.Node.Position, eye) > FarSize * FarSize * 2)
                continue;
            _hulls.AddHull(wake);
            _trails.AddTrail(wake);
        }

        map.Begin();
        Gl.ClearColor(0, 0, 0, 0);
        Gl.Clear(Gl.ColorBufferBit);
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFaceCap);
        Gl.Enable(Gl.Blend);
        Gl.BlendFunc(Gl.One, Gl.One);
        DrawMarks(shaders.Get("wake"), _trails, middle, map.Width);
        DrawMarks(shaders.Get("hull"), _hulls, middle, map.Width);
        Gl.Disable(Gl.Blend);
        Gl.Enable(Gl.CullFaceCap);
    }

    public void Dispose()
    {
        _trails.Dispose();
        _hulls.Dispose();
        _map?.Dispose();
    }

    private void DrawMarks(ShaderProgram program, WakeMesh marks, Vector2 middle, int size)
    {
        if (marks.IsEmpty)
            return;
        marks.Upload();
        program.Use();
        shared.Bind(program);
        for (int half = 0; half < 2; half++)
        {
            Gl.Viewport(0, half * size, size, size);
            program.Set("area", new Vector4(middle, half == 0 ? NearSize : FarSize, 0));
            marks.Draw();
        }
    }

    private RenderTarget Map(QualityLevel quality)
    {
        int size = quality == QualityLevel.Low ? 512 : 1024;
        if (_map?.Width == size)
            return _map;
        _map?.Dispose();
        _map = new RenderTarget(size, size * 2, Gl.Rgba16F);
        shared.Set("wakeMap", _map.Color);
        return _map;
    }
}
