/*
 * Turns a score into sound in two stages. Record first plays each voice into a mono take of its
 * own, in parallel, and a wide voice into two; then it mixes the takes one after another into the
 * tape, while a further buffer gathers what goes to the hall. Hall.Echo gets the tape before
 * Master, which measures and scales everything on it.
 */
using Keel.Studio.Instruments;

namespace Keel.Studio.Scores;

/// <summary>Plays a score into a tape. The same score always sounds the same.</summary>
public static class Performance
{
    private const float Loudness = 0.13f;

    public static Tape Record(Score score)
    {
        double beat = 60 / score.Tempo;
        var tape = new Tape(Tape.Samples(score.Length * beat + score.Hall + 1));
        float[] hall = new float[tape.Length];
        Voice[] voices = [.. score.Voices.Values];
        float[][] takes = new float[voices.Length * 2][];
        Parallel.For(
            0,
            takes.Length,
            i =>
            {
                // Takes 2v and 2v+1 belong to voice v, and the odd one stays null unless the voice
                // is wide. Seeding by take index keeps the result independent of thread timing.
                Voice voice = voices[i / 2];
                if (i % 2 == 0 || voice.IsWide)
                    takes[i] = Play(voice, beat, tape.Length, new Random(i));
            }
        );
        for (int i = 0; i < takes.Length; i++)
        {
            if (takes[i] is not { } take)
                continue;
            Voice voice = voices[i / 2];
            // A wide voice at pan 0.5 lands at -0.2 and, clamped, at 1.
            float side = !voice.IsWide ? 0
                : i % 2 == 0 ? -0.7f
                : 0.7f,
                volume = voice.IsWide ? voice.Volume * 0.7f : voice.Volume;
            tape.Mix(take, volume, Math.Clamp(voice.Pan + side, -1, 1));
            for (int n = 0; n < take.Length; n++)
                hall[n] += take[n] * volume * voice.Hall;
        }
        Hall.Echo(hall, tape, score.Hall);
        tape.Master(Loudness);
        return tape;
    }

    private static float[] Play(Voice voice, double beat, int length, Random random)
    {
        float[] take = new float[length];
        IInstrument instrument = voice.Instrument;
        foreach (Note note in voice.Notes)
        {
            // Nobody plays quite on the beat, nor twice as loud as the time before.
            int start = Tape.Samples(note.Start * beat + random.NextDouble() * 0.014);
            float volume = Math.Min(note.Volume * (0.92f + 0.16f * random.NextSingle()), 1.2f);
            if (start < length)
                instrument.Play(Pitch.Hertz(note.Pitch), note.Length * beat * 0.97, volume, random, take.AsSpan(start));
        }
        return take;
    }
}
