using System.Numerics;

namespace Keel;

/// <summary>
/// Turns between angles and rotations. The world is left-handed: x right, y up, z forward. Angles are in degrees:
/// x is pitch (positive looks down), y is yaw (clockwise from above), z is roll.
/// </summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180f;
    public const float ToDegrees = 180f / MathF.PI;

    public static Quaternion ToRotation(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    public static Quaternion ToRotation(float pitch, float yaw, float roll = 0) => ToRotation(new Vector3(pitch, yaw, roll));

    /// <summary>Pitch in -90..90, yaw and roll in 0..360.</summary>
    public static Vector3 FromRotation(Quaternion q)
    {
        float sinPitch = 2 * (q.W * q.X - q.Y * q.Z);
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            float yaw = 2 * MathF.Atan2(q.Y, q.W) * ToDegrees;
            return new Vector3(MathF.CopySign(90, sinPitch), Wrap(yaw), 0);
        }
        return new Vector3(
            MathF.Asin(sinPitch) * ToDegrees,
            Wrap(MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)) * ToDegrees),
            Wrap(MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)) * ToDegrees)
        );
    }

    /// <summary>The rotation that looks along <paramref name="forward"/>; no direction gives no rotation.</summary>
    public static Quaternion LookAlong(Vector3 forward) => LookAlong(forward, Vector3.UnitY);

    public static Quaternion LookAlong(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        var z = Vector3.Normalize(forward);
        var x = Vector3.Cross(up, z);
        x = x.LengthSquared() < 1e-12f ? Vector3.UnitX : Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>The yaw of a direction, -180..180.</summary>
    public static float YawOf(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * ToDegrees;

    /// <summary>The shortest turn from one heading to another, -180..180.</summary>
    public static float Difference(float from, float to)
    {
        float d = Wrap(to - from);
        return d > 180 ? d - 360 : d;
    }

    /// <summary>The angle between two directions of any length, 0..180 degrees.</summary>
    public static float Between(Vector3 a, Vector3 b)
    {
        float lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-12f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * ToDegrees;
    }

    /// <summary>The same angle in 0..360.</summary>
    public static float Wrap(float degrees)
    {
        float w = degrees % 360;
        return w < 0 ? w + 360 : w;
    }
}
