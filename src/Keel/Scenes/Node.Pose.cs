/*
 * Composes poses through the node tree and caches each node's world pose until that node or one
 * above it changes. Pose holds the arithmetic: a point is scaled, then rotated, then moved, and
 * ToInside undoes this in reverse. A node's local pose is the source; setters in world terms
 * convert through the parent's world pose and end in a local setter. These call MarkPoseChanged,
 * which makes cached poses of the subtree stale, and the next read of WorldPose rebuilds what it
 * needs.
 */
using System.Numerics;

namespace Keel;

/// <summary>A place, a direction and a size.</summary>
public readonly record struct Pose(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    public static readonly Pose Identity = new(Vector3.Zero, Quaternion.Identity, Vector3.One);

    /// <summary>What is written here in the space of <paramref name="parent"/>, seen from outside.</summary>
    public Pose Within(in Pose parent) => new(parent.ToOutside(Position), parent.Rotation * Rotation, parent.Scale * Scale);

    /// <summary>A point of this space, seen from outside.</summary>
    public Vector3 ToOutside(Vector3 point) => Position + Vector3.Transform(Scale * point, Rotation);

    /// <summary>A point from outside, seen in this space. A size of 0 has no inside: its points lie in the middle.</summary>
    public Vector3 ToInside(Vector3 point) => Divide(Vector3.Transform(point - Position, Quaternion.Conjugate(Rotation)), Scale);

    public Matrix4x4 ToMatrix()
    {
        var m = Matrix4x4.CreateFromQuaternion(Rotation);
        // Points are row vectors here, so scaling each row by one axis applies the scale before
        // the rotation, as ToOutside does.
        m.M11 *= Scale.X;
        m.M12 *= Scale.X;
        m.M13 *= Scale.X;
        m.M21 *= Scale.Y;
        m.M22 *= Scale.Y;
        m.M23 *= Scale.Y;
        m.M31 *= Scale.Z;
        m.M32 *= Scale.Z;
        m.M33 *= Scale.Z;
        m.Translation = Position;
        return m;
    }

    /// <summary>
    /// An axis with divisor 0 gives 0, not infinity or NaN: (6, 5, 4) by (2, 0, 1) is (3, 0, 4).
    /// </summary>
    internal static Vector3 Divide(Vector3 a, Vector3 b) =>
        new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);
}

public sealed partial class Node
{
    /// <summary>
    /// The setters keep its rotation at unit length, because the conversions use the conjugate as
    /// the inverse.
    /// </summary>
    private Pose _local = Pose.Identity;
    private Pose _world = Pose.Identity;
    private bool _worldIsOld = true;

    /// <summary>Counts every change of the world pose: what is derived from it compares and knows.</summary>
    public int PoseVersion { get; private set; }

    public Pose LocalPose
    {
        get => _local;
        set
        {
            _local = value with { Rotation = Normal(value.Rotation) };
            MarkPoseChanged();
        }
    }

    public Pose WorldPose
    {
        get
        {
            if (_worldIsOld)
            {
                // Reading the parent's pose refreshes it first, so a fresh node has only fresh
                // ancestors.
                _world = Parent is null ? _local : _local.Within(Parent.WorldPose);
                _worldIsOld = false;
            }
            return _world;
        }
        set
        {
            if (Parent is null)
            {
                LocalPose = value;
                return;
            }
            // With an unrotated parent at x = 10 and scale 2, world x = 14 becomes local 2, and
            // world scale 6 becomes 3.
            Pose parent = Parent.WorldPose;
            LocalPose = new Pose(
                parent.ToInside(value.Position),
                Quaternion.Conjugate(parent.Rotation) * value.Rotation,
                Pose.Divide(value.Scale, parent.Scale)
            );
        }
    }

    public Vector3 LocalPosition
    {
        get => _local.Position;
        set
        {
            _local = _local with { Position = value };
            MarkPoseChanged();
        }
    }

    public Quaternion LocalRotation
    {
        get => _local.Rotation;
        set
        {
            _local = _local with { Rotation = Normal(value) };
            MarkPoseChanged();
        }
    }

    /// <summary>The local rotation as pitch, yaw and roll in degrees.</summary>
    public Vector3 LocalAngles
    {
        get => Angles.FromRotation(_local.Rotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Vector3 LocalScale
    {
        get => _local.Scale;
        set
        {
            _local = _local with { Scale = value };
            MarkPoseChanged();
        }
    }

    public Vector3 Position
    {
        get => WorldPose.Position;
        set => LocalPosition = Parent?.WorldPose.ToInside(value) ?? value;
    }

    public Quaternion Rotation
    {
        get => WorldPose.Rotation;
        // Normalised before the product, so that an all-zero value gives identity in the world,
        // not the parent's rotation.
        set => LocalRotation = Parent is null ? value : Quaternion.Conjugate(Parent.WorldPose.Rotation) * Normal(value);
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public void LookAt(Vector3 point) => Rotation = Angles.LookAlong(point - Position);

    private void MarkPoseChanged()
    {
        // Raised before the early return, so a repeated write to this node counts even if nobody
        // read the pose between.
        PoseVersion++;
        // A stale node has only stale descendants, so the walk can stop here.
        if (_worldIsOld)
            return;
        _worldIsOld = true;
        foreach (Node child in _children)
            child.MarkPoseChanged();
    }

    private static Quaternion Normal(Quaternion q)
    {
        float length = q.LengthSquared();
        if (MathF.Abs(length - 1) < 1e-6f)
            return q;
        // NaN fails both comparisons, so the finite test is what turns it into identity.
        return length < 1e-12f || !float.IsFinite(length) ? Quaternion.Identity : Quaternion.Normalize(q);
    }
}
