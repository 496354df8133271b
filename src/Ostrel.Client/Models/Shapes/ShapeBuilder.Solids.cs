/*
 * Turns boxes, prisms, tubes, wires, domes and flat faces into vertices and triangles that are
 * appended to the mesh being built. A solid usually asks Shows or Detail first and draws nothing
 * if it is too small, then adds its vertices and indexes them from the number of its first one, so
 * nothing else may be added in between. The richer solids rest on the simpler: Box on Block, Prism
 * on Walls, Plate and Underside, Dome on Turned, Tube on Disc for its end. In every triangle the
 * cross product of the first two edges points to the side that shows, so corner order matters.
 */
using System.Numerics;

namespace Ostrel.Client.Models;

public sealed partial class ShapeBuilder
{
    /// <summary>Edges that meet at a flatter angle than this look round.</summary>
    private const float RoundCosine = 0.75f;

    /// <summary>A box that stands on <paramref name="foot"/>, the middle of its base. It has no underside.</summary>
    public void Box(Vector3 foot, Vector3 size, Paint wall, Paint? roof = null) =>
        Block(foot, new Vector2(size.X, size.Z), new Vector2(size.X, size.Z), size.Y, 0, wall, roof);

    /// <summary>A box with a smaller or larger top, which may be moved forward.</summary>
    public void Block(Vector3 foot, Vector2 below, Vector2 above, float height, float lean, Paint wall, Paint? roof = null)
    {
        // Only the base and the height count here, not a top that is wider than the base.
        if (!Shows(MathF.Max(height, MathF.Max(below.X, below.Y))))
            return;
        Vector3 Below(float x, float z) => foot + new Vector3(x * below.X / 2, 0, z * below.Y / 2);
        Vector3 Above(float x, float z) => foot + new Vector3(x * above.X / 2, height, z * above.Y / 2 + lean);
        // The arguments are signs: (1, 1) is the corner at +x and +z. Walls go foot, top, top,
        // foot; swapping the two ends would turn a wall inwards.
        Wall(Below(1, 1), Above(1, 1), Above(-1, 1), Below(-1, 1), wall);
        Wall(Below(-1, -1), Above(-1, -1), Above(1, -1), Below(1, -1), wall);
        Wall(Below(-1, 1), Above(-1, 1), Above(-1, -1), Below(-1, -1), wall);
        Wall(Below(1, -1), Above(1, -1), Above(1, 1), Below(1, 1), wall);
        Quad(Above(-1, -1), Above(-1, 1), Above(1, 1), Above(1, -1), roof ?? wall);
    }

    /// <summary>Walls over a plan, with a roof; where neighbouring walls nearly line up they look round.</summary>
    public void Prism(
        ReadOnlySpan<Vector2> outline,
        float bottom,
        float top,
        Paint wall,
        Paint? roof = null,
        float narrowing = 1,
        float lean = 0,
        bool underside = false
    )
    {
        if (!Shows(Extent(outline, top - bottom)))
            return;
        // The roof must take the same narrowing and lean as the walls, or it would not meet their
        // top. The underside takes neither, because the walls' foot always follows the plain
        // outline.
        Walls(outline, bottom, top, wall, narrowing, lean);
        Plate(outline, top, roof ?? wall, narrowing, lean);
        if (underside)
            Underside(outline, bottom, wall.Shade(FootShade));
    }

    /// <param name="eaves">A roof stands out over them, so that they are dark at the top as well.</param>
    public void Walls(
        ReadOnlySpan<Vector2> outline,
        float bottom,
        float top,
        Paint wall,
        float narrowing = 1,
        float lean = 0,
        bool eaves = false
    )
    {
        // Height, scale and shift of the plan.
        Vector3 foot = new(bottom, 1, 0),
            head = new(top, narrowing, lean);
        if (!eaves || !Detail.IsNear)
        {
            Band(outline, foot, head, wall.Shade(FootShade), wall);
            return;
        }
        // One Lerp moves height, scale and shift together, so the break lies on the slope of the
        // wall. It sits EavesDepth below the top, but never under half height: a wall four times
        // that depth breaks at 0.75, one of less than twice the depth at 0.5.
        var middle = Vector3.Lerp(foot, head, MathF.Max(0.5f, 1 - EavesDepth / (top - bottom)));
        Band(outline, foot, middle, wall.Shade(FootShade), wall);
        Band(outline, middle, head, wall, wall.Shade(EavesShade));
    }

