/*
 * Finds the triangles of a mesh near a sweep, a point or a box without testing them all. Split
 * sorts the triangle array in place, so that each leaf owns a run of it, and lists the boxes
 * parent first in a flat array. Cast, Nearest and Collect walk that array the same way: if a box
 * is missed they jump to its Next, otherwise they test its triangles and go on to the following
 * entry. Once built, a tree does not change; a new mesh version or pose gets a new one.
 */
using System.Numerics;

namespace Keel;

/// <summary>A bounding volume hierarchy over the triangles of one mesh.</summary>
internal sealed class TriangleTree
{
    private const int LeafSize = 4;

    private readonly Triangle[] _triangles;

    /// <summary>In depth-first order: a branch's children follow it, and <c>Next</c> skips them.</summary>
    private readonly Branch[] _branches;

    /// <summary>
    /// Takes over the array and reorders it, so the caller must not go on using it. Without
    /// triangles there are no branches, and queries find nothing.
    /// </summary>
    private TriangleTree(Triangle[] triangles)
    {
        _triangles = triangles;
        var branches = new List<Branch>();
        if (triangles.Length > 0)
            Split(0, triangles.Length, branches);
        _branches = [.. branches];
    }

    public static TriangleTree Empty { get; } = new([]);

    public Bounds Bounds => _branches is [var root, ..] ? root.Bounds : default;

    /// <summary>
    /// What the tree was built from. Of compares it exactly, so the slightest change of pose builds
    /// a new tree.
    /// </summary>
    private (int Version, Pose Pose) Source { get; init; }

    /// <summary>The mesh keeps its last tree, so a map that is loaded again sorts nothing.</summary>
    public static TriangleTree Of(Mesh mesh, in Pose pose) =>
        mesh.Tree is { } kept && kept.Source == (mesh.Version, pose)
            ? kept
            : mesh.Tree = new TriangleTree(Triangle.Of(mesh, pose)) { Source = (mesh.Version, pose) };

    /// <summary>
    /// The sweep is passed by value because each hit shortens the local copy.
    /// </summary>
    public bool Cast(Sweep sweep, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0, default);
        bool isHit = false;
        for (int at = 0; at < _branches.Length; )
        {
            ref readonly Branch branch = ref _branches[at];
            // The small margin gives thickness to the boxes of level or upright faces, which are
            // flat, so that rounding does not lose them.
            if (!sweep.Enters(branch.Bounds.Grown(sweep.Radius + 1e-3f), out _, out _))
            {
                at = branch.Next;
                continue;
            }
            foreach (ref readonly Triangle triangle in Leaves(branch))
                if (triangle.Cast(sweep, out float far, out Vector3 facing))
                {
                    isHit = true;
                    distance = far;
                    normal = facing;
                    // Later triangles can only hit at this distance or nearer, so the last hit is
                    // the nearest: after one at 12, one at 15 is out of range.
                    sweep = sweep with { Length = far };
                }
            at++;
        }
        return isHit;
    }

    /// <summary>The nearest point of the mesh, or null if there is none within reach.</summary>
    public Vector3? Nearest(Vector3 point, float reach)
    {
        Vector3? nearest = null;
        // Shrinks with each find: a reach of 2 starts at 4, and a point 1.5 away lowers it to
        // 2.25, which rules out boxes farther than that. An infinite reach stays infinite when
        // squared.
        float best = reach * reach;
        for (int at = 0; at < _branches.Length; )
        {
            ref readonly Branch branch = ref _branches[at];
            if (Vector3.DistanceSquared(branch.Bounds.ClosestPoint(point), point) > best)
            {
                at = branch.Next;
                continue;
            }
            foreach (ref readonly Triangle triangle in Leaves(branch))
            {
                Vector3 on = triangle.Nearest(point);
                // Equality counts, so a point exactly at the reach is found, even with a reach of
                // 0.
                if (Vector3.DistanceSquared(on, point) is var apart && apart <= best)
                    (nearest, best) = (on, apart);
            }
            at++;
        }
        return nearest;
    }

    public void Collect(in Bounds box, List<Triangle> found)
    {
        found.Clear();
        for (int at = 0; at < _branches.Length; )
        {
            ref readonly Branch branch = ref _branches[at];
            if (!branch.Bounds.Overlaps(box))
            {
                at = branch.Next;
                continue;
            }
            // Only boxes are compared, so the list may hold triangles that do not touch;
            // Triangle.Touch decides that.
            foreach (ref readonly Triangle triangle in Leaves(branch))
                if (triangle.Bounds.Overlaps(box))
                    found.Add(triangle);
            at++;
        }
    }

    /// <summary>
    /// Empty for a branch with children, whose count is 0, so the walks need no separate case for
    /// it.
    /// </summary>
    private ReadOnlySpan<Triangle> Leaves(in Branch branch) => _triangles.AsSpan(branch.First, branch.Count);

    /// <summary>
    /// The count must be at least 1, since the first triangle starts the box; the constructor and
    /// Partition see to that.
    /// </summary>
    private void Split(int first, int count, List<Branch> branches)
    {
        Span<Triangle> part = _triangles.AsSpan(first, count);
        Bounds bounds = part[0].Bounds;
        foreach (ref readonly Triangle triangle in part)
            bounds = bounds.With(triangle.Bounds);

        int at = branches.Count;
        // Holds the parent's place ahead of its children. It is filled in last, because Next is
        // known only when both halves are listed: six triangles split 3 and 3 give entries 0, 1
        // and 2 with Next 3, 2 and 3.
        branches.Add(default);
        if (count > LeafSize)
        {
            int lower = Partition(part, bounds);
            Split(first, lower, branches);
            Split(first + lower, count - lower, branches);
        }
        branches[at] = new Branch(bounds, first, count > LeafSize ? 0 : count, branches.Count);
    }

    /// <summary>Moves the triangles on the lower half of the longest axis to the front, and returns how many they are.</summary>
    private static int Partition(Span<Triangle> part, Bounds bounds)
    {
        Vector3 size = bounds.Size;
        int axis =
            size.X >= size.Y && size.X >= size.Z ? 0
            : size.Y >= size.Z ? 1
            : 2;
        // The middle of the box, not the median, so the two parts may differ in size.
        float middle = bounds.Center[axis];
        int lower = 0;
        for (int i = 0; i < part.Length; i++)
            if (part[i].Centre[axis] < middle)
            {
                (part[lower], part[i]) = (part[i], part[lower]);
                // Everything before this index lies in the lower half.
                lower++;
            }
        // If all centres fall on one side, the run is cut in two by count, 10 into 5 and 5. An
        // empty part would make Split recurse without end.
        return lower == 0 || lower == part.Length ? part.Length / 2 : lower;
    }

    private readonly record struct Branch(Bounds Bounds, int First, int Count, int Next);
}
