using System.Numerics;

namespace Keel.Desktop;

/// <summary>Draws ships and land as the water mirrors them: seen from below its surface, at half the size.</summary>
internal sealed unsafe class ReflectionPass(SharedTextures shared) : IDisposable
{
    private RenderTarget? _picture;

    /// <summary>Places the mirrored camera's picture. What lies under water is cut off by its near plane.</summary>
    public static Matrix4x4 MirroredView(Camera camera, float height) =>
        Matrix4x4.CreateScale(1, -1, 1) * Matrix4x4.CreateTranslation(0, 2 * height, 0) * camera.View;

    public static Matrix4x4 CutAtWater(in Matrix4x4 view, float height, Matrix4x4 projection)
    {
        Matrix4x4.Invert(view, out Matrix4x4 back);
        Vector4 plane = Vector4.Transform(new Vector4(0, 1, 0, -height), Matrix4x4.Transpose(back));
        Vector4 corner = new(
            (MathF.Sign(plane.X) - projection.M31) / projection.M11,
            (MathF.Sign(plane.Y) - projection.M32) / projection.M22,
            1,
            (1 - projection.M33) / projection.M43);
        Vector4 near = plane * (2 / Vector4.Dot(plane, corner));
        projection.M13 = near.X;
        projection.M23 = near.Y;
        projection.M33 = near.Z - 1;
        projection.M43 = near.W;
        return projection;
    }

    public void Begin(int width, int height)
    {
        if (_picture?.Width != width / 2 || _picture.Height != height / 2)
        {
            _picture?.Dispose();
            _picture = new RenderTarget(Math.Max(width / 2, 1), Math.Max(height / 2, 1), Gl.Rgba16F, Gl.DepthComponent24);
            shared.Set("mirrored", _picture.Color);
        }
        _picture.Begin();
        Gl.DepthMask(1);
        Gl.ClearColor(0, 0, 0, 0);
        Gl.Clear(Gl.ColorBufferBit | Gl.DepthBufferBit);
        Gl.FrontFace(Gl.Ccw);
    }

    public static void End() => Gl.FrontFace(Gl.Cw);

    public void Dispose() => _picture?.Dispose();
}
