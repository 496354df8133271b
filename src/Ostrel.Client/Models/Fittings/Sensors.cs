/*
 * Builds the instruments that a ship looks out with, each from a foot point upwards and facing +Z.
 * Director, Dish and Searchlight open a frame and draw around its origin, while Mattress, Bowl and
 * Radome add their offsets to the foot. Director can carry a Mattress on its roof. The aerials
 * with fine rods depend on detail: Mattress becomes a plain sheet when not near, and both it and
 * Bowl leave out their faces when the builder says that their width would not show.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

/// <summary>The eyes of a ship: directors with their rangefinders, radars, searchlights.</summary>
public static class Sensors
{
    /// <summary>A turning house with a rangefinder through it; round ones are domes.</summary>
    public static void Director(
        ShapeBuilder shape,
        HullPaint paint,
        Vector3 foot,
        float width,
        float height,
        float arms,
        bool round,
        bool radar,
        float yaw = 0
    )
    {
        using ShapeBuilder.Frame _ = shape.At(foot, yaw);
        // A height of 4 gives a post of 1.4 and a body of 2.6; all that follows is measured from
        // these two.
        float post = height * 0.35f,
            body = height - post;
        shape.Tube(Vector3.Zero, new(0, post, 0), width * 0.34f, paint.House, 12, cap: false);
        if (round)
        {
            // The wall takes 0.45 of the body and the dome the other 0.55, so the top comes out at
            // the full height, where the radar stands. The skirt reaches 0.15 below the post's top
            // to hide the joint.
            shape.Turned(new(0, post, 0), [new(width * 0.36f, -0.15f), new(width / 2, 0), new(width / 2, body * 0.45f)], paint.House, 14);
            shape.Dome(new(0, post + body * 0.45f, 0), width / 2, body * 0.55f, paint.House, 14);
        }
        else
        {
            Vector2[] plan = Outline.Cut(width, width * 1.05f, width * 0.22f, width * 0.12f);
            shape.Prism(plan, post, height, paint.House, narrowing: 0.9f, underside: true);
            WallDetails.Windows(
                shape,
                plan,
                post + body * 0.55f,
                post + body * 0.75f,
                paint,
                from: width * 0.25f,
                pane: 0.7f,
                visor: 0.16f
            );
        }
        // Arms is the whole span from end to end, and 0 leaves the rangefinder out. Longer ones
        // are thicker: 10 m gives a radius of 0.34, with end pieces of 0.44 that reach further
        // forward than back.
        if (arms > 0)
        {
            float y = post + body * 0.5f;
            shape.Tube(new(-arms / 2, y, 0), new(arms / 2, y, 0), 0.16f + arms * 0.018f, paint.House, 8);
            for (int s = -1; s <= 1; s += 2)
                shape.Tube(new(s * arms / 2, y, -0.2f), new(s * arms / 2, y, 0.5f), 0.3f + arms * 0.014f, paint.House, 8);
        }
        if (radar)
            Mattress(shape, paint, new(0, height, 0), width * 0.95f, body * 0.5f);
    }

    /// <summary>A flat aerial of rods in a frame.</summary>
    public static void Mattress(ShapeBuilder shape, HullPaint paint, Vector3 foot, float width, float height)
    {
        Paint rods = paint.House.Shade(0.7f);
        shape.Tube(foot, foot + new Vector3(0, height * 0.4f, 0), 0.14f, rods, 6, cap: false);
        float bottom = height * 0.25f,
            thick = 0.1f;
        if (!shape.Detail.IsNear)
        {
            // Two opposite corners; the other two are made by swapping their heights.
            Vector3 a = foot + new Vector3(width / 2, bottom, 0.2f),
                b = foot + new Vector3(-width / 2, bottom + height, 0.2f);
            if (shape.Shows(width))
                shape.Sheet(a, a with { Y = b.Y }, b, b with { Y = a.Y }, rods);
            return;
        }
        // At least three spaces each way, which also keeps the divisions below from meeting zero.
        // The loops run to the last number inclusive, so a height of 2 gives 4 spaces and 5 rods,
        // 0.5 apart.
        int bars = Math.Max(3, (int)(height / 0.45f)),
            posts = Math.Max(3, (int)(width / 0.7f));
        for (int i = 0; i <= bars; i++)
        {
            float y = bottom + height * i / bars;
            shape.Line(foot + new Vector3(-width / 2, y, 0.2f), foot + new Vector3(width / 2, y, 0.2f), Bar(i, bars), rods);
        }
        for (int i = 0; i <= posts; i++)
        {
            float x = width * i / posts - width / 2;
            shape.Line(foot + new Vector3(x, bottom, 0.2f), foot + new Vector3(x, bottom + height, 0.2f), Bar(i, posts), rods);
        }

        // The frame around the rods is what one sees from afar.
        float Bar(int number, int last) => number == 0 || number == last ? thick * 2.5f : thick;
    }

    /// <summary>The wide bowl of an air search radar, open towards the bow.</summary>
    public static void Bowl(ShapeBuilder shape, HullPaint paint, Vector3 foot, float width, float height)
    {
        const int Parts = 6;
        Paint mesh = paint.House.Shade(0.62f);
        float bottom = height * 0.3f;
        shape.Tube(foot, foot + new Vector3(0, bottom * 1.6f, 0), 0.22f, paint.House, 6, cap: false);
        // Too small to make out: the post alone remains.
        if (!shape.Shows(width))
            return;
        for (int i = 0; i < Parts; i++)
        {
            Vector3 a = At(i),
                b = At(i + 1);
            shape.Sheet(b, High(b), High(a), a, mesh);
            shape.Line(a, High(a), 0.1f, paint.House);
            shape.Line(a, b, 0.12f, paint.House);
            shape.Line(High(a), High(b), 0.12f, paint.House);
        }
        shape.Line(foot + new Vector3(0, bottom, -0.2f), foot + new Vector3(0, bottom + height * 0.4f, width * 0.3f), 0.1f, paint.House);

        Vector3 At(int part)
        {
            // Runs from -1 to 1 over seven stations. Its square brings the ends forward: with a
            // width of 5 the middle lies at -0.2 and the ends at 0.6. The lower edge also rises by
            // 0.12 of the height towards the ends.
            float x = part / (float)Parts * 2 - 1;
            return foot + new Vector3(x * width / 2, bottom + MathF.Abs(x) * height * 0.12f, x * x * width * 0.16f - 0.2f);
        }

        // Expects a point from At. Taking off twice its rise makes the upper edge drop as much as
        // the lower one climbs, so the bowl is the full height in the middle and 0.76 of it at the
        // ends.
        Vector3 High(Vector3 low) => low + new Vector3(0, height - (low.Y - foot.Y - bottom) * 2, height * 0.08f);
    }

    /// <summary>A radar under a pale dome.</summary>
    public static void Radome(ShapeBuilder shape, HullPaint paint, Vector3 foot, float radius)
    {
        shape.Tube(foot, foot + new Vector3(0, radius * 0.7f, 0), radius * 0.5f, paint.House, 10, cap: false);
        Paint cover = new(new Color(0.74f, 0.75f, 0.73f));
        // This wall ends at 0.5 + 0.8 = 1.3 of the radius, with the full radius, just where the
        // dome begins; change them together or a step appears.
        shape.Turned(
            foot + new Vector3(0, radius * 0.5f, 0),
            [new(radius * 0.55f, 0), new(radius * 0.92f, radius * 0.4f), new(radius, radius * 0.8f)],
            cover,
            14
        );
        shape.Dome(foot + new Vector3(0, radius * 1.3f, 0), radius, radius, cover, 14);
    }

    /// <summary>A dish on a post.</summary>
    public static void Dish(ShapeBuilder shape, HullPaint paint, Vector3 foot, float radius)
    {
        shape.Tube(foot, foot + new Vector3(0, radius * 0.9f, 0), 0.13f, paint.Metal, 6, cap: false);
        // A quarter turn about X carries up to forward, so the heights in the two profiles below
        // become depths towards +Z.
        var forward = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
        using ShapeBuilder.Frame _ = shape.At(foot + new Vector3(0, radius * 1.3f, 0.1f), forward);
        shape.Turned(
            Vector3.Zero,
            [new(0.05f, 0), new(radius * 0.6f, 0.12f * radius), new(radius, 0.4f * radius)],
            paint.House.Shade(0.9f),
            12
        );
        // The inner face, listed from the rim inwards. It meets the back at the rim and lies
        // slightly in front of it elsewhere, so the two do not fight for the same depth.
        shape.Turned(
            Vector3.Zero,
            [new(radius, 0.4f * radius), new(radius * 0.6f, 0.14f * radius), new(0.05f, 0.02f)],
            paint.House.Shade(0.7f),
            12
        );
    }

    public static void Searchlight(ShapeBuilder shape, HullPaint paint, Vector3 foot, float yaw)
    {
        using ShapeBuilder.Frame _ = shape.At(foot, yaw);
        shape.Tube(Vector3.Zero, new(0, 0.8f, 0), 0.3f, paint.House, 6, cap: false);
        shape.Tube(new(0, 1.35f, -0.5f), new(0, 1.35f, 0.45f), 0.62f, paint.House, 10);
        // The glass stands 0.02 ahead of the drum's end, or the two would lie in one plane and
        // flicker.
        shape.Disc(new(0, 1.35f, 0.47f), Vector3.UnitZ, 0.52f, paint.Glass with { Color = new(0.75f, 0.8f, 0.8f) }, 10);
    }
}
