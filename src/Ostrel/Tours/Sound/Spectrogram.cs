/*
 * Turns a recording into a texture. Draw gives each pixel column its own stretch of samples,
 * Powers fades that stretch and measures it through Transform, and Paint colours each row by the
 * strongest frequency it covers. Columns run in parallel and share only the pixel array, where
 * each writes its own bytes, so no lock is needed.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Tours;

/// <summary>Draws a recording: time from left to right, pitch from below, the louder the brighter. A click is an upright line, noise a haze.</summary>
internal static class Spectrogram
{
    private const int Width = 1600,
        Height = 600,
        Window = 4096;

    private const double Lowest = 30,
        Highest = 18_000,
        Faintest = -90;

    public static Texture Draw(Recording recording)
    {
        byte[] pixels = new byte[Width * Height * 4];
        Parallel.For(
            0,
            Width,
            x =>
            {
                double[] powers = Powers(recording.Samples, (int)((long)x * (recording.Samples.Length / 2) / Width));
                for (int y = 0; y < Height; y++)
                {
                    double from = Bin(Height - 1 - y),
                        to = Bin(Height - y);
                    // High rows can span several bins and take the strongest, so that a thin tone
                    // is not lost. Low rows may lie within one bin, and then the loop does not
                    // run.
                    double power = powers[(int)from];
                    for (int bin = (int)from + 1; bin < to; bin++)
                        power = Math.Max(power, powers[bin]);
                    // Power 1 is 0 dB and gives light 1, -45 dB gives 0.5, and -90 dB or less
                    // gives 0. The tiny addend keeps silence from asking for the logarithm of
                    // zero.
                    float light = (float)Math.Clamp(1 - 10 * Math.Log10(power + 1e-20) / Faintest, 0, 1);
                    Paint(pixels.AsSpan((y * Width + x) * 4, 4), light);
                }
            }
        );
        return new Texture("spectrogram", Width, Height).SetPixels(pixels);
    }

    /// <summary>
    /// Equal steps upwards multiply the pitch equally: height 300 of 600 is 30 * √600, about 735
    /// Hz.
    /// </summary>
    private static double Bin(int height) => Lowest * Math.Pow(Highest / Lowest, (double)height / Height) * Window / Recording.Rate;

    /// <summary>From black through blue and orange to white.</summary>
    private static void Paint(Span<byte> pixel, float light)
    {
        pixel[0] = (byte)(255 * Math.Clamp(light * 2 - 0.6f, 0, 1));
        pixel[1] = (byte)(255 * Math.Clamp(light * 2 - 1, 0, 1));
        pixel[2] = (byte)(255 * Math.Clamp(light < 0.5f ? light * 1.6f : 2.4f - light * 3.2f + MathF.Max(0, light - 0.75f) * 8, 0, 1));
        pixel[3] = 255;
    }

    private static double[] Powers(float[] samples, int start)
    {
        // Samples lie in pairs and start counts pairs, hence the doubling. Past the recording's
        // end the wave stays zero. The cosine fades both ends, and the scale brings a full sine in
        // both channels to about power 1.
        var wave = new Complex[Window];
        for (int i = 0, at = start * 2; i < Window && at + 1 < samples.Length; i++, at += 2)
            wave[i] = (samples[at] + samples[at + 1]) * (0.5 - 0.5 * Math.Cos(Math.Tau * i / Window)) / Window * 2;
        Transform(wave);
        return Array.ConvertAll(wave, static tone => tone.Real * tone.Real + tone.Imaginary * tone.Imaginary);
    }

    /// <summary>The fast Fourier transform, in place.</summary>
    private static void Transform(Span<Complex> wave)
    {
        // The length must be a power of two, as Window is, so that halving ends at 1.
        if (wave.Length == 1)
            return;
        int half = wave.Length / 2;
        var even = new Complex[half];
        var odd = new Complex[half];
        for (int i = 0; i < half; i++)
            (even[i], odd[i]) = (wave[i * 2], wave[i * 2 + 1]);
        Transform(even);
        Transform(odd);
        for (int i = 0; i < half; i++)
        {
            Complex turned = Complex.FromPolarCoordinates(1, -Math.PI * i / half) * odd[i];
            (wave[i], wave[half + i]) = (even[i] + turned, even[i] - turned);
        }
    }
}
