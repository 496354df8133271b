using Ostrel.Server.Tables;

namespace Ostrel.Server.Social;

/// <summary>Masks words that are not allowed in what players write.</summary>
public sealed class WordFilter(GameTables tables)
{
    private const int LongestLine = 200;

    private readonly List<string> _words = tables.Read("SelectForbiddenWords", row => row.GetString("word")!);

    /// <exception cref="World.Refusal">There is nothing to read, or too much.</exception>
    public string Clean(string? line)
    {
        string text = (line ?? "").Trim();
        if (text.Length is 0 or > LongestLine)
            throw new World.Refusal(Constants.MessageLengthLimited);
        return Mask(text);
    }

    public bool Allows(string text) => Mask(text) == text;

    public string Mask(string text)
    {
        foreach (string word in _words)
            text = text.Replace(word, new string('*', word.Length), StringComparison.OrdinalIgnoreCase);
        return text;
    }
}
