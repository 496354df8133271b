using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>How a squadron flies: it turns in the horizontal at a fixed rate, and changes its height apart from that.</summary>
internal static class PlaneSteering
{
    private const float DiveSpeed = 20,
        SteepestClimb = 0.45f;

    /// <summary>A point this far inside the turning circle is still passed closely enough.</summary>
    private const float Reach = 0.4f;

    /// <summary>A turn towards a point behind begins with this much to spare, so that rounding does not break it off.</summary>
    private const float Room = 1;

    public static Vector3 Flat(Vector3 v) => v with { Y = 0 };

    /// <summary>Of length 1, or zero.</summary>
    public static Vector3 Heading(Vector3 v) => Flat(v).LengthSquared() > 1e-8f ? Vector3.Normalize(Flat(v)) : Vector3.Zero;

    /// <summary>Clockwise as seen from above.</summary>
    public static Vector3 Rotate(Vector3 v, float degrees) => Vector3.Transform(v, Angles.ToRotation(0, degrees));

    public static float TurnRadius(float speed, float turnSpeed) => speed / (turnSpeed * Angles.ToRadians);

    /// <summary>The rotation after one step. It holds its course while the target lies inside its turn: it would circle for ever.</summary>
    public static Quaternion Turn(Vector3 position, Vector3 forward, Vector3 target, float speed, float turnSpeed, float step)
    {
        Vector3 way = Flat(target - position);
        float yaw = Angles.YawOf(forward),
            turn = Angles.Difference(yaw, Angles.YawOf(way)),
            radius = TurnRadius(speed, turnSpeed);
        Vector3 centre = Rotate(Heading(forward), MathF.CopySign(90, turn)) * radius;
        bool isTooClose = Vector3.Distance(way, centre) < radius + (MathF.Abs(turn) > 90 ? Room : -Reach);
        float most = isTooClose ? 0 : turnSpeed * step;
        return Angles.ToRotation(0, yaw + Math.Clamp(turn, -most, most));
    }

    /// <summary>The height after one step.</summary>
    public static float Climb(Vector3 position, Vector3 target, float speed, float step) =>
        position.Y + Math.Clamp(target.Y - position.Y, -DiveSpeed * step, SteepestClimb * speed * step);
}
