/*
 * Collects corners on the processor and draws them as plain triangles. For each picture the owner
 * clears the mesh, adds hulls or trails, uploads, and then draws. Both kinds of shape pass through
 * At, which places a corner in the world and packs its data, and through Add, which splits four
 * corners into two triangles. Draw takes its count from the list but its data from the buffer, so
 * Upload must follow the last addition.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Keel.Desktop;

/// <summary>Flat triangles on the water that carry what the wake shaders need to know about their ship.</summary>
internal sealed unsafe class WakeMesh : IDisposable
{
    private readonly uint _array = Gl.NewVertexArray(),
        _buffer = Gl.NewBuffer();
    private readonly List<Corner> _corners = [];

    public WakeMesh()
    {
        Gl.BindVertexArray(_array);
        Gl.BindBuffer(Gl.ArrayBuffer, _buffer);
        // Three attributes of four floats each, at bytes 0, 16 and 32 of a 48-byte corner. They
        // follow the order of the fields in Corner, so a change there needs one here and in the
        // shaders.
        for (uint part = 0; part < 3; part++)
        {
            Gl.EnableVertexAttribArray(part);
            Gl.VertexAttribPointer(part, 4, Gl.Float, 0, sizeof(Corner), (void*)(part * 16));
        }
    }

    /// <summary>Place and direction ahead; distance aside, distance behind the ship's middle, age 0..1, speed; length and beam.</summary>
    private readonly record struct Corner(Vector4 Place, Vector4 Mark, Vector4 Ship);

    public bool IsEmpty => _corners.Count == 0;

    public void Clear() => _corners.Clear();

    /// <summary>The water around a hull.</summary>
    public void AddHull(Wake wake)
    {
        Wake.TrackPoint here = wake.Here;
        // The rectangle reaches 3 units past the hull on each side: a ship of 100 by 12 gets 106
        // by 18.
        float along = wake.Length * 0.5f + 3,
            aside = wake.Beam * 0.5f + 3;
        Corner a = Corner(-aside, along),
            b = Corner(aside, along),
            c = Corner(aside, -along),
            d = Corner(-aside, -along);
        Add(a, b, c, d);

        // The distance behind is the negative of the distance ahead, so it is below zero at the
        // bow.
        Corner Corner(float x, float z) => At(wake, here, x, -z, 0, z);
    }

    /// <summary>The way that its stern came, as wide as its waves have run. In a turn the stern swings wide of the middle's way.</summary>
    public void AddTrail(Wake wake)
    {
        if (wake.Track.IsEmpty)
            return;
        Wake.TrackPoint here = wake.Here;
        // Both are measured from the middle. For a length of 100 the trail begins 62 units ahead
        // of it, and each later edge lies 42 units behind its track point.
        float front = wake.Length * 0.62f,
            stern = wake.Length * 0.42f;
        // The bow's own waves begin before the ship's middle.
        Corner left = Side(here, -1, -front, 0, front),
            right = Side(here, 1, -front, 0, front);
        // The first piece spans the hull itself, from the front edge to the stern at its present
        // place.
        Next(here, 0, 0);
        // Each piece joins the edge before it, so the points must lead from the ship backwards or
        // the pieces would cross. Ages past the end stay at 1.
        foreach (ref readonly Wake.TrackPoint point in wake.Track)
            Next(point, here.Way - point.Way, MathF.Min(wake.AgeOf(point), 1));

        void Next(in Wake.TrackPoint point, float behind, float age)
        {
            Corner nextLeft = Side(point, -1, behind + stern, age, -stern),
                nextRight = Side(point, 1, behind + stern, age, -stern);
            Add(left, right, nextRight, nextLeft);
            (left, right) = (nextLeft, nextRight);
        }

        Corner Side(in Wake.TrackPoint point, int side, float behind, float age, float ahead)
        {
            // The width grows with the distance from the bow. With length 100 and beam 12, the
            // stern edge (behind = 42) gets 14.4 + 92 * 0.42 = 53 to each side. At the front edge
            // (behind = -62) the sum is only 9.4, so the beam, 12, takes over.
            float width = wake.Beam * 1.2f + (behind + wake.Length * 0.5f) * 0.42f;
            return At(wake, point, side * MathF.Max(width, wake.Beam), behind, age, ahead);
        }
    }

    public void Upload()
    {
        Gl.BindBuffer(Gl.ArrayBuffer, _buffer);
        // The span looks straight into the list's storage, so nothing may be added while it is in
        // use.
        Span<Corner> corners = CollectionsMarshal.AsSpan(_corners);
        fixed (Corner* first = corners)
            Gl.BufferData(Gl.ArrayBuffer, corners.Length * sizeof(Corner), first, Gl.StreamDraw);
    }

    public void Draw()
    {
        Gl.BindVertexArray(_array);
        Gl.DrawArrays(Gl.Triangles, 0, _corners.Count);
    }

    public void Dispose()
    {
        Gl.DeleteVertexArray(_array);
        Gl.DeleteBuffer(_buffer);
    }

    /// <summary>
    /// The corners must go round the shape: the triangles a b c and a c d share the diagonal from a
    /// to c.
    /// </summary>
    private void Add(in Corner a, in Corner b, in Corner c, in Corner d)
    {
        _corners.Add(a);
        _corners.Add(b);
        _corners.Add(c);
        _corners.Add(a);
        _corners.Add(c);
        _corners.Add(d);
    }

    private static Corner At(Wake wake, in Wake.TrackPoint point, float aside, float behind, float age, float ahead)
    {
        // Right is ahead turned by a quarter: (0, 1) gives (1, 0). Only aside and ahead move the
        // corner; behind and age are just carried to the shader.
        Vector2 right = new(point.Ahead.Y, -point.Ahead.X),
            place = point.Place + right * aside + point.Ahead * ahead;
        return new Corner(
            new Vector4(place, point.Ahead.X, point.Ahead.Y),
            new Vector4(aside, behind, age, point.Speed),
            new Vector4(wake.Length, wake.Beam, 0, 0)
        );
    }
}
