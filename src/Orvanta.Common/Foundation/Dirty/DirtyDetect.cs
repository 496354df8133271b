using System.Text;

namespace Orvanta.Common.Dirty;

/// <summary>
/// Finds and masks forbidden words, also those that are broken up by punctuation or by letters of another kind. A space ends a Latin
/// word, or "finish it" would hold one that nobody wrote. The list does not change once it is made, so threads can share it.
/// </summary>
public sealed class DirtyDetect
{
    private const int MaxKeywordLen = 127,
        MaxPatterns = 200_000;

    private readonly Acsm _words;

    /// <param name="lines">A word each, which ends at the first white space. Lines with a "#" are comments.</param>
    public DirtyDetect(IEnumerable<string> lines) =>
        _words = new Acsm([
            .. lines
                .Where(line => !line.Contains('#'))
                .Select(line => line.Trim().Split(' ', '\t')[0])
                .Select(word => Read(Encoding.UTF8.GetBytes(word)).Take(MaxKeywordLen).Select(letter => letter.Byte).ToArray())
                .Where(word => word.Length > 0)
                .Take(MaxPatterns),
        ]);

    /// <summary>Whether the text holds a forbidden word.</summary>
    public bool Finds(string text) => Matches(Read(Encoding.UTF8.GetBytes(text))).Any();

    /// <summary>Puts a "*" for each byte of a forbidden word, and of the punctuation within it.</summary>
    public string Mask(string text)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        foreach ((int start, int end) in Matches(Read(bytes)))
            bytes.AsSpan(start..end).Fill((byte)'*');
        return Encoding.UTF8.GetString(bytes);
    }

    private static List<Letter> Read(ReadOnlySpan<byte> text)
    {
        var letters = new List<Letter>(text.Length);
        for (int at = 0; at < text.Length; )
        {
            (int length, byte compared) = Utf8Punc.Next(text[at..]);
            if (compared != 0)
                letters.Add(new Letter(compared, at, at + length));
            at += length;
        }
        return letters;
    }

    /// <summary>The places of all matches: in the text as written, in its Latin letters alone, and in those beyond ASCII alone.</summary>
    private IEnumerable<(int Start, int End)> Matches(List<Letter> text)
    {
        foreach ((int first, int last) in Search(text))
            yield return (text[first].Start, text[last].End);
        List<Letter>[] parts = [text.FindAll(static letter => letter.IsLatin), text.FindAll(static letter => letter.Byte >= 0x80)];
        foreach (List<Letter> part in parts)
        foreach ((int first, int last) in Search(part))
            for (int i = first; i <= last; i++)
                yield return (part[i].Start, part[i].End);
    }

    private IEnumerable<(int First, int Last)> Search(List<Letter> text)
    {
        int state = 0;
        for (int i = 0; i < text.Count; i++)
        {
            state = _words.Step(state, text[i].Byte);
            if (_words.LongestWordAt(state) is > 0 and var length)
                yield return (i + 1 - length, i);
        }
    }

    /// <summary>A byte as it is compared, and which bytes of the text it stands for.</summary>
    private readonly record struct Letter(byte Byte, int Start, int End)
    {
        public bool IsLatin => Byte is Utf8Punc.Space or >= (byte)'A' and <= (byte)'Z';
    }
}
