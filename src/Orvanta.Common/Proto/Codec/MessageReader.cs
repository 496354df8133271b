/*
 * Decodes the tag-and-value format of protocol buffers in one forward pass over the caller's
 * bytes. Next reads a field's header into the current tag; a value method, List with More, or
 * UnknownField must then consume the value before Next is called again. Value methods pick their
 * decoding by the tag's wire type and throw ProtoException on one they cannot read. Nested
 * messages and packed lists use the same reader with its end moved inwards for a while, so
 * position, end, tag and run state are shared by all levels.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Orvanta.Common.proto;

/// <summary>Walks through the fields of a message's encoding; every length is checked before anything is taken.</summary>
internal ref struct MessageReader(ReadOnlySpan<byte> data)
{
    /// <summary>Unknown groups that nest deeper only mean to exhaust the stack. Messages cannot: the schema has no cycles.</summary>
    private const int MaxGroupDepth = 64;

    /// <summary>Byte arrays sent in very many pieces only mean to keep us copying.</summary>
    private const long MaxJoined = 1 << 28;
    private const int MaxVarint = 10;

    /// <summary>
    /// Reads through this reference have no bounds check of their own, so a position must be
    /// compared with _end before it is used.
    /// </summary>
    private readonly ref byte _data = ref MemoryMarshal.GetReference(data);
    private int _position;
    /// <summary>
    /// End of the innermost message or packed block being read, not of the whole data; Message and
    /// More put the outer end back.
    /// </summary>
    private int _end = data.Length;
    private int _fieldStart;
    private uint _tag;
    /// <summary>
    /// Bytes copied again by joining, summed over the whole reader and not per field.
    /// </summary>
    private long _joined;
    private Run _run;
    private int _endAfterRun;

    private enum Run
    {
        First,
        Next,
        Packed,
    }

    /// <summary>Number of the field that <see cref="Next"/> came to.</summary>
    public readonly int Field => (int)(_tag >> 3);

    private readonly WireType Type => (WireType)(_tag & 7);

    /// <summary>Goes to the next field; false at the end of the message.</summary>
    public bool Next()
    {
        if (_position == _end)
            return false;
        _fieldStart = _position;
        ulong tag = Varint();
        // A tag below 8 would mean field number 0; the smallest accepted one, 8, is field 1 as a
        // varint.
        if (tag is < 8 or > uint.MaxValue)
            throw new ProtoException($"Invalid field in source data: {tag >> 3}");
        _tag = (uint)tag;
        return true;
    }

    public long Int64() => Type == WireType.Varint ? (long)Varint() : FixedInt64();

    /// <summary>
    /// Keeps the low 32 bits, so -1 sent as a ten-byte varint comes back as -1, and larger numbers
    /// are cut without an error.
    /// </summary>
    public int Int32() => (int)Int64();

    /// <summary>
    /// Fixed32 is read here because Int64 would extend its sign: FF FF FF FF must give 4294967295,
    /// not the 64-bit pattern of -1.
    /// </summary>
    public ulong UInt64() => Type == WireType.Fixed32 ? BinaryPrimitives.ReadUInt32LittleEndian(Take(sizeof(uint))) : (ulong)Int64();

    public bool Bool() =>
        Int64() switch
        {
            0 => false,
            1 => true,
            _ => throw new ProtoException("Unexpected boolean value"),
        };

    public double Double() =>
        Type switch
        {
            WireType.Fixed64 => BinaryPrimitives.ReadDoubleLittleEndian(Take(sizeof(double))),
            WireType.Fixed32 => BinaryPrimitives.ReadSingleLittleEndian(Take(sizeof(float))),
            _ => throw WrongType(),
        };

    public float Float() => (float)Double();

    public string Text() => Encoding.UTF8.GetString(Take(BlockLength()));

    public byte[] Bytes() => Take(BlockLength()).ToArray();

    /// <summary>Bytes that continue those which the field already holds.</summary>
    public byte[] Bytes(byte[]? held)
    {
        if (held is not { Length: > 0 })
            return Bytes();
        // Each join copies what is held once more, so the cost grows with the square of the
        // pieces: four pieces of 1000 bytes add 1000, 2000 and 3000.
        _joined += held.Length;
        if (_joined > MaxJoined)
            throw new ProtoException("Byte array comes in too many pieces");
        return [.. held, .. Take(BlockLength())];
    }

    public T Message<T>(T message)
        where T : WireMessage
    {
        int length = BlockLength();
        (int end, uint tag) = (_end, _tag);
        // BlockLength has checked that the block fits in the current end, so a nested message
        // cannot read into its parent's fields.
        _end = _position + length;
        message.ReadFields(ref this);
        // If this was one of several, what follows is the next one, however the lists within it ended.
        (_end, _tag, _run) = (end, tag, Run.Next);
        return message;
    }

    /// <summary>Begins a repeated field: its list, with room for all values that follow each other here.</summary>
    /// <remarks>Then <see cref="More"/> goes from value to value, be they packed in one block or one to a field.</remarks>
    public List<T> List<T>(ref List<T>? held, WireType element)
    {
        _run = Run.First;
        if (Type == WireType.Block && element != WireType.Block)
        {
            int length = BlockLength();
            _endAfterRun = _end;
            _end = _position + length;
            // Gives the tag the element's wire type, since the value methods check it for each
            // value. Field 4 as a block, 34, becomes 32 for varints.
            _tag = _tag & ~7u | (uint)element;
            _run = Run.Packed;
        }
        // Room is made for values that are really there; a malformed run throws here, before the
        // list is allocated.
        int count = CountRun();
        if (held is null)
            held = new List<T>(count);
        else
            held.EnsureCapacity(held.Count + count);
        return held;
    }

    public bool More()
    {
        // Call this until it returns false: only then does a packed run restore the outer end. The
        // first value of an unpacked run has had its header read by Next already, so that step
        // reads nothing.
        switch (_run)
        {
            case Run.Next:
                return NextIsSame();
            case Run.First:
                _run = Run.Next;
                return true;
            default:
                if (_position < _end)
                    return true;
                _end = _endAfterRun;
                return false;
        }
    }

    /// <summary>The field as it came, header and value.</summary>
    public ReadOnlySpan<byte> UnknownField()
    {
        SkipValue(Type, Field, 0);
        // A view into the source data and not a copy, from the header's first byte to the value's
        // last.
        return MemoryMarshal.CreateReadOnlySpan(ref Unsafe.Add(ref _data, _fieldStart), _position - _fieldStart);
    }

    public static ProtoException NoSuchMember(string enumeration, int value) =>
        new($"No {enumeration} enum is mapped to the wire-value {value}");

    private long FixedInt64() =>
        Type switch
        {
            WireType.Fixed64 => BinaryPrimitives.ReadInt64LittleEndian(Take(sizeof(long))),
            WireType.Fixed32 => BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int))),
            _ => throw WrongType(),
        };

    private void SkipValue(WireType type, int field, int depth)
    {
        switch (type)
        {
            case WireType.Varint:
                Varint();
                break;
            case WireType.Fixed64:
                Take(sizeof(long));
                break;
            case WireType.Fixed32:
                Take(sizeof(int));
                break;
            case WireType.Block:
                Take(Length());
                break;
            case WireType.StartGroup when depth < MaxGroupDepth:
                // A group ends at the end tag with its own field number: for field 2, start 19 and
                // end 20. A stray end tag, or a group nested too deep, falls through to the
                // exception.
                for (ulong tag = Varint(); tag != ((ulong)field << 3 | (uint)WireType.EndGroup); tag = Varint())
                    SkipValue((WireType)(tag & 7), (int)(tag >> 3), depth + 1);
                break;
            default:
                throw WrongType();
        }
    }

    private readonly int CountRun()
    {
        // A copy of the struct, so counting moves only the copy's position, end and run state.
        MessageReader ahead = this;
        int count = 0;
        for (; ahead.More(); count++)
            ahead.SkipValue(ahead.Type, ahead.Field, 0);
        return count;
    }

    /// <summary>Steps over the next field's header if it is the same as this one's.</summary>
    private bool NextIsSame()
    {
        int position = _position;
        // Compares just the first byte of the expected header, which rules out most other fields
        // cheaply. Tags 130 and 258 both begin with 82 hex, so the full tag is compared next and
        // the position put back if it differs.
        if (position == _end || At(position) != (byte)(_tag < 0x80 ? _tag : _tag | 0x80))
            return false;
        if (Varint() == _tag)
            return true;
        _position = position;
        return false;
    }

    private int BlockLength() => Type == WireType.Block ? Length() : throw WrongType();

    private int Length()
    {
        ulong length = Varint();
        // Compared as unsigned before the cast, so a huge length cannot turn into a negative int.
        return length <= (ulong)(_end - _position) ? (int)length : throw Truncated();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ulong Varint()
    {
        if (_position < _end && At(_position) is var first and < 0x80)
        {
            _position++;
            return first;
        }
        return LongVarint();
    }

    private ulong LongVarint()
    {
        ref byte start = ref Unsafe.Add(ref _data, _position);
        int most = Math.Min(_end - _position, MaxVarint);
        ulong value = 0UL;
        for (int i = 0; i < most; i++)
        {
            ulong part = Unsafe.Add(ref start, i);
            // Seven bits a byte, lowest first: AC 02 hex gives 44 + (2 << 7) = 300. Of a tenth
            // byte only the lowest bit still fits.
            value |= (part & 0x7F) << 7 * i;
            if (part < 0x80)
            {
                _position += i + 1;
                return value;
            }
        }
        // Fewer than ten bytes were left, so the data broke off; otherwise ten bytes in a row all
        // asked for another.
        throw most < MaxVarint ? Truncated() : new ProtoException($"Number without end at position {_position}");
    }

    private ReadOnlySpan<byte> Take(int length)
    {
        // Subtracting from the end avoids the overflow that adding a large length to the position
        // could cause.
        if (length > _end - _position)
            throw Truncated();
        ReadOnlySpan<byte> bytes = MemoryMarshal.CreateReadOnlySpan(ref Unsafe.Add(ref _data, _position), length);
        _position += length;
        return bytes;
    }

    private readonly byte At(int position) => Unsafe.Add(ref _data, position);

    private readonly ProtoException Truncated() => new($"Field {Field} ends after the data's end at position {_position}");

    private readonly ProtoException WrongType() => new($"Field {Field} cannot have wire type {(int)Type} at position {_position}");
}
