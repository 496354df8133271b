using System.Buffers.Binary;

namespace Keel.Studio;

/// <summary>Writes sounds in the QOA format: a fifth of the size of plain samples, and decoded in next to no time.</summary>
public static class QuiteOkAudio
{
    private const int SliceLength = 20,
        SlicesAFrame = 256,
        FrameLength = SliceLength * SlicesAFrame,
        Channels = 2;

    /// <summary>Values of the eight codes of a sample for each of the sixteen scales.</summary>
    private static readonly int[][] s_values =
    [
        .. Enumerable
            .Range(1, 16)
            .Select(static scale =>
            {
                double size = Math.Round(Math.Pow(scale, 2.75), MidpointRounding.AwayFromZero);
                return new[] { 0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7 }
                    .Select(value => (int)Math.Round(size * value, MidpointRounding.AwayFromZero))
                    .ToArray();
            }),
    ];

    /// <summary>Guesses each sample from the four before it, and learns from its mistakes.</summary>
    private struct Predictor
    {
        private int _h0,
            _h1,
            _h2,
            _h3,
            _w0,
            _w1,
            _w2,
            _w3;

        public static Predictor New => new() { _w2 = -(1 << 13), _w3 = 1 << 14 };

        public readonly int Guess => (_h0 * _w0 + _h1 * _w1 + _h2 * _w2 + _h3 * _w3) >> 13;

        /// <summary>Loud passages can make the weights run away; a choice that keeps them small is worth a little noise.</summary>
        public readonly long Excess
        {
            get
            {
                long sum = ((long)_w0 * _w0 + (long)_w1 * _w1 + (long)_w2 * _w2 + (long)_w3 * _w3 >> 18) - 0x8ff;
                return sum < 0 ? 0 : sum * sum;
            }
        }

        public void Learn(int sample, int mistake)
        {
            int step = mistake >> 4;
            _w0 += _h0 < 0 ? -step : step;
            _w1 += _h1 < 0 ? -step : step;
            _w2 += _h2 < 0 ? -step : step;
            _w3 += _h3 < 0 ? -step : step;
            (_h0, _h1, _h2, _h3) = (_h1, _h2, _h3, sample);
        }

        public readonly void Write(Span<byte> into)
        {
            int place = 0;
            foreach (int value in (ReadOnlySpan<int>)[_h0, _h1, _h2, _h3, _w0, _w1, _w2, _w3])
            {
                BinaryPrimitives.WriteInt16BigEndian(into[place..], (short)value);
                place += 2;
            }
        }
    }

    public static byte[] Encode(Tape tape)
    {
        int frames = (tape.Length + FrameLength - 1) / FrameLength,
            slices = (tape.Length + SliceLength - 1) / SliceLength;
        var data = new byte[8 + frames * (8 + 16 * Channels) + slices * 8 * Channels];
        "qoaf"u8.CopyTo(data);
        BinaryPrimitives.WriteInt32BigEndian(data.AsSpan(4), tape.Length);
        Span<Predictor> predictors = [Predictor.New, Predictor.New];
        Span<int> scales = stackalloc int[Channels];
        // A loop goes on from its end: without having heard that, the first samples would be guessed badly, and click.
        EncodeFrame(tape, Math.Max(tape.Length - FrameLength, 0), new byte[8 + (16 + SlicesAFrame * 8) * Channels], predictors, scales);
        int at = 8;
        for (int start = 0; start < tape.Length; start += FrameLength)
            at += EncodeFrame(tape, start, data.AsSpan(at), predictors, scales);
        return data;
    }

    private static int EncodeFrame(Tape tape, int start, Span<byte> into, Span<Predictor> predictors, Span<int> scales)
    {
        int length = Math.Min(FrameLength, tape.Length - start),
            slices = (length + SliceLength - 1) / SliceLength;
        int size = 8 + 16 * Channels + slices * 8 * Channels;
        BinaryPrimitives.WriteInt32BigEndian(into, Channels << 24 | Tape.Rate);
        BinaryPrimitives.WriteInt16BigEndian(into[4..], (short)length);
        BinaryPrimitives.WriteUInt16BigEndian(into[6..], (ushort)size);
        for (int c = 0; c < Channels; c++)
            predictors[c].Write(into[(8 + 16 * c)..]);
        int at = 8 + 16 * Channels;
        Span<int> samples = stackalloc int[SliceLength];
        for (int slice = 0; slice < length; slice += SliceLength)
        {
            int count = Math.Min(SliceLength, length - slice);
            for (int c = 0; c < Channels; c++)
            {
                float[] channel = c == 0 ? tape.Left : tape.Right;
                for (int i = 0; i < count; i++)
                    samples[i] = (int)(Math.Clamp(channel[start + slice + i], -1, 1) * short.MaxValue);
                BinaryPrimitives.WriteUInt64BigEndian(into[at..], EncodeSlice(samples[..count], ref predictors[c], ref scales[c]));
                at += 8;
            }
        }
        return size;
    }

    /// <summary>Tries all scales, the last one first, and takes that with the least noise.</summary>
    private static ulong EncodeSlice(ReadOnlySpan<int> samples, ref Predictor predictor, ref int lastScale)
    {
        long best = long.MaxValue;
        ulong bestBits = 0;
        Predictor before = predictor;
        int first = lastScale;
        for (int i = 0; i < 16; i++)
        {
            int scale = (first + i) & 15;
            int[] values = s_values[scale];
            Predictor trial = before;
            ulong bits = (ulong)scale;
            long noise = 0;
            foreach (int sample in samples)
            {
                int guess = trial.Guess,
                    code = Nearest(values, sample - guess);
                int heard = Math.Clamp(guess + values[code], short.MinValue, short.MaxValue);
                long miss = sample - heard;
                noise += miss * miss + trial.Excess;
                if (noise >= best)
                    break;
                trial.Learn(heard, values[code]);
                bits = bits << 3 | (uint)code;
            }
            if (noise >= best)
                continue;
            (best, bestBits, predictor, lastScale) = (noise, bits, trial, scale);
        }
        return bestBits << (SliceLength - samples.Length) * 3;
    }

    private static int Nearest(int[] values, int wanted)
    {
        int size = Math.Abs(wanted),
            sign = wanted < 0 ? 1 : 0;
        int code =
            2 * size <= values[0] + values[2] ? 0
            : 2 * size <= values[2] + values[4] ? 2
            : 2 * size <= values[4] + values[6] ? 4
            : 6;
        return code + sign;
    }
}
