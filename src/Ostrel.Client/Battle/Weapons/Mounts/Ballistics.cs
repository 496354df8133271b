using System.Numerics;

namespace Ostrel.Client.Battle;

public static class Ballistics
{
    /// <summary>
    /// The direction in which a shell must leave to fall on a point, on the lower of the two arcs. For a point out of reach it is the
    /// one that carries farthest.
    /// </summary>
    /// <param name="way">From the muzzle to the point.</param>
    public static Vector3 Direction(Vector3 way, float speed, float gravity)
    {
        Vector3 level = way with { Y = 0 };
        float distance = level.Length(),
            slant = way.Length();
        if (distance < 1e-4f || speed <= 0)
            return way;
        float time = distance / speed;
        float elevation = (MathF.Asin(Math.Clamp((way.Y + gravity * time * time) / slant, -1, 1)) + MathF.Atan2(way.Y, distance)) / 2;
        (float sin, float cos) = MathF.SinCos(elevation);
        return level * (cos / distance) + Vector3.UnitY * sin;
    }
}
