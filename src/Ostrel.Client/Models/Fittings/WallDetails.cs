/*
 * Builds the small things on a ship model's walls: window bands, portholes, doors and gear,
 * ladders, knees under roofs, and rails. Callers hand over an outline, a closed run of points
 * whose last edge leads back to the first, and the shapes go straight into the ShapeBuilder, with
 * no state kept between calls. Storey picks a fixture for each place along the walls and passes it
 * to Draw, which ends in Port, Panel, Ladder or Dressing. RailAround cuts its outline into
 * straight stretches for Rail. Windows also draws at middle range, and Port leaves the test of
 * detail to its caller.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>What gives a wall its size: windows, portholes, doors, railings.</summary>
public static class WallDetails
{
    /// <summary>
    /// Panes and panels stand this far out from their wall, since two faces in one plane would
    /// flicker. Where one panel lies on another, the outer one takes 1.6 times as much.
    /// </summary>
    private const float Proud = 0.04f;

    /// <summary>
    /// None is a real entry: it leaves a gap in the row, and it is also what gear turns into where
    /// there is no floor below it.
    /// </summary>
    private enum Fixture
    {
        None,
        Port,
        Door,
        Vent,
        Locker,
        Pipe,
        Ladder,
        Raft,
        Lifebuoy,
    }

    /// <summary>They follow each other like this along every storey.</summary>
    private static readonly Fixture[] s_order =
    [
        Fixture.Port,
        Fixture.Port,
        Fixture.Door,
        Fixture.Locker,
        Fixture.Port,
        Fixture.Pipe,
        Fixture.Port,
        Fixture.Vent,
        Fixture.None,
        Fixture.Raft,
        Fixture.None,
        Fixture.Ladder,
        Fixture.Port,
        Fixture.Port,
        Fixture.Locker,
        Fixture.Door,
        Fixture.Lifebuoy,
        Fixture.Port,
        Fixture.Vent,
        Fixture.Pipe,
        Fixture.Port,
    ];

    /// <summary>A place at the foot of a wall. <paramref name="Left"/> is as seen from outside.</summary>
    private readonly record struct Wall(Vector3 Foot, Vector3 Left, Vector3 Outwards, float Height);

    /// <summary>A band of panes all around a plan. From afar it is one dark band.</summary>
    public static void Windows(
        ShapeBuilder shape,
        ReadOnlySpan<Vector2> outline,
        float bottom,
        float top,
        HullPaint paint,
        float from = -1e9f,
        float pane = 0.95f,
        float visor = 0.35f
    )
    {
        if (shape.Detail.IsFar)
            return;
        // A gap above zero also switches on the frame, the visor and the split into single panes.
        // At middle range it is 0, and each edge becomes one sheet of glass.
        float gap = shape.Detail.IsNear ? 0.16f : 0;
        Paint frame = paint.House.Shade(1.12f);
        // Grow has to return one point for each point of the outline, in the same order, because
        // shade[i] is paired with outline[i] below.
        Vector2[] shade = Outline.Grow(outline, visor);
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 p = outline[i],
                q = outline[(i + 1) % outline.Length];
            // One end behind from is enough to leave out the whole edge, so a band can be kept to
            // the front of a plan.
            if (p.Y < from || q.Y < from)
                continue;
            Vector2 proud = Outline.Outwards(p, q) * Proud;
            float length = Vector2.Distance(p, q);
            int panes = gap == 0 ? 1 : Math.Max(1, (int)MathF.Round(length / pane));
            // Half the gap as a part of one pane's width. An edge of 3.8 with panes of 0.95 gets 4
            // panes and 0.08 * 4 / 3.8 = 0.084, which trims 0.08 from both sides of each pane. The
            // cap of 0.3 leaves at least 0.4 of a pane where an edge is very short.
            float edge = MathF.Min(gap / 2 * panes / MathF.Max(length, 0.1f), 0.3f);
            if (gap > 0)
            {
                // The frame is one sheet behind the whole edge, at half the distance of the glass,
                // so that it shows through the gaps and 0.1 above and below.
                Pane(p + proud / 2, q + proud / 2, bottom - 0.1f, top + 0.1f, frame);
                (Vector2 a, Vector2 b) = (shade[i], shade[(i + 1) % outline.Length]);
                // The visor falls by 0.35 of its width: at the default 0.35 its outer edge comes
                // down 0.12 and ends just above the top of the glass.
                float low = top + 0.14f - visor * 0.35f;
                shape.Sheet(new(p.X, top + 0.14f, p.Y), new(a.X, low, a.Y), new(b.X, low, b.Y), new(q.X, top + 0.14f, q.Y), frame);
            }
            for (int k = 0; k < panes; k++)
            {
                Vector2 a = Vector2.Lerp(p, q, (k + edge) / panes) + proud,
                    b = Vector2.Lerp(p, q, (k + 1 - edge) / panes) + proud;
                Pane(a, b, bottom, top, paint.Glass);
            }
        }

        // The corners run in the same order as in Panel, with b on the side that Panel calls left.
        // Swapping a and b would turn the pane to face inwards.
        void Pane(Vector2 a, Vector2 b, float low, float high, Paint color) =>
            shape.Quad(new(b.X, low, b.Y), new(b.X, high, b.Y), new(a.X, high, a.Y), new(a.X, low, a.Y), color);
    }

    /// <summary>
    /// What a storey has along its outside: portholes, pipes and vents, and where one can walk also doors, lockers and rafts.
    /// </summary>
    /// <param name="floor">How high the floor outside lies at a point, or nothing where there is none.</param>
    /// <param name="before">Walls that reach further forward have windows and stay clear.</param>
    public static void Storey(
        ShapeBuilder shape,
        HullPaint paint,
        ReadOnlySpan<Vector2> outline,
        Func<Vector2, float?> floor,
        float bottom,
        float top,
        float spacing = 1.8f,
        float before = 1e9f
    )
    {
        if (!shape.Detail.IsNear)
            return;
        // Runs on from wall to wall, so a new wall takes up the order where the last one left it.
        // It starts again with each call, which gives the same storey the same fixtures each time.
        int number = 0;
        float passed = 0;
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 p = outline[i],
                q = outline[(i + 1) % outline.Length];
            float length = Vector2.Distance(p, q);
            Vector2 outwards = Outline.Outwards(p, q),
                along = (q - p) / MathF.Max(length, 0.01f);
            if (p.Y >= before && q.Y >= before)
                continue;
            // Round ends are many short walls: they only have portholes.
            bool isShort = length < 1.6f;
            // Adds up short walls until they make one spacing. With walls of 0.7 and a spacing of
            // 1.8 the sum goes 0.7, 1.4, 2.1, so the third one gets a porthole and the sum starts
            // again. A long wall sets it back to zero.
            passed = isShort ? passed + length : 0;
            if (isShort && passed < spacing)
                continue;
            // Places sit in the middle of equal parts: a wall of 6 at 1.8 gets 3, at 1, 3 and 5
            // along it. A wall shorter than the spacing still gets one.
            int count = Math.Max(1, (int)(length / spacing));
            for (int k = 0; k < count; k++)
            {
                var at = Vector2.Lerp(p, q, (k + 0.5f) / count);
                // The order moves on even if the fixture is dropped or swapped below, so a missing
                // floor doesn't shift its neighbours. Short walls don't use up an entry.
                Fixture fixture = isShort ? Fixture.Port : s_order[number++ % s_order.Length];
                // Asks for the floor a step away from the wall, where somebody would stand, and
                // not at the wall's own line.
                float? walk = floor(at + outwards * 0.7f);
                // Without a floor a door becomes a porthole and gear that needs one goes away.
                // Portholes, vents and pipes stay, measured from the bottom of the storey.
                if (walk is null && fixture is (Fixture.Door or Fixture.Locker or Fixture.Ladder or Fixture.Raft or Fixture.Lifebuoy))
                    fixture = fixture == Fixture.Door ? Fixture.Port : Fixture.None;
                float foot = walk ?? bottom;
                // Draw counts on this height: below it there is too little wall for its fixtures
                // between foot and top.
                if (top - foot > 1.6f)
                    Draw(
                        shape,
                        paint,
                        new(new(at.X, foot, at.Y), new(along.X, 0, along.Y), new(outwards.X, 0, outwards.Y), top - foot),
                        fixture
                    );
            }
            passed = 0;
        }
    }

    private static void Draw(ShapeBuilder shape, HullPaint paint, Wall wall, Fixture fixture)
    {
        // Eye height is 0.62 of the wall but at least 1.2, and the last word goes to staying 0.6
        // below the top. A wall of 2.5 gives 1.55; one of 1.7 gives 1.1, under the 1.2.
        float eye = MathF.Min(MathF.Max(wall.Height * 0.62f, 1.2f), wall.Height - 0.6f);
        switch (fixture)
        {
            case Fixture.Port:
                Port(shape, wall.Foot + Vector3.UnitY * eye, wall.Left, wall.Outwards, 0.2f, paint.Glass);
                break;
            case Fixture.Door:
                float lintel = MathF.Min(2.05f, wall.Height - 0.25f);
                Panel(shape, wall, 0.2f, lintel, 0.46f, paint.House.Shade(1.1f), Proud);
                // The leaf is 0.08 smaller at the sides, top and bottom and stands further out,
                // which leaves the lighter panel behind it as a frame.
                Panel(shape, wall, 0.28f, lintel - 0.08f, 0.38f, paint.House.Shade(0.62f), Proud * 1.6f);
                break;
            case Fixture.Vent:
                Panel(shape, wall, eye - 0.35f, eye + 0.35f, 0.55f, paint.House.Shade(1.08f), Proud);
                Panel(shape, wall, eye - 0.27f, eye + 0.27f, 0.47f, paint.House.Shade(0.35f), Proud * 1.6f);
                break;
            case Fixture.Locker:
                // The angle is 0 for a wall that looks along +Z and 90 for one along +X. The
                // offset of 0.28 is half the locker's depth, so its back meets the wall.
                using (shape.At(wall.Foot + wall.Outwards * 0.28f, MathF.Atan2(wall.Outwards.X, wall.Outwards.Z) * Angles.ToDegrees))
                    shape.Box(Vector3.Zero, new(1.15f, 0.95f, 0.56f), paint.House.Shade(0.96f), paint.House.Shade(1.1f));
                break;
            case Fixture.Pipe:
                Vector3 pipe = wall.Foot + wall.Outwards * 0.16f;
                shape.Tube(pipe, pipe + Vector3.UnitY * wall.Height, 0.13f, paint.House.Shade(0.95f), 5, cap: false);
                break;
            case Fixture.Ladder:
                Ladder(shape, paint, wall.Foot + wall.Outwards * 0.18f, wall.Left, wall.Height);
                break;
            case Fixture.Raft:
                Dressing.Raft(shape, wall.Foot + Vector3.UnitY * MathF.Min(eye, 1.8f), wall.Left, wall.Outwards);
                break;
            case Fixture.Lifebuoy:
                Dressing.Lifebuoy(shape, wall.Foot + Vector3.UnitY * 1.25f, wall.Left, wall.Outwards);
                break;
        }
    }

    /// <summary>Rungs between two rails, up a wall.</summary>
    public static void Ladder(ShapeBuilder shape, HullPaint paint, Vector3 foot, Vector3 left, float height, float lean = 0)
    {
        if (!shape.Detail.IsNear)
            return;
        // The lean goes along Z whatever way the ladder faces, and is reached at the full height.
        Vector3 up = new(0, height, lean),
            half = left * 0.23f;
        shape.Line(foot - half, foot - half + up, 0.06f, paint.House);
        shape.Line(foot + half, foot + half + up, 0.06f, paint.House);
        int rungs = (int)(height / 0.8f);
        for (int i = 1; i <= rungs; i++)
        {
            // The extra half step keeps the last rung below the ends of the rails: a height of 2.5
            // has 3 rungs, at 0.71, 1.43 and 2.14. Under 0.8 there are none.
            Vector3 rung = foot + up * (i / (rungs + 0.5f));
            shape.Line(rung - half, rung + half, 0.05f, paint.House);
        }
    }

    /// <summary>Knees that carry a roof where it stands out over a wall.</summary>
    public static void Knees(ShapeBuilder shape, ReadOnlySpan<Vector2> outline, float top, float reach, Paint paint)
    {
        const float Spacing = 1.7f;
        if (!shape.Detail.IsNear || reach < 0.4f)
            return;
        float passed = 0,
            deep = MathF.Min(reach * 0.8f, 0.9f);
        for (int i = 0; i < outline.Length; i++)
        {
            Vector2 p = outline[i],
                q = outline[(i + 1) % outline.Length],
                outwards = Outline.Outwards(p, q) * reach;
            float length = Vector2.Distance(p, q);
            // Spacing runs on around corners. With edges of 2 the first knee comes at 1.7, which
            // leaves 0.3, so the next edge has its knee at 1.4. An edge without length is skipped
            // before the division, as at starts above zero.
            for (float at = Spacing - passed; at < length; at += Spacing)
            {
                var foot = Vector2.Lerp(p, q, at / length);
                Vector3 a = new(foot.X, top - deep, foot.Y),
                    b = a with { Y = top },
                    c = new(foot.X + outwards.X, top, foot.Y + outwards.Y);
                shape.Triangle(a, b, c, paint);
                // The same corners backwards, so that the knee has a face to either side.
                shape.Triangle(c, b, a, paint);
            }
            passed = (passed + length) % Spacing;
        }
    }

    /// <summary>One round pane on a side. <paramref name="along"/> points left as seen from outside.</summary>
    public static void Port(ShapeBuilder shape, Vector3 at, Vector3 along, Vector3 outwards, float radius, Paint glass)
    {
        at += outwards * Proud;
        // For outwards along +Z and along on +X this points to +Y. Turning one of the two around
        // would stand the pane on its head and reverse its faces.
        Vector3 up = Vector3.Cross(outwards, along) * radius,
            side = along * radius;
        const float Diagonal = 0.5f;
        Vector3 a = at - side,
            b = at - side * Diagonal + up * 0.87f,
            c = at + side * Diagonal + up * 0.87f;
        Vector3 d = at + side,
            e = at + side * Diagonal - up * 0.87f,
            f = at - side * Diagonal - up * 0.87f;
        // The pane is a hexagon, near enough to round at this size: corners at half the radius
        // across and 0.87 of it up or down, cut at its widest line into two quads.
        shape.Quad(d, c, b, a, glass);
        shape.Quad(a, f, e, d, glass);
    }

    private static void Panel(ShapeBuilder shape, Wall wall, float bottom, float top, float half, Paint paint, float proud)
    {
        Vector3 foot = wall.Foot + wall.Outwards * proud,
            side = wall.Left * half;
        Vector3 low = new(0, bottom, 0),
            high = new(0, top, 0);
        shape.Quad(foot + side + low, foot + side + high, foot - side + high, foot - side + low, paint);
    }

    /// <summary>Posts and two wires around the edge of a plan. Between posts they run straight, also where the edge is round.</summary>
    public static void RailAround(ShapeBuilder shape, ReadOnlySpan<Vector2> outline, float y, Paint paint)
    {
        const float Shortest = 2.6f;
        if (!shape.Detail.IsNear)
            return;
        // Needs at least one point in the outline.
        Vector2 from = outline[0];
        for (int i = 1; i <= outline.Length; i++)
        {
            Vector2 to = outline[i % outline.Length];
            // A point is kept if a long edge starts there, even when the stretch behind it is
            // short, so real corners aren't cut off. The last turn comes back to the first point
            // and closes the rail; it is tested first, which keeps i + 1 inside the outline.
            bool isCorner = i == outline.Length || Vector2.Distance(to, outline[i + 1 == outline.Length ? 0 : i + 1]) > Shortest;
            if (!isCorner && Vector2.Distance(from, to) < Shortest)
                continue;
            Rail(shape, new(from.X, y, from.Y), new(to.X, y, to.Y), paint);
            from = to;
        }
    }

    /// <summary>
    /// Leaves out the post at the far end, because in a closed run the next stretch begins with one
    /// there. A stretch of 8 has posts at 0 and 4.
    /// </summary>
    public static void Rail(ShapeBuilder shape, Vector3 from, Vector3 to, Paint paint)
    {
        const float Height = 1.05f,
            Wire = 0.04f,
            Post = 0.06f,
            Spacing = 3.5f;
        float length = Vector3.Distance(from, to);
        if (!shape.Detail.IsNear || length < 0.3f)
            return;
        // So thin, it never catches as much light as a wall.
        paint = paint.Shade(0.85f);
        // Gives wires at 1.05 and 0.525; the next step is about zero and ends the loop.
        for (float h = Height; h > 0.3f; h -= Height / 2)
            shape.Line(from + new Vector3(0, h, 0), to + new Vector3(0, h, 0), Wire, paint);
        int posts = Math.Max(1, (int)(length / Spacing));
        for (int k = 0; k < posts; k++)
        {
            var at = Vector3.Lerp(from, to, (float)k / posts);
            shape.Line(at, at + new Vector3(0, Height, 0), Post, paint);
        }
    }
}
