namespace Ostrel.Tours;

/// <summary>What loudspeakers got for a while, and how it sounds.</summary>
/// <param name="samples">Left and right in turns.</param>
internal sealed class Recording(float[] samples)
{
    public const int Rate = 44100;

    public const int BytesAFrame = 2 * sizeof(float);

    private const int ShortestGap = Rate / 1000;

    public float[] Samples => samples;

    public double Seconds => samples.Length / 2.0 / Rate;

    public float Peak => samples.Max(MathF.Abs);

    /// <summary>All that sounds: where a busy machine is late, the sound goes on after a pause.</summary>
    public Recording WithoutGaps()
    {
        var heard = new List<float>(samples.Length);
        for (int i = 0, from = 0; i + 1 < samples.Length; i += 2)
        {
            if (samples[i] == 0 && samples[i + 1] == 0)
                continue;
            heard.AddRange(samples.AsSpan((i - from) / 2 < ShortestGap ? from..(i + 2) : i..(i + 2)));
            from = i + 2;
        }
        return new Recording([.. heard]);
    }

    /// <summary>The lengths of all silences between the first sound and the last, in seconds.</summary>
    public IEnumerable<double> Gaps()
    {
        int silence = 0;
        bool hasBegun = false;
        for (int i = 0; i + 1 < samples.Length; i += 2)
        {
            if (samples[i] == 0 && samples[i + 1] == 0)
            {
                silence++;
                continue;
            }
            if (hasBegun && silence >= ShortestGap)
                yield return (double)silence / Rate;
            (silence, hasBegun) = (0, true);
        }
    }

    /// <summary>The share of white noise in each half second: sounds of the game are mostly low, what is no sound holds all pitches.</summary>
    public IEnumerable<double> Noise()
    {
        // Nothing can be said of the few samples that may be left at the end.
        foreach (float[] part in samples.Chunk(Rate).Where(static part => part.Length == Rate))
        {
            double power = 0,
                change = 0;
            for (int i = 2; i < part.Length; i++)
            {
                power += part[i] * part[i];
                change += Math.Pow(part[i] - part[i - 2], 2);
            }
            // What is left of a sound that has died away is rounded to next to nothing, and that is noise.
            yield return power > part.Length * 1e-8 ? change / power / 2 : 0;
        }
    }

    public void Save(string file)
    {
        using var stream = new BinaryWriter(File.Create(file));
        int size = samples.Length * sizeof(short);
        stream.Write("RIFF"u8);
        stream.Write(36 + size);
        stream.Write("WAVEfmt "u8);
        stream.Write(16);
        stream.Write((short)1);
        stream.Write((short)2);
        stream.Write(Rate);
        stream.Write(Rate * 2 * sizeof(short));
        stream.Write((short)(2 * sizeof(short)));
        stream.Write((short)16);
        stream.Write("data"u8);
        stream.Write(size);
        foreach (float sample in samples)
            stream.Write((short)(Math.Clamp(sample, -1, 1) * short.MaxValue));
    }
}
