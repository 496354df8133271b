/*
 * Takes settings out of a line by name until none should be left: RefuseRest must come after the
 * last Take, because it rejects whatever remains.
 */
using Keel.Studio.Scores;

namespace Keel.Studio.Effects;

/// <summary>The words <c>name=number</c> of a line.</summary>
internal sealed class Settings(IEnumerable<string> words)
{
    private readonly List<string> _words = [.. words];

    public double Take(string name, double otherwise)
    {
        if (_words.Find(word => word.StartsWith(name + "=", StringComparison.Ordinal)) is not { } found)
            return otherwise;
        // One word goes per call, so after drive=1 drive=2 the second stays for RefuseRest.
        _words.Remove(found);
        return ScoreReader.Number(found[(name.Length + 1)..]);
    }

    /// <exception cref="FormatException">A word was not taken.</exception>
    public void RefuseRest()
    {
        if (_words.Count > 0)
            throw new FormatException($"There is no setting '{_words[0]}'");
    }
}
