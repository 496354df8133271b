namespace Keel.Studio.Scores;

/// <summary>A chord such as "Em7" or "D/F#".</summary>
/// <param name="Bass">The tone that lies below the others.</param>
/// <param name="Tones">Half tones above the lowest C of each, from the root up.</param>
public sealed record Chord(int Bass, int[] Tones)
{
    private static readonly Dictionary<string, int[]> s_kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["5"] = [0, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["dim"] = [0, 3, 6],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["add9"] = [0, 4, 7, 14],
        ["madd9"] = [0, 3, 7, 14],
    };

    /// <exception cref="FormatException">The text is no chord.</exception>
    public static Chord Parse(string text)
    {
        int at = 0,
            root = Pitch.ParseTone(text, ref at),
            slash = text.IndexOf('/');
        string kind = slash < 0 ? text[at..] : text[at..slash];
        if (!s_kinds.TryGetValue(kind, out int[]? steps))
            throw new FormatException($"'{text}' is no chord that is known");
        int bass = slash++ < 0 ? root : Pitch.ParseTone(text, ref slash);
        return new Chord(bass, [.. steps.Select(step => root + step)]);
    }

    /// <summary>The chord's tones in the octave that begins at a pitch: so one chord leads to the next in small steps.</summary>
    public IEnumerable<int> From(int lowest) => Tones.Select(tone => Lift(tone, lowest)).Order();

    /// <summary>The bass in the octave that begins at a pitch.</summary>
    public int BassFrom(int lowest) => Lift(Bass, lowest);

    /// <summary>The n-th tone, counted from 1 at the root and on through the octaves.</summary>
    public int Degree(int number, int lowest)
    {
        int index = number - 1;
        return Lift(Tones[0], lowest) + Tones[index % Tones.Length] - Tones[0] + 12 * (index / Tones.Length);
    }

    private static int Lift(int tone, int lowest) => lowest + (((tone - lowest) % 12) + 12) % 12;
}
