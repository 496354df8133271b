/*
 * Turns the bytes of a picture file into a texture of four bytes a pixel, with colours not
 * multiplied by alpha. The header is read first, so that unknown formats and excessive sizes are
 * turned down before memory for the pixels is taken.
 */
using SkiaSharp;

namespace Keel.Desktop;

/// <summary>Decodes pictures with their pixels.</summary>
internal sealed class SkiaPictureReader : PictureReader
{
    /// <summary>Nothing in the game is larger, and a small download can unpack to gigabytes.</summary>
    private const int Longest = 8192;

    public override Texture Read(string name, byte[] data)
    {
        using var copy = SKData.CreateCopy(data);
        using var codec = SKCodec.Create(copy);
        if (codec is null)
            throw new InvalidDataException($"{name} is no picture");
        // At the limit of 8192 by 8192 the pixels below already take 256 MB.
        if (Math.Max(codec.Info.Width, codec.Info.Height) > Longest)
            throw new InvalidDataException($"{name} is larger than {Longest} pixels");
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        byte[] pixels = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* first = pixels)
            {
                SKCodecResult result = codec.GetPixels(info, (nint)first);
                // A file that ends too early still gives a texture with what could be decoded; any
                // other failure throws.
                if (result is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
                    throw new InvalidDataException($"{name} is damaged: {result}");
            }
        }
        return new Texture(name, info.Width, info.Height).SetPixels(pixels);
    }
}
