using System.Buffers;

namespace Orvanta.Common.proto;

/// <summary>Fields that a message's class does not know, as they came: they are written back after the known ones.</summary>
public sealed class ExtensionObject
{
    private ArrayBufferWriter<byte>? _bytes;

    /// <summary>Header and value of each field, in the order of arrival.</summary>
    public ReadOnlySpan<byte> Bytes => _bytes is null ? default : _bytes.WrittenSpan;

    internal void Append(ReadOnlySpan<byte> field) => (_bytes ??= new ArrayBufferWriter<byte>(field.Length)).Write(field);
}
