using Keel.Studio.Instruments;
using Keel.Studio.Scores;

namespace Keel.Studio.Effects;

/// <summary>One of the sounds that make up an effect.</summary>
internal sealed record Layer
{
    private IInstrument? Instrument { get; init; }

    private bool IsNoise { get; init; }

    private double From { get; init; }

    private double To { get; init; }

    private double Time { get; init; }

    public float Gain { get; private init; }

    public float Pan { get; private init; }

    public double After { get; private init; }

    public double End => After + Time + (Instrument?.Release ?? 0);

    /// <exception cref="FormatException">The line is wrong.</exception>
    public static Layer Read(string[] words)
    {
        double Value(string name, double otherwise) =>
            Array.Find(words, w => w.StartsWith(name + "=", StringComparison.Ordinal)) is { } word
                ? ScoreReader.Number(word[(name.Length + 1)..])
                : otherwise;
        if (words.Length < 2)
            throw new FormatException("A layer says what sounds, and how high");
        bool plain = words[0] is "tone" or "noise";
        string[] ends = words[1].Split('>');
        double from = plain ? ScoreReader.Number(ends[0]) : Pitch.Hertz(Pitch.Parse(words[1]));
        if (!plain && !Orchestra.Instruments.ContainsKey(words[0]))
            throw new FormatException($"There is no instrument '{words[0]}'");
        return new Layer
        {
            Instrument = plain ? null : Orchestra.Instruments[words[0]],
            IsNoise = words[0] == "noise",
            From = from,
            To = plain && ends.Length > 1 ? ScoreReader.Number(ends[1]) : from,
            Time = Math.Clamp(Value("time", 0.1), 0.002, 30),
            Gain = (float)Value("gain", 0.5),
            Pan = (float)Math.Clamp(Value("pan", 0), -1, 1),
            After = Math.Clamp(Value("after", 0), 0, 30),
        };
    }

    public void Play(Random random, Span<float> tape)
    {
        if (Instrument is { } instrument)
        {
            instrument.Play(From, Time, 1, random, tape);
            return;
        }
        double phase = 0,
            slide = Math.Log(To / From);
        var filter = new LowPass(From);
        var below = new LowPass(From / 3);
        for (int n = 0; n < tape.Length; n++)
        {
            double part = (double)n / tape.Length,
                hertz = From * Math.Exp(slide * part);
            if (IsNoise && n % 64 == 0 && slide != 0)
                (filter, below) = (filter.MovedTo(hertz), below.MovedTo(hertz / 3));
            phase += hertz / Tape.Rate;
            float value;
            if (IsNoise)
            {
                float passed = filter.Next(random.NextSingle() * 2 - 1);
                value = passed - below.Next(passed);
            }
            else
                value = MathF.Sin((float)(phase % 1 * Math.Tau));
            // Begins within two milliseconds, then dies away.
            tape[n] = value * Math.Min(1, n / (0.002f * Tape.Rate)) * (float)(Math.Exp(-5 * part) * (1 - part));
        }
    }
}
