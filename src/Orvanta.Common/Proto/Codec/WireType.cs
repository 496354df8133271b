namespace Orvanta.Common.proto;

/// <summary>How a field's value is laid out, in the low three bits of its header.</summary>
internal enum WireType
{
    Varint = 0,
    Fixed64 = 1,

    /// <summary>A length and that many bytes: text, byte array, message or packed numbers.</summary>
    Block = 2,

    /// <summary>Fields between a start and an end: the game writes none, unknown ones are kept.</summary>
    StartGroup = 3,
    EndGroup = 4,
    Fixed32 = 5,
}
