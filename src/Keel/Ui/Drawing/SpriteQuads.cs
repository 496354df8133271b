/*
 * Turns a picture that stretches by parts or shows only partly into plain white quads on a
 * Painter. Slice has Cut work out four edges per axis, in the widget and in the picture, and draws
 * the cells between them. Fill cuts a straight part itself or leaves round ones to FillAround;
 * both place their corners through CornerAt. Nothing here selects a picture, so the caller does
 * that with Painter.Use first.
 */
using System.Numerics;

namespace Keel;

/// <summary>The quads of sliced and partly filled pictures.</summary>
internal static class SpriteQuads
{
    /// <summary>Nine parts: corners keep their size, sides stretch one way, the middle both.</summary>
    public static void Slice(Painter painter, in Rect rect, AtlasSprite picture, bool flipX, bool flipY)
    {
        Vector2 whole = picture.Size;
        Vector4 s = picture.Slice;
        Span<float> x = stackalloc float[4],
            y = stackalloc float[4],
            u = stackalloc float[4],
            v = stackalloc float[4];
        Cut(rect.Min.X, rect.Max.X, flipX ? s.Z : s.X, flipX ? s.X : s.Z, whole.X, x, u, flipX);
        // Widget y runs up while picture v runs down, so the unflipped case is the one that needs
        // the backwards cut.
        Cut(rect.Min.Y, rect.Max.Y, flipY ? s.W : s.Y, flipY ? s.Y : s.W, whole.Y, y, v, !flipY);
        for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
        {
            // Drops cells without area, such as the side of a missing border or a middle that the
            // corners have used up.
            if (x[column + 1] <= x[column] || y[row + 1] <= y[row])
                continue;
            painter.Quad(
                new Rect(x[column], y[row], x[column + 1], y[row + 1]),
                new Rect(u[column], v[row + 1], u[column + 1], v[row]),
                Painter.White
            );
        }
    }

    /// <summary>Shows the part of a picture that a progress has reached.</summary>
    public static void Fill(Painter painter, in Rect rect, in Rect uv, FillFrom from, float amount)
    {
        if (amount <= 0)
            return;
        if (from is FillFrom.Clockwise or FillFrom.CounterClockwise)
        {
            FillAround(painter, rect, uv, from == FillFrom.Clockwise, amount);
            return;
        }
        // Place and uv are cut by the same fractions, so the picture is uncovered, not squeezed:
        // Right with 0.25 shows x from 0.75 to 1.
        Vector2 low = Vector2.Zero,
            high = Vector2.One;
        if (from == FillFrom.Left)
            high.X = amount;
        if (from == FillFrom.Right)
            low.X = 1 - amount;
        if (from == FillFrom.Bottom)
            high.Y = amount;
        if (from == FillFrom.Top)
            low.Y = 1 - amount;
        painter.Quad(
            CornerAt(rect, uv, new(low.X, high.Y)),
            CornerAt(rect, uv, high),
            CornerAt(rect, uv, new(high.X, low.Y)),
            CornerAt(rect, uv, low)
        );
    }

    /// <summary>Eight wedges around the middle, the last one cut where the hand stands.</summary>
    private static void FillAround(Painter painter, in Rect rect, in Rect uv, bool clockwise, float amount)
    {
        var middle = new Vector2(0.5f);
        // Eighths end at the square's corners and side middles, so each wedge has a straight outer
        // edge. An amount of 0.3 gives three wedges, the last from 0.25 to 0.3.
        for (int i = 0; i < 8 && amount * 8 > i; i++)
        {
            Vector2 a = OnEdge(i / 8f, clockwise),
                b = OnEdge(Math.Min(amount, (i + 1) / 8f), clockwise);
            Corner m = CornerAt(rect, uv, middle);
            painter.Quad(m, CornerAt(rect, uv, a), CornerAt(rect, uv, b), m);
        }
    }

    /// <summary>Where the hand of a clock meets the sides of the unit square after a part of its round.</summary>
    private static Vector2 OnEdge(float part, bool clockwise)
    {
        (float sin, float cos) = MathF.SinCos(part * MathF.Tau);
        // Stretches the direction until its longer part is 0.5: an eighth clockwise lands on (1,
        // 1), the top right.
        float reach = 0.5f / Math.Max(MathF.Abs(sin), MathF.Abs(cos));
        return new Vector2(0.5f + (clockwise ? sin : -sin) * reach, 0.5f + cos * reach);
    }

    private static Corner CornerAt(in Rect rect, in Rect uv, Vector2 part) =>
        new(
            rect.Min + part * rect.Size,
            new Vector2(uv.Min.X + part.X * (uv.Max.X - uv.Min.X), uv.Max.Y - part.Y * (uv.Max.Y - uv.Min.Y)),
            Painter.White
        );

    private static void Cut(float low, float high, float first, float last, float whole, Span<float> at, Span<float> uv, bool backwards)
    {
        // Borders too large for the space shrink together: 20 and 20 in 30 become 15 each. The
        // tiny minimum avoids dividing by zero without borders.
        float shrink = Math.Min(1, (high - low) / Math.Max(first + last, 1e-3f));
        at[0] = low;
        at[1] = low + first * shrink;
        at[2] = high - last * shrink;
        at[3] = high;
        uv[0] = 0;
        // Not shrunk, so a squeezed corner still shows its whole part of the picture.
        uv[1] = first / whole;
        uv[2] = 1 - last / whole;
        uv[3] = 1;
        if (!backwards)
            return;
        for (int i = 0; i < 4; i++)
            uv[i] = 1 - uv[i];
    }
}
