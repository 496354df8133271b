namespace Keel.Studio.Instruments;

/// <summary>What is struck or plucked and rings on by itself: strings, drums, bells.</summary>
/// <param name="Partials">Pitch of each tone as a multiple of the note's, and its strength.</param>
/// <param name="Ring">Seconds until the lowest tone has gone; higher ones go faster.</param>
/// <param name="Damped">Letting go ends the note.</param>
/// <param name="Knock">The sound of the stroke itself.</param>
public sealed record Struck((float Pitch, float Strength)[] Partials, double Ring, bool Damped, float Knock) : IInstrument
{
    public double Release => Damped ? 0.5 : Ring;

    /// <summary>A string, plucked at a part of its length.</summary>
    /// <param name="stiffness">Stiff strings have overtones that are too high.</param>
    public static Struck String(double ring, double pluckedAt, double softness, double stiffness, bool damped, float knock) =>
        new(
            [
                .. Enumerable
                    .Range(1, 14)
                    .Select(k =>
                        (
                            (float)(k * Math.Sqrt(1 + stiffness * k * k)),
                            (float)(Math.Abs(Math.Sin(Math.PI * k * pluckedAt)) * Math.Exp(-softness * (k - 1)))
                        )
                    ),
            ],
            ring,
            damped,
            knock
        );

    public void Play(double hertz, double held, float volume, Random random, Span<float> tape)
    {
        double end = Damped ? Math.Min(held + Release, Ring) : Ring;
        int count = Math.Min(tape.Length, Tape.Samples(end)),
            letGo = Damped ? Tape.Samples(held) : int.MaxValue;
        // High strings are short: they ring less long.
        double life = Ring / 6.9 * Math.Clamp(Math.Sqrt(220 / hertz), 0.35, 1.6);
        float total = Partials.Sum(static p => p.Strength);
        foreach ((float pitch, float strength) in Partials)
        {
            double turn = Math.Tau * hertz * pitch / Tape.Rate;
            if (turn > 2.8)
                continue;
            // Soft strokes wake fewer overtones.
            float level = volume * strength / total * MathF.Pow(volume, 0.25f * (pitch - 1));
            Ringing(tape[..count], turn, Math.Exp(-(0.7 + 0.3 * pitch) / (life * Tape.Rate)), level, letGo);
        }
        var thud = new LowPass(Math.Min(hertz * 6, 5000));
        int knock = Math.Min(count, Tape.Samples(0.03));
        for (int n = 0; n < knock; n++)
            tape[n] += thud.Next(random.NextSingle() * 2 - 1) * Knock * volume * MathF.Exp(-n * 5f / knock);
    }

    private static void Ringing(Span<float> tape, double turn, double fade, float level, int letGo)
    {
        double damp = Math.Exp(-9.0 / Tape.Rate);
        double re = level,
            im = 0,
            cos = Math.Cos(turn) * fade,
            sin = Math.Sin(turn) * fade;
        for (int n = 0; n < tape.Length; n++)
        {
            tape[n] += (float)im;
            (re, im) = (re * cos - im * sin, re * sin + im * cos);
            if (n <= letGo)
                continue;
            re *= damp;
            im *= damp;
        }
    }
}
