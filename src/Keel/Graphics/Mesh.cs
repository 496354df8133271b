using System.Numerics;

namespace Keel;

public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) / 2;

    public Vector3 Size => Max - Min;

    public float Radius => Size.Length() / 2;

    public static Bounds Of(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty)
            return default;
        Vector3 min = points[0],
            max = points[0];
        foreach (Vector3 p in points)
        {
            min = Vector3.Min(min, p);
            max = Vector3.Max(max, p);
        }
        return new Bounds(min, max);
    }

    public Bounds With(Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public Bounds Grown(float by) => new(Min - new Vector3(by), Max + new Vector3(by));

    public bool Overlaps(in Bounds other) => Vector3.LessThanOrEqualAll(Min, other.Max) && Vector3.LessThanOrEqualAll(other.Min, Max);

    public Vector3 ClosestPoint(Vector3 point) => Vector3.Clamp(point, Min, Max);

    /// <summary>The part of its way after which a line enters the box; null if it misses, or begins within.</summary>
    public float? Entry(Vector3 from, Vector3 to)
    {
        float enters = float.MinValue,
            leaves = 1;
        for (int axis = 0; axis < 3; axis++)
        {
            float way = to[axis] - from[axis],
                low = Min[axis] - from[axis],
                high = Max[axis] - from[axis];
            if (way == 0 && (low > 0 || high < 0))
                return null;
            if (way == 0)
                continue;
            enters = MathF.Max(enters, MathF.Min(low / way, high / way));
            leaves = MathF.Min(leaves, MathF.Max(low / way, high / way));
        }
        return enters >= 0 && enters <= leaves ? enters : null;
    }
}

/// <summary>
/// Triangles to draw, in the space of the node that shows them. Clockwise triangles face the viewer. Change the arrays
/// and call <see cref="Changed"/>: the renderer then takes them over in place.
/// </summary>
public sealed class Mesh
{
    private static int s_count;

    public string Name { get; init; } = "";

    public Vector3[] Positions { get; set; } = [];

    /// <summary>One for each position, or empty: then the mesh is not lit.</summary>
    public Vector3[] Normals { get; set; } = [];

    /// <summary>Texture coordinates, 0,0 at the top left; or empty.</summary>
    public Vector2[] Uvs { get; set; } = [];

    /// <summary>Colours as <see cref="Color.ToRgba"/> gives them; or empty for white.</summary>
    public uint[] Colors { get; set; } = [];

    public int[] Triangles { get; set; } = [];

    public Bounds Bounds { get; private set; }

    public int Version { get; private set; }

    /// <summary>How many of the triangles' corners are drawn; all of them below 0. For meshes that grow and shrink in place.</summary>
    public int Used { get; set; } = -1;

    /// <summary>Identifies the mesh, so that equal ones are drawn together.</summary>
    internal int Id { get; } = Interlocked.Increment(ref s_count);

    /// <summary>The renderer's own handle.</summary>
    internal object? Uploaded { get; set; }

    internal TriangleTree? Tree { get; set; }

    public Mesh Changed() => Changed(Positions.Length);

    /// <summary>The same for a mesh of which only the first positions are in use.</summary>
    public Mesh Changed(int positions)
    {
        Bounds = Bounds.Of(Positions.AsSpan(0, positions));
        Version++;
        return this;
    }
}
