using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Keel;

/// <summary>Where two shapes touch. The normal points from the first to the second; a negative depth is a gap.</summary>
internal readonly record struct TouchPoint(Vector3 OnFirst, Vector3 Normal, float Depth)
{
    public Vector3 OnSecond => OnFirst - Normal * Depth;

    public static bool Find<T>(in Convex first, in T second, Quaternion rotation, Vector3 position, float margin, out TouchPoint point)
        where T : ISupportMappable
    {
        Convex grown = first with { Radius = first.Radius + margin };
        bool touches = NarrowPhase.MprEpa(
            grown,
            second,
            first.Rotation,
            rotation,
            first.Centre,
            position,
            out JVector onFirst,
            out _,
            out JVector normal,
            out float depth
        );
        point = new TouchPoint(onFirst - normal * margin, normal, depth - margin);
        return touches;
    }
}
