namespace Keel.Studio.Instruments;

/// <summary>A wind instrument: the louder it sounds, the more overtones are heard.</summary>
/// <param name="Softness">How much weaker each overtone is than the one before, when played softly.</param>
/// <param name="Edge">How much of that goes when played at full strength.</param>
/// <param name="Breath">The hiss of the player's breath.</param>
public sealed record Blown(double Attack, double Release, float Softness, float Edge, float Breath) : IInstrument
{
    private const int Overtones = 12;

    public void Play(double hertz, double held, float volume, Random random, Span<float> tape)
    {
        var swell = new Swell(Math.Min(Attack, held / 2), held, Release);
        var air = new LowPass(hertz * 4);
        int heard = Math.Min(Overtones, (int)(Tape.Rate * 0.45 / hertz)),
            count = Math.Min(tape.Length, Tape.Samples(held + Release));
        double phase = 0,
            step = Math.Tau * hertz / Tape.Rate,
            bend = 1,
            sway = random.NextDouble() * Math.Tau;
        for (int n = 0; n < count; n++)
        {
            double time = (double)n / Tape.Rate;
            // Vibrato comes in when a note has settled.
            if (n % 64 == 0)
                bend = 1 + 0.0032 * Math.Clamp((time - 0.35) / 0.6, 0, 1) * Math.Sin(sway + Math.Tau * 5.1 * time);
            phase += step * bend;
            float level = swell.At(time),
                fall = MathF.Exp(-Softness + Edge * level * volume);

            // sin(kx) = 2 cos(x) sin((k-1)x) - sin((k-2)x)
            (float sin, float cos) = MathF.SinCos((float)(phase % Math.Tau));
            float before = 0,
                now = sin,
                share = 1,
                sum = 0;
            for (int k = 0; k < heard; k++)
            {
                sum += now * share;
                share *= fall;
                (before, now) = (now, 2 * cos * now - before);
            }
            float hiss = air.Next(random.NextSingle() * 2 - 1) * Breath;
            tape[n] += (sum * (1 - fall) * 1.4f + hiss) * level * volume;
        }
    }
}
