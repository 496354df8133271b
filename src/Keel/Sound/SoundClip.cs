using System.Buffers.Binary;

namespace Keel;

/// <summary>
/// A sound as it is stored: a whole QOA file of two channels. More of them may follow in the same file: further takes, equally long, of
/// which each play takes another.
/// </summary>
public sealed class SoundClip
{
    /// <summary>Samples a second of every clip.</summary>
    public const int Rate = 44100;

    private int _take;

    /// <exception cref="InvalidDataException">The data is no such file.</exception>
    public SoundClip(string name, byte[] data)
    {
        if (
            data.Length < 16
            || !data.AsSpan().StartsWith("qoaf"u8)
            || BinaryPrimitives.ReadInt32BigEndian(data.AsSpan(8)) != (2 << 24 | Rate)
        )
            throw new InvalidDataException($"{name} is no QOA file of two channels at {Rate} Hz");
        int samples = BinaryPrimitives.ReadInt32BigEndian(data.AsSpan(4)),
            size = QoaReader.SizeOf(samples);
        Name = name;
        Length = samples / (float)Rate;
        Takes = size < data.Length ? [.. data.Chunk(size)] : [data];
    }

    public string Name { get; }

    /// <summary>The QOA file of each.</summary>
    public IReadOnlyList<byte[]> Takes { get; }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    /// <summary>Picks a take by chance, but never the same one twice in a row.</summary>
    public byte[] NextTake()
    {
        if (Takes.Count > 1)
            _take = (_take + Random.Shared.Next(1, Takes.Count)) % Takes.Count;
        return Takes[_take];
    }

    /// <summary>Makes a clip that is not heard and yet takes its time.</summary>
    public static SoundClip Silence(string name, float seconds)
    {
        byte[] head = new byte[16];
        "qoaf"u8.CopyTo(head);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), (int)(seconds * Rate));
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(8), 2 << 24 | Rate);
        return new SoundClip(name, head);
    }
}
