using Keel;

namespace Ostrel.Client.Ui;

/// <summary>Stops typing where a text would be refused as too long: letters count for different amounts.</summary>
public static class TypingLimit
{
    /// <param name="measure">How long a text is, in the same unit as <paramref name="most"/>.</param>
    public static void Limit(this TextInput input, int most, Func<string, int> measure) =>
        input.Validator = (text, caret, letter) => Fits(text, caret, letter, most, measure) ? letter : '\0';

    /// <summary>A letter of two parts is taken whole or not at all.</summary>
    private static bool Fits(string text, int caret, char letter, int most, Func<string, int> measure) =>
        char.IsLowSurrogate(letter)
            ? caret > 0 && char.IsHighSurrogate(text[caret - 1])
            : measure(text + letter + (char.IsHighSurrogate(letter) ? "\uDC00" : "")) <= most;
}
