/*
 * Sends one stream of noise through a dull and a brighter low-pass filter, and lets two slow waves
 * of 7.3 and 11.1 seconds, each begun at a random point, set how much of either is heard.
 */
namespace Keel.Studio.Instruments;

/// <summary>Waves that run up a beach, as long as the note is held. The note's pitch says how bright they are.</summary>
public sealed record Surf : IInstrument
{
    public double Release => 4;

    public void Play(double hertz, double held, float volume, Random random, Span<float> tape)
    {
        var swell = new Swell(Math.Min(5, held), held, Release);
        var low = new LowPass(hertz);
        var high = new LowPass(hertz * 6);
        double first = random.NextDouble() * Math.Tau,
            second = random.NextDouble() * Math.Tau;
        int count = Math.Min(tape.Length, Tape.Samples(held + Release));
        for (int n = 0; n < count; n++)
        {
            double time = (double)n / Tape.Rate;
            float noise = random.NextSingle() * 2 - 1;
            // The powers make crests short and lulls long: halfway up, 0.5 gives 0.25 here and
            // 0.125 for the other.
            double wave = Math.Pow(0.5 + 0.5 * Math.Sin(first + time * Math.Tau / 7.3), 2),
                other = Math.Pow(0.5 + 0.5 * Math.Sin(second + time * Math.Tau / 11.1), 3);
            tape[n] +=
                (low.Next(noise) * (float)(0.5 + wave) + high.Next(noise) * (float)(0.25 * other + 0.1 * wave)) * volume * swell.At(time);
        }
    }
}
