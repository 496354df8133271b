/*
 * Tells whether a sphere may be in view, from six planes taken out of a matrix that leads to clip
 * space.
 */
using System.Numerics;

namespace Keel.Desktop;

/// <summary>The space that a picture shows, as planes that look inwards.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 _left,
        _right,
        _bottom,
        _top,
        _near,
        _far;

    public Frustum(in Matrix4x4 m)
    {
        // A point is multiplied as a row, so each clip coordinate is its product with a column.
        // Inside means -w <= x <= w, hence w + x and w - x.
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        _left = Plane(w + x);
        _right = Plane(w - x);
        _bottom = Plane(w + y);
        _top = Plane(w - y);
        _near = Plane(w + z);
        _far = Plane(w - z);
    }

    /// <summary>
    /// With radius 2, a centre 1.5 behind a plane still passes and one 2 behind fails. Near corners
    /// a sphere outside may pass too.
    /// </summary>
    public bool Touches(Vector3 center, float radius)
    {
        var point = new Vector4(center, 1);
        return Vector4.Dot(_left, point) > -radius
            && Vector4.Dot(_right, point) > -radius
            && Vector4.Dot(_bottom, point) > -radius
            && Vector4.Dot(_top, point) > -radius
            && Vector4.Dot(_near, point) > -radius
            && Vector4.Dot(_far, point) > -radius;
    }

    /// <summary>
    /// A normal of length one makes the products real distances, comparable with a radius.
    /// </summary>
    private static Vector4 Plane(Vector4 p) => p / new Vector3(p.X, p.Y, p.Z).Length();
}
