namespace Orvanta.Common.Dirty;

/// <summary>Reads UTF-8 text as forbidden words are compared: without punctuation, in upper case, full-width letters as ASCII.</summary>
internal static class Utf8Punc
{
    public const byte Space = (byte)' ';

    /// <summary>The character at the start of a text, as far as its bytes belong together.</summary>
    /// <returns>Its length, and the byte by which it is compared: 0 for punctuation.</returns>
    public static (int Length, byte Byte) Next(ReadOnlySpan<byte> text) =>
        text switch
        {
            [0xC2, >= 0xA0 and <= 0xBF, ..] or [0xC3, 0x97 or 0xB7, ..] => (2, 0),
            [0xE2, 0x80, >= 0x80 and <= 0xBF, ..] or [0xE2, 0x81, >= 0x80 and <= 0xAF, ..] => (3, 0),
            [0xE3, 0x80, >= 0x80 and <= 0xBF, ..] or [0xEF, 0xB9, >= 0x90 and <= 0xAF, ..] => (3, 0),
            [0xEF, 0xBC, >= 0x81 and <= 0xBF and var last, ..] => (3, Fold((byte)(last - 0x60))),
            [0xEF, 0xBD, >= 0x80 and <= 0x9E and var last, ..] => (3, Fold((byte)(last - 0x20))),
            _ => (1, Fold(text[0])),
        };

    /// <summary>Upper case; 0 for ASCII that is no letter, digit or space. The bytes of other characters stay as they are.</summary>
    private static byte Fold(byte b) =>
        b switch
        {
            >= (byte)'a' and <= (byte)'z' => (byte)(b - 0x20),
            Space or >= (byte)'A' and <= (byte)'Z' or >= (byte)'0' and <= (byte)'9' or >= 0x80 => b,
            _ => 0,
        };
}
