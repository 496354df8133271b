using System.Numerics;

namespace Keel.Desktop;

/// <summary>Draws ships and land as the water mirrors them: seen from below its surface, at half the size.</summary>
internal sealed unsafe class ReflectionPass(SharedTextures shared) : IDisposable
{
    /// <summary>At the lowest quality one image serves so many frames, and more of them while the camera rests.</summary>
    private const int FramesInMotion = 4,
        FramesAtRest = 16;

    private RenderTarget? _picture;
    private Camera? _drawnFor;
    private int _age;

    /// <summary>The view for which the image was drawn last.</summary>
    public Matrix4x4 DrawnFrom { get; private set; }

    /// <summary>Places the mirrored camera's picture. What lies under water is cut off by its near plane.</summary>
    public static Matrix4x4 MirroredView(Camera camera, float height) =>
        Matrix4x4.CreateScale(1, -1, 1) * Matrix4x4.CreateTranslation(0, 2 * height, 0) * camera.View;

    public static Matrix4x4 CutAtWater(in Matrix4x4 view, float height, Matrix4x4 projection)
    {
        Matrix4x4.Invert(view, out Matrix4x4 back);
        var plane = Vector4.Transform(new Vector4(0, 1, 0, -height), Matrix4x4.Transpose(back));
        Vector4 corner = new(
            (MathF.Sign(plane.X) - projection.M31) / projection.M11,
            (MathF.Sign(plane.Y) - projection.M32) / projection.M22,
            1,
            (1 - projection.M33) / projection.M43
        );
        Vector4 near = plane * (2 / Vector4.Dot(plane, corner));
        projection.M13 = near.X;
        projection.M23 = near.Y;
        projection.M33 = near.Z - 1;
        projection.M43 = near.W;
        return projection;
    }

    /// <summary>False while the last image is still good enough: then nothing is to be drawn.</summary>
    public bool Begin(QualityLevel quality, Camera camera, in PictureView view)
    {
        int smaller = quality == QualityLevel.Low ? 3 : 2;
        int width = Math.Max((int)camera.PictureSize.X / smaller, 1),
            height = Math.Max((int)camera.PictureSize.Y / smaller, 1);
        if (_picture?.Width != width || _picture.Height != height)
        {
            _picture?.Dispose();
            _picture = new RenderTarget(width, height, quality == QualityLevel.Low ? Gl.Rgba8 : Gl.Rgba16F, Gl.DepthComponent24);
            shared.Set("mirrored", _picture.Color);
        }
        else if (
            quality == QualityLevel.Low
            && camera == _drawnFor
            && !Jumped(view)
            && ++_age < (Rests(view) ? FramesAtRest : FramesInMotion)
        )
        {
            return false;
        }
        (_drawnFor, _age, DrawnFrom) = (camera, 0, view.ViewProjection);
        _picture.Begin();
        Gl.DepthMask(1);
        Gl.ClearColor(0, 0, 0, 0);
        Gl.Clear(Gl.ColorBufferBit | Gl.DepthBufferBit);
        Gl.FrontFace(Gl.Ccw);
        return true;
    }

    public static void End() => Gl.FrontFace(Gl.Cw);

    public void Dispose() => _picture?.Dispose();

    /// <summary>The old image covers too little of the new view: its edge would be smeared over the water in streaks.</summary>
    private bool Jumped(in PictureView view)
    {
        Matrix4x4 turned = view.ViewProjection - DrawnFrom;
        return turned.X.Length() + turned.Y.Length() + turned.Z.Length() > 1;
    }

    private bool Rests(in PictureView view)
    {
        Matrix4x4 moved = view.ViewProjection - DrawnFrom;
        return moved.X.Length() + moved.Y.Length() + moved.Z.Length() + moved.W.Length() < 0.05f;
    }
}
