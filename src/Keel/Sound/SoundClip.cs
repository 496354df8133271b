using System.Buffers.Binary;

namespace Keel;

/// <summary>A sound as it is stored: a whole WAV, Ogg Vorbis or QOA file.</summary>
public sealed class SoundClip
{
    /// <param name="extension">".wav", ".ogg" or ".qoa".</param>
    /// <exception cref="InvalidDataException">The data is no such file.</exception>
    public SoundClip(string name, string extension, byte[] data)
    {
        (Name, Extension, Data) = (name, extension.ToLowerInvariant(), data);
        Length = Extension switch
        {
            ".wav" => WavLength(data),
            ".qoa" => QoaLength(data),
            _ => OggLength(data),
        };
        if (!float.IsFinite(Length))
            throw new InvalidDataException($"{name} has no sample rate");
    }

    public string Name { get; }

    public string Extension { get; }

    public byte[] Data { get; }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    /// <summary>The sound output's own handle.</summary>
    public object? Uploaded { get; set; }

    /// <summary>Makes a clip of one channel from samples between -1 and 1.</summary>
    public static SoundClip FromSamples(string name, int samplesPerSecond, ReadOnlySpan<float> samples)
    {
        var data = new byte[44 + samples.Length * 2];
        Span<byte> d = data;
        "RIFF"u8.CopyTo(d);
        BinaryPrimitives.WriteInt32LittleEndian(d[4..], data.Length - 8);
        "WAVEfmt "u8.CopyTo(d[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(d[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(d[20..], 1);
        BinaryPrimitives.WriteInt16LittleEndian(d[22..], 1);
        BinaryPrimitives.WriteInt32LittleEndian(d[24..], samplesPerSecond);
        BinaryPrimitives.WriteInt32LittleEndian(d[28..], samplesPerSecond * 2);
        BinaryPrimitives.WriteInt16LittleEndian(d[32..], 2);
        BinaryPrimitives.WriteInt16LittleEndian(d[34..], 16);
        "data"u8.CopyTo(d[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(d[40..], samples.Length * 2);
        for (int i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(d[(44 + i * 2)..], (short)(Math.Clamp(samples[i], -1, 1) * short.MaxValue));
        return new SoundClip(name, ".wav", data);
    }

    private static float WavLength(ReadOnlySpan<byte> data)
    {
        if (data.Length < 12 || !data.StartsWith("RIFF"u8))
            throw new InvalidDataException("This is no WAV file");
        int bytesPerSecond = 0;
        for (int at = 12; at + 8 <= data.Length; )
        {
            ReadOnlySpan<byte> chunk = data[at..];
            uint size = BinaryPrimitives.ReadUInt32LittleEndian(chunk[4..]);
            if (chunk.StartsWith("fmt "u8) && chunk.Length >= 20)
                bytesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(chunk[16..]);
            if (chunk.StartsWith("data"u8))
                return Math.Min(size, (uint)chunk.Length - 8) / (float)bytesPerSecond;
            if (size > int.MaxValue - at - 9)
                break;
            at += 8 + (int)size + (int)(size & 1);
        }
        throw new InvalidDataException("This WAV file has no sound in it");
    }

    /// <summary>The last page says how many samples came before its end.</summary>
    private static float OggLength(ReadOnlySpan<byte> data)
    {
        int header = data.IndexOf("\u0001vorbis"u8),
            last = data.LastIndexOf("OggS"u8);
        if (header < 0 || header + 16 > data.Length || last < 0 || last + 14 > data.Length)
            throw new InvalidDataException("This is no Ogg Vorbis file");
        float samplesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(data[(header + 12)..]);
        return BinaryPrimitives.ReadInt64LittleEndian(data[(last + 6)..]) / samplesPerSecond;
    }

    /// <summary>The number of samples stands in the file's head, their rate in that of the first frame.</summary>
    private static float QoaLength(ReadOnlySpan<byte> data)
    {
        if (data.Length < 16 || !data.StartsWith("qoaf"u8))
            throw new InvalidDataException("This is no QOA file");
        return BinaryPrimitives.ReadUInt32BigEndian(data[4..]) / (float)(BinaryPrimitives.ReadUInt32BigEndian(data[8..]) & 0xFFFFFF);
    }
}
