using System.Buffers.Binary;

namespace Keel;

/// <summary>
/// Makes textures of PNG and JPEG files, of the game's own and of downloaded ones. Without a window only their size is read.
/// </summary>
public class PictureReader
{
    /// <exception cref="InvalidDataException">The data is no such picture.</exception>
    public virtual Texture Read(string name, byte[] data)
    {
        (int width, int height) = SizeOf(data) ?? throw new InvalidDataException($"{name} is no PNG or JPEG picture");
        return new Texture(name, width, height);
    }

    private static (int Width, int Height)? SizeOf(ReadOnlySpan<byte> data)
    {
        if (data.Length >= 24 && data[1..].StartsWith("PNG"u8))
            return (BinaryPrimitives.ReadInt32BigEndian(data[16..]), BinaryPrimitives.ReadInt32BigEndian(data[20..]));
        if (data.Length < 4 || data[0] != 0xFF || data[1] != 0xD8) return null;
        for (int at = 2; at + 9 <= data.Length && data[at] == 0xFF;)
        {
            // Frame headers are C0 to CF, but for three tables in between.
            int marker = data[at + 1];
            if (marker is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC))
                return (BinaryPrimitives.ReadUInt16BigEndian(data[(at + 7)..]), BinaryPrimitives.ReadUInt16BigEndian(data[(at + 5)..]));
            at += 2 + BinaryPrimitives.ReadUInt16BigEndian(data[(at + 2)..]);
        }
        return null;
    }
}
