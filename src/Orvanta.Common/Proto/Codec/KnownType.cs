/*
 * Pairs a runtime type with the code that writes and reads its values, so that callers can handle
 * messages and bare enumerations alike through Write and Read.
 */
namespace Orvanta.Common.proto;

/// <summary>One line of the type table.</summary>
internal abstract class KnownType(Type type)
{
    public Type Type { get; } = type;

    public abstract void Write(object value, MessageWriter writer);

    public abstract object Read(object? existing, ReadOnlySpan<byte> bytes);
}

internal sealed class KnownMessage(Type type, Func<WireMessage> create) : KnownType(type)
{
    public override void Write(object value, MessageWriter writer)
    {
        // Compares the exact type, so an instance of a derived class is refused too.
        if (value.GetType() != Type)
            throw new InvalidOperationException("Unexpected sub-type: " + value.GetType().FullName);
        writer.Append((WireMessage)value);
    }

    public override object Read(object? existing, ReadOnlySpan<byte> bytes)
    {
        // Given an existing message, merges into that object and returns it; otherwise fills a new
        // one.
        var message = (WireMessage?)existing ?? create();
        message.MergeFrom(bytes);
        return message;
    }
}

/// <summary>An enumeration that travels by itself stands in field 1.</summary>
internal sealed class KnownEnum(Type type, Func<int, bool> isMember) : KnownType(type)
{
    public override void Write(object value, MessageWriter writer)
    {
        var number = (int)value;
        // The tag 1 << 3 is 8: field 1 as a varint. A number outside the enumeration throws before
        // anything is written.
        writer.Int32(1 << 3, isMember(number) ? number : throw writer.NoSuchMember(Type.FullName!, number));
    }

    public override object Read(object? existing, ReadOnlySpan<byte> bytes)
    {
        var reader = new MessageReader(bytes);
        // Empty input reads as 0, which must then be a member as well.
        var number = reader.Next() ? reader.Int32() : 0;
        return Enum.ToObject(Type, isMember(number) ? number : throw MessageReader.NoSuchMember(Type.FullName!, number));
    }
}
