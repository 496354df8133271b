namespace Ostrel.Server.Social;

/// <summary>Masks words that are not allowed in what players write.</summary>
public sealed class WordFilter(IReadOnlyList<string> words)
{
    private const int LongestLine = 200;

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
        foreach (string word in words)
            text = text.Replace(word, new string('*', word.Length), StringComparison.OrdinalIgnoreCase);
        return text;
    }
}
