using System.Collections.Concurrent;
using SkiaSharp;
using Svg.Skia;

namespace Keel.Desktop;

/// <summary>Draws vector drawings and photos at the very size at which they will show. Any thread may ask.</summary>
internal sealed class DrawingMaker(OwnFonts fonts) : IDisposable
{
    private readonly ConcurrentDictionary<AtlasSprite, Lazy<SKSvg>> _drawings = [];

    /// <returns>Premultiplied pixels in red, green, blue, alpha, without gaps between the rows. The caller disposes them.</returns>
    public SKBitmap Make(AtlasSprite sprite, int width, int height)
    {
        var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        if (sprite.IsPhoto)
            DrawPhoto(canvas, sprite, width, height);
        else if (Read(sprite).Picture is { CullRect: { IsEmpty: false } whole } picture)
        {
            canvas.Scale(width / whole.Width, height / whole.Height);
            canvas.Translate(-whole.Left, -whole.Top);
            canvas.DrawPicture(picture);
        }
        canvas.Flush();
        return bitmap;
    }

    public void Dispose()
    {
        foreach (Lazy<SKSvg> drawing in _drawings.Values)
            drawing.Value.Dispose();
    }

    /// <summary>Photos are large and their small copies are kept, so they are read again when another size is asked for.</summary>
    private static void DrawPhoto(SKCanvas canvas, AtlasSprite sprite, int width, int height)
    {
        using var photo = SKImage.FromEncodedData(sprite.Photo);
        if (photo is not null)
            canvas.DrawImage(photo, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    private SKSvg Read(AtlasSprite sprite) =>
        _drawings
            .GetOrAdd(
                sprite,
                drawn => new Lazy<SKSvg>(() =>
                {
                    var drawing = new SKSvg();
                    drawing.Settings.TypefaceProviders?.Insert(0, fonts);
                    drawing.FromSvg(drawn.Svg);
                    return drawing;
                })
            )
            .Value;
}
