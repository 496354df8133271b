namespace Orvanta.Common.Net.Service;

/// <summary>How a packet's body is encoded: the low three bits of its flags.</summary>
public enum BodyType : byte
{
    None = 0,
    Binary = 1,
    Integer = 2,
    String = 3,
    Json = 4,
    Protobuf = 5,
    Boolean = 6,

    /// <summary>No packet that travels has it.</summary>
    Invalid = 7,
}
