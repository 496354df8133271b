using System.Buffers;

namespace Orvanta.Common.proto;

/// <summary>Base of every message that travels between client, server and battle relay.</summary>
/// <remarks>The classes are generated from the files in <c>Proto/Schema</c>; docs/messages.md describes it.</remarks>
public abstract class WireMessage
{
    private ExtensionObject? _extensionObject;

    /// <summary>The message's encoding in a new array.</summary>
    public byte[] ToBytes()
    {
        var writer = MessageWriter.Shared();
        writer.Append(this);
        return writer.Written.ToArray();
    }

    /// <summary>Appends the message's encoding to a buffer that the caller reuses.</summary>
    public void WriteTo(IBufferWriter<byte> target)
    {
        var writer = MessageWriter.Shared();
        writer.Append(this);
        target.Write(writer.Written);
    }

    /// <summary>Reads a new message; no bytes give one with every field at its default.</summary>
    /// <exception cref="ProtoException">The bytes are no message of this kind.</exception>
    public static T Decode<T>(ReadOnlySpan<byte> bytes)
        where T : WireMessage, new()
    {
        var message = new T();
        message.MergeFrom(bytes);
        return message;
    }

    /// <summary>Reads into this message: numbers and texts are replaced, lists and byte arrays grow, messages merge.</summary>
    /// <exception cref="ProtoException">The bytes are no message of this kind; fields read before stay changed.</exception>
    public void MergeFrom(ReadOnlySpan<byte> bytes)
    {
        var reader = new MessageReader(bytes);
        ReadFields(ref reader);
    }

    /// <summary>Takes over all that another message of the same class holds, so that whoever keeps this one sees it too.</summary>
    public virtual void Become(WireMessage other) => _extensionObject = other._extensionObject;

    /// <summary>The store of fields that this class does not know; null while there is none and none is asked for.</summary>
    public ExtensionObject? GetExtensionObject(bool createIfMissing) =>
        createIfMissing ? _extensionObject ??= new ExtensionObject() : _extensionObject;

    internal abstract void WriteFields(MessageWriter writer);

    internal abstract void ReadFields(ref MessageReader reader);

    private protected void WriteUnknown(MessageWriter writer)
    {
        if (_extensionObject is not null)
            writer.Raw(_extensionObject.Bytes);
    }

    private protected void KeepUnknown(ref MessageReader reader) =>
        GetExtensionObject(createIfMissing: true)!.Append(reader.UnknownField());
}