    /// <summary>
    /// Each edge gets four vertices of its own, since neighbouring walls may need different normals
    /// at the corner they share. The foot takes one colour and the head the other, and the shade
    /// runs between them.
    /// </summary>
    private void Band(ReadOnlySpan<Vector2> outline, Vector3 low, Vector3 high, Paint lower, Paint upper)
    {
        uint foot = lower.ToVertex(),
            color = upper.ToVertex();
        int n = outline.Length;
        for (int i = 0; i < n; i++)
        {
            Vector2 p = outline[i],
                q = outline[(i + 1) % n];
            Vector2 normal = Outline.Outwards(p, q);
            // Two equal points in a row have no direction and make no wall.
            if (normal == Vector2.Zero)
                continue;
            Vector3 atP = Soften(normal, Outline.Outwards(outline[(i + n - 1) % n], p));
            Vector3 atQ = Soften(normal, Outline.Outwards(q, outline[(i + 2) % n]));
            int first = Add(At(q, low), atQ, foot);
            Add(At(q, high), atQ, color);
            Add(At(p, high), atP, color);
            Add(At(p, low), atP, foot);
            Index(first, first + 1, first + 2);
            Index(first, first + 2, first + 3);
        }

        static Vector3 At(Vector2 p, Vector3 level) => new(p.X * level.Y, level.X, p.Y * level.Y + level.Z);
    }

    /// <summary>The shade that walls throw on the floor at their feet.</summary>
    /// <param name="floor">How high the floor lies at a point, or nothing where there is none.</param>
    /// <param name="reach">How far it reaches.</param>
    public void ShadeFloor(ReadOnlySpan<Vector2> outline, Func<Vector2, float?> floor, Paint paint, float reach = 1.1f)
    {
        if (Detail.IsFar)
            return;
        uint dark = paint.Shade(NookShade).ToVertex(),
            light = paint.ToVertex();
        // Grow keeps the order and number of the corners, so ends[i] belongs to outline[i] and
        // neighbouring strips share their outer corners.
        Vector2[] ends = Outline.Grow(outline, reach);
        for (int i = 0; i < outline.Length; i++)
        {
            int j = (i + 1) % outline.Length;
            // If the floor is missing under any of the four corners, the whole strip of this edge
            // is left out.
            if (
                floor(outline[i]) is not { } a
                || floor(outline[j]) is not { } b
                || floor(ends[i]) is not { } c
                || floor(ends[j]) is not { } d
            )
                continue;
            int first = Add(At(outline[j], b), Vector3.UnitY, dark);
            Add(At(outline[i], a), Vector3.UnitY, dark);
            Add(At(ends[i], c), Vector3.UnitY, light);
            Add(At(ends[j], d), Vector3.UnitY, light);
            Index(first, first + 1, first + 2);
            Index(first, first + 2, first + 3);
        }

        // 3 cm above the floor, so that the two don't flicker through each other.
        static Vector3 At(Vector2 p, float y) => new(p.X, y + 0.03f, p.Y);
    }

    /// <summary>A level face over a plan, seen from above. The plan must not be hollow.</summary>
    public void Plate(ReadOnlySpan<Vector2> outline, float y, Paint paint, float scale = 1, float shift = 0)
    {
        uint color = paint.ToVertex();
        // Taken before the first Add, as the triangles count from it. They fan out from the first
        // corner: four corners give 0-1-2 and 0-2-3, and fewer than three give no face.
        int first = _vertexCount;
        foreach (Vector2 p in outline)
            Add(new Vector3(p.X * scale, y, p.Y * scale + shift), Vector3.UnitY, color);
        for (int i = 2; i < outline.Length; i++)
            Index(first, first + i - 1, first + i);
    }

    private void Underside(ReadOnlySpan<Vector2> outline, float y, Paint paint)
    {
        uint color = paint.ToVertex();
        int first = _vertexCount;
        foreach (Vector2 p in outline)
            Add(new Vector3(p.X, y, p.Y), -Vector3.UnitY, color);
        // The last two corners are swapped against Plate, which makes the face look down.
        for (int i = 2; i < outline.Length; i++)
            Index(first, first + i, first + i - 1);
    }

