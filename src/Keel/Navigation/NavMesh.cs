using System.Numerics;

namespace Keel;

/// <summary>
/// Where something that keeps a clearance from all obstacles can go on the plane y = 0: one connected polygon with holes. Pockets
/// that cannot be reached are no part of it. It is immutable, and no query allocates. Heights of arguments are ignored.
/// </summary>
public sealed class NavMesh
{
    private readonly NavBorder _border;
    private readonly NavGraph _graph;

    /// <param name="size">The area reaches from the origin to this x and z.</param>
    /// <param name="obstacles">Outlines as x and z. They may overlap each other and the area's edge.</param>
    public NavMesh(Vector2 size, IEnumerable<Vector2[]> obstacles, float clearance)
    {
        Vector2[][] rings = NavOutline.Trace(size, obstacles, clearance);
        Clearance = clearance;
        _border = new NavBorder(rings);
        _graph = new NavGraph(rings, _border);
    }

    public float Clearance { get; }

    public bool Contains(Vector3 point) => _border.Contains(Flat(point));

    /// <summary>The point itself if it is on the mesh, else the closest one that is.</summary>
    public Vector3 Nearest(Vector3 point)
    {
        // A point right on the border moves inside as well: every line from it would count as crossing.
        Vector2 on = _border.Closest(Flat(point));
        if (Vector2.Distance(on, Flat(point)) > NavBorder.Inset * 2 && Contains(point))
            on = Flat(point);
        return new Vector3(on.X, 0, on.Y);
    }

    /// <summary>False if the mesh is farther away than <paramref name="within"/>.</summary>
    public bool TryNearest(Vector3 point, float within, out Vector3 nearest)
    {
        nearest = Nearest(point);
        return Vector2.Distance(Flat(point), Flat(nearest)) <= within;
    }

    /// <summary>Whether the straight line stays on the mesh.</summary>
    public bool IsClear(Vector3 from, Vector3 to) => Contains(from) && !_border.Crosses(Flat(from), Flat(to));

    /// <summary>
    /// Fills the list with the shortest path: start, corners and goal. Ends that are off the mesh are moved onto it. If there is no
    /// path, the list is empty and the result false.
    /// </summary>
    public bool FindPath(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        (from, to) = (Nearest(from), Nearest(to));
        corners.Clear();
        corners.Add(from);
        if (_border.Crosses(Flat(from), Flat(to)) && !_graph.Search(Flat(from), Flat(to), corners))
        {
            corners.Clear();
            return false;
        }
        corners.Add(to);
        return true;
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
}
