/*
 * Builds a Score from text, line by line. Read strips comments, splits each line into words and
 * hands them to ReadLine, where the first word picks the action. Settings and voices go straight
 * to the score, while notes gather in the open part. Only a play line copies a part's notes into
 * the voices and lengthens the piece, so whatever a line refers to must stand above it.
 */
using System.Globalization;
using Keel.Studio.Instruments;

namespace Keel.Studio.Scores;

/// <summary>A mistake in a text of sounds.</summary>
public sealed class SoundTextException(int line, string message) : Exception(message)
{
    public int Line => line;
}

/// <summary>Reads a score: its voices, its parts, and the order in which these are played.</summary>
public sealed class ScoreReader
{
    private readonly Score _score = new();
    private readonly Dictionary<string, Part> _parts = [];
    private Part? _part;

    /// <exception cref="SoundTextException">A line is wrong.</exception>
    public static Score Read(string text)
    {
        var reader = new ScoreReader();
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            string[] words = line.Split("//")[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            try
            {
                reader.ReadLine(words);
            }
            catch (FormatException e)
            {
                // The helpers throw without knowing where they are; the line number is added here,
                // counted from 1 with blank lines included.
                throw new SoundTextException(number, e.Message);
            }
        }
        // Length grows only through play lines, so it is still zero when none was read.
        return reader._score.Length > 0
            ? reader._score
            : throw new SoundTextException(number, "The piece has no line that says what to play");
    }

    private void ReadLine(string[] words)
    {
        switch (words[0])
        {
            case "tempo":
                _score.Tempo = Number(words[1]);
                break;
            case "beats":
                _score.Beats = Number(words[1]);
                break;
            case "hall":
                _score.Hall = Number(words[1]);
                break;
            case "voice":
                AddVoice(words);
                break;
            case "part":
                // The part takes the beats in force now, so a later beats line changes only parts
                // opened after it. A repeated name replaces the part for later play lines; what
                // was already played stays.
                _parts[words[1]] = _part = new Part(_score.Beats, words.Length > 2 ? (float)Number(words[2]) : 1);
                break;
            case "chords":
                OpenPart.SetChords(words.AsSpan(1));
                break;
            case "play":
                foreach (string name in words.AsSpan(1))
                    Play(Known(_parts, name, "part"));
                break;
            default:
                // The voice must be declared by now, or Play could not find it later.
                Known(_score.Voices, words[0], "voice");
                OpenPart.Add(words[0], words.AsSpan(1));
                break;
        }
    }

    private Part OpenPart => _part ?? throw new FormatException("This belongs into a part");

    /// <summary>voice NAME INSTRUMENT volume=1 pan=0 hall=0.3 wide</summary>
    private void AddVoice(string[] words)
    {
        // The first word with the prefix counts: pan=-0.5 yields -0.5.
        float Value(string name, float otherwise) =>
            Array.Find(words, word => word.StartsWith(name + "=", StringComparison.Ordinal)) is { } word
                ? (float)Number(word[(name.Length + 1)..])
                : otherwise;
        if (words.Length < 3)
            throw new FormatException("A voice has a name and an instrument");
        IInstrument instrument = Known(Orchestra.Instruments, words[2], "instrument");
        _score.Voices.Add(
            words[1],
            new Voice(instrument, Value("volume", 1), Value("pan", 0), Value("hall", 0.3f), words.Contains("wide"))
        );
    }

    private void Play(Part part)
    {
        // Notes are copied with a shift by the length so far: after 16 beats, a note at 2 lands at
        // 18. Length must grow only after the loop, or the part would be shifted by itself.
        foreach ((string voice, Note note) in part.Notes)
            _score.Voices[voice].Notes.Add(note with { Start = note.Start + _score.Length, Volume = note.Volume * part.Volume });
        _score.Length += part.Length;
    }

    private static T Known<T>(IReadOnlyDictionary<string, T> all, string name, string kind) =>
        all.TryGetValue(name, out T? found) ? found : throw new FormatException($"There is no {kind} '{name}'");

    internal static double Number(string text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out double number) && double.IsFinite(number)
            ? number
            : throw new FormatException($"'{text}' is no number");
}
