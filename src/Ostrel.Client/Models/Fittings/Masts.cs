/*
 * Builds four kinds of mast out of tubes and lines, in the coordinates that the foot is given in.
 * Pole is the shared piece: Tripod and Lattice give 0.72 of their height to legs and set a Pole on
 * top for the rest, while Cage stands alone. Pole adds Yards at each level of detail, and Rigging
 * close up if it is over 6 m high. Yards in turn hangs ropes and signal flags from the topmost
 * yard.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

public static class Masts
{
    private static readonly Paint s_rope = new(new Color(0.3f, 0.31f, 0.33f));

    /// <summary>A pole with yards and a top; it leans back by <paramref name="rake"/> metres for each metre of height.</summary>
    public static void Pole(ShapeBuilder shape, HullPaint paint, Vector3 foot, float height, float rake = 0.04f, int yards = 2)
    {
        Vector3 top = foot + new Vector3(0, height, -height * rake);
        // A height of 20 gives a radius of 0.28 at the foot, tapering to 0.11 at the top.
        float thick = 0.12f + height * 0.008f;
        shape.Tube(foot, top, thick, paint.House, 7, thick * 0.4f);
        if (shape.Detail.IsNear && height > 6)
            Rigging(shape, paint, foot, top, height);
        Yards(shape, paint, foot, top, height * 0.32f, yards);
    }

    /// <summary>Stays to both sides, rungs, a lookout's place and lamps.</summary>
    private static void Rigging(ShapeBuilder shape, HullPaint paint, Vector3 foot, Vector3 top, float height)
    {
        Vector3 nest = Vector3.Lerp(foot, top, 0.5f),
            high = Vector3.Lerp(foot, top, 0.78f);
        // Grows with the height up to about 18 m and is held at 2 m from there, so that the stays
        // of tall masts keep to the deck.
        float spread = MathF.Min(height * 0.11f, 2);
        for (int side = -1; side <= 1; side += 2)
            shape.Line(high, foot + new Vector3(side * spread, 0, -spread), 0.03f, s_rope);
        // Ends at the lookout's place, so it takes half the height and half the lean.
        WallDetails.Ladder(shape, paint, foot + new Vector3(0, 0, -0.3f), Vector3.UnitX, height * 0.5f, (top.Z - foot.Z) * 0.5f);
        if (height > 14)
        {
            // Outer wall from below up to the rim, then the inner wall from the rim down to a
            // floor at 0.1.
            shape.Turned(nest, [new(0.3f, -0.5f), new(0.75f, 0), new(0.8f, 1.05f)], paint.House, 9);
            shape.Turned(nest, [new(0.74f, 1.05f), new(0.7f, 0.1f), new(0.05f, 0.1f)], paint.House.Shade(0.75f), 9);
        }
        foreach (float part in (ReadOnlySpan<float>)[0.62f, 0.7f])
            shape.Box(Vector3.Lerp(foot, top, part) + new Vector3(0, 0, 0.25f), new(0.3f, 0.35f, 0.4f), paint.Metal);
    }

    /// <summary>One leg in front and two behind, joined by struts, with a pole on top.</summary>
    public static void Tripod(
        ShapeBuilder shape,
        HullPaint paint,
        Vector3 foot,
        float height,
        float spread,
        float rake = 0.02f,
        bool forward = false,
        int yards = 2
    )
    {
        // Height 25 gives legs of 18 and a pole of 7, enough for rigging but not for the lookout's
        // place, which needs more than 14.
        float legs = height * 0.72f,
            thick = 0.07f + height * 0.0095f;
        Vector3 joint = foot + new Vector3(0, legs, -legs * rake);
        shape.Tube(foot, joint, thick * 1.2f, paint.House, 8, thick);
        // The middle leg stands on the foot itself; this puts the two side legs ahead of it or
        // behind.
        int way = forward ? 1 : -1;
        for (int side = -1; side <= 1; side += 2)
        {
            Vector3 leg = foot + new Vector3(side * spread, 0, way * spread * 1.35f);
            shape.Tube(leg, joint, thick, paint.House, 7, thick * 0.8f, cap: false);
            // Both ends lie at 0.45 of legs that share their foot level and joint, so the strut is
            // level.
            shape.Line(Vector3.Lerp(leg, joint, 0.45f), Vector3.Lerp(foot, joint, 0.45f), thick * 0.9f, paint.House);
        }
        Pole(shape, paint, joint, height - legs, rake, yards);
    }

    /// <summary>A cage of crossing rods, wide at the foot and at the top.</summary>
    public static void Cage(ShapeBuilder shape, HullPaint paint, Vector3 foot, float height, float radius)
    {
        int rods = shape.Detail.IsNear ? 14 : 7;
        // The radius at the very top. Since the rods are straight and turn on the way up, the cage
        // is narrowest somewhat lower.
        float waist = radius * 0.45f;
        if (shape.Detail.IsFar)
            shape.Tube(foot, foot + new Vector3(0, height, 0), radius * 0.7f, paint.House, 4, waist);
        // From afar no rods are drawn and the plain tube above stands for them.
        for (int i = 0; i < rods && !shape.Detail.IsFar; i++)
        {
            for (int turn = -1; turn <= 1; turn += 2)
            {
                // From each foot point one rod turns 2.1 radians, about 120 degrees, to either
                // side, which makes them cross.
                float a = MathF.Tau * i / rods,
                    b = a + turn * 2.1f;
                Vector3 low = foot + new Vector3(MathF.Cos(a) * radius, 0, MathF.Sin(a) * radius);
                Vector3 high = foot + new Vector3(MathF.Cos(b) * waist, height, MathF.Sin(b) * waist);
                shape.Tube(low, high, 0.09f, paint.House, 3, cap: false);
            }
        }
        for (int ring = 1; ring < 5 && shape.Detail.IsNear; ring++)
        {
            // Four hoops at 0.2 to 0.8 of the height. With a radius of 2 the top has 0.9, and the
            // hoops shrink from 1.42 to 0.90.
            float t = ring / 5f,
                r = radius + (waist - radius) * t;
            shape.Turned(foot + new Vector3(0, height * t, 0), [new(r * 0.8f, 0), new(r * 0.82f, 0.12f)], paint.House, 14);
        }
    }

    /// <summary>Four legs that lean together, with struts between them, a platform on top and a short pole.</summary>
    public static void Lattice(ShapeBuilder shape, HullPaint paint, Vector3 foot, float height, float width)
    {
        const int Storeys = 4;
        float top = height * 0.72f,
            thick = 0.1f + height * 0.006f;
        // A solid core gives the tower body at a distance; the legs are still drawn around it.
        if (shape.Detail.IsFar)
            shape.Tube(foot, foot + new Vector3(0, top, 0), width * 0.4f, paint.House, 4, width * 0.2f);
        for (int leg = 0; leg < 4; leg++)
        {
            shape.Tube(Corner(leg, 0), Corner(leg, Storeys), thick, paint.House, 5, thick * 0.8f, cap: false);
            for (int storey = 0; storey < Storeys; storey++)
            {
                // Two diagonals and a level strut for each side and storey. Leg + 1 reaches 4 on
                // the last side, which Corner wraps back to the first leg.
                shape.Line(Corner(leg, storey), Corner(leg + 1, storey + 1), thick, paint.House);
                shape.Line(Corner(leg + 1, storey), Corner(leg, storey + 1), thick, paint.House);
                shape.Line(Corner(leg, storey + 1), Corner(leg + 1, storey + 1), thick, paint.House);
            }
        }
        Vector3 platform = foot + new Vector3(0, top, 0);
        // The frame must be closed before Pole is called, since Pole takes the platform's position
        // in the outer coordinates.
        using (shape.At(platform))
            shape.Prism(Outline.Rectangle(width * 0.8f, width), -0.1f, 0.14f, paint.House, paint.SteelDeck, underside: true);
        Pole(shape, paint, platform, height - top, 0);

        Vector3 Corner(int leg, int storey)
        {
            // Legs close in evenly to 0.38 of their spread: a width of 5 gives 2.5 at the foot and
            // 0.95 at the top.
            float half = width / 2 * (1 - 0.62f * storey / Storeys);
            return foot + new Vector3(leg % 4 is 0 or 3 ? half : -half, top * storey / Storeys, leg % 4 < 2 ? half : -half);
        }
    }

    private static void Yards(ShapeBuilder shape, HullPaint paint, Vector3 foot, Vector3 top, float width, int count)
    {
        for (int i = 0; i < count; i++)
        {
            // Yards sit at 0.9, 0.63 and 0.36 of the height and get longer downwards. A fifth
            // would fall below the foot.
            var at = Vector3.Lerp(foot, top, 0.9f - i * 0.27f);
            float half = width * (0.6f + 0.25f * i);
            Vector3 left = at - new Vector3(half, 0, 0),
                right = at + new Vector3(half, 0, 0);
            shape.Tube(left, at, 0.04f, paint.House, 4, 0.1f, cap: false);
            shape.Tube(right, at, 0.04f, paint.House, 4, 0.1f, cap: false);
            if (i > 0 || !shape.Detail.IsNear)
                continue;
            for (int rope = 1; rope <= 3; rope++)
            {
                shape.Line(Vector3.Lerp(at, left, rope / 3f), foot, 0.03f, s_rope);
                shape.Line(Vector3.Lerp(at, right, rope / 3f), foot, 0.03f, s_rope);
            }
            // Flags follow the outermost rope on the +X side, which joins the same two points. A
            // mast with a single yard gets none.
            if (count > 1)
                Dressing.Hoist(shape, right, foot, (int)(width * 10));
        }
    }
}
