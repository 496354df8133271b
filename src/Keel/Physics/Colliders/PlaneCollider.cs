/*
 * Answers sweeps against a level surface by working out where a sphere's lowest point comes down
 * to it. The height is stored when the collider is placed, and Cast and Nearest read that stored
 * value, not the node.
 */
using System.Numerics;

namespace Keel;

/// <summary>An endless level surface at its node's height, such as the sea. Queries hit it from above; nothing bumps into it.</summary>
public sealed class PlaneCollider : Collider
{
    private const float Reach = 1e7f;

    private float _height;

    public PlaneCollider() => QueryOnly = true;

    internal override bool Cast(in Sweep sweep, out RayHit hit)
    {
        hit = default;
        float above = sweep.From.Y - _height;
        // A centre below the surface, or a level or rising path, gives no hit; this also keeps the
        // divisor below from being zero.
        if (above < 0 || sweep.Direction.Y >= 0)
            return false;
        // From 10 above, with radius 1 and a direction whose Y is -0.5, this is 9 / 0.5 = 18. A
        // sphere that already reaches the surface gets 0.
        float distance = MathF.Max(above - sweep.Radius, 0) / -sweep.Direction.Y;
        if (distance > sweep.Length)
            return false;
        hit = new RayHit(this, Nearest(sweep.At(distance)), Vector3.UnitY, distance);
        return true;
    }

    internal override void Touch(in Convex other, float margin, List<TouchPoint> points) { }

    private protected override Bounds BoundsAt(in Pose pose) =>
        new(new Vector3(-Reach, pose.Position.Y, -Reach), new Vector3(Reach, pose.Position.Y, Reach));

    private protected override Bounds PlaceAt(in Pose pose)
    {
        _height = pose.Position.Y;
        return BoundsAt(pose);
    }

    private protected override Vector3 Nearest(Vector3 point) => point with { Y = _height };
}
