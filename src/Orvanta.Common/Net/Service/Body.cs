using System.Buffers;
using System.Buffers.Binary;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Orvanta.Common.Net.Connection;
using Orvanta.Common.proto;

namespace Orvanta.Common.Net.Service;

/// <summary>The values that a packet can carry: how they are recognised, written and read.</summary>
internal static class Body
{
    /// <summary>The body type for values of a class; none for no class.</summary>
    public static BodyType GuessType(Type? type)
    {
        if (type is null)
            return BodyType.None;
        if (type == typeof(byte[]))
            return BodyType.Binary;
        if (type == typeof(short) || type == typeof(int) || type == typeof(long))
            return BodyType.Integer;
        if (type == typeof(string))
            return BodyType.String;
        if (type == typeof(bool))
            return BodyType.Boolean;
        if (type.IsAssignableTo(typeof(JsonNode)))
            return BodyType.Json;
        if (type.IsAssignableTo(typeof(WireMessage)) || Protobuf.IsList(type))
            return BodyType.Protobuf;
        Log.Default.ErrorFormat("unsupported type {0}", type.FullName);
        return BodyType.String;
    }

    public static BodyType GuessType(object? value) => GuessType(value?.GetType());

    /// <summary>The value for log lines. Texts may be login tokens, gift codes or private lines: only their length is written.</summary>
    public static string Describe(object? data) =>
        data switch
        {
            null => "null",
            string text => $"text of {text.Length}",
            byte[] bytes => $"{bytes.Length} bytes",
            _ => data.ToString() ?? "",
        };

    /// <summary>Appends the value and returns the body type to announce: an absent value is an empty body of none.</summary>
    public static BodyType Write(ByteQueue frame, object? data, BodyType type)
    {
        if (data is byte[] bytes)
        {
            frame.Write(bytes);
            return type;
        }
        if (data is null && type != BodyType.String)
            return BodyType.None;
        // A wrapper message stands for the plain value that it holds: the other end reads either as what it asks for.
        if (data is WireMessage && type != BodyType.None)
            type = BodyType.Protobuf;
        switch (type)
        {
            case BodyType.None:
                break;
            case BodyType.Integer:
                WriteInteger(frame, data!);
                break;
            case BodyType.String:
                Encoding.UTF8.GetBytes($"{data}", frame);
                break;
            case BodyType.Json:
                using (var json = new Utf8JsonWriter(frame))
                    ((JsonNode)data!).WriteTo(json);
                break;
            case BodyType.Protobuf:
                Protobuf.Serialize(frame, data!);
                break;
            case BodyType.Boolean:
                frame.Write([(bool)data! ? (byte)1 : (byte)0]);
                break;
            default:
                throw new ArgumentException($"invalid body type {type}");
        }
        return type;
    }

    /// <exception cref="InvalidDataException">The bytes are no body of that type.</exception>
    public static object? Read(ReadOnlySpan<byte> body, BodyType type, Type? message) =>
        type switch
        {
            BodyType.None => null,
            BodyType.Binary => body.ToArray(),
            BodyType.Integer => ReadInteger(body),
            BodyType.String => Encoding.UTF8.GetString(body),
            BodyType.Json => JsonNode.Parse(body),
            BodyType.Protobuf => Protobuf.Deserialize(body, message ?? throw new InvalidDataException("a message came where none belongs")),
            BodyType.Boolean => !body.IsEmpty ? body[0] != 0 : throw new InvalidDataException("empty boolean body"),
            _ => throw new InvalidDataException("invalid service packet body type"),
        };

    /// <summary>
    /// The value as the type that the receiver asks for: whole numbers of another width are converted, an absent value
    /// becomes the type's default.
    /// </summary>
    public static T To<T>(object? data) =>
        data switch
        {
            T value => value,
            null => default!,
            _ => (T)To(typeof(T), data),
        };

    /// <summary>As <see cref="To{T}"/>, but an absent value becomes an empty one and never null.</summary>
    /// <exception cref="InvalidCastException">The value is something else.</exception>
    public static object To(Type type, object? data)
    {
        if (data is null)
            return Protobuf.Deserialize([], type);
        if (type.IsInstanceOfType(data))
            return data;
        if (data is short or int or long && GuessType(type) == BodyType.Integer)
            return Convert.ChangeType(data, type);
        throw new InvalidCastException($"{data.GetType().Name} came in place of {type.Name}");
    }

    private static void WriteInteger(ByteQueue frame, object data)
    {
        Span<byte> bytes = frame.GetSpan(sizeof(long));
        switch (data)
        {
            case short value:
                BinaryPrimitives.WriteInt16BigEndian(bytes, value);
                frame.Advance(sizeof(short));
                break;
            case int value:
                BinaryPrimitives.WriteInt32BigEndian(bytes, value);
                frame.Advance(sizeof(int));
                break;
            case long value:
                BinaryPrimitives.WriteInt64BigEndian(bytes, value);
                frame.Advance(sizeof(long));
                break;
            default:
                throw new ArgumentException($"unsupported Integer type {data.GetType().Name}");
        }
    }

    private static object? ReadInteger(ReadOnlySpan<byte> body)
    {
        switch (body.Length)
        {
            case sizeof(short):
                return BinaryPrimitives.ReadInt16BigEndian(body);
            case sizeof(int):
                return BinaryPrimitives.ReadInt32BigEndian(body);
            case sizeof(long):
                return BinaryPrimitives.ReadInt64BigEndian(body);
            default:
                Log.Default.WarnFormat("invalid Integer length {0}", body.Length);
                return null;
        }
    }
}
