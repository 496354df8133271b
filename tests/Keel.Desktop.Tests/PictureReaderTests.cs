/*
 * Holds two picture readers to the same answers: PictureReader, asked here only for the size, and
 * SkiaPictureReader, which also gives the pixels.
 */
using SkiaSharp;

namespace Keel.Desktop.Tests;

public sealed class PictureReaderTests
{
    [Theory]
    [InlineData(SKEncodedImageFormat.Png)]
    [InlineData(SKEncodedImageFormat.Jpeg)]
    [InlineData(SKEncodedImageFormat.Webp)]
    public void A_picture_has_the_same_size_with_and_without_its_pixels(SKEncodedImageFormat format)
    {
        // The sides differ, so swapping width and height would be noticed.
        using var drawn = new SKBitmap(30, 20);
        drawn.Erase(new SKColor(255, 0, 0));
        byte[] data = drawn.Encode(format, 90).ToArray();
        Texture size = new PictureReader().Read("a", data),
            full = new SkiaPictureReader().Read("a", data);
        Assert.Equal((30, 20, 30, 20), (size.Width, size.Height, full.Width, full.Height));
        // The ranges leave room for lossy formats. Red must come first: with red and blue swapped,
        // the first byte would be near 0.
        Assert.InRange(full.Pixels[0], 250, 255);
        Assert.InRange(full.Pixels[1], 0, 5);
    }

    [Fact]
    public void What_is_no_picture_is_refused()
    {
        // Assert.Throws takes only this exact type, so an index error on short data would fail the
        // test.
        foreach (byte[] data in new byte[][] { [], "<html>"u8.ToArray(), [0xFF, 0xD8, 0xFF, 0xC0, 0, 0], [0x89, 0x50, 0x4E, 0x47] })
        {
            Assert.Throws<InvalidDataException>(() => new PictureReader().Read("a", data));
            Assert.Throws<InvalidDataException>(() => new SkiaPictureReader().Read("a", data));
        }
    }
}
