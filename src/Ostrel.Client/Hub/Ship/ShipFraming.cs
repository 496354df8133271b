using System.Numerics;
using Keel;

namespace Ostrel.Client.Hub;

/// <summary>Where a camera has to be so that a ship just fills the free part of the picture.</summary>
/// <param name="Distance">From the point that it looks at.</param>
/// <param name="Along">How far that point lies from her middle towards her bow: the near end looks larger, and needs more room.</param>
internal readonly record struct ShipFraming(float Distance, float Along)
{
    /// <summary>Seen end on she counts as this part of her length, or the camera would creep up to her stem.</summary>
    private const float EndOn = 0.72f;

    /// <param name="hull">The ship in her own space.</param>
    /// <param name="sight">The direction of the view, in her space.</param>
    /// <param name="room">How far she may reach sideways and upwards for each unit of distance.</param>
    public static ShipFraming Of(Bounds hull, Vector3 sight, Vector2 room)
    {
        float half = hull.Size.Z / 2,
            ahead = sight.Z;
        float across = MathF.Sqrt(1 - ahead * ahead * (1 - EndOn * EndOn));
        float nearer = room.X * ahead / across;
        float forLength = half * across * (1 - nearer * nearer) / room.X;
        float forHeight = MathF.Max(hull.Max.Y, half * MathF.Abs(sight.Y)) / room.Y;
        return new ShipFraming(MathF.Max(forLength, forHeight), hull.Center.Z - half * nearer);
    }

    /// <summary>How far it is from a point within a box to its side.</summary>
    public static float WayOut(Bounds box, Vector3 from, Vector3 direction)
    {
        float way = float.MaxValue;
        for (int axis = 0; axis < 3; axis++)
        {
            float side = (direction[axis] > 0 ? box.Max : box.Min)[axis];
            if (direction[axis] != 0)
                way = MathF.Min(way, (side - from[axis]) / direction[axis]);
        }
        return MathF.Max(way, 0);
    }
}
