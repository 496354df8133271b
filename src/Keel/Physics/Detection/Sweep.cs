using System.Numerics;

namespace Keel;

/// <summary>A sphere that moves along a line; a ray if its radius is 0. The direction has length 1.</summary>
internal readonly record struct Sweep(Vector3 From, Vector3 Direction, float Length, float Radius)
{
    public Bounds Bounds => new Bounds(Vector3.Min(From, At(Length)), Vector3.Max(From, At(Length))).Grown(Radius);

    public Vector3 At(float distance) => From + Direction * distance;

    /// <summary>How far the centre comes before it is in a box, negative if it starts there, and the axis of that face.</summary>
    public bool Enters(in Bounds box, out float distance, out int face)
    {
        (distance, face) = (float.MinValue, 0);
        float leaves = Length;
        for (int axis = 0; axis < 3; axis++)
        {
            float way = Direction[axis],
                low = box.Min[axis] - From[axis],
                high = box.Max[axis] - From[axis];
            if (way == 0)
            {
                if (low > 0 || high < 0)
                    return false;
                continue;
            }
            float enters = (way > 0 ? low : high) / way;
            if (enters > distance)
                (distance, face) = (enters, axis);
            leaves = MathF.Min(leaves, (way > 0 ? high : low) / way);
        }
        return distance <= leaves && leaves >= 0;
    }

    /// <summary>
    /// Meets any convex shape, beginning at <paramref name="distance"/>. The gap to such a shape shrinks ever more slowly, so
    /// going as far as its current rate would take to close it never passes the surface.
    /// </summary>
    public bool Approach<T>(in T shape, ref float distance, out Vector3 normal)
        where T : struct, INearest
    {
        const float touching = 2e-4f;
        normal = -Direction;
        for (int i = 0; i < 32 && distance <= Length; i++)
        {
            Vector3 centre = At(distance),
                away = centre - shape.Nearest(centre);
            float apart = away.Length();
            if (apart > touching)
                normal = away / apart;
            if (apart - Radius <= touching)
                return true;
            float rate = -Vector3.Dot(normal, Direction);
            if (rate <= 0)
                return false;
            distance += (apart - Radius) / rate;
        }
        return false;
    }
}

internal interface INearest
{
    /// <summary>The shape's point nearest to another; that point itself if it lies inside.</summary>
    Vector3 Nearest(Vector3 point);
}
