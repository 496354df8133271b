using System.Buffers.Binary;

namespace Keel;

/// <summary>A sound as it is stored: a whole QOA file of two channels.</summary>
public sealed class SoundClip
{
    /// <summary>Samples a second of every clip.</summary>
    public const int Rate = 44100;

    /// <exception cref="InvalidDataException">The data is no such file.</exception>
    public SoundClip(string name, byte[] data)
    {
        if (
            data.Length < 16
            || !data.AsSpan().StartsWith("qoaf"u8)
            || BinaryPrimitives.ReadInt32BigEndian(data.AsSpan(8)) != (2 << 24 | Rate)
        )
            throw new InvalidDataException($"{name} is no QOA file of two channels at {Rate} Hz");
        (Name, Data) = (name, data);
        Length = BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(4)) / (float)Rate;
    }

    public string Name { get; }

    public byte[] Data { get; }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    /// <summary>Makes a clip that is not heard and yet takes its time.</summary>
    public static SoundClip Silence(string name, float seconds)
    {
        var head = new byte[16];
        "qoaf"u8.CopyTo(head);
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), (int)(seconds * Rate));
        BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(8), 2 << 24 | Rate);
        return new SoundClip(name, head);
    }
}
