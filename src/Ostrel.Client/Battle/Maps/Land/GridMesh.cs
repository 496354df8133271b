using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Turns a rectangle of a relief's cells into triangles, using every <paramref name="stride"/>th grid point.</summary>
internal sealed class GridMesh(Relief relief, int column, int row, int columns, int rows, int stride)
{
    /// <summary>Below this height the seabed drops sheer, so a submarine sees a wall about where she would hit one.</summary>
    public const float Shelf = -1.4f;

    private const float Abyss = -40;

    private readonly int _across = columns / stride,
        _up = rows / stride;
    private readonly Dictionary<int, int> _vertices = [];
    private readonly List<Vector3> _positions = [];
    private readonly List<int> _triangles = [];

    /// <summary>Adds the cells that have a corner higher than <paramref name="above"/>.</summary>
    public void AddGround(float above)
    {
        for (int y = 0; y < _up; y++)
        for (int x = 0; x < _across; x++)
        {
            float southWest = Height(x, y),
                northWest = Height(x, y + 1),
                northEast = Height(x + 1, y + 1),
                southEast = Height(x + 1, y);
            if (MathF.Max(MathF.Max(southWest, northWest), MathF.Max(northEast, southEast)) <= above)
                continue;
            (int a, int b, int c, int d) = (Vertex(x, y), Vertex(x, y + 1), Vertex(x + 1, y + 1), Vertex(x + 1, y));
            // Splitting along the more level diagonal keeps shores and cliff tops from looking like saws.
            if (MathF.Abs(southWest - northEast) <= MathF.Abs(northWest - southEast))
                _triangles.AddRange([a, b, c, a, c, d]);
            else
                _triangles.AddRange([a, b, d, b, c, d]);
        }
    }

    /// <summary>Hangs a skirt from the rim, which hides the cracks towards a neighbour with another stride.</summary>
    public void AddSkirt()
    {
        for (int x = 0; x < _across; x++)
        {
            Skirt(x, 0, x + 1, 0);
            Skirt(x + 1, _up, x, _up);
        }
        for (int y = 0; y < _up; y++)
        {
            Skirt(0, y + 1, 0, y);
            Skirt(_across, y, _across, y + 1);
        }
    }

    public Mesh ToMesh(string name) =>
        new Mesh
        {
            Name = name,
            Positions = [.. _positions],
            Triangles = [.. _triangles],
        }.Changed();

    private void Skirt(int x0, int y0, int x1, int y1)
    {
        if (MathF.Max(Height(x0, y0), Height(x1, y1)) <= 0)
            return;
        (int left, int right) = (Vertex(x0, y0), Vertex(x1, y1));
        var drop = new Vector3(0, stride * relief.Cell * 1.5f, 0);
        int below = _positions.Count;
        _positions.AddRange([_positions[left] - drop, _positions[right] - drop]);
        _triangles.AddRange([below, left, right, below, right, below + 1]);
    }

    private float Height(int x, int y) => relief[column + x * stride, row + y * stride];

    /// <summary>A point next to land keeps its depth, since that decides where the waterline is.</summary>
    private bool IsOffShelf(int x, int y)
    {
        if (Height(x, y) > Shelf)
            return false;
        for (int dy = -1; dy <= 1; dy++)
        for (int dx = -1; dx <= 1; dx++)
            if (Height(x + dx, y + dy) > 0)
                return false;
        return true;
    }

    private int Vertex(int x, int y)
    {
        int key = y * (_across + 1) + x;
        if (_vertices.TryGetValue(key, out int vertex))
            return vertex;
        Vector2 point = relief.PointAt(column + x * stride, row + y * stride);
        _positions.Add(new Vector3(point.X, IsOffShelf(x, y) ? Abyss : Height(x, y), point.Y));
        return _vertices[key] = _positions.Count - 1;
    }
}
