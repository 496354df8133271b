/*
 * Lays a text out with centred lines, draws its glyphs in white on a transparent bitmap and copies
 * the pixels into a new texture. The caller also gets the number of lines.
 */
using SkiaSharp;

namespace Keel.Desktop;

/// <summary>Draws the texts that stand in the world.</summary>
internal sealed class TextPictures(SkiaTextShaper shaper)
{
    /// <summary>
    /// The layout wants the line height as a multiple of the letter size, here 96 / 72 = 1.33; the
    /// bitmap gets 96 pixels for each line.
    /// </summary>
    private const int LineHeight = 96;
    private const float LetterSize = 72;

    public Texture Paint(string text, string font, out int lines)
    {
        TextLayout layout = TextLayout.Make(
            text,
            new TextOptions
            {
                Font = font,
                FontSize = LetterSize,
                LineHeight = LineHeight / LetterSize,
                Align = 0.5f,
            },
            shaper
        );
        lines = layout.LineCount;
        // The 8 extra pixels leave a margin of 4 on either side, which is why each glyph is moved
        // by 4 below. Empty text still gets a bitmap of at least 1 by 1; what goes beyond 4096 is
        // cut off.
        int width = Math.Clamp((int)layout.Size.X + 8, 1, 4096),
            height = Math.Clamp(lines * LineHeight, 1, 4096);
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        using (var ink = new SKPaint { Color = SKColors.White, IsAntialias = true })
        {
            canvas.Clear(SKColors.Transparent);
            // A font has one typeface, so the glyphs are drawn in one run for each face.
            foreach (IGrouping<int, PlacedGlyph> run in layout.Glyphs.GroupBy(g => g.Face))
            {
                using var face = new SKFont(shaper.Fonts[run.Key].Typeface, layout.FontSize)
                {
                    Edging = SKFontEdging.Antialias,
                    Subpixel = true,
                };
                using var builder = new SKTextBlobBuilder();
                builder.AddPositionedRun([.. run.Select(g => g.Glyph)], face, [.. run.Select(g => new SKPoint(g.X + 4, g.Y))]);
                using SKTextBlob? blob = builder.Build();
                if (blob != null)
                    canvas.DrawText(blob, 0, 0, ink);
            }
        }
        return new Texture(text, width, height).SetPixels(bitmap.Bytes);
    }
}
