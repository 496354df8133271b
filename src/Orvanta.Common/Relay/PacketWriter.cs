using System.Buffers;
using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Hawser;

/// <summary>Writes relay frames one after the other into a reused buffer. Everything is little-endian.</summary>
public sealed class PacketWriter : IBufferWriter<byte>
{
    private byte[] _bytes = new byte[256];
    private int _frameStart;

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Written => _bytes.AsSpan(0, Length);

    public void Clear() => Length = _frameStart = 0;

    public PacketWriter Begin(Packet id)
    {
        _frameStart = Length;
        return Write(0).Write((byte)id);
    }

    /// <summary>Fills in the length of the open frame and returns all frames written so far.</summary>
    public ReadOnlySpan<byte> End()
    {
        BinaryPrimitives.WriteInt32LittleEndian(_bytes.AsSpan(_frameStart), Length - _frameStart - sizeof(int));
        _frameStart = Length;
        return Written;
    }

    /// <summary>Drops the open frame.</summary>
    public void Cancel() => Length = _frameStart;

    /// <summary>A number, bool, vector or quaternion, as it lies in memory.</summary>
    public PacketWriter Write<T>(T value)
        where T : unmanaged => WriteBytes(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));

    public PacketWriter WriteBytes(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(GetSpan(bytes.Length));
        Length += bytes.Length;
        return this;
    }

    public PacketWriter WriteString(string? text)
    {
        int count = Encoding.UTF8.GetByteCount(text ??= "");
        uint rest = (uint)count;
        for (; rest > 0x7F; rest >>= 7)
            Write((byte)(rest | 0x80));
        Write((byte)rest);
        Advance(Encoding.UTF8.GetBytes(text, GetSpan(count)));
        return this;
    }

    /// <summary>One byte for 0 to 254, else 255 and four more.</summary>
    public PacketWriter WriteCount(int count) => count is >= 0 and < 255 ? Write((byte)count) : Write((byte)255).Write(count);

    public void Advance(int count) => Length += count;

    public Span<byte> GetSpan(int sizeHint = 0) => GetMemory(sizeHint).Span;

    public Memory<byte> GetMemory(int sizeHint = 0)
    {
        int needed = Length + Math.Max(sizeHint, 1);
        if (needed > _bytes.Length)
            Array.Resize(ref _bytes, (int)BitOperations.RoundUpToPowerOf2((uint)needed));
        return _bytes.AsMemory(Length);
    }

    internal Span<byte> WrittenFrom(int offset) => _bytes.AsSpan(offset, Length - offset);
}
