/*
 * Builds a funnel from rings of points that share one plan, so that point i of each ring stands
 * over point i of the one below. Draw opens a frame at the foot, marks the mouth, makes the walls
 * with Smooth and closes them with a dark lid. From afar it stops there; otherwise Rim, Pipes and
 * Walk follow, and close up also hoops, a ladder and bars. Each part is shifted by the share of
 * the lean that belongs to its height, so a change to the lean must reach them all.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Models;

public static class Funnels
{
    private static readonly Paint s_soot = new(new Color(0.055f, 0.055f, 0.06f), Surface.Bare);

    /// <summary>A funnel from its foot to its mouth.</summary>
    public static void Draw(ShapeBuilder shape, HullPaint paint, FunnelStyle style, Vector3 foot, float height, float width)
    {
        // Negative, as +Z is forward: a rake of 0.05 on 10 m of height moves the mouth 0.5 m aft.
        float length = width * style.Oval,
            lean = -style.Rake * height;
        Vector2[] plan = Outline.Round(width, length, width * 0.48f, width * 0.48f, shape.Detail.Pick(9, 4, 2));
        using ShapeBuilder.Frame _ = shape.At(foot);
        // Given in the funnel's own frame, so it has to come after the frame is opened. It stands
        // before the early returns and thus happens at each level of detail.
        shape.MarkFunnelMouth(new Vector3(0, height, lean));
        if (style.Trunk > 0)
        {
            // It reaches down through the house that the funnel stands on, since it is longer than that.
            const float Below = 2.8f;
            // With a length of 6 and a trunk of 0.5, reach is 3: the block is 9 long at its foot,
            // with its middle 1.35 forward. Its top is moved back by the same 1.35 plus half the
            // lean, which brings it onto the funnel's axis at half height.
            float reach = length * style.Trunk,
                tall = height * 0.5f;
            shape.Block(
                new(0, -Below, reach * 0.45f),
                new(width * 1.05f, length + reach),
                new(width * 0.9f, length * 0.95f),
                tall + Below,
                lean * 0.5f - reach * 0.45f,
                paint.House
            );
        }
        float slant = style.Top == "slant" ? length * 0.22f : 0;
        int n = plan.Length;
        Span<Vector3> ring = stackalloc Vector3[n],
            band = stackalloc Vector3[n],
            mouth = stackalloc Vector3[n],
            inside = stackalloc Vector3[n];
        for (int i = 0; i < n; i++)
        {
            Vector2 p = plan[i];
            // Zero at the front edge and 0.9 of the slant at the back: a length of 6 gives a slant
            // of 1.32 and a drop of 1.19. The lower edge of the top band falls equally, so the
            // band keeps its height all round.
            float fall = slant * (p.Y / length - 0.5f) * 0.9f;
            float y = height + fall,
                low = height * 0.86f + fall;
            ring[i] = new(p.X, 0, p.Y);
            // The lean grows in proportion to height, which must not be zero here, as it divides.
            band[i] = new(p.X * 0.97f, low, p.Y * 0.97f + lean * low / height);
            mouth[i] = new(p.X * 0.97f, y, p.Y * 0.97f + lean * y / height);
            inside[i] = new(p.X * 0.9f, y - 0.6f, p.Y * 0.9f + lean * y / height);
        }
        Paint top = style.BlackTop ? s_soot : paint.House;
        Smooth(shape, ring, band, paint.House);
        Smooth(shape, band, mouth, top);
        shape.Lid(inside, s_soot);
        if (shape.Detail.IsFar)
            return;
        Rim(shape, mouth, inside, style.Top == "cap" ? 1.16f : 1.05f, style.Top == "cap" ? 1.1f : 0.35f, new(0, height, lean), top);
        Pipes(shape, paint, foot, height, length, lean);
        if (style.Walk > 0)
            Walk(shape, paint, plan, new Vector3(0, height, lean) * style.Walk, width / 2, length / 2);
        if (!shape.Detail.IsNear)
            return;
        // Hoops at 0.44 and 0.68 of the height, grown by 0.06 to stand out from the wall.
        for (int i = 1; i <= 2; i++)
        {
            using ShapeBuilder.Frame hoop = shape.At(new Vector3(0, height * (0.2f + i * 0.24f), lean * (0.2f + i * 0.24f)));
            shape.Prism(Outline.Grow(plan, 0.06f), 0, 0.14f, paint.House.Shade(0.75f));
        }
        WallDetails.Ladder(shape, paint, new(width * 0.18f, 0, -length / 2 - 0.2f), Vector3.UnitX, height * 0.97f, lean * 0.97f);
        // The root shortens the outer bars to follow the rounded mouth: half lengths are 0.46,
        // 0.43 and 0.30 of the width for i of 0, 1 and 2. The 7 must stay above the largest i
        // squared, or the root has no value.
        for (int i = -2; i <= 2; i++)
        {
            // Bars over the mouth.
            float z = i * length * 0.19f,
                half = width * 0.46f * MathF.Sqrt(1 - i * i / 7f),
                y = height + slant * (z / length - 0.5f) * 0.9f + 0.1f;
            shape.Line(new(-half, y, z + lean), new(half, y, z + lean), 0.1f, s_soot);
        }
    }

    /// <summary>Around the funnel, with searchlights where there is room for them, and sirens above.</summary>
    private static void Walk(ShapeBuilder shape, HullPaint paint, ReadOnlySpan<Vector2> plan, Vector3 at, float half, float end)
    {
        bool hasLights = half > 1.6f;
        float wide = hasLights ? 1.5f : 0.8f;
        using ShapeBuilder.Frame _ = shape.At(at);
        Vector2[] walk = Outline.Grow(plan, wide);
        WallDetails.Knees(shape, plan, -0.1f, wide * 0.95f, paint.House);
        shape.Prism(walk, -0.1f, 0.06f, paint.House.Shade(1.15f), paint.SteelDeck, underside: true);
        WallDetails.RailAround(shape, walk, 0.06f, paint.House);
        // The bits of the corner number give side and way, each -1 or 1. Forward lights turn 55
        // degrees from the bow, aft ones 125, mirrored on the other side.
        for (int corner = 0; corner < 4 && hasLights; corner++)
        {
            int side = corner % 2 * 2 - 1,
                way = corner / 2 * 2 - 1;
            Sensors.Searchlight(shape, paint, new(side * (half + 0.75f), 0.06f, way * end * 0.42f), side * (90 - way * 35));
        }
        for (int side = -1; side <= 1; side += 2)
            shape.Tube(new(side * 0.3f, 1.6f, end + 0.3f), new(side * 0.3f, 2, end + 0.95f), 0.08f, paint.Metal, 6, 0.22f);
    }

    /// <summary>
    /// Both rings need the same number of points. The first point is repeated at the end to close
    /// the seam: 8 points make two rows of 9. Normals are level and come from the neighbours in the
    /// lower ring, so light runs smoothly round the wall; they point outwards if the ring runs from
    /// the front towards +X.
    /// </summary>
    private static void Smooth(ShapeBuilder shape, ReadOnlySpan<Vector3> lower, ReadOnlySpan<Vector3> upper, Paint paint)
    {
        int n = lower.Length;
        var points = new Vector3[(n + 1) * 2];
        var normals = new Vector3[(n + 1) * 2];
        for (int i = 0; i <= n; i++)
        {
            int k = i % n;
            points[i] = lower[k];
            points[n + 1 + i] = upper[k];
            Vector3 along = lower[(k + 1) % n] - lower[(k + n - 1) % n];
            normals[i] = normals[n + 1 + i] = Vector3.Normalize(new Vector3(-along.Z, 0, along.X));
        }
        shape.Skin(points, normals, n + 1, [paint]);
    }

    /// <summary>
    /// Folds a lip over the edge in four strips: out under the lip, up its side, across the top and
    /// down into the dark. Heights are taken from each mouth point, so the lip follows a slanted
    /// mouth.
    /// </summary>
    private static void Rim(
        ShapeBuilder shape,
        ReadOnlySpan<Vector3> mouth,
        ReadOnlySpan<Vector3> inside,
        float wider,
        float height,
        Vector3 center,
        Paint paint
    )
    {
        int n = mouth.Length;
        Span<Vector3> low = stackalloc Vector3[n],
            high = stackalloc Vector3[n],
            inner = stackalloc Vector3[n];
        for (int i = 0; i < n; i++)
        {
            Vector3 outwards = (mouth[i] - center) with { Y = 0 };
            low[i] = center + outwards * wider + new Vector3(0, mouth[i].Y - center.Y - height, 0);
            high[i] = center + outwards * (wider * 0.97f) + new Vector3(0, mouth[i].Y - center.Y + 0.1f, 0);
            inner[i] = center + outwards * 0.88f + new Vector3(0, mouth[i].Y - center.Y + 0.1f, 0);
        }
        shape.Ring(mouth, low, paint.Shade(0.8f));
        shape.Ring(low, high, paint);
        shape.Ring(high, inner, paint);
        shape.Ring(inner, inside, s_soot);
    }

    private static void Pipes(ShapeBuilder shape, HullPaint paint, Vector3 foot, float height, float length, float lean)
    {
        if (!shape.Detail.IsNear)
            return;
        // Three thin pipes climb the front and end above the mouth, at 1.04 of the height; a
        // thicker one behind ends just below it, at 0.98.
        for (int i = 0; i < 3; i++)
        {
            float x = (i - 1) * 0.5f;
            shape.Tube(
                new(x, 0, length * 0.5f + 0.25f),
                new(x, height * 1.04f, length * 0.5f + 0.2f + lean),
                0.13f,
                paint.House.Shade(0.9f),
                5
            );
        }
        shape.Tube(
            new(0, 0, -length * 0.5f - 0.3f),
            new(0, height * 0.98f, -length * 0.5f - 0.3f + lean),
            0.2f,
            paint.House.Shade(0.9f),
            6
        );
    }
}
