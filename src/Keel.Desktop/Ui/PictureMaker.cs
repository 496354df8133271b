/*
 * Renders glyphs and frames into one bitmap that is used again from picture to picture. Glyph and
 * Frame get a clear, clipped canvas from Begin, draw on it, and let End pack the rows into a
 * MadePicture. Its pixels still lie in the shared bitmap, so they must be copied before the next
 * picture is made or the maker is disposed. For the same reason two threads must not draw with one
 * maker at once.
 */
using System.Numerics;
using SkiaSharp;

namespace Keel.Desktop;

/// <summary>Pixels of a small picture: premultiplied red, green, blue, alpha; and where it lies from its origin.</summary>
internal readonly ref struct MadePicture(ReadOnlySpan<byte> pixels, int width, int height, Vector2 offset)
{
    public ReadOnlySpan<byte> Pixels { get; } = pixels;

    public int Width { get; } = width;

    public int Height { get; } = height;

    public Vector2 Offset { get; } = offset;
}

/// <summary>Draws glyphs and frames at the very size at which they will show.</summary>
internal sealed class PictureMaker(FontBook fonts) : IDisposable
{
    private readonly SKPaint _ink = new() { Color = SKColors.White, IsAntialias = true };
    private SKBitmap _bitmap = new(1, 1);
    private SKCanvas? _canvas;

    public MadePicture Glyph(int face, ushort glyph, float size, float shift, float outline)
    {
        using var font = new SKFont(fonts[face].Typeface, size)
        {
            Subpixel = true,
            LinearMetrics = true,
            Hinting = SKFontHinting.None,
            Edging = SKFontEdging.Antialias,
        };
        Span<ushort> glyphs = [glyph];
        Span<SKRect> bounds = stackalloc SKRect[1];
        Span<float> widths = stackalloc float[1];
        font.GetGlyphWidths(glyphs, widths, bounds, null);
        // A glyph without ink, such as a space, gives a picture of width 0, for which the atlas
        // takes no room.
        if (bounds[0].IsEmpty)
            return default;
        // The box is rounded outwards, with one more pixel on each side for soft edges. Bounds
        // from 0.3 to 5.6 without shift or outline give left -1 and width 8.
        int left = (int)MathF.Floor(bounds[0].Left + shift - outline) - 1,
            top = (int)MathF.Floor(bounds[0].Top - outline) - 1;
        int width = (int)MathF.Ceiling(bounds[0].Right + shift + outline) + 1 - left,
            height = (int)MathF.Ceiling(bounds[0].Bottom + outline) + 1 - top;
        SKCanvas canvas = Begin(width, height);
        // Brings the box's corner to pixel 0, 0 and keeps the fraction of the shift; the offset
        // given to End leads back to the glyph's origin.
        canvas.Translate(shift - left, -top);
        if (outline > 0)
        {
            using SKPath path = font.GetGlyphPath(glyph);
            // A stroke lies half on each side of the path, so twice the outline shows its full
            // width outside.
            using var pen = new SKPaint
            {
                Color = SKColors.White,
                IsAntialias = true,
                Style = SKPaintStyle.StrokeAndFill,
                StrokeWidth = outline * 2,
                StrokeJoin = SKStrokeJoin.Round,
            };
            canvas.DrawPath(path, pen);
        }
        else
        {
            using var builder = new SKTextBlobBuilder();
            builder.AddRun(glyphs, font, SKPoint.Empty);
            using SKTextBlob text = builder.Build()!;
            canvas.DrawText(text, 0, 0, _ink);
        }
        return End(width, height, new Vector2(left, top));
    }

    /// <summary>A frame whose shadow fills <paramref name="reach"/> pixels around it.</summary>
    public MadePicture Frame(FrameStyle frame, int width, int height, int reach, float scale)
    {
        SKCanvas canvas = Begin(width + reach * 2, height + reach * 2);
        canvas.Translate(reach, reach);
        new FramePainter(canvas, frame, scale).Paint(width, height);
        return End(width + reach * 2, height + reach * 2, new Vector2(-reach));
    }

    public void Dispose()
    {
        _canvas?.Dispose();
        _bitmap.Dispose();
        _ink.Dispose();
    }

    private SKCanvas Begin(int width, int height)
    {
        // Replaced when either side is too short. At least 256 each way spares small pictures a
        // new bitmap.
        if (_canvas is null || _bitmap.Width < width || _bitmap.Height < height)
        {
            _canvas?.Dispose();
            _bitmap.Dispose();
            _bitmap = new SKBitmap(Math.Max(256, width), Math.Max(256, height), SKColorType.Rgba8888, SKAlphaType.Premul);
            _canvas = new SKCanvas(_bitmap);
        }
        _canvas.ResetMatrix();
        _canvas.Save();
        // Clear respects the clip, so only this picture's part is wiped. End's Restore lifts the
        // clip along with the caller's Translate.
        _canvas.ClipRect(new SKRect(0, 0, width, height));
        _canvas.Clear(SKColors.Transparent);
        return _canvas;
    }

    private MadePicture End(int width, int height, Vector2 offset)
    {
        _canvas!.Restore();
        _canvas.Flush();
        Span<byte> pixels = _bitmap.GetPixelSpan();
        int row = _bitmap.RowBytes;
        // The bitmap may be wider than the picture, so rows move up to close the gaps. Top first,
        // none is overwritten before it has moved: at width 10 in a bitmap of 256, row 1 goes from
        // byte 1024 to byte 40.
        for (int y = 1; y < height; y++)
            pixels.Slice(y * row, width * 4).CopyTo(pixels[(y * width * 4)..]);
        return new MadePicture(pixels[..(width * height * 4)], width, height, offset);
    }
}
