using System.Numerics;

namespace Ostrel.Client.Battle;

/// <summary>How far ahead of a moving ship the main guns must aim.</summary>
public static class Lead
{
    /// <summary>Seconds that a shell of the main guns takes along its arc to the sea that far away; 0 without guns.</summary>
    public static float FlightTime(GameShip shooter, float distance)
    {
        float speed = shooter.Weapons.GunSpeed;
        if (speed <= 0 || distance < 1)
            return 0;
        return distance / (speed * Ballistics.Direction(Vector3.UnitZ * distance, speed, -shooter.Engine.Physics.Gravity.Y).Z);
    }

    /// <summary>Where shells fired now meet a target that holds her course and speed.</summary>
    public static Vector3 PointFor(GameShip shooter, GameShip target)
    {
        Vector3 from = shooter.Node.Position,
            velocity = target.Body.Velocity with { Y = 0 },
            point = target.Node.Position;
        // The flight time depends on the point. Shells are twenty times faster than ships, so two rounds settle it.
        for (int round = 0; round < 2; round++)
            point = target.Node.Position + velocity * FlightTime(shooter, Vector3.Distance(from, point));
        return point;
    }
}
