using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Hawser;

/// <summary>
/// Reads the body of one relay frame. Every length is checked against the bytes that are left before memory is taken; what cannot be
/// read throws <see cref="InvalidDataException"/>.
/// </summary>
public ref struct PacketReader(ReadOnlySpan<byte> bytes)
{
    public ReadOnlySpan<byte> Rest { get; private set; } = bytes;

    /// <summary>An integer or a double; the other kinds have methods that clean what a peer sent.</summary>
    public T Read<T>()
        where T : unmanaged, INumber<T> => MemoryMarshal.Read<T>(ReadBytes(Unsafe.SizeOf<T>()));

    public bool ReadBool() => Read<byte>() != 0;

    /// <summary>NaN and infinity become 0.</summary>
    public float ReadFloat() => Read<float>() is var value && float.IsFinite(value) ? value : 0;

    public Vector3 ReadVector3() => new(ReadFloat(), ReadFloat(), ReadFloat());

    public Quaternion ReadQuaternion() => new(ReadFloat(), ReadFloat(), ReadFloat(), ReadFloat());

    public ReadOnlySpan<byte> ReadBytes(int count)
    {
        ReadOnlySpan<byte> taken = Rest[..Check(count, 1)];
        Rest = Rest[count..];
        return taken;
    }

    public string ReadString()
    {
        int count = 0;
        for (int shift = 0; shift <= 28; shift += 7)
        {
            byte next = Read<byte>();
            count |= (next & 0x7F) << shift;
            if (next < 0x80)
                return Encoding.UTF8.GetString(ReadBytes(count));
        }
        throw new InvalidDataException("The length of a string does not end");
    }

    /// <summary>A number as <see cref="PacketWriter.WriteCount"/> writes it.</summary>
    public int ReadCompact() => Read<byte>() is var small and < 255 ? small : Read<int>();

    /// <summary>The count of elements that follow, each of at least so many bytes.</summary>
    public int ReadCount(int elementSize = 1) => Check(ReadCompact(), elementSize);

    private readonly int Check(int count, int elementSize) =>
        count >= 0 && (long)count * elementSize <= Rest.Length
            ? count
            : throw new InvalidDataException($"{count} elements do not fit the {Rest.Length} bytes that are left");
}
