namespace Orvanta.Common.proto;

/// <summary>Finds the wire types by name, and carries values whose type shows only at run time.</summary>
/// <remarks>
/// Code that knows its message uses the message's own <see cref="WireMessage.ToBytes"/> and <see cref="WireMessage.Decode{T}"/>.
/// There is no list of the 512 types to fill at the start: each is looked up when it is first needed.
/// </remarks>
public static class ProtobufSerializer
{
    private const string Namespace = "Orvanta.Common.proto";

    /// <summary>All message classes and enumerations that can travel.</summary>
    public static IEnumerable<Type> KnownTypes => typeof(WireMessage).Assembly.GetTypes().Where(IsKnown);

    public static bool IsKnown(Type type) =>
        type.IsSubclassOf(typeof(WireMessage)) || (type.IsEnum && type.IsVisible && type.Namespace == Namespace);

    /// <summary>The wire type of this name, with or without its namespace; null when there is none.</summary>
    public static Type? FindType(string name)
    {
        string qualified = name.StartsWith(Namespace + ".", StringComparison.Ordinal) ? name : Namespace + "." + name;
        return typeof(WireMessage).Assembly.GetType(qualified) is { } type && IsKnown(type) ? type : null;
    }

    /// <summary>Writes a message's fields, or an enumeration's member as field 1.</summary>
    public static void Serialize(object value, MessageWriter writer)
    {
        if (value is WireMessage message)
            writer.Append(message);
        else if (IsKnown(value.GetType()))
            writer.Int32(
                1 << 3,
                Enum.IsDefined(value.GetType(), value) ? (int)value : throw writer.NoSuchMember(value.GetType().FullName!, (int)value)
            );
        else
            throw new ArgumentException($"{value.GetType()} is no wire type", nameof(value));
    }

    /// <summary>Reads a new message or an enumeration's member.</summary>
    /// <exception cref="ProtoException">The bytes are no value of this type.</exception>
    public static object Deserialize(Type type, ReadOnlySpan<byte> bytes)
    {
        if (!IsKnown(type))
            throw new ArgumentException($"{type} is no wire type", nameof(type));
        if (type.IsEnum)
        {
            var reader = new MessageReader(bytes);
            int number = reader.Next() ? reader.Int32() : 0;
            return Enum.IsDefined(type, number) ? Enum.ToObject(type, number) : throw MessageReader.NoSuchMember(type.FullName!, number);
        }
        var message = (WireMessage)Activator.CreateInstance(type)!;
        message.MergeFrom(bytes);
        return message;
    }
}
