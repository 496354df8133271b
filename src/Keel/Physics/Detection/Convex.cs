using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Keel;

/// <summary>
/// All points within a radius of a box, in the world. With no radius that is the box, with no box a sphere, and with a
/// box as thin as a line a capsule.
/// </summary>
internal readonly record struct Convex(Vector3 Centre, Quaternion Rotation, Vector3 Half, float Radius) : ISupportMappable, INearest
{
    public Bounds Bounds
    {
        get
        {
            var m = Matrix4x4.CreateFromQuaternion(Rotation);
            Vector3 reach =
                Vector3.Abs(new Vector3(m.M11, m.M12, m.M13)) * Half.X
                + Vector3.Abs(new Vector3(m.M21, m.M22, m.M23)) * Half.Y
                + Vector3.Abs(new Vector3(m.M31, m.M32, m.M33)) * Half.Z
                + new Vector3(Radius);
            return new Bounds(Centre - reach, Centre + reach);
        }
    }

    public Vector3 Nearest(Vector3 point)
    {
        Vector3 local = Inside(point - Centre),
            away = local - Vector3.Clamp(local, -Half, Half);
        float apart = away.Length();
        return apart <= Radius ? point : point - Vector3.Transform(away * (1 - Radius / apart), Rotation);
    }

    /// <summary>The point that lies farthest in a direction of the world.</summary>
    public Vector3 Farthest(Vector3 direction) => Centre + Vector3.Transform(Support(Inside(direction)), Rotation);

    public bool Cast(in Sweep sweep, out float distance, out Vector3 normal)
    {
        normal = default;
        Sweep local = sweep with { From = Inside(sweep.From - Centre), Direction = Inside(sweep.Direction) };
        if (!local.Enters(new Bounds(-Half, Half).Grown(Radius + sweep.Radius), out distance, out int face))
            return false;
        if (sweep.Radius == 0 && Radius == 0)
        {
            normal[face] = -MathF.Sign(local.Direction[face]);
            normal = Vector3.Transform(normal, Rotation);
            return distance >= 0;
        }
        if (sweep.Radius == 0 && Nearest(sweep.From) == sweep.From)
            return false;

        // In the shape's own space the numbers are small, and a face's normal comes out exact.
        distance = MathF.Max(distance, 0);
        bool isHit = (local with { Radius = sweep.Radius + Radius }).Approach(new Box(Half), ref distance, out normal);
        normal = Vector3.Transform(normal, Rotation);
        return isHit;
    }

    public void SupportMap(in JVector direction, out JVector result) => result = Support(direction);

    public void GetCenter(out JVector point) => point = JVector.Zero;

    private Vector3 Support(Vector3 direction)
    {
        var corner = Vector3.CopySign(Half, direction);
        return Radius > 0 && direction != default ? corner + Vector3.Normalize(direction) * Radius : corner;
    }

    private Vector3 Inside(Vector3 direction) => Vector3.Transform(direction, Quaternion.Conjugate(Rotation));

    private readonly record struct Box(Vector3 Half) : INearest
    {
        public Vector3 Nearest(Vector3 point) => Vector3.Clamp(point, -Half, Half);
    }
}