    /// <summary>A round bar, pipe or barrel from one point to another.</summary>
    public void Tube(Vector3 from, Vector3 to, float radius, Paint paint, int sides = 8, float endRadius = -1, bool cap = true)
    {
        // A negative end radius means a straight tube; 0 is a real value and makes a point.
        if (endRadius < 0)
            endRadius = radius;
        float length = (to - from).Length();
        // The length is tested first because it is divided by below.
        if (length < 1e-4f || !Shows(MathF.Max(length, radius * 2)) || MathF.Max(radius, endRadius) * 2 < Detail.Thinnest)
            return;
        // A radius of 0.27 allows 4 + 3 = 7 sides even if 10 are asked for. Detail then cuts that
        // down: a roundness of 0.55 leaves 4.
        sides = Detail.Sides(Math.Min(sides, SidesOf(MathF.Max(radius, endRadius))));
        Vector3 along = (to - from) / length;
        (Vector3 u, Vector3 v) = Across(along);
        uint color = paint.ToVertex();
        int first = _vertexCount;
        // The last pair repeats the first to close the tube. Even vertices lie at the start, odd
        // ones at the end.
        for (int i = 0; i <= sides; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * i / sides);
            Vector3 outwards = u * cos + v * sin;
            Add(from + outwards * radius, outwards, color);
            Add(to + outwards * endRadius, outwards, color);
        }
        for (int i = 0; i < sides; i++)
        {
            int a = first + i * 2;
            Index(a, a + 2, a + 3);
            Index(a, a + 3, a + 1);
        }
        // Only the end at to is closed; a caller who needs the other one draws a tube the other
        // way. Passing on the reduced sides makes the disc's rim match the tube's.
        if (cap && endRadius > 0)
            Disc(to, along, endRadius, paint, sides);
    }

    /// <summary>A flat round face that looks along a direction.</summary>
    public void Disc(Vector3 middle, Vector3 outwards, float radius, Paint paint, int sides = 8)
    {
        (Vector3 u, Vector3 v) = Across(outwards);
        // outwards must have length 1: v takes over its length, and the disc would become an
        // ellipse.
        uint color = paint.ToVertex();
        int rim = _vertexCount;
        for (int i = 0; i < sides; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * i / sides);
            Add(middle + (u * cos + v * sin) * radius, outwards, color);
        }
        for (int i = 2; i < sides; i++)
            Index(rim, rim + i - 1, rim + i);
    }

    /// <summary>
    /// Rope, wire or a railing, never thinner than a pixel. It has three sides, but a level one lacks the lowest, which nobody sees.
    /// </summary>
    public void Line(Vector3 from, Vector3 to, float thickness, Paint paint)
    {
        float length = (to - from).Length();
        if (length < 1e-3f || !Shows(length) || thickness < Detail.Thinnest)
            return;
        Vector3 along = (to - from) / length;
        (Vector3 u, Vector3 v) = Across(along);
        // Within about 24 degrees of level. The corners lie at 0, 120 and 240 degrees with v
        // upwards, so the third side, from 240 back to 0, is the lowest and can go.
        bool isLevel = MathF.Abs(along.Y) < 0.4f;
        uint color = (paint with { Surface = Surface.Wire }).ToVertex();
        int first = _vertexCount;
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.Tau * i / 3);
            Vector3 outwards = u * cos + v * sin;
            Add(from + outwards * (thickness / 2), outwards, color, thickness / 2);
            Add(to + outwards * (thickness / 2), outwards, color, thickness / 2);
        }
        for (int i = 0; i < (isLevel ? 2 : 3); i++)
        {
            // The corners are shared around the wire, so the third side wraps back to the first by
            // the remainder.
            int a = first + i * 2,
                b = first + (i + 1) % 3 * 2;
            Index(a, b, b + 1);
            Index(a, b + 1, a + 1);
        }
    }

    /// <summary>A body of revolution around the upright axis: pairs of radius and height, from below.</summary>
    public void Turned(Vector3 foot, ReadOnlySpan<Vector2> profile, Paint paint, int sides = 12)
    {
        if (!Shows(Extent(profile, 0)))
            return;
        sides = Detail.Sides(sides);
        uint color = paint.ToVertex();
        for (int r = 0; r + 1 < profile.Length; r++)
        {
            Vector2 a = profile[r],
                b = profile[r + 1];
            // At right angles to the profile, and outwards as long as it is given from below: from
            // (4.4, 0) to (4.08, 6) it is (6, 0.32) before scaling, almost level. Neighbouring
            // points must differ, since a zero vector can't be normalized.
            var slope = Vector2.Normalize(new Vector2(b.Y - a.Y, a.X - b.X));
            int first = _vertexCount;
            for (int i = 0; i <= sides; i++)
            {
                (float sin, float cos) = MathF.SinCos(MathF.Tau * i / sides);
                var normal = new Vector3(cos * slope.X, slope.Y, sin * slope.X);
                Add(foot + new Vector3(cos * a.X, a.Y, sin * a.X), normal, color);
                Add(foot + new Vector3(cos * b.X, b.Y, sin * b.X), normal, color);
            }
            for (int i = 0; i < sides; i++)
            {
                int k = first + i * 2;
                Index(k, k + 1, k + 3);
                Index(k, k + 3, k + 2);
            }
        }
    }

    public void Dome(Vector3 foot, float radius, float height, Paint paint, int sides = 10)
    {
        Span<Vector2> profile = stackalloc Vector2[4];
        // Points at 0, 30, 60 and 90 degrees of a quarter circle, from the rim to the top, make
        // three bands. The dome is open below.
        for (int i = 0; i < 4; i++)
        {
            (float sin, float cos) = MathF.SinCos(MathF.PI / 2 * i / 3);
            profile[i] = new Vector2(cos * radius, sin * height);
        }
        Turned(foot, profile, paint, sides);
    }

    /// <summary>Flat faces between two rings of as many corners, each clockwise as seen from above.</summary>
    public void Ring(ReadOnlySpan<Vector3> lower, ReadOnlySpan<Vector3> upper, Paint paint, bool foot = false)
    {
        Paint below = foot ? paint.Shade(FootShade) : paint;
        // Corners are paired by index, so upper needs at least as many as lower.
        for (int i = 0; i < lower.Length; i++)
        {
            int j = (i + 1) % lower.Length;
            Quad(lower[j], upper[j], upper[i], lower[i], below.ToVertex(), paint.ToVertex());
        }
    }

    /// <summary>A lid over a ring.</summary>
    public void Lid(ReadOnlySpan<Vector3> ring, Paint paint)
    {
        // A fan from the first corner. The ring may be tilted or bent, and the order of its
        // corners decides which side shows.
        for (int i = 2; i < ring.Length; i++)
            Triangle(ring[0], ring[i - 1], ring[i], paint);
    }

    /// <summary>Thin pipes need fewer sides to look round.</summary>
    private static int SidesOf(float radius) => 4 + (int)(radius * 14);

    /// <summary>Two directions across another one. For a level one, the second points up.</summary>
    private static (Vector3 U, Vector3 V) Across(Vector3 along)
    {
        // The helper axis changes near the vertical, where a cross product with UnitY would shrink
        // towards zero. u, v and along stay right-handed, on which the corner order of tubes,
        // discs and wires depends.
        var u = Vector3.Normalize(Vector3.Cross(MathF.Abs(along.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY, along));
        return (u, Vector3.Cross(along, u));
    }

    /// <summary>
    /// The limit of 0.75 is an angle of about 41 degrees. A circle of 16 sides turns by 22.5 at
    /// each corner and looks round; one of 8 turns by 45 and keeps its edges. A missing neighbour
    /// has a zero normal, so the wall stays flat there.
    /// </summary>
    private static Vector3 Soften(Vector2 normal, Vector2 neighbour)
    {
        Vector2 n = Vector2.Dot(normal, neighbour) > RoundCosine ? normal + neighbour : normal;
        return new Vector3(n.X, 0, n.Y);
    }

    /// <summary>
    /// The larger side of the box around the points, or atLeast if that is more. There must be at
    /// least one point, as the first is read before the loop.
    /// </summary>
    private static float Extent(ReadOnlySpan<Vector2> points, float atLeast)
    {
        Vector2 min = points[0],
            max = points[0];
        foreach (Vector2 p in points)
        {
            min = Vector2.Min(min, p);
            max = Vector2.Max(max, p);
        }
        return MathF.Max(atLeast, MathF.Max(max.X - min.X, max.Y - min.Y));
    }
}
