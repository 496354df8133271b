using System.Numerics;
using System.Runtime.InteropServices;
using Keel;

namespace Ostrel.Tours;

/// <summary>Compares a recording with the clip that was played, whose volume and beginning need not be known.</summary>
internal static class Comparison
{
    private const int Part = Recording.Rate / 10;

    /// <summary>From this likeness on a part counts as the same.</summary>
    private const float Same = 0.97f;

    /// <summary>A place is first looked for in samples that are so many times fewer.</summary>
    private const int Coarse = 14;

    /// <summary>How far a part may be from where the last one leads: a busy machine leaves some out.</summary>
    private const int Distance = 2 * Recording.Rate;

    /// <summary>So many parts are looked for in the whole clip: no other clip holds one of them.</summary>
    private const int FirstParts = 8;

    /// <summary>Returns the share of the recording that sounds like the clip.</summary>
    public static double Share(Recording recording, SoundClip clip)
    {
        float[] heard = Mono(recording.Samples),
            played = Mono(Decode(clip)),
            fewHeard = Thin(heard),
            fewPlayed = Thin(played);
        int alike = 0,
            parts = heard.Length / Part;
        if (FindLag() is not { } lag)
            return 0;
        for (int at = 0; at < parts * Part; at += Part)
        {
            Span<float> part = heard.AsSpan(at, Part);
            (int place, float likeness) = Find(part, played, at + lag, Coarse);
            if (likeness < Same)
                (place, likeness) = FindFar(at, at + lag, Distance);
            if (likeness < Same)
                continue;
            alike++;
            lag = place - at;
        }
        return (double)alike / Math.Max(parts, 1);

        int? FindLag()
        {
            for (int i = 0; i < Math.Min(FirstParts, parts); i++)
            {
                int at = i * parts / FirstParts * Part;
                (int place, float likeness) = FindFar(at, near: 0, distance: played.Length);
                if (likeness >= Same)
                    return place - at;
            }
            return null;
        }

        (int Place, float Likeness) FindFar(int at, int near, int distance)
        {
            int place = Find(fewHeard.AsSpan(at / Coarse, Part / Coarse), fewPlayed, near / Coarse, distance / Coarse).Place;
            return Find(heard.AsSpan(at, Part), played, place * Coarse, 2 * Coarse);
        }
    }

    /// <summary>Finds a part in the whole, not far from a place. 1 is the same but for its volume, 0 has nothing in common.</summary>
    private static (int Place, float Likeness) Find(ReadOnlySpan<float> part, ReadOnlySpan<float> whole, int near, int distance)
    {
        (int Place, float Likeness) best = (near, 0);
        float power = Product(part, part);
        int last = Math.Min(near + distance, whole.Length - part.Length);
        for (int place = Math.Max(near - distance, 0); place <= last; place++)
        {
            ReadOnlySpan<float> there = whole.Slice(place, part.Length);
            float likeness = Product(part, there) / MathF.Sqrt(power * Product(there, there) + 1e-12f);
            if (likeness > best.Likeness)
                best = (place, likeness);
        }
        return best;
    }

    private static float Product(ReadOnlySpan<float> a, ReadOnlySpan<float> b)
    {
        ReadOnlySpan<Vector<float>> many = MemoryMarshal.Cast<float, Vector<float>>(a),
            others = MemoryMarshal.Cast<float, Vector<float>>(b);
        Vector<float> sum = default;
        for (int i = 0; i < many.Length; i++)
            sum += many[i] * others[i];
        return Vector.Sum(sum);
    }

    private static float[] Mono(ReadOnlySpan<float> samples)
    {
        float[] mono = new float[samples.Length / 2];
        for (int i = 0; i < mono.Length; i++)
            mono[i] = samples[i * 2] + samples[i * 2 + 1];
        return mono;
    }

    private static float[] Thin(float[] samples)
    {
        float[] few = new float[samples.Length / Coarse];
        for (int i = 0; i < few.Length * Coarse; i++)
            few[i / Coarse] += samples[i];
        return few;
    }

    private static float[] Decode(SoundClip clip)
    {
        var reader = new QoaReader(clip.Takes[0]);
        short[] slice = new short[QoaPredictor.SliceLength * 2];
        var samples = new List<float>((int)(clip.Length * Recording.Rate * 2));
        while (reader.Read(slice) is > 0 and var count)
            samples.AddRange(slice.Take(count * 2).Select(static sample => sample / 32768f));
        return [.. samples];
    }
}
