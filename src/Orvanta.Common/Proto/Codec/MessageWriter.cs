using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Orvanta.Common.proto;

/// <summary>A reusable buffer that messages are written into, one field after another.</summary>
/// <remarks>
/// Lengths stand before what they measure but are known only after it. So one byte is left free for them, and the
/// rarer long content is moved up to make room: cheaper than measuring every message first.
/// </remarks>
public sealed class MessageWriter(int capacity = 256)
{
    private const int MaxTag = 5;
    private const int MaxVarint = 10;
    private const int LargestKept = 1 << 20;

    [ThreadStatic]
    private static MessageWriter? s_shared;

    private byte[] _buffer = new byte[capacity];
    private int _position;

    /// <summary>What was written since the last <see cref="Clear"/>.</summary>
    public ReadOnlySpan<byte> Written => _buffer.AsSpan(0, _position);

    public void Clear() => _position = 0;

    /// <summary>Appends a message's fields, without a length or a tag of its own.</summary>
    public void Append(WireMessage message)
    {
        ArgumentNullException.ThrowIfNull(message);
        message.WriteFields(this);
    }

    /// <summary>This thread's own writer, empty. It is free again as soon as its bytes were copied.</summary>
    internal static MessageWriter Shared()
    {
        MessageWriter? writer = s_shared;
        if (writer is null || writer._buffer.Length > LargestKept)
            s_shared = writer = new MessageWriter(1024);
        writer.Clear();
        return writer;
    }

    internal void Int32(uint tag, int value) => Varint(tag, (ulong)(long)value);

    internal void Int64(uint tag, long value) => Varint(tag, (ulong)value);

    internal void UInt64(uint tag, ulong value) => Varint(tag, value);

    internal void Bool(uint tag, bool value) => Varint(tag, value ? 1UL : 0UL);

    internal void Varint(uint tag, ulong value)
    {
        ref byte start = ref Reserve(MaxTag + MaxVarint);
        ref byte at = ref Put(ref Put(ref start, tag), value);
        Advance(ref start, ref at);
    }

    internal void Double(uint tag, double value)
    {
        ref byte start = ref Reserve(MaxTag + sizeof(double));
        ref byte at = ref Put(ref start, tag);
        long bits = BitConverter.DoubleToInt64Bits(value);
        Unsafe.WriteUnaligned(ref at, BitConverter.IsLittleEndian ? bits : BinaryPrimitives.ReverseEndianness(bits));
        Advance(ref start, ref Unsafe.Add(ref at, sizeof(double)));
    }

    internal void Float(uint tag, float value)
    {
        ref byte start = ref Reserve(MaxTag + sizeof(float));
        ref byte at = ref Put(ref start, tag);
        int bits = BitConverter.SingleToInt32Bits(value);
        Unsafe.WriteUnaligned(ref at, BitConverter.IsLittleEndian ? bits : BinaryPrimitives.ReverseEndianness(bits));
        Advance(ref start, ref Unsafe.Add(ref at, sizeof(float)));
    }

    internal void Text(uint tag, string? value)
    {
        if (value is not null)
            TextElement(tag, value);
    }

    internal void TextElement(uint tag, string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        // Every character takes one to three bytes; for plain ASCII the length's own width is then right at once.
        int width = VarintSize((uint)value.Length);
        ref byte start = ref Reserve(checked(MaxTag + MaxVarint + 3 * value.Length));
        Advance(ref start, ref Put(ref start, tag));
        int content = _position + width;
        _position = content + Encoding.UTF8.GetBytes(value, _buffer.AsSpan(content));
        PutLength(content, width);
    }

    internal void Bytes(uint tag, byte[]? value)
    {
        if (value is not null)
            BytesElement(tag, value);
    }

    internal void BytesElement(uint tag, byte[] value)
    {
        ArgumentNullException.ThrowIfNull(value);
        Varint(tag, (uint)value.Length);
        Raw(value);
    }

    internal void Message(uint tag, WireMessage? value)
    {
        if (value is not null)
            MessageElement(tag, value);
    }

    internal void MessageElement(uint tag, WireMessage value)
    {
        ref byte start = ref Reserve(MaxTag + 1);
        Advance(ref start, ref Put(ref start, tag));
        int content = ++_position;
        value.WriteFields(this);
        PutLength(content, 1);
    }

    internal void Raw(ReadOnlySpan<byte> bytes)
    {
        Reserve(bytes.Length);
        bytes.CopyTo(_buffer.AsSpan(_position));
        _position += bytes.Length;
    }

    internal ProtoException NoSuchMember(string enumeration, int value) =>
        new($"No wire-value is mapped to the enum {enumeration}.{value} at position {_position}");

    /// <summary>Writes the length of what begins at <paramref name="content"/> into the room left before it.</summary>
    private void PutLength(int content, int room)
    {
        int length = _position - content;
        int width = VarintSize((uint)length);
        if (width != room)
        {
            Reserve(width - room);
            _buffer.AsSpan(content, length).CopyTo(_buffer.AsSpan(content + width - room));
            _position += width - room;
        }
        Put(ref _buffer[content - room], (uint)length);
    }

    private static int VarintSize(uint value) => (BitOperations.Log2(value | 1) * 9 + 73) / 64;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ref byte Reserve(int count)
    {
        if (_buffer.Length - _position < count)
            Grow(count);
        return ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(_buffer), _position);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Advance(ref byte from, ref byte to) => _position += (int)Unsafe.ByteOffset(ref from, ref to);

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Grow(int count)
    {
        long needed = (long)_position + count;
        if (needed > Array.MaxLength)
            throw new ProtoException("Message is too large");
        Array.Resize(ref _buffer, (int)Math.Min(Array.MaxLength, Math.Max(2L * _buffer.Length, needed)));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ref byte Put(ref byte at, ulong value)
    {
        while (value >= 0x80)
        {
            at = (byte)(value | 0x80);
            at = ref Unsafe.Add(ref at, 1);
            value >>= 7;
        }
        at = (byte)value;
        return ref Unsafe.Add(ref at, 1);
    }
}
