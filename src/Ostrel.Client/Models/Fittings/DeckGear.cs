/*
 * Adds small deck fittings such as boats, cranes, rafts, anchors and flags to a ShapeBuilder. Each
 * method stands alone, keeps no state and works out its parts from the place and size it is given.
 * Some open a frame at that place, which lasts until the method returns, and build around zero;
 * the others add the place to each point. BoatInCradle and BoatInDavits both call Boat and add
 * what holds it. Colours come from the ship's HullPaint or from the few paints shared here.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>What stands about on deck.</summary>
public static class DeckGear
{
    private static readonly Paint s_canvas = new(new Color(0.62f, 0.6f, 0.54f));
    private static readonly Paint s_timber = new(new Color(0.42f, 0.38f, 0.32f));
    private static readonly Paint s_raft = new(new Color(0.46f, 0.47f, 0.45f));
    private static readonly Paint s_chain = new(new Color(0.13f, 0.13f, 0.14f));

    /// <summary>An open boat, or one with a cabin.</summary>
    public static void Boat(ShapeBuilder shape, HullPaint paint, Vector3 at, float length, bool cabin)
    {
        // Half is half the beam: a boat of length 8 is 2.24 wide, with sides about 0.88 high.
        float half = length * 0.14f,
            deep = length * 0.11f;
        // Leaves before a frame is opened. Only the boat is dropped; BoatInDavits goes on to draw
        // its davits.
        if (!shape.Shows(length))
            return;
        using ShapeBuilder.Frame _ = shape.At(at);
        // From the stern to the stem: half width, height of the side and height of the keel.
        ReadOnlySpan<Vector3> ribs =
        [
            new(0.62f, 1.05f, 0.1f),
            new(0.9f, 1, 0),
            new(1, 1, 0),
            new(0.94f, 1.04f, 0),
            new(0.62f, 1.2f, 0.1f),
            new(0.02f, 1.45f, 0.55f),
        ];
        Paint hull = paint.House.Shade(1.05f) with { Surface = Surface.Bare },
            inside = cabin ? s_timber : s_canvas;
        for (int i = 0; i + 1 < ribs.Length; i++)
        {
            (Vector3 a, Vector3 b) = (ribs[i], ribs[i + 1]);
            // Six ribs make five equal steps, so the 5 here and in Rise must stay one less than
            // the number of ribs. At length 8 they stand at -4, -2.4, -0.8, 0.8, 2.4 and 4.
            float z0 = length * (i / 5f - 0.5f),
                z1 = length * ((i + 1) / 5f - 0.5f);
            for (int side = -1; side <= 1; side += 2)
            {
                Vector3 top0 = new(side * a.X * half, a.Y * deep, z0),
                    top1 = new(side * b.X * half, b.Y * deep, z1);
                // The lower edge is 0.45 as wide as the upper, which gives the sides their slant.
                Vector3 low0 = new(side * a.X * half * 0.45f, a.Z * deep, z0),
                    low1 = new(side * b.X * half * 0.45f, b.Z * deep, z1);
                // Mirroring a wall reverses the turn of its corners, so the port side lists them
                // the other way round to face outwards too.
                if (side > 0)
                    shape.Wall(low0, top0, top1, low1, hull);
                else
                    shape.Wall(low1, top1, top0, low0, hull);
            }
            // A cabin boat has a deck, an open one a cover that rises to a ridge amidships.
            Vector3 middle0 = new(0, deep * (a.Y * 0.95f + Rise(i)), z0),
                middle1 = new(0, deep * (b.Y * 0.95f + Rise(i + 1)), z1);
            // The cover is fixed at 0.95 of the side's height, so the rim stands a little above
            // it. It is laid in two halves that meet at the middle line, where Rise lifts it.
            shape.Quad(new(-a.X * half, a.Y * deep * 0.95f, z0), new(-b.X * half, b.Y * deep * 0.95f, z1), middle1, middle0, inside);
            shape.Quad(middle0, middle1, new(b.X * half, b.Y * deep * 0.95f, z1), new(a.X * half, a.Y * deep * 0.95f, z0), inside);
        }
        // This closes the stern with the numbers of the first rib: 0.62 wide, 1.05 and 0.1 high,
        // 0.45 for the lower edge. Change them together or a gap opens.
        float stern = 0.62f * half;
        shape.Wall(
            new(-stern * 0.45f, deep * 0.1f, -length / 2),
            new(-stern, deep * 1.05f, -length / 2),
            new(stern, deep * 1.05f, -length / 2),
            new(stern * 0.45f, deep * 0.1f, -length / 2),
            hull
        );
        if (!cabin)
            return;
        Vector2 below = new(half * 1.3f, length * 0.36f),
            above = new(half * 1.1f, length * 0.28f);
        // The cabin starts at 0.9 of the depth, below the boat's deck, which is nowhere lower than
        // 0.95, so no gap shows under it.
        shape.Block(new(0, deep * 0.9f, 0), below, above, deep * 0.95f, -0.1f, hull);
        // The cabin tapers from 1.3 to 1.1 of half, so the outline for the windows is taken
        // between the two, at about 1.24.
        if (shape.Detail.IsNear)
            WallDetails.Windows(
                shape,
                Outline.Rectangle(below.X * 0.95f, below.Y * 0.9f),
                deep * 1.3f,
                deep * 1.65f,
                paint,
                pane: 0.7f,
                visor: 0.05f
            );

        // In parts of the boat's depth: 0 at both ends, about 0.29 at ribs 1 and 4 and 0.48 at
        // ribs 2 and 3. With a cabin it is 0, which leaves the deck flat across.
        float Rise(int rib) => cabin ? 0 : 0.5f * MathF.Sin(MathF.PI * rib / 5);
    }

    /// <summary>A boat that stands on deck in its cradle.</summary>
    public static void BoatInCradle(ShapeBuilder shape, HullPaint paint, Vector3 foot, float length, bool cabin)
    {
        Boat(shape, paint, foot + new Vector3(0, 0.5f, 0), length, cabin);
        // The test for a near view is part of the loop's condition, so from further off the boat
        // is drawn without its two supports.
        for (int end = -1; end <= 1 && shape.Detail.IsNear; end += 2)
            shape.Box(foot + new Vector3(0, 0, end * length * 0.25f), new(length * 0.24f, 0.9f, 0.35f), paint.House.Shade(0.7f));
    }

    /// <summary>A boat that hangs in a pair of davits over the side.</summary>
    public static void BoatInDavits(ShapeBuilder shape, HullPaint paint, Vector3 foot, float length, int side)
    {
        // Side is 1 for starboard and -1 for port; it turns each outward offset, so another value
        // would stretch the davits.
        Boat(shape, paint, foot + new Vector3(side * 0.6f, 1.3f, 0), length, cabin: false);
        for (int end = -1; end <= 1; end += 2)
        {
            Vector3 post = foot + new Vector3(-side * 0.5f, 0, end * length * 0.36f),
                knee = post + new Vector3(0, 2.9f, 0);
            shape.Tube(post, knee, 0.11f, paint.House, 5);
            // The head ends 0.7 outboard of the foot and 3.45 above it, almost over the boat's
            // middle at 0.6. The line then drops to 2 above the foot; with a boat of length 8,
            // whose rim is at about 2.2, that is just inside it.
            Vector3 head = knee + new Vector3(side * 1.2f, 0.55f, 0);
            shape.Tube(knee, head, 0.1f, paint.House, 5);
            shape.Line(head, head with { Y = foot.Y + 2 }, 0.05f, s_chain);
        }
    }

    /// <summary>
    /// The jib points along z before yaw turns it. A reach of 10 gives a post of 5.5 and a tip 6.3
    /// above the foot.
    /// </summary>
    public static void Crane(ShapeBuilder shape, HullPaint paint, Vector3 foot, float reach, float yaw)
    {
        using ShapeBuilder.Frame _ = shape.At(foot, yaw);
        float post = reach * 0.55f;
        shape.Tube(Vector3.Zero, new(0, post, 0), 0.42f, paint.House, 8, 0.3f);
        var end = new Vector3(0, post * 1.15f, reach);
        for (int side = -1; side <= 1; side += 2)
        {
            // Four bars, a lower and an upper pair, run together at the tip, so the jib needs no
            // end piece.
            shape.Tube(new(side * 0.45f, 1.6f, 0.3f), end, 0.09f, paint.House, 4, cap: false);
            shape.Tube(new(side * 0.3f, 2.6f, 0.3f), end, 0.07f, paint.House, 4, cap: false);
        }
        // Rungs from one seventh to six sevenths of the way. They are left out at the ends, where
        // the post stands and where the bars meet; each is mirrored in x and so shortens towards
        // the tip.
        for (int i = 1; i < 7; i++)
        {
            var p = Vector3.Lerp(new(0.42f, 1.9f, 0.3f), end, i / 7f);
            shape.Line(p, p with { X = -p.X }, 0.08f, paint.House);
        }
        shape.Line(new(0, post, 0), end, 0.05f, s_chain);
        // The hook line hangs down 0.35 of the reach: with a reach of 10 it ends about 2.8 above
        // the foot.
        shape.Line(end, end with { Y = end.Y - reach * 0.35f }, 0.05f, s_chain);
    }

    /// <summary>Rails on a turning base that throw a seaplane.</summary>
    public static void Catapult(ShapeBuilder shape, HullPaint paint, Vector3 foot, float yaw, float length = 19)
    {
        using ShapeBuilder.Frame _ = shape.At(foot, yaw);
        shape.Tube(Vector3.Zero, new(0, 0.7f, 0), 1.5f, paint.Metal, 12);
        for (int side = -1; side <= 1; side += 2)
        {
            shape.Box(new(side * 0.75f, 1.5f, 0), new(0.2f, 0.25f, length), paint.House);
            shape.Box(new(side * 0.75f, 0.7f, 0), new(0.16f, 0.2f, length * 0.7f), paint.House);
            for (int i = 0; i <= 8; i++)
            {
                // The lower beam has only 0.7 of the rail's length, so the struts' feet are drawn
                // in to 0.75 of z. For i = 0 and 8 even that lies just past the beam's end, so
                // these two start at the upper rail instead of hanging in the air.
                float z = length * (i / 8f - 0.5f) * 0.94f,
                    low = MathF.Abs(i - 4) < 4 ? 0.8f : 1.5f;
                shape.Line(new(side * 0.75f, low, z * 0.75f), new(side * 0.75f, 1.55f, z), 0.12f, paint.House);
            }
        }
        for (int i = 0; i <= 10; i++)
        {
            float z = length * (i / 10f - 0.5f) * 0.97f;
            shape.Line(new(-0.75f, 1.6f, z), new(0.75f, 1.6f, z), 0.1f, paint.House);
        }
    }

    public static void Bollards(ShapeBuilder shape, HullPaint paint, Vector3 at)
    {
        for (int end = -1; end <= 1; end += 2)
            shape.Tube(at + new Vector3(0, 0, end * 0.42f), at + new Vector3(0, 0.7f, end * 0.42f), 0.18f, paint.Metal, 5);
    }

    /// <summary>
    /// Measures are parts of height, so a vent keeps its form at any size. The mouth opens along z
    /// before yaw turns it.
    /// </summary>
    public static void Vent(ShapeBuilder shape, HullPaint paint, Vector3 at, float height, float yaw)
    {
        using ShapeBuilder.Frame _ = shape.At(at, yaw);
        // It needs no cap, because the cowl starts a little lower, at 0.72, and is wider than the
        // pipe.
        shape.Tube(Vector3.Zero, new(0, height * 0.75f, 0), height * 0.15f, paint.House, 7, cap: false);
        shape.Tube(
            new(0, height * 0.72f, -height * 0.08f),
            new(0, height * 0.92f, height * 0.25f),
            height * 0.17f,
            paint.House,
            7,
            height * 0.25f
        );
    }

    public static void Hatch(ShapeBuilder shape, HullPaint paint, Vector3 at, float width, float length) =>
        shape.Box(at, new(width, 0.45f, length), paint.House.Shade(0.92f));

    /// <summary>A stack of life rafts.</summary>
    public static void Rafts(ShapeBuilder shape, Vector3 at, int count, float yaw = 0)
    {
        using ShapeBuilder.Frame _ = shape.At(at, yaw);
        // Each raft is 0.3 thick in a step of 0.36, which leaves a slit of 0.06 between them; four
        // stand 1.38 high. A count of 0 draws nothing.
        for (int i = 0; i < count; i++)
            shape.Prism(Outline.Round(1.3f, 2.3f, 0.55f, 0.55f, 3), i * 0.36f, i * 0.36f + 0.3f, s_raft, s_raft.Shade(0.6f));
    }

    /// <summary>A reel of hawser.</summary>
    public static void Reel(ShapeBuilder shape, HullPaint paint, Vector3 at)
    {
        // The drum lies across the ship and is open at the ends, which the wider discs below
        // cover.
        shape.Tube(at + new Vector3(-0.5f, 0.5f, 0), at + new Vector3(0.5f, 0.5f, 0), 0.3f, s_canvas, 6, cap: false);
        for (int side = -1; side <= 1; side += 2)
            shape.Tube(at + new Vector3(side * 0.5f, 0.5f, 0), at + new Vector3(side * 0.57f, 0.5f, 0), 0.46f, paint.House, 7);
    }

    /// <summary>From the capstan to the hawse pipe.</summary>
    public static void AnchorChain(ShapeBuilder shape, HullPaint paint, Vector3 capstan, Vector3 hawse, float size)
    {
        var top = new Vector3(0, size * 0.45f, 0);
        shape.Tube(capstan, capstan + top, size * 0.26f, paint.Metal, 9, size * 0.2f);
        shape.Tube(capstan + top, capstan + top * 1.15f, size * 0.3f, paint.Metal, 9);
        // The chain leaves the capstan at 0.15 of its height and ends slightly above the hawse,
        // which keeps it from sinking into the deck at either end.
        shape.Line(capstan + top * 0.15f, hawse + top * 0.1f, size * 0.13f, s_chain);
    }

    /// <summary>A stockless anchor that lies against the side.</summary>
    public static void Anchor(ShapeBuilder shape, Vector3 at, Vector3 outwards, float size)
    {
        // Along runs level with the side and up climbs it, leaning with its flare. Outwards must
        // not be zero or point straight up or down, or the cross product is zero and normalizing
        // it gives no numbers. It should have length 1, since the gap of 0.25 is scaled by it.
        Vector3 along = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, outwards)),
            up = Vector3.Normalize(Vector3.Cross(outwards, along));
        Vector3 crown = at + outwards * 0.25f - up * size * 0.5f;
        shape.Tube(at + outwards * 0.25f + up * size * 0.4f, crown, size * 0.09f, s_chain, 5);
        // Both arms start at the crown, the lowest point, and reach up and out to either side,
        // thinning towards their tips.
        for (int s = -1; s <= 1; s += 2)
            shape.Tube(crown, crown + along * s * size * 0.42f + up * size * 0.4f, size * 0.11f, s_chain, 4, size * 0.03f);
    }

    /// <summary>A sloping rack of depth charges that ends at the stern.</summary>
    public static void DepthChargeRack(ShapeBuilder shape, HullPaint paint, Vector3 at, int count)
    {
        using ShapeBuilder.Frame _ = shape.At(at);
        // A step of 0.72 for charges 0.6 across leaves 0.12 between them; five need a rack of 3.6.
        // At is the low end, and the rack climbs from there towards the bow.
        float length = count * 0.72f;
        for (int side = -1; side <= 1; side += 2)
        {
            shape.Tube(new(side * 0.45f, 0.45f, 0), new(side * 0.45f, 1, length), 0.06f, paint.House, 4);
            shape.Tube(new(side * 0.45f, 1.15f, 0), new(side * 0.45f, 1.7f, length), 0.06f, paint.House, 4);
            shape.Tube(new(side * 0.45f, 0, 0.1f), new(side * 0.45f, 1.2f, 0.1f), 0.06f, paint.House, 4);
            shape.Tube(new(side * 0.45f, 0, length), new(side * 0.45f, 1.7f, length), 0.06f, paint.House, 4);
        }
        for (int i = 0; i < count; i++)
        {
            // The charges climb by 0.55 over the length, just as the rails do, so each lies 0.4
            // above the lower rail and 0.3 below the upper one. Length is not zero here, since the
            // loop runs only with at least one charge.
            float z = (i + 0.5f) * 0.72f,
                y = 0.85f + 0.55f * z / length;
            shape.Tube(new(-0.38f, y, z), new(0.38f, y, z), 0.3f, paint.Metal, 8);
        }
    }

    /// <summary>A low wall across the foredeck that throws water off to the sides.</summary>
    public static void Breakwater(ShapeBuilder shape, HullPaint paint, Vector3 tip, float half, float back)
    {
        // Grows with the width: a half of 6 gives a height of 0.71. The z of 0.2 leans the wall
        // forward.
        var up = new Vector3(0, 0.35f + half * 0.06f, 0.2f);
        for (int side = -1; side <= 1; side += 2)
        {
            // The ends lie further aft than the tip, so the two halves form a wedge that points to
            // the bow.
            Vector3 end = tip + new Vector3(side * half, 0, -back);
            if (shape.Detail.IsNear)
                shape.Sheet(end, end + up, tip + up, tip, paint.House);
        }
    }

    /// <summary>A staff with a flag, which is given as rows of colours.</summary>
    public static void Flag(ShapeBuilder shape, HullPaint paint, Vector3 foot, float height, Color[][] rows)
    {
        Vector3 top = foot + new Vector3(0, height, -height * 0.15f);
        shape.Tube(foot, top, 0.05f, paint.House, 4);
        float tall = height * 0.36f,
            wide = tall * 1.6f;
        for (int y = 0; y < rows.Length; y++)
        {
            for (int x = 0; x < rows[y].Length; x++)
            {
                // Each row is divided by its own number of colours, so rows may differ in length:
                // a single colour fills the whole width, and an empty row leaves a gap. The first
                // row is at the top and the first colour at the staff.
                float u0 = (float)x / rows[y].Length,
                    u1 = (x + 1f) / rows[y].Length;
                float v0 = (float)y / rows.Length,
                    v1 = (y + 1f) / rows.Length;
                shape.Sheet(At(u0, v1), At(u0, v0), At(u1, v0), At(u1, v1), new Paint(rows[y][x]));
            }
        }

        // U runs from the staff aft and v downwards, both from 0 to 1. The wave is multiplied by
        // u, so the cloth stays fixed to the staff and swings most at its free end, where it also
        // droops by a tenth of its height. Only the corners of the fields are bent, so a row of
        // one colour stays a single flat sheet.
        Vector3 At(float u, float v) => top + new Vector3(MathF.Sin(u * 7) * 0.12f * wide * u, -v * tall - 0.1f * u * tall, -u * wide);
    }
}
