using System.Text;

namespace Ostrel.Client;

/// <remarks>Limits on the texts that players type.</remarks>
public static partial class GameUtil
{
    private const string Cut = "...";

    /// <summary>As much of the text from its start as takes no more bytes in UTF-8.</summary>
    public static string GetLimitedLengthStringInBytes(string str, int byteCount) => str[..CountFitting(str, byteCount, out _)];

    /// <summary>The text if it takes no more bytes in UTF-8, else its start and "...".</summary>
    public static string GetSubString(string? origStr, int endIndex)
    {
        if (string.IsNullOrEmpty(origStr) || endIndex < 0)
            return "";
        int fitting = CountFitting(origStr, endIndex, out bool fits);
        return fits ? origStr : origStr[..fitting] + Cut;
    }

    /// <summary>How wide a text is, in letters: those that ASCII lacks count twice, and so does a question mark.</summary>
    public static int GetStringLength(string str) => str.Sum(letter => letter is '?' or > '\x7F' ? 2 : 1);

    public static bool ContainsEmoji(string source) => !source.All(IsEmojiCharacter);

    /// <summary>True for what is no emoji: letters and signs of all languages, tabs and ends of lines.</summary>
    public static bool IsEmojiCharacter(char codePoint) =>
        codePoint is '\0' or '\t' or '\n' or '\r' or (>= ' ' and <= '\uD7FF') or (>= '\uE000' and <= '\uFFFD');

    /// <summary>Letters are never cut in half, also those of two code units.</summary>
    private static int CountFitting(string text, int byteCount, out bool fits)
    {
        int length = 0;
        foreach (Rune letter in text.EnumerateRunes())
        {
            byteCount -= letter.Utf8SequenceLength;
            if (byteCount < 0)
                break;
            length += letter.Utf16SequenceLength;
        }
        fits = length == text.Length;
        return length;
    }
}
