using System.Numerics;

namespace Keel.Desktop;

/// <summary>Fills <see cref="FrameBlock"/> for a camera and hands it to all shaders at once.</summary>
internal sealed unsafe class FrameUniforms : IDisposable
{
    private readonly uint _buffer = Gl.NewBuffer();
    private FrameBlock _block;

    public Matrix4x4 ViewProjection => _block.ViewProjection;

    public void Update(GraphicsWorld world, Camera camera, Daylight light, in Matrix4x4 shadows, Vector2 size, float seconds)
    {
        Matrix4x4 projection = camera.Projection;
        Light? sun = world.Sun;
        Vector3 sunTint = sun is null ? Vector3.One : new Vector3(sun.Color.R, sun.Color.G, sun.Color.B) * sun.Intensity;
        _block.ViewProjection = camera.View * projection;
        _block.ShadowMatrix = shadows;
        _block.Camera = new Vector4(camera.Node.Position, seconds);
        _block.RayRight = new Vector4(camera.Node.Right / projection.M11, camera.Near);
        _block.RayUp = new Vector4(camera.Node.Up / projection.M22, camera.Far);
        _block.RayForward = new Vector4(camera.Node.Forward, world.Sea is { HasSunRays: true } ? 1 : 0);
        _block.LightDirection = new Vector4(light.Source, sun?.Shadows ?? 1);
        _block.LightColor = new Vector4(light.Direct * sunTint, 0);
        _block.Sun = new Vector4(light.Sun, light.IsNight ? 1 : 0);
        var towards = Vector2.Normalize(new Vector2(light.Source.X, light.Source.Z + 1e-4f));
        _block.AmbientUp = new Vector4(light.Ambient, world.Sky?.Drift ?? 0);
        _block.AmbientSide = new Vector4(light.Horizon, towards.X);
        _block.AmbientGlow = new Vector4(light.Glow, towards.Y);
        _block.Screen = new Vector4(size, 1 / size.X, 1 / size.Y);
        _block.Air = new Vector4(
            world.Sky?.Visibility ?? 900,
            world.Sky?.Clouds ?? 0.4f,
            light.Exposure,
            camera.SeesPointLights ? PlaceLights(world, camera.Node.Position) : 0
        );
        _block.Water = world.Sea is { } sea ? WaterAround(sea, camera, light) : default;
        Upload(_block);
    }

    public bool IsUnderWater => _block.Water.W > 0;

    /// <summary>The same for the mirror image in the water; <see cref="Restore"/> goes back.</summary>
    public Matrix4x4 Mirror(Camera camera, float height)
    {
        Matrix4x4 view = ReflectionPass.MirroredView(camera, height);
        FrameBlock mirrored = _block;
        mirrored.ViewProjection = view * ReflectionPass.CutAtWater(view, height, camera.Projection);
        mirrored.Camera.Y = 2 * height - mirrored.Camera.Y;
        mirrored.RayRight.Y = -mirrored.RayRight.Y;
        mirrored.RayUp.Y = -mirrored.RayUp.Y;
        mirrored.RayForward.Y = -mirrored.RayForward.Y;
        Upload(mirrored);
        return mirrored.ViewProjection;
    }

    public void Restore() => Upload(_block);

    public void Dispose() => Gl.DeleteBuffer(_buffer);

    private static Vector4 WaterAround(Sea sea, Camera camera, Daylight light)
    {
        Color deep = sea.DeepColor;
        Vector3 color = new Vector3(deep.R, deep.G, deep.B) * (light.Ambient + light.Direct * MathF.Max(light.Source.Y, 0)) * 1.4f;
        Vector3 eye = camera.Node.Position;
        if (eye.Y > 3)
            return new Vector4(color, 0);
        float depth = sea.HeightAt(eye) - eye.Y;
        return new Vector4(
            color,
            sea.DivesSoftly ? Math.Clamp(depth / 0.25f + 0.5f, 0, 1)
                : depth > 0 ? 1
                : 0
        );
    }

    private void Upload(in FrameBlock values)
    {
        Gl.BindBuffer(Gl.UniformBuffer, _buffer);
        fixed (FrameBlock* block = &values)
            Gl.BufferData(Gl.UniformBuffer, sizeof(FrameBlock), block, Gl.StreamDraw);
        Gl.BindBufferBase(Gl.UniformBuffer, FrameBlock.Binding, _buffer);
    }

    /// <summary>Takes the point lights that count most at the camera's place.</summary>
    private int PlaceLights(GraphicsWorld world, Vector3 eye)
    {
        Span<float> weights = stackalloc float[FrameBlock.MaxPointLights];
        int count = 0;
        foreach (Light light in world.Lights.Items)
        {
            if (light.Kind != LightKind.Point || light.Intensity <= 0)
                continue;
            Vector3 place = light.Node.Position;
            float weight = light.Intensity * light.Range / (1 + Vector3.Distance(place, eye));
            int at = count < FrameBlock.MaxPointLights ? count++ : Weakest(weights);
            if (at < count - 1 && weight <= weights[at])
                continue;
            weights[at] = weight;
            _block.Lights[at * 2] = new Vector4(place, light.Range);
            _block.Lights[at * 2 + 1] = new Vector4(light.Color.R, light.Color.G, light.Color.B, 1) * light.Intensity;
        }
        return count;
    }

    private static int Weakest(Span<float> weights)
    {
        int weakest = 0;
        for (int i = 1; i < weights.Length; i++)
            if (weights[i] < weights[weakest])
                weakest = i;
        return weakest;
    }
}
