using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Carries the rig above what it follows, and turns its own node to the locked enemy.</summary>
public sealed class HandHeldCamera : Component
{
    private const float ClimbPerSecond = 4,
        GlidePerSecond = 6,
        Submerged = -0.5f;

    public Node Rig = null!;
    public GameFreeLookCamera FreeCamera = null!;

    /// <summary>What is left of the way from the last pivot to the current one.</summary>
    private Vector3 _glide;

    /// <summary>The locked enemy.</summary>
    public Node? Target
    {
        get => field.Exists() ? field : null;
        private set;
    }

    /// <summary>Above the followed node, outside the sniper view.</summary>
    public float CameraHeight { get; set; } = 4;

    /// <summary>The compass direction of this node. The horizon stays level, so it has neither pitch nor roll.</summary>
    public float Bearing { get; private set; }

    /// <summary>A ship or one of her mounts. Within a ship the rig glides over; to another ship it jumps.</summary>
    public Node? FollowTransform
    {
        get => field.Exists() ? field : null;
        set
        {
            if (value is null)
                SetTarget(null);
            else if (value == field)
                return;
            else if (field.Exists() && field.GetAbove<GameShip>() == value.GetAbove<GameShip>())
                _glide += (field.Position - value.Position) with { Y = 0 };
            else
                (_glide, Rig.Position) = (Vector3.Zero, value.Position + Vector3.UnitY * CameraHeight);
            field = value;
        }
    }

    /// <summary>The view does not jump: it keeps its angle to the new target from now on.</summary>
    public void SetTarget(Node? target)
    {
        if (target == Target)
            return;
        Target = target;
        FreeCamera.KeepDirection(FaceTarget());
    }

    internal void Follow(float seconds)
    {
        if (FollowTransform is { Position: var pivot })
        {
            float height = pivot.Y + FreeCamera.GetTargetHeightUnderSniper(CameraHeight);
            _glide *= 1 - Smoothing.Part(GlidePerSecond, seconds);
            Rig.Position = (pivot + _glide) with { Y = float.Lerp(Rig.Position.Y, height, Smoothing.Part(ClimbPerSecond, seconds)) };
        }
        FaceTarget();
    }

    /// <summary>Out of a sniper view low over the water, the rig would rise through the ship.</summary>
    internal void RiseAboveShip()
    {
        if (FollowTransform is { } followed)
            Rig.Position = Rig.Position with { Y = MathF.Max(Rig.Position.Y, followed.Position.Y + CameraHeight) };
    }

    /// <summary>Returns the degrees that it turned.</summary>
    private float FaceTarget()
    {
        if (Target is not { Position.Y: > Submerged } target)
            return 0;
        // Measured from the rig's root: this node's own place depends on the view, which would feed back.
        Vector3 way = target.Position - Rig.Position;
        float before = Bearing;
        Bearing = Angles.YawOf(way);
        Node.Rotation = Angles.ToRotation(0, Bearing);
        return Angles.Difference(before, Bearing);
    }
}
