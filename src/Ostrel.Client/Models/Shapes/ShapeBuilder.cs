using System.Numerics;
using System.Runtime.CompilerServices;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>
/// Collects solids, in metres, and makes one mesh of them. Corners are given clockwise as seen from outside. Texture
/// coordinates follow from place and direction, so that plates and planks run through from part to part.
/// </summary>
public sealed partial class ShapeBuilder(Detail detail)
{
    /// <summary>The detail texture repeats after so many metres.</summary>
    public const float TextureMetres = 8;

    /// <summary>Walls are darker at their feet, where less of the sky reaches them.</summary>
    private const float FootShade = 0.72f;

    /// <summary>So is what lies close under a roof, by this much over so many metres.</summary>
    private const float EavesShade = 0.55f,
        EavesDepth = 0.7f;

    /// <summary>And the floor beside a wall.</summary>
    private const float NookShade = 0.45f;

    private Vertex[] _vertices = new Vertex[4096];
    private int[] _triangles = new int[8192];
    private int _vertexCount;
    private int _indexCount;
    private Matrix4x4 _frame = Matrix4x4.Identity;

    private record struct Vertex(Vector3 Position, Vector3 Normal, uint Color, float WireRadius);

    /// <summary>A mesh in scene units of what <paramref name="draw"/> draws in metres, in full detail.</summary>
    public static Mesh Draw(string name, Action<ShapeBuilder> draw)
    {
        var shape = new ShapeBuilder(Detail.Near);
        draw(shape);
        return shape.ToMesh(name, ShipScale.UnitsPerMetre);
    }

    public Detail Detail { get; } = detail;

    public int TriangleCount => _indexCount / 3;

    /// <summary>Where smoke leaves the funnels that were drawn.</summary>
    public List<Vector3> FunnelMouths { get; } = [];

    public void MarkFunnelMouth(Vector3 at) => FunnelMouths.Add(Vector3.Transform(at, _frame));

    /// <summary>True when something of this size is drawn at this level of detail.</summary>
    public bool Shows(float size) => size >= Detail.Smallest;

    /// <summary>Until the result is disposed, everything is placed at a point of the current frame, turned by a yaw.</summary>
    public Frame At(Vector3 position, float yawDegrees = 0)
    {
        var frame = new Frame(this, _frame);
        Matrix4x4 turn = yawDegrees == 0 ? Matrix4x4.Identity : Matrix4x4.CreateRotationY(yawDegrees * MathF.PI / 180);
        turn.Translation = position;
        _frame = turn * _frame;
        return frame;
    }

    /// <summary>As <see cref="At(Vector3,float)"/>, for any rotation.</summary>
    public Frame At(Vector3 position, Quaternion rotation)
    {
        var frame = new Frame(this, _frame);
        var turn = Matrix4x4.CreateFromQuaternion(rotation);
        turn.Translation = position;
        _frame = turn * _frame;
        return frame;
    }

    public readonly ref struct Frame(ShapeBuilder shape, Matrix4x4 before)
    {
        public void Dispose() => shape._frame = before;
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Paint paint)
    {
        var normal = Vector3.Cross(b - a, c - a);
        if (normal.LengthSquared() < 1e-10f)
            return;
        uint color = paint.ToVertex();
        int i = Add(a, normal, color);
        Add(b, normal, color);
        Add(c, normal, color);
        Index(i, i + 1, i + 2);
    }

    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Paint paint) => Quad(a, b, c, d, paint.ToVertex(), paint.ToVertex());

    /// <summary>A flat face whose first and last corner stand on something.</summary>
    public void Wall(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Paint paint) =>
        Quad(a, b, c, d, paint.Shade(FootShade).ToVertex(), paint.ToVertex());

    /// <summary>A thin sheet that is seen from both sides.</summary>
    public void Sheet(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Paint paint)
    {
        Quad(a, b, c, d, paint);
        Quad(d, c, b, a, paint);
    }

    private void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, uint foot, uint top)
    {
        var normal = Vector3.Cross(c - a, d - b);
        if (normal.LengthSquared() < 1e-10f)
            return;
        int i = Add(a, normal, foot);
        Add(b, normal, top);
        Add(c, normal, top);
        Add(d, normal, foot);
        Index(i, i + 1, i + 2);
        Index(i, i + 2, i + 3);
    }

    /// <summary>
    /// A smooth skin over rows of points: from row to row it goes up, along a row it goes left as seen from outside.
    /// </summary>
    public void Skin(ReadOnlySpan<Vector3> points, ReadOnlySpan<Vector3> normals, int columns, ReadOnlySpan<Paint> rows)
    {
        int height = points.Length / columns;
        int first = _vertexCount;
        for (int r = 0; r < height; r++)
        {
            uint color = rows[Math.Min(r, rows.Length - 1)].ToVertex();
            for (int c = 0; c < columns; c++)
                Add(points[r * columns + c], normals[r * columns + c], color);
        }
        for (int r = 0; r + 1 < height; r++)
        {
            for (int c = 0; c + 1 < columns; c++)
            {
                int i = first + r * columns + c;
                if (HasArea(i, i + 1, i + columns + 1))
                    Index(i, i + 1, i + columns + 1);
                if (HasArea(i, i + columns + 1, i + columns))
                    Index(i, i + columns + 1, i + columns);
            }
        }
    }

    public Mesh ToMesh(string name, float unitsPerMetre = 1)
    {
        var positions = new Vector3[_vertexCount];
        var normals = new Vector3[_vertexCount];
        var uvs = new Vector2[_vertexCount];
        uint[] colors = new uint[_vertexCount];
        for (int i = 0; i < _vertexCount; i++)
        {
            ref readonly Vertex v = ref _vertices[i];
            positions[i] = v.Position * unitsPerMetre;
            normals[i] = v.Normal;
            uvs[i] = v.WireRadius > 0 ? new Vector2(v.WireRadius * unitsPerMetre, 0) : Project(v.Position, v.Normal) / TextureMetres;
            colors[i] = v.Color;
        }
        return new Mesh
        {
            Name = name,
            Positions = positions,
            Normals = normals,
            Uvs = uvs,
            Colors = colors,
            Triangles = _triangles.AsSpan(0, _indexCount).ToArray(),
        }.Changed();
    }

    private static Vector2 Project(Vector3 p, Vector3 normal)
    {
        var n = Vector3.Abs(normal);
        // A submarine's side leans in this far and still has to show its plates.
        if (n.Y > 0.9f)
            return new Vector2(p.Z, p.X);
        return n.X >= n.Z ? new Vector2(p.Z, -p.Y) : new Vector2(p.X, -p.Y);
    }

    private bool HasArea(int a, int b, int c)
    {
        Vector3 pa = _vertices[a].Position,
            pb = _vertices[b].Position,
            pc = _vertices[c].Position;
        return Vector3.Cross(pb - pa, pc - pa).LengthSquared() > 1e-10f;
    }

    private int Add(Vector3 position, Vector3 normal, uint color, float wireRadius = 0)
    {
        if (_vertexCount == _vertices.Length)
            Array.Resize(ref _vertices, _vertexCount * 2);
        _vertices[_vertexCount] = new Vertex(
            Vector3.Transform(position, _frame),
            Vector3.Normalize(Vector3.TransformNormal(normal, _frame)),
            color,
            wireRadius
        );
        return _vertexCount++;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Index(int a, int b, int c)
    {
        if (_indexCount + 3 > _triangles.Length)
            Array.Resize(ref _triangles, _triangles.Length * 2);
        _triangles[_indexCount++] = a;
        _triangles[_indexCount++] = b;
        _triangles[_indexCount++] = c;
    }
}
