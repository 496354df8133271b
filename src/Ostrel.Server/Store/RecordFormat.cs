using System.Text.Json;
using Orvanta.Common.proto;

namespace Ostrel.Server.Store;

/// <summary>Messages are kept as they travel, the server's own classes as JSON. Both take new fields without any conversion.</summary>
public static class RecordFormat
{
    public static byte[] Write(object record) =>
        record is WireMessage message ? message.ToBytes() : JsonSerializer.SerializeToUtf8Bytes(record, record.GetType());

    /// <summary>No bytes give a new record.</summary>
    public static object Read(Type kind, byte[] bytes) =>
        kind.IsAssignableTo(typeof(WireMessage)) ? Protobuf.Deserialize(bytes, kind)
        : bytes.Length == 0 ? Activator.CreateInstance(kind)!
        : JsonSerializer.Deserialize(bytes, kind)!;
}
