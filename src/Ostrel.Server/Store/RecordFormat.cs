using System.Text.Json;
using Orvanta.Common.proto;

namespace Ostrel.Server.Store;

/// <summary>Messages are kept as they travel, the server's own classes as JSON. Both take new fields without any conversion.</summary>
public static class RecordFormat
{
    public static byte[] Write(object record) =>
        record is WireMessage message ? message.ToBytes() : JsonSerializer.SerializeToUtf8Bytes(record, record.GetType());

    /// <summary>No bytes give a new record.</summary>
    /// <exception cref="InvalidDataException">The bytes are no such record: the file that holds them is damaged.</exception>
    public static object Read(Type kind, byte[] bytes)
    {
        try
        {
            return kind.IsAssignableTo(typeof(WireMessage)) ? Protobuf.Deserialize(bytes, kind)
                : bytes.Length == 0 ? Activator.CreateInstance(kind)!
                : JsonSerializer.Deserialize(bytes, kind) ?? throw new JsonException("null");
        }
        catch (Exception unreadable) when (unreadable is ProtoException or JsonException)
        {
            throw new InvalidDataException($"A saved {kind.Name} can't be read", unreadable);
        }
    }
}
