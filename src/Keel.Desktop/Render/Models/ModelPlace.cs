using System.Numerics;

namespace Keel.Desktop;

/// <summary>Where one copy of a mesh stands: what becomes of a point's x, y and z.</summary>
internal readonly struct ModelPlace(in Matrix4x4 m)
{
    public readonly Vector4 X = new(m.M11, m.M21, m.M31, m.M41);
    public readonly Vector4 Y = new(m.M12, m.M22, m.M32, m.M42);
    public readonly Vector4 Z = new(m.M13, m.M23, m.M33, m.M43);
}
