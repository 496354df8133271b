using System.Numerics;

namespace Keel;

/// <summary>Whatever draws triangles: a model, a trail, particles.</summary>
public abstract class Drawable : Component, IListed
{
    private int _poseVersion = -1;
    private int _meshVersion = -1;
    private Mesh? _placedMesh;
    private long _lastSeen = -2;

    public Material Material { get; set; } = new();

    /// <summary>True while some camera sees it.</summary>
    public bool IsVisible => _lastSeen >= Engine.Time.FrameCount - 1;

    int IListed.ListedAt { get; set; }

    /// <summary>The triangles of this frame; a drawable that moves by itself builds them here, only when it is drawn.</summary>
    internal abstract Mesh? MeshToDraw { get; }

    /// <summary>True when its triangles stand in world space already.</summary>
    internal virtual bool InWorldSpace => false;

    /// <summary>How far its shader may move points out of the mesh's bounds.</summary>
    internal virtual float Margin => 0;

    internal Matrix4x4 World { get; private set; } = Matrix4x4.Identity;

    internal Vector3 Center { get; private set; }

    internal float Radius { get; private set; }

    /// <summary>Brings pose and bounds up to date.</summary>
    internal void Place(Mesh mesh)
    {
        int pose = InWorldSpace ? 0 : Node.PoseVersion;
        if (pose == _poseVersion && mesh.Version == _meshVersion && mesh == _placedMesh)
            return;
        _poseVersion = pose;
        _meshVersion = mesh.Version;
        _placedMesh = mesh;
        float size = 1;
        if (!InWorldSpace)
        {
            Pose world = Node.WorldPose;
            World = world.ToMatrix();
            var scale = Vector3.Abs(world.Scale);
            size = MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        }
        Center = Vector3.Transform(mesh.Bounds.Center, World);
        Radius = mesh.Bounds.Radius * size + Margin;
    }

    internal void MarkSeen() => _lastSeen = Engine.Time.FrameCount;

    protected override void OnShown() => Engine.Graphics.Drawables.Add(this);

    protected override void OnHidden() => Engine.Graphics.Drawables.Remove(this);
}
