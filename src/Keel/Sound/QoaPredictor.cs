using System.Buffers.Binary;

namespace Keel;

/// <summary>What writer and reader of the QOA format share: guesses each sample from the four before it, and learns from its mistakes.</summary>
public struct QoaPredictor
{
    /// <summary>How many bytes a frame needs to tell the state of one.</summary>
    public const int Size = 16;

    /// <summary>How many samples of a channel share a scale.</summary>
    public const int SliceLength = 20;

    /// <summary>By how much a sample may differ from its guess: eight steps for each of the sixteen scales.</summary>
    private static readonly int[] s_steps =
    [
        .. from scale in Enumerable.Range(1, 16)
        let size = Math.Round(Math.Pow(scale, 2.75), MidpointRounding.AwayFromZero)
        from part in new[] { 0.75, -0.75, 2.5, -2.5, 4.5, -4.5, 7, -7 }
        select (int)Math.Round(size * part, MidpointRounding.AwayFromZero),
    ];

    private int _h0,
        _h1,
        _h2,
        _h3,
        _w0,
        _w1,
        _w2,
        _w3;

    public static QoaPredictor New => new() { _w2 = -(1 << 13), _w3 = 1 << 14 };

    /// <summary>Loud passages can make the weights run away; a choice that keeps them small is worth a little noise.</summary>
    public readonly long Excess
    {
        get
        {
            long sum = ((long)_w0 * _w0 + (long)_w1 * _w1 + (long)_w2 * _w2 + (long)_w3 * _w3 >> 18) - 0x8ff;
            return sum < 0 ? 0 : sum * sum;
        }
    }

    public readonly int Guess => (_h0 * _w0 + _h1 * _w1 + _h2 * _w2 + _h3 * _w3) >> 13;

    public static ReadOnlySpan<int> Steps(int scale) => s_steps.AsSpan(scale * 8, 8);

    /// <summary>Returns the sample that a reader hears when the guess was wrong by this step.</summary>
    public int Next(int step)
    {
        int sample = Math.Clamp(Guess + step, short.MinValue, short.MaxValue),
            lesson = step >> 4;
        _w0 += _h0 < 0 ? -lesson : lesson;
        _w1 += _h1 < 0 ? -lesson : lesson;
        _w2 += _h2 < 0 ? -lesson : lesson;
        _w3 += _h3 < 0 ? -lesson : lesson;
        _h0 = _h1;
        _h1 = _h2;
        _h2 = _h3;
        _h3 = sample;
        return sample;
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

    public static QoaPredictor Read(ReadOnlySpan<byte> from)
    {
        return new()
        {
            _h0 = Value(from, 0),
            _h1 = Value(from, 1),
            _h2 = Value(from, 2),
            _h3 = Value(from, 3),
            _w0 = Value(from, 4),
            _w1 = Value(from, 5),
            _w2 = Value(from, 6),
            _w3 = Value(from, 7),
        };

        static int Value(ReadOnlySpan<byte> from, int index) => BinaryPrimitives.ReadInt16BigEndian(from[(index * 2)..]);
    }
}
