using System.Globalization;

namespace Keel.Studio.Scores;

/// <summary>Pitches as the number of half tones above the lowest C: "A4" is 57.</summary>
public static class Pitch
{
    private const string Letters = "C D EF G A B";

    public static double Hertz(double pitch) => 440 * Math.Pow(2, (pitch - 57) / 12);

    /// <exception cref="FormatException">The text is no pitch.</exception>
    public static int Parse(string text)
    {
        int end = 0;
        int tone = ParseTone(text, ref end);
        return int.TryParse(text.AsSpan(end), NumberStyles.None, CultureInfo.InvariantCulture, out int octave) && octave <= 8
            ? octave * 12 + tone
            : throw new FormatException($"'{text}' is no pitch such as F#4");
    }

    /// <summary>Reads a letter with its sign, "Bb", and moves on behind it.</summary>
    internal static int ParseTone(string text, ref int at)
    {
        int tone = at < text.Length && text[at] != ' ' ? Letters.IndexOf(text[at]) : -1;
        if (tone < 0)
            throw new FormatException($"'{text}' begins with no tone");
        at++;
        if (at == text.Length || text[at] is not ('#' or 'b'))
            return tone;
        return (tone + (text[at++] == '#' ? 1 : 11)) % 12;
    }
}
