using System.Buffers.Binary;

namespace Keel;

/// <summary>Decodes a QOA file of two channels piece by piece, so that a long one needs no memory.</summary>
public sealed class QoaReader(byte[] file)
{
    private const int Header = 8,
        SlicesAFrame = 256;

    private int _at = Header,
        _leftInFrame;
    private QoaPredictor _left,
        _right;

    /// <summary>How many bytes a file has with so many samples of each channel.</summary>
    public static int SizeOf(int samples)
    {
        int slices = (samples + QoaPredictor.SliceLength - 1) / QoaPredictor.SliceLength,
            frames = (slices + SlicesAFrame - 1) / SlicesAFrame;
        return Header + frames * (Header + 2 * QoaPredictor.Size) + slices * 2 * sizeof(ulong);
    }

    public void Rewind() => (_at, _leftInFrame) = (Header, 0);

    /// <summary>Decodes up to <see cref="QoaPredictor.SliceLength"/> samples of each channel, left and right in turns.</summary>
    /// <returns>How many of each; 0 at the end.</returns>
    public int Read(Span<short> samples)
    {
        if (_leftInFrame == 0)
        {
            if (_at + Header + 2 * QoaPredictor.Size > file.Length)
                return 0;
            _leftInFrame = BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(_at + 4));
            _left = QoaPredictor.Read(file.AsSpan(_at + Header));
            _right = QoaPredictor.Read(file.AsSpan(_at + Header + QoaPredictor.Size));
            _at += Header + 2 * QoaPredictor.Size;
        }
        int count = Math.Min(_leftInFrame, QoaPredictor.SliceLength);
        Decode(ref _left, samples, count);
        Decode(ref _right, samples[1..], count);
        _leftInFrame -= count;
        return count;
    }

    private void Decode(ref QoaPredictor predictor, Span<short> samples, int count)
    {
        ulong slice = BinaryPrimitives.ReadUInt64BigEndian(file.AsSpan(_at));
        _at += sizeof(ulong);
        ReadOnlySpan<int> steps = QoaPredictor.Steps((int)(slice >> 60));
        for (int i = 0; i < count; i++)
            samples[i * 2] = (short)predictor.Next(steps[(int)(slice >> (57 - i * 3)) & 7]);
    }
}
