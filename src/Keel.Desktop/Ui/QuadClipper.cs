/*
 * Clips quads of four vertices each on the processor and writes the rest as quads again. Clip
 * sends each one to ClipPlain, which only moves its sides, or to ClipAny, which has Cut trim the
 * outline at one side after another, with Inside as the measure. Texture coordinates move along
 * with the corners, so the picture stays in place. The input's length must be a multiple of four,
 * and the target needs room for MostQuads quads for each one that goes in.
 */
using System.Numerics;

namespace Keel.Desktop;

/// <summary>Cuts quads off at the sides of a rectangle, so that clipping needs no state of the graphics card.</summary>
internal static class QuadClipper
{
    /// <summary>A quad that is cut at four sides has eight corners at most, which make three quads.</summary>
    public const int MostQuads = 3;

    /// <summary>Writes what is left of the quads and returns the number of corners.</summary>
    public static int Clip(ReadOnlySpan<UiVertex> quads, Span<UiVertex> into, in Rect clip)
    {
        int count = 0;
        for (int i = 0; i < quads.Length; i += 4)
        {
            ReadOnlySpan<UiVertex> quad = quads.Slice(i, 4);
            count += IsPlain(quad) ? ClipPlain(quad, into[count..], clip) : ClipAny(quad, into[count..], clip);
        }
        return count;
    }

    /// <summary>Upright and of one colour, as nearly all are.</summary>
    private static bool IsPlain(ReadOnlySpan<UiVertex> q) =>
        q[0].Position.Y == q[1].Position.Y
        && q[2].Position.Y == q[3].Position.Y
        && q[0].Position.X == q[3].Position.X
        && q[1].Position.X == q[2].Position.X
        && q[0].Color == q[2].Color;

    /// <summary>
    /// Takes corner 0 as the least and corner 2 as the greatest in both directions.
    /// </summary>
    private static int ClipPlain(ReadOnlySpan<UiVertex> quad, Span<UiVertex> into, in Rect clip)
    {
        Vector2 min = quad[0].Position,
            max = quad[2].Position;
        if (min.X >= clip.Max.X || max.X <= clip.Min.X || min.Y >= clip.Max.Y || max.Y <= clip.Min.Y)
            return 0;
        // Copies page and colour too, so that only positions and texture coordinates are left to
        // set.
        quad.CopyTo(into);
        if (min.X >= clip.Min.X && max.X <= clip.Max.X && min.Y >= clip.Min.Y && max.Y <= clip.Max.Y)
            return 4;
        Vector2 from = Vector2.Max(min, clip.Min),
            to = Vector2.Min(max, clip.Max);
        Vector2 uv = quad[0].Uv,
            perPixel = (quad[2].Uv - uv) / (max - min);
        // A quad from x 0 to 10 with u from 0 to 1, cut at x 4, starts at u 0.4.
        Vector2 uvFrom = uv + (from - min) * perPixel,
            uvTo = uv + (to - min) * perPixel;
        (into[0].Position, into[0].Uv) = (from, uvFrom);
        (into[1].Position, into[1].Uv) = (new Vector2(to.X, from.Y), new Vector2(uvTo.X, uvFrom.Y));
        (into[2].Position, into[2].Uv) = (to, uvTo);
        (into[3].Position, into[3].Uv) = (new Vector2(from.X, to.Y), new Vector2(uvFrom.X, uvTo.Y));
        return 4;
    }

    /// <summary>Cuts the outline at one side after the other and fans what is left into quads.</summary>
    private static int ClipAny(ReadOnlySpan<UiVertex> quad, Span<UiVertex> into, in Rect clip)
    {
        // Each side adds one corner at most, so eight can come out. The two buffers swap roles
        // after each cut, and the result ends up in a.
        Span<UiVertex> a = stackalloc UiVertex[9],
            b = stackalloc UiVertex[9];
        quad.CopyTo(a);
        int corners = 4;
        for (int side = 0; side < 4 && corners > 0; side++)
        {
            corners = Cut(a[..corners], b, side, clip);
            Span<UiVertex> swap = a;
            a = b;
            b = swap;
        }
        int count = 0;
        // All quads share corner 0. Five corners give 0 1 2 3 and 0 3 4 4, where the doubled
        // corner makes a triangle; fewer than three give nothing.
        for (int i = 1; i + 1 < corners; i += 2)
        {
            into[count++] = a[0];
            into[count++] = a[i];
            into[count++] = a[i + 1];
            into[count++] = i + 2 < corners ? a[i + 2] : a[i + 1];
        }
        return count;
    }

    /// <summary>
    /// One step of Sutherland-Hodgman clipping: corners inside stay in order, and each edge that
    /// crosses the side adds a corner there.
    /// </summary>
    private static int Cut(ReadOnlySpan<UiVertex> from, Span<UiVertex> to, int side, in Rect clip)
    {
        int count = 0;
        for (int i = 0; i < from.Length; i++)
        {
            UiVertex p = from[i],
                q = from[(i + 1) % from.Length];
            float dp = Inside(p.Position, side, clip),
                dq = Inside(q.Position, side, clip);
            if (dp >= 0)
                to[count++] = p;
            if (dp >= 0 == dq >= 0)
                continue;
            // Just one of the two is negative here, so the divisor is not zero: 3 and -1 give 0.75
            // of the way to q.
            float t = dp / (dp - dq);
            to[count++] = new UiVertex
            {
                Position = Vector2.Lerp(p.Position, q.Position, t),
                Uv = Vector2.Lerp(p.Uv, q.Uv, t),
                Page = p.Page,
                Color = Colors.Mix(p.Color, q.Color, t),
            };
        }
        return count;
    }

    /// <summary>
    /// Distance from one side of the rectangle, positive within and zero on the side itself, which
    /// counts as inside.
    /// </summary>
    private static float Inside(Vector2 p, int side, in Rect clip) =>
        side switch
        {
            0 => p.X - clip.Min.X,
            1 => clip.Max.X - p.X,
            2 => p.Y - clip.Min.Y,
            _ => clip.Max.Y - p.Y,
        };
}
