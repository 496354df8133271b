/*
 * Builds a strip mesh from points given in order: Begin, then Add for each point, then End. Both
 * vertices of a point share one position; the normal holds the direction of the way and the first
 * texture coordinate half the width, with a sign for the side. One mesh serves all runs, so the
 * next run overwrites what End returned.
 */
using System.Numerics;

namespace Keel;

/// <summary>A band through some points that always shows its flat side to the camera.</summary>
internal sealed class Ribbon
{
    private readonly Mesh _mesh = new() { Name = "Ribbon" };
    private int _count;
    private float _length;

    public static Material NewMaterial() =>
        new("ribbon")
        {
            Transparent = true,
            CastsShadow = false,
            TwoSided = true,
        };

    public void Begin()
    {
        _count = 0;
        _length = 0;
    }

    public void Add(Vector3 place, float width, Color color)
    {
        if (_mesh.Positions.Length < _count * 2 + 2)
            Grow();
        int at = _count * 2;
        if (_count > 0)
            _length += Vector3.Distance(_mesh.Positions[at - 1], place);
        for (int side = 0; side < 2; side++)
        {
            _mesh.Positions[at + side] = place;
            _mesh.Uvs[at + side] = new Vector2((side - 0.5f) * width, _length);
            _mesh.Colors[at + side] = color.ToRgba();
        }
        _count++;
    }

    /// <summary>The mesh of all points since <see cref="Begin"/>, or null for fewer than two.</summary>
    public Mesh? End()
    {
        if (_count < 2)
            return null;
        for (int i = 0; i < _count; i++)
        {
            // Taken between both neighbours, clamped at the ends: of three points, the first uses
            // 1 minus 0 and the middle 2 minus 0. Where these coincide, a fixed direction stands
            // in, as normalizing zero gives NaN.
            Vector3 way = _mesh.Positions[Math.Min(i + 1, _count - 1) * 2] - _mesh.Positions[Math.Max(i - 1, 0) * 2];
            _mesh.Normals[i * 2] = _mesh.Normals[i * 2 + 1] = way.LengthSquared() < 1e-12f ? Vector3.UnitZ : Vector3.Normalize(way);
        }
        _mesh.Used = (_count - 1) * 6;
        return _mesh.Changed(_count * 2);
    }

    private void Grow()
    {
        // At first 16 points: 32 vertices and 15 * 6 = 90 indices.
        int points = Math.Max(_count * 2, 16);
        (Vector3[] positions, Vector2[] uvs, uint[] colors) = (_mesh.Positions, _mesh.Uvs, _mesh.Colors);
        Array.Resize(ref positions, points * 2);
        Array.Resize(ref uvs, points * 2);
        Array.Resize(ref colors, points * 2);
        (_mesh.Positions, _mesh.Uvs, _mesh.Colors) = (positions, uvs, colors);
        // Needs no copy, since End writes the normals of all points.
        _mesh.Normals = new Vector3[points * 2];
        _mesh.Triangles = new int[(points - 1) * 6];
        for (int i = 0; i < points - 1; i++)
        {
            ReadOnlySpan<int> corners = [0, 1, 3, 0, 3, 2];
            for (int c = 0; c < 6; c++)
                _mesh.Triangles[i * 6 + c] = i * 2 + corners[c];
        }
    }
}
