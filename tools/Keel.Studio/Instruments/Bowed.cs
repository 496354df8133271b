namespace Keel.Studio.Instruments;

/// <summary>A section of strings: some players with slightly different ideas of the pitch, behind a soft filter.</summary>
/// <param name="Brightness">Multiples of the pitch that pass.</param>
public sealed record Bowed(double Attack, double Release, double Brightness) : IInstrument
{
    private const int Players = 4;

    public void Play(double hertz, double held, float volume, Random random, Span<float> tape)
    {
        Span<double> phase = stackalloc double[Players],
            cents = stackalloc double[Players],
            sway = stackalloc double[Players];
        for (int i = 0; i < Players; i++)
            (phase[i], cents[i], sway[i]) = (random.NextDouble(), (i - 1.5) * 4 + random.NextDouble() * 2, random.NextDouble() * Math.Tau);

        var swell = new Swell(Math.Min(Attack, held), held, Release);
        var filter = new LowPass(Math.Min(350 + hertz * Brightness, 7000));
        double step = hertz / Tape.Rate;
        int count = Math.Min(tape.Length, Tape.Samples(held + Release));
        Span<double> steps = stackalloc double[Players];
        for (int n = 0; n < count; n++)
        {
            // The players' vibrato is slow enough to be worked out now and then.
            if (n % 64 == 0)
            {
                double time = (double)n / Tape.Rate;
                for (int i = 0; i < Players; i++)
                    steps[i] =
                        step
                        * Math.Pow(2, (cents[i] + 5 * Math.Min(time, 1) * Math.Sin(sway[i] + Math.Tau * (4.6 + 0.3 * i) * time)) / 1200);
            }
            double sum = 0;
            for (int i = 0; i < Players; i++)
            {
                phase[i] += steps[i];
                if (phase[i] >= 1)
                    phase[i]--;
                sum += Saw(phase[i], steps[i]);
            }
            tape[n] += filter.Next((float)sum) * 0.22f * volume * swell.At((double)n / Tape.Rate);
        }
    }

    /// <summary>The jump is rounded off: a hard one would ring.</summary>
    private static double Saw(double phase, double step)
    {
        double value = 2 * phase - 1;
        if (phase < step)
        {
            double t = phase / step;
            return value - (t + t - t * t - 1);
        }
        if (phase > 1 - step)
        {
            double t = (phase - 1) / step;
            return value - (t * t + t + t + 1);
        }
        return value;
    }
}
