namespace Orvanta.Common.proto;

/// <summary>The codec's one error: bytes that are no message, or a message that cannot travel.</summary>
public sealed class ProtoException(string message) : Exception(message);
