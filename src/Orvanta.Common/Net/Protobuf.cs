using System.Buffers;
using System.Collections;
using Orvanta.Common.proto;

namespace Orvanta.Common;

/// <summary>
/// Turns what can stand alone as a body into bytes and back. A message is encoded as itself; a plain text or number, and
/// every element of a list, is field 1 of a message that needs no class.
/// </summary>
public static class Protobuf
{
    private const uint NumberField = 1 << 3 | (uint)WireType.Varint;
    private const uint BlockField = 1 << 3 | (uint)WireType.Block;

    /// <summary>The encoding of a message, a text, a whole number or a list of these.</summary>
    public static byte[] Serialize(object instance) => Encode(instance).Written.ToArray();

    public static void Serialize(IBufferWriter<byte> dest, object instance) => dest.Write(Encode(instance).Written);

    /// <summary>Reads a message, a text, a whole number or a <see cref="List{T}"/> of these; no bytes give an empty one.</summary>
    /// <exception cref="ProtoException">The bytes are no such thing.</exception>
    public static T Deserialize<T>(byte[]? source) => (T)Deserialize(source, typeof(T));

    public static object Deserialize(ReadOnlySpan<byte> source, Type type)
    {
        if (type.IsAssignableTo(typeof(WireMessage)))
            return ProtobufSerializer.Deserialize(type, source);
        var reader = new MessageReader(source);
        if (IsList(type))
            return ReadList(ref reader, type);
        object value = type == typeof(string) ? "" : Convert.ChangeType(0, type);
        while (reader.Next())
        {
            if (reader.Field != 1)
                reader.UnknownField();
            else if (type == typeof(string))
                value = reader.Text();
            else
                value = Convert.ChangeType(reader.Int64(), type);
        }
        return value;
    }

    /// <summary>The encoding as upper-case hexadecimal digits, for stores that keep only text.</summary>
    public static string SerializeToHexString(object instance) => Convert.ToHexString(Encode(instance).Written);

    /// <exception cref="FormatException">The text is not hexadecimal; blanks in it do not matter.</exception>
    public static T DeserializeFromHexString<T>(string? source) => Deserialize<T>(Convert.FromHexString((source ?? "").Replace(" ", "")));

    /// <summary>Whether values of the type can travel as a bare list.</summary>
    internal static bool IsList(Type type) =>
        type.IsGenericType
        && type.GetGenericTypeDefinition() == typeof(List<>)
        && type.GenericTypeArguments[0] is var element
        && (element == typeof(string) || element == typeof(long) || element.IsAssignableTo(typeof(WireMessage)));

    private static MessageWriter Encode(object instance)
    {
        ArgumentNullException.ThrowIfNull(instance);
        var writer = MessageWriter.Shared();
        switch (instance)
        {
            case WireMessage message:
                writer.Append(message);
                break;
            case string text:
                writer.TextElement(BlockField, text);
                break;
            case short or int or long:
                writer.Int64(NumberField, Convert.ToInt64(instance));
                break;
            case IEnumerable<long> numbers:
                foreach (long number in numbers)
                    writer.Int64(NumberField, number);
                break;
            case IEnumerable<string> texts:
                foreach (string text in texts)
                    writer.TextElement(BlockField, text);
                break;
            case IEnumerable<WireMessage> messages:
                foreach (WireMessage element in messages)
                    writer.MessageElement(BlockField, element);
                break;
            default:
                throw new ArgumentException($"{instance.GetType()} is no wire message");
        }
        return writer;
    }

    private static IList ReadList(ref MessageReader reader, Type type)
    {
        var list = (IList)Activator.CreateInstance(type)!;
        while (reader.Next())
        {
            if (reader.Field != 1)
            {
                reader.UnknownField();
            }
            else if (list is List<long> numbers)
            {
                reader.List(ref numbers!, WireType.Varint);
                while (reader.More())
                    numbers.Add(reader.Int64());
            }
            else if (list is List<string> texts)
            {
                texts.Add(reader.Text());
            }
            else
            {
                var element = (WireMessage)Deserialize([], type.GenericTypeArguments[0]);
                list.Add(reader.Message(element));
            }
        }
        return list;
    }
}
