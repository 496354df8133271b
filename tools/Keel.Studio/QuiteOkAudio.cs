/*
 * Turns a stereo tape into a file header and a row of frames, cut into slices that hold one scale
 * and a short code per sample. Encode drives EncodeFrame, which interleaves the slices of both
 * channels; EncodeSlice picks the scale and Nearest the code. A predictor and the last scale are
 * kept per channel and handed on from slice to slice, so frames must be encoded in the order in
 * which they are played.
 */
using System.Buffers.Binary;

namespace Keel.Studio;

/// <summary>Writes sounds in the QOA format: a fifth of the size of plain samples, and decoded in next to no time.</summary>
public static class QuiteOkAudio
{
    private const int SliceLength = QoaPredictor.SliceLength,
        SlicesAFrame = 256,
        FrameLength = SliceLength * SlicesAFrame,
        Channels = 2;

    public static byte[] Encode(Tape tape)
    {
        byte[] data = new byte[QoaReader.SizeOf(tape.Length)];
        "qoaf"u8.CopyTo(data);
        BinaryPrimitives.WriteInt32BigEndian(data.AsSpan(4), tape.Length);
        Span<QoaPredictor> predictors = [QoaPredictor.New, QoaPredictor.New];
        Span<int> scales = stackalloc int[Channels];
        // A loop goes on from its end: without having heard that, the first samples would be guessed badly, and click.
        EncodeFrame(
            tape,
            Math.Max(tape.Length - FrameLength, 0),
            new byte[8 + (QoaPredictor.Size + SlicesAFrame * 8) * Channels],
            predictors,
            scales
        );
        int at = 8;
        for (int start = 0; start < tape.Length; start += FrameLength)
            at += EncodeFrame(tape, start, data.AsSpan(at), predictors, scales);
        return data;
    }

    private static int EncodeFrame(Tape tape, int start, Span<byte> into, Span<QoaPredictor> predictors, Span<int> scales)
    {
        int length = Math.Min(FrameLength, tape.Length - start),
            slices = (length + SliceLength - 1) / SliceLength;
        int size = 8 + QoaPredictor.Size * Channels + slices * 8 * Channels;
        BinaryPrimitives.WriteInt32BigEndian(into, Channels << 24 | Tape.Rate);
        BinaryPrimitives.WriteInt16BigEndian(into[4..], (short)length);
        BinaryPrimitives.WriteUInt16BigEndian(into[6..], (ushort)size);
        // A decoder starts the frame from this state, so it has to be written before the slices
        // below change it.
        for (int c = 0; c < Channels; c++)
            predictors[c].Write(into[(8 + QoaPredictor.Size * c)..]);
        int at = 8 + QoaPredictor.Size * Channels;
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
    private static ulong EncodeSlice(ReadOnlySpan<int> samples, ref QoaPredictor predictor, ref int lastScale)
    {
        long best = long.MaxValue;
        ulong bestBits = 0;
        // Each scale is tried from this same state. Only a better trial is copied to the caller's
        // predictor, which thus ends up matching the bits returned.
        QoaPredictor before = predictor;
        int first = lastScale;
        for (int i = 0; i < 16; i++)
        {
            int scale = (first + i) & 15;
            ReadOnlySpan<int> steps = QoaPredictor.Steps(scale);
            QoaPredictor trial = before;
            ulong bits = (ulong)scale;
            long noise = 0;
            foreach (int sample in samples)
            {
                int code = Nearest(steps, sample - trial.Guess);
                long excess = trial.Excess,
                    miss = sample - trial.Next(steps[code]);
                noise += miss * miss + excess;
                if (noise >= best)
                    break;
                bits = bits << 3 | (uint)code;
            }
            // A tie is dropped too, so the scale tried earlier wins. A trial cut short by the
            // break above also ends here, its bits incomplete.
            if (noise >= best)
                continue;
            best = noise;
            bestBits = bits;
            predictor = trial;
            lastScale = scale;
        }
        // A short last slice is moved up so that its scale still sits in the top 4 bits: with
        // slices of 20, 5 samples shift by 45.
        return bestBits << (SliceLength - samples.Length) * 3;
    }

    private static int Nearest(ReadOnlySpan<int> steps, int wanted)
    {
        int size = Math.Abs(wanted),
            sign = wanted < 0 ? 1 : 0;
        // Even codes are the positive steps, and the odd one after each is its negative. Doubling
        // the size avoids halving the midpoint: with steps of 1, 3, 5 and 7, a wanted -4 has 8 <=
        // 3 + 5, so code 2 plus 1 for the sign gives 3. A tie takes the smaller step.
        int code =
            2 * size <= steps[0] + steps[2] ? 0
            : 2 * size <= steps[2] + steps[4] ? 2
            : 2 * size <= steps[4] + steps[6] ? 4
            : 6;
        return code + sign;
    }
}
