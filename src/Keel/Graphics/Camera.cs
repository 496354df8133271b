using System.Numerics;

namespace Keel;

/// <summary>What a camera's picture begins with.</summary>
public enum Backdrop
{
    Sky,
    Color,

    /// <summary>The picture of the camera before it: for things that always lie on top.</summary>
    Keep,
}

/// <summary>
/// Looks along its node. Points on the screen are in pixels, points in its viewport in 0..1, both from the lower left; their z is
/// the depth in front of the camera, negative behind it.
/// </summary>
public sealed class Camera : Component, IListed
{
    /// <summary>From top to bottom, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 4000;

    /// <summary>Above 0: no perspective, and this is half the height that fits in.</summary>
    public float OrthographicSize { get; set; }

    /// <summary>One bit for each layer that it sees.</summary>
    public uint Layers { get; set; } = uint.MaxValue;

    /// <summary>Cameras draw from low to high.</summary>
    public int Order { get; set; }

    public bool IsMain { get; set; } = true;

    public Backdrop Backdrop { get; set; } = Backdrop.Sky;

    public Color Background { get; set; } = Color.Black;

    /// <summary>Takes the picture in place of the screen.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>Width in height; 0 takes that of the picture.</summary>
    public float Aspect { get; set; }

    /// <summary>Shows the world as still water at this height mirrors it, without what lies below.</summary>
    public float? MirrorHeight { get; set; }

    public bool SeesPointLights { get; set; } = true;

    int IListed.ListedAt { get; set; }

    public Vector2 PictureSize => Target is null ? Engine.Graphics.ScreenSize : new Vector2(Target.Width, Target.Height);

    /// <summary>From the world into the camera's space: x right, y up, z forward.</summary>
    public Matrix4x4 View
    {
        get
        {
            Pose pose = Node.WorldPose with { Scale = Vector3.One };
            Matrix4x4.Invert(pose.ToMatrix(), out Matrix4x4 view);
            return view;
        }
    }

    /// <summary>From the camera's space to -1..1 on all three axes, near to far.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            Vector2 size = PictureSize;
            float aspect = Aspect > 0 ? Aspect : size.X / MathF.Max(size.Y, 1);
            return OrthographicSize > 0
                ? Orthographic(OrthographicSize * aspect, OrthographicSize, Near, Far)
                : Perspective(FieldOfView, aspect, Near, Far);
        }
    }

    public Vector3 WorldToViewport(Vector3 point)
    {
        var local = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(local, 1), Projection);
        float w = clip.W == 0 ? 1e-6f : clip.W;
        return new Vector3(clip.X / w / 2 + 0.5f, clip.Y / w / 2 + 0.5f, local.Z);
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        (Vector3 from, Vector3 direction) = Ray(point.X, point.Y);
        return from + direction * (point.Z / Vector3.Dot(direction, Node.Forward));
    }

    public Vector3 WorldToScreen(Vector3 point) => WorldToViewport(point) * new Vector3(PictureSize, 1);

    public Vector3 ScreenToWorld(Vector3 point) => ViewportToWorld(point / new Vector3(PictureSize, 1));

    /// <summary>Where the line of sight through a screen point begins, and its direction of length 1.</summary>
    public (Vector3 From, Vector3 Direction) ScreenRay(Vector2 point)
    {
        Vector2 viewport = point / PictureSize;
        return Ray(viewport.X, viewport.Y);
    }

    protected override void OnShown() => Engine.Graphics.Cameras.Add(this);

    protected override void OnHidden() => Engine.Graphics.Cameras.Remove(this);

    private (Vector3 From, Vector3 Direction) Ray(float x, float y)
    {
        Matrix4x4 projection = Projection;
        Vector3 across = new((x * 2 - 1) / projection.M11, (y * 2 - 1) / projection.M22, 0);
        Quaternion turn = Node.Rotation;
        return OrthographicSize > 0
            ? (Node.Position + Vector3.Transform(across, turn), Node.Forward)
            : (Node.Position, Vector3.Transform(Vector3.Normalize(across with { Z = 1 }), turn));
    }

    internal static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        float scale = 1 / MathF.Tan(fieldOfView * Angles.ToRadians / 2);
        return new Matrix4x4(
            scale / aspect,
            0,
            0,
            0,
            0,
            scale,
            0,
            0,
            0,
            0,
            (far + near) / (far - near),
            1,
            0,
            0,
            -2 * far * near / (far - near),
            0
        );
    }

    internal static Matrix4x4 Orthographic(float halfWidth, float halfHeight, float near, float far) =>
        new(1 / halfWidth, 0, 0, 0, 0, 1 / halfHeight, 0, 0, 0, 0, 2 / (far - near), 0, 0, 0, -(far + near) / (far - near), 1);
}
