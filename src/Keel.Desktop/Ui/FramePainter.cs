/*
 * Paints one styled frame from back to front: shadow, gradient fill, shine along the top, then
 * border. Shape builds the outlines with round or cut corners, and the border is the ring between
 * an outer and an inner one. Lengths of the style are multiplied by scale, while width and height
 * are pixels already. The shadow reaches beyond the frame, so the caller has to leave room and
 * move the canvas first.
 */
using SkiaSharp;

namespace Keel.Desktop;

/// <summary>Draws a frame in pixels: whole lines, smooth corners, soft shadow.</summary>
internal readonly struct FramePainter(SKCanvas canvas, FrameStyle frame, float scale)
{
    public void Paint(int width, int height)
    {
        // Half the shorter side is the limit, or corners would overlap: a radius of 20 on a height
        // of 24 becomes 12.
        float radius = MathF.Min(frame.Radius * scale, MathF.Min(width, height) / 2f);
        // Only a border with some alpha has a line, and then at least one whole pixel: 0.3 becomes
        // 1, 2.4 becomes 2.
        int line = frame.BorderTop.A + frame.BorderBottom.A > 0 ? Math.Max(1, (int)MathF.Round(frame.Line * scale)) : 0;
        var whole = new SKRect(0, 0, width, height);
        using SKPath shape = Shape(whole, radius);
        if (frame.Shadow > 0)
            PaintShadow(shape);
        using (SKPaint fill = Gradient(frame.Top, frame.Bottom, 0, height))
            canvas.DrawPath(shape, fill);
        if (frame.Shine.A > 0)
            PaintShine(width, line, radius);
        if (line == 0)
            return;
        using SKPath inner = Shape(SKRect.Inflate(whole, -line, -line), MathF.Max(0, frame.IsCut ? radius - line * 0.586f : radius - line));
        using SKPath border = shape.Op(inner, SKPathOp.Difference);
        using SKPaint pen = Gradient(frame.BorderTop, frame.BorderBottom, 0, height);
        canvas.DrawPath(border, pen);
    }

    /// <summary>The shadow is left out under the frame itself, so that half transparent ones stay clear.</summary>
    private void PaintShadow(SKPath shape)
    {
        canvas.Save();
        canvas.ClipPath(shape, SKClipOperation.Difference, antialias: true);
        // CreateBlur takes a sigma, not a reach: a shadow of 13 at scale 1 gives 5.
        using var soft = new SKPaint
        {
            Color = ToSkia(frame.ShadowColor),
            IsAntialias = true,
            MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, frame.Shadow * scale / 2.6f),
        };
        // Moved only after the clip is set, so that the hole stays under the frame while the
        // shadow drops.
        canvas.Translate(0, frame.Drop * scale);
        canvas.DrawPath(shape, soft);
        canvas.Restore();
    }

    private void PaintShine(int width, int line, float radius)
    {
        float thick = Math.Max(1, MathF.Round(scale * 1.5f));
        SKColor light = ToSkia(frame.Shine);
        using var paint = new SKPaint
        {
            Shader = SKShader.CreateLinearGradient(
                new SKPoint(line, 0),
                new SKPoint(width - line, 0),
                [light.WithAlpha(0), light, light, light.WithAlpha(0)],
                [0, 0.12f, 0.88f, 1],
                SKShaderTileMode.Clamp
            ),
        };
        // Keeps the strip off shaped corners, by 7 pixels at a radius of 10; with square ones it
        // starts inside the border.
        float side = frame.IsCut || radius > 0 ? radius * 0.7f : line;
        canvas.DrawRect(new SKRect(side, line, width - side, line + thick), paint);
    }

    private SKPath Shape(SKRect r, float radius)
    {
        using var path = new SKPathBuilder();
        (bool tl, bool tr, bool br, bool bl) = frame.Corners;
        if (!frame.IsCut)
        {
            using var round = new SKRoundRect();
            round.SetRectRadii(r, [Corner(tl), Corner(tr), Corner(br), Corner(bl)]);
            path.AddRoundRect(round, SKPathDirection.Clockwise);
            return path.Detach();
        }
        // Runs clockwise from the left side. A corner that is not shaped gives the same point
        // twice.
        SKPoint[] points =
        [
            new(r.Left, r.Top + At(tl)),
            new(r.Left + At(tl), r.Top),
            new(r.Right - At(tr), r.Top),
            new(r.Right, r.Top + At(tr)),
            new(r.Right, r.Bottom - At(br)),
            new(r.Right - At(br), r.Bottom),
            new(r.Left + At(bl), r.Bottom),
            new(r.Left, r.Bottom - At(bl)),
        ];
        path.AddPoly(points, true);
        return path.Detach();

        SKPoint Corner(bool shaped) => shaped ? new SKPoint(radius, radius) : SKPoint.Empty;
        float At(bool shaped) => shaped ? radius : 0;
    }

    private static SKPaint Gradient(Color top, Color bottom, float from, float to)
    {
        // A paint's own alpha would thin its gradient once more.
        var paint = new SKPaint { IsAntialias = true, Color = top == bottom ? ToSkia(top) : SKColors.White };
        if (top != bottom)
            paint.Shader = SKShader.CreateLinearGradient(
                new SKPoint(0, from),
                new SKPoint(0, to),
                [ToSkia(top), ToSkia(bottom)],
                SKShaderTileMode.Clamp
            );
        return paint;
    }

    /// <summary>
    /// Channels must lie between 0 and 1; 0.5 becomes 128.
    /// </summary>
    private static SKColor ToSkia(Color c) =>
        new((byte)(c.R * 255 + 0.5f), (byte)(c.G * 255 + 0.5f), (byte)(c.B * 255 + 0.5f), (byte)(c.A * 255 + 0.5f));
}
