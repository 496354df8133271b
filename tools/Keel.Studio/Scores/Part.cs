/*
 * Collects the notes of all voices of a stretch of music, timed in beats from its start. SetChords
 * lays the chords end to end and so fixes Length; the public Add then turns a voice's words into
 * notes, either from those chords or as written. Both ways end in the private Add, which weighs
 * each note by its place in the bar. Chords must be set before any voice is added.
 */
namespace Keel.Studio.Scores;

/// <summary>Some bars of a piece. What a voice plays is written out, or follows the chords.</summary>
internal sealed class Part(double beats, float volume)
{
    private readonly List<(Chord Chord, double Start, double Length)> _chords = [];

    public List<(string Voice, Note Note)> Notes { get; } = [];

    public float Volume => volume;

    public double Length { get; private set; }

    /// <summary>"D | Em7 A7": the chords of a bar share it.</summary>
    public void SetChords(ReadOnlySpan<string> words)
    {
        foreach (string[] bar in Bars(words))
        {
            foreach (string word in bar)
            {
                // With 4 beats, "D | Em7 A7" gives D at 0 for 4, Em7 at 4 for 2 and A7 at 6 for 2.
                _chords.Add((Chord.Parse(word), Length, beats / bar.Length));
                Length += beats / bar.Length;
            }
        }
    }

    public void Add(string voice, ReadOnlySpan<string> words)
    {
        if (_chords.Count == 0)
            throw new FormatException("The chords come first");
        switch (words)
        {
            case ["hold", var lowest]:
                foreach ((Chord chord, double start, double length) in _chords)
                foreach (int pitch in chord.From(Pitch.Parse(lowest)))
                    Add(voice, start, length, pitch);
                break;
            case ["bass", var lowest]:
                foreach ((Chord chord, double start, double length) in _chords)
                    Add(voice, start, length, chord.BassFrom(Pitch.Parse(lowest)));
                break;
            case ["run", var length, var lowest, .. var degrees] when degrees.Length > 0:
                Run(voice, ScoreReader.Number(length), Pitch.Parse(lowest), degrees);
                break;
            // A run without degrees, or a hold with an extra word, also lands here and is read as
            // pitches.
            default:
                Write(voice, words);
                break;
        }
    }

    /// <summary>Goes through the tones of each chord again and again; "-" is a rest.</summary>
    private void Run(string voice, double step, int lowest, ReadOnlySpan<string> degrees)
    {
        if (step < 0.05)
            throw new FormatException("The notes are too short");
        foreach ((Chord chord, double start, double length) in _chords)
        {
            // The degrees start anew with each chord. The 0.001 keeps rounding from adding a note
            // at the chord's very end. A step that does not divide the length lets the last note
            // run over: 0.75 in a chord of 1 beat ends at 1.5.
            for (int i = 0; i * step < length - 0.001; i++)
            {
                string degree = degrees[i % degrees.Length];
                if (degree != "-")
                    Add(voice, start + i * step, step, chord.Degree(Math.Clamp((int)ScoreReader.Number(degree), 1, 24), lowest));
            }
        }
    }

    /// <summary>"A4:2 F#4 - | D4:4": a pitch or several, and its beats if it has not just one.</summary>
    private void Write(string voice, ReadOnlySpan<string> words)
    {
        double at = 0;
        foreach (string[] bar in Bars(words))
        {
            // Beats are checked bar by bar: in a part of 4, 8 pass as two bars, while 3 leave a
            // remainder of -1 and are refused.
            double start = at;
            foreach (string word in bar)
            {
                string[] halves = word.Split(':');
                double length = halves.Length > 1 ? ScoreReader.Number(halves[1]) : 1;
                if (halves[0] != "-")
                    foreach (string pitch in halves[0].Split('+'))
                        Add(voice, at, length, Pitch.Parse(pitch));
                at += length;
            }
            // A long note may fill several bars.
            if (Math.Abs(Math.IEEERemainder(at - start, beats)) > 0.001)
                throw new FormatException($"The bar '{string.Join(' ', bar)}' has {at - start:0.##} beats, not {beats:0.##}");
        }
        // Fewer bars are allowed; the voice then rests to the end.
        if (at > Length + 0.001)
            throw new FormatException("There are more bars than the chords have");
    }

    /// <summary>The first beat of a bar is the strongest, the others come and go.</summary>
    private void Add(string voice, double start, double length, int pitch)
    {
        // The first test that fits wins: with 4 beats, 0 gives 1, 2 gives 0.9, 1 and 3 give 0.82,
        // and 1.5 gives 0.74.
        double inBar = start % beats;
        float weight =
            inBar < 0.001 ? 1
            : Math.Abs(inBar - beats / 2) < 0.001 ? 0.9f
            : inBar % 1 < 0.001 ? 0.82f
            : 0.74f;
        Notes.Add((voice, new Note(start, length, pitch, weight)));
    }

    private static List<string[]> Bars(ReadOnlySpan<string> words)
    {
        var bars = new List<string[]>();
        while (true)
        {
            int end = words.IndexOf("|");
            string[] bar = words[..(end < 0 ? words.Length : end)].ToArray();
            // Empty bars are dropped, so a leading or doubled "|" adds nothing and SetChords never
            // divides by zero.
            if (bar.Length > 0)
                bars.Add(bar);
            if (end < 0)
                return bars;
            words = words[(end + 1)..];
        }
    }
}
