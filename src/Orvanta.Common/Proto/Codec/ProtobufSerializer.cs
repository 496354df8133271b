using System.Collections.Frozen;

namespace Orvanta.Common.proto;

/// <summary>The table of all wire types: finds one by name or class, and carries values whose type only runs show.</summary>
/// <remarks>Code that knows its message uses the message's own <see cref="WireMessage.ToBytes"/> and <see cref="WireMessage.Decode{T}"/>.</remarks>
public sealed partial class ProtobufSerializer
{
    private static readonly KnownType[] Types = ListTypes();
    private static readonly FrozenDictionary<Type, int> KeyOfType =
        Types.Select((type, key) => (type.Type, key)).ToFrozenDictionary(t => t.Type, t => t.key);
    private static readonly FrozenDictionary<string, Type> TypeOfName =
        Types.Where(type => !type.Type.IsNested).ToFrozenDictionary(type => type.Type.Name, type => type.Type);

    /// <summary>All message classes and enumerations that can travel; an index here is the type's key.</summary>
    public static IReadOnlyList<Type> KnownTypes { get; } = Array.ConvertAll(Types, type => type.Type);

    /// <summary>The type of this name, with or without its namespace; null when there is none.</summary>
    public static Type? FindType(string name)
    {
        const string prefix = "Orvanta.Common.proto.";
        return TypeOfName.GetValueOrDefault(name.StartsWith(prefix, StringComparison.Ordinal) ? name[prefix.Length..] : name);
    }

    /// <summary>The type's key, -1 for a type that cannot travel. A key never leaves the process.</summary>
    public int GetKeyImpl(Type type) => KeyOfType.GetValueOrDefault(type, -1);

    /// <summary>Writes a message's fields, or an enumeration as field 1; an unknown key writes nothing.</summary>
    public void Serialize(int key, object value, MessageWriter writer)
    {
        if ((uint)key < (uint)Types.Length)
            Types[key].Write(value, writer);
    }

    /// <summary>Reads into the existing message, or a new one; null for an unknown key.</summary>
    public object? Deserialize(int key, object? existing, ReadOnlySpan<byte> bytes) =>
        (uint)key < (uint)Types.Length ? Types[key].Read(existing, bytes) : null;
}
