/*
 * Turns the loosely typed arguments of remote calls into bytes and back. WriteArguments puts a
 * count before the values and hands each to WriteObject, which picks a prefix from the value's
 * runtime type; ReadArguments and ReadObject undo this in the same order, with ReadValue decoding
 * single values and array elements. The prefix numbers in WriteObject and ReadValue must agree,
 * because nothing else on the wire tells the kind or size of a value.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Hawser;

/// <summary>
/// The arguments of remote calls and creations: each a prefix byte and its value. A peer can name only the kinds listed here, never a
/// type of its choice.
/// </summary>
public static class Serialization
{
    /// <summary>
    /// Added to an element's prefix to mark an array: Vector4 is 10, so Vector4[] travels as 110.
    /// </summary>
    private const byte ArrayPrefix = 100,
        SelfSerializing = 253;

    public static PacketWriter WriteArguments(this PacketWriter writer, object?[] arguments)
    {
        writer.WriteCount(arguments.Length);
        foreach (object? argument in arguments)
            writer.WriteObject(argument);
        return writer;
    }

    /// <summary>
    /// Takes the reader by reference, so that the caller goes on behind the last argument.
    /// </summary>
    public static object?[] ReadArguments(this ref PacketReader reader)
    {
        int count = reader.ReadCount();
        // No call has more, and a null takes one byte on the wire but eight in memory.
        if (count > byte.MaxValue)
            throw new InvalidDataException($"{count} arguments");
        object?[] arguments = count == 0 ? [] : new object?[count];
        for (int i = 0; i < count; i++)
            arguments[i] = reader.ReadObject();
        return arguments;
    }

    /// <summary>
    /// Matches the exact runtime type: a boxed enum is no int here and must be cast first, or it
    /// ends in the ArgumentException. A new kind needs its prefix in ReadValue too.
    /// </summary>
    public static PacketWriter WriteObject(this PacketWriter writer, object? value) =>
        value switch
        {
            null => writer.Write((byte)0),
            bool v => writer.Write((byte)1).Write(v),
            byte v => writer.Write((byte)2).Write(v),
            ushort v => writer.Write((byte)3).Write(v),
            int v => writer.Write((byte)4).Write(v),
            uint v => writer.Write((byte)5).Write(v),
            float v => writer.Write((byte)6).Write(v),
            string v => writer.Write((byte)7).WriteString(v),
            Vector2 v => writer.Write((byte)8).Write(v),
            Vector3 v => writer.Write((byte)9).Write(v),
            Vector4 v => writer.Write((byte)10).Write(v),
            Quaternion v => writer.Write((byte)11).Write(v),
            double v => writer.Write((byte)15).Write(v),
            short v => writer.Write((byte)16).Write(v),
            long v => writer.Write((byte)18).Write(v),
            ulong v => writer.Write((byte)19).Write(v),
            Vector4[] v => writer.Write((byte)(ArrayPrefix + 10)).WriteCount(v.Length).WriteBytes(MemoryMarshal.AsBytes(v.AsSpan())),
            CustomBulletsPacket v => v.Serialize(writer.Write(SelfSerializing).WriteString(nameof(CustomBulletsPacket))),
            _ => throw new ArgumentException($"A {value.GetType().Name} cannot be sent"),
        };

    public static object? ReadObject(this ref PacketReader reader)
    {
        byte prefix = reader.Read<byte>();
        if (prefix == 0)
            return null;
        // Must come before the array case, since 253 is also above ArrayPrefix and would be taken
        // for an array of kind 153.
        if (prefix == SelfSerializing)
            return reader.ReadString() == nameof(CustomBulletsPacket)
                ? CustomBulletsPacket.Deserialize(ref reader)
                : throw new InvalidDataException("A value names an unknown type");
        if (prefix <= ArrayPrefix)
            return ReadValue(ref reader, prefix);
        // The list grows as elements are really read. They share the one prefix, so an array holds
        // neither nulls nor arrays, and a Vector4[] comes back as an object[] of boxed vectors.
        var elements = new List<object>();
        for (int left = reader.ReadCount(); left > 0; left--)
            elements.Add(ReadValue(ref reader, prefix - ArrayPrefix));
        return elements.ToArray();
    }

    /// <summary>
    /// Gets the bare kind, with ArrayPrefix already taken off for elements; 110 arrives as 10.
    /// </summary>
    private static object ReadValue(ref PacketReader reader, int prefix) =>
        prefix switch
        {
            1 => reader.ReadBool(),
            2 => reader.Read<byte>(),
            3 => reader.Read<ushort>(),
            4 => reader.Read<int>(),
            5 => reader.Read<uint>(),
            6 => reader.ReadFloat(),
            7 => reader.ReadString(),
            8 => new Vector2(reader.ReadFloat(), reader.ReadFloat()),
            9 => reader.ReadVector3(),
            10 => new Vector4(reader.ReadVector3(), reader.ReadFloat()),
            11 => reader.ReadQuaternion(),
            15 => reader.Read<double>(),
            16 => reader.Read<short>(),
            18 => reader.Read<long>(),
            19 => reader.Read<ulong>(),
            _ => throw new InvalidDataException($"Unknown value prefix {prefix}"),
        };
}
