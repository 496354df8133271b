using Orvanta.Common.Dirty;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Social;

/// <summary>Checks what players write: its length, and for words that are not allowed.</summary>
public sealed class WordFilter(GameTables tables)
{
    private const int LongestLine = 200;

    private readonly DirtyDetect _words = new(tables.Read("SelectForbiddenWords", row => row.GetString("word")!));

    /// <exception cref="World.Refusal">There is nothing to read, or too much.</exception>
    public string Clean(string? line)
    {
        string text = (line ?? "").Trim();
        if (text.Length is 0 or > LongestLine)
            throw new World.Refusal(Constants.MessageLengthLimited);
        return Mask(text);
    }

    public bool Allows(string text) => !_words.Finds(text);

    public string Mask(string text) => _words.Mask(text);
}
