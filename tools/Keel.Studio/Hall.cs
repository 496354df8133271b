namespace Keel.Studio;

/// <summary>The hall in which an orchestra sits: eight ways for the sound to wander between its walls.</summary>
internal static class Hall
{
    private const int Ways = 8;
    private static readonly int[] s_lengths = [1423, 1789, 2137, 2503, 2909, 3307, 3767, 4211];

    /// <summary>Adds the echo of one channel to a tape.</summary>
    /// <param name="seconds">Until the echo has gone.</param>
    public static void Echo(ReadOnlySpan<float> sound, Tape tape, double seconds)
    {
        float[][] lines = new float[Ways][];
        Span<int> at = stackalloc int[Ways];
        Span<float> keep = stackalloc float[Ways],
            dull = stackalloc float[Ways],
            heard = stackalloc float[Ways];
        for (int i = 0; i < Ways; i++)
        {
            lines[i] = new float[s_lengths[i]];
            keep[i] = (float)Math.Pow(0.001, s_lengths[i] / (seconds * Tape.Rate));
        }

        // The walls answer a moment later than the player.
        int delay = Tape.Samples(0.022);
        for (int n = 0; n < tape.Length; n++)
        {
            float sum = 0,
                left = 0,
                right = 0;
            for (int i = 0; i < Ways; i++)
            {
                // Walls swallow the high tones first.
                dull[i] += (lines[i][at[i]] - dull[i]) * 0.55f;
                heard[i] = dull[i] * keep[i];
                sum += heard[i];
                if ((i & 1) == 0)
                    left += heard[i];
                else
                    right += heard[i];
            }
            float into = n >= delay && n - delay < sound.Length ? sound[n - delay] : 0;
            sum *= 2f / Ways;
            for (int i = 0; i < Ways; i++)
            {
                lines[i][at[i]] = heard[i] - sum + ((i & 2) == 0 ? into : -into);
                if (++at[i] == lines[i].Length)
                    at[i] = 0;
            }
            tape.Left[n] += left * 0.35f;
            tape.Right[n] += right * 0.35f;
        }
    }
}
