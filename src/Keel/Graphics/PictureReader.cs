using System.Buffers.Binary;

namespace Keel;

/// <summary>
/// Makes textures of PNG, JPEG and WebP files, the game's own and downloaded ones. Without a window only their size is read.
/// </summary>
public class PictureReader
{
    /// <exception cref="InvalidDataException">The data is no such picture.</exception>
    public virtual Texture Read(string name, byte[] data)
    {
        (int width, int height) = SizeOf(data) ?? throw new InvalidDataException($"{name} is no PNG, JPEG or WebP picture");
        return new Texture(name, width, height);
    }

    private static (int Width, int Height)? SizeOf(ReadOnlySpan<byte> data)
    {
        if (data.Length >= 24 && data[1..].StartsWith("PNG"u8))
            return (BinaryPrimitives.ReadInt32BigEndian(data[16..]), BinaryPrimitives.ReadInt32BigEndian(data[20..]));
        if (data.Length >= 30 && data.StartsWith("RIFF"u8) && data[8..].StartsWith("WEBPVP8"u8))
            return SizeOfWebP(data);
        if (data.Length < 4 || data[0] != 0xFF || data[1] != 0xD8)
            return null;
        for (int at = 2; at + 9 <= data.Length && data[at] == 0xFF; )
        {
            // Frame headers are C0 to CF, but for three tables in between.
            int marker = data[at + 1];
            if (marker is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC))
                return (BinaryPrimitives.ReadUInt16BigEndian(data[(at + 7)..]), BinaryPrimitives.ReadUInt16BigEndian(data[(at + 5)..]));
            at += 2 + BinaryPrimitives.ReadUInt16BigEndian(data[(at + 2)..]);
        }
        return null;
    }

    /// <summary>Each of the three kinds stores it differently: lossy, lossless, and extended.</summary>
    private static (int Width, int Height)? SizeOfWebP(ReadOnlySpan<byte> data) =>
        (char)data[15] switch
        {
            ' ' => (Bits(data[26..], 0, 14), Bits(data[26..], 16, 14)),
            'L' => (Bits(data[21..], 0, 14) + 1, Bits(data[21..], 14, 14) + 1),
            'X' => (Bits(data[24..], 0, 24) + 1, Bits(data[26..], 8, 24) + 1),
            _ => null,
        };

    private static int Bits(ReadOnlySpan<byte> data, int first, int count) =>
        (int)(BinaryPrimitives.ReadUInt32LittleEndian(data) >> first) & (1 << count) - 1;
}
