/*
 * Sums each row and then each column of a square grid in log2(size) passes, working in the
 * caller's buffer. The constructor builds one table of butterflies, which passes along both axes
 * share and only read. The PeformFFT methods run the passes in order and count them on from
 * startIdx. The parity of that count picks the half to write, so consecutive counts hand each pass
 * what the one before it wrote. Since the grid changes halves with each pass, callers must go by
 * the returned half.
 */
using System.Numerics;
using System.Runtime.Intrinsics;

namespace Keel;

/// <summary>
/// Inverse Fourier transform of square grids, unnormalised. A buffer holds two grids: each pass reads
/// one and writes the other. Values are single complex numbers or pairs of them, which cost the same.
/// </summary>
public sealed unsafe class FourierCPU
{
    private readonly int m_size;
    private readonly int m_passes;
    /// <summary>
    /// Row after row, one per pass: the entry for a place is at pass * m_size + place.
    /// </summary>
    private readonly Butterfly[] m_butterflyLookupTable;

    public FourierCPU(int size, EngineLog? log = null)
    {
        if (!BitOperations.IsPow2(size) || size < 2)
        {
            log?.Warn("FourierCPU::FourierCPU - fourier grid size must be pow2 number, changing to nearest pow2 number");
            // Rounds up, never down: 65 becomes 128, and 0 or 1 becomes 2. Buffers must therefore
            // be measured by Size, not by the number asked for.
            size = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(size, 2));
        }
        m_size = size;
        m_passes = BitOperations.Log2((uint)size);
        m_butterflyLookupTable = MakeTable(size, m_passes);
    }

    /// <summary>
    /// First and Second are places along one row or column, not offsets into the buffer; Real and
    /// Imaginary are the weight of the second value.
    /// </summary>
    private readonly record struct Butterfly(int First, int Second, float Real, float Imaginary);

    public int Size => m_size;

    /// <summary>Transforms the grid in half 1 when it starts at 0. Gives the half that holds the result.</summary>
    public int PeformFFT(int startIdx, Vector2[] data)
    {
        // With size 64 there are 6 passes per axis. From startIdx 0 the counts run from 0 to 11,
        // and as the last is odd the result ends in half 1, over the input.
        int half = startIdx;
        for (int pass = 0; pass < m_passes; pass++)
            half = PassX(pass, startIdx + pass, data);
        for (int pass = 0; pass < m_passes; pass++)
            half = PassY(pass, startIdx + m_passes + pass, data);
        return half;
    }

    public int PeformFFT(int startIdx, Vector4[] data)
    {
        int half = startIdx;
        for (int pass = 0; pass < m_passes; pass++)
            half = PassX(pass, startIdx + pass, data);
        for (int pass = 0; pass < m_passes; pass++)
            half = PassY(pass, startIdx + m_passes + pass, data);
        return half;
    }

    public int PeformFFT(int startIdx, Vector2[] data0, Vector4[] data1, Vector4[] data2)
    {
        int half = PeformFFT_X(startIdx, data0, data1, data2);
        // The x passes left their result in `half`; a count of half + 1 makes the first y pass
        // read just that half.
        return PeformFFT_Y(half + 1, data0, data1, data2);
    }

    /// <summary>Only the passes along x.</summary>
    public int PeformFFT_X(int startIdx, Vector2[] data0, Vector4[] data1, Vector4[] data2)
    {
        int half = startIdx;
        for (int pass = 0; pass < m_passes; pass++)
        {
            PassX(pass, startIdx + pass, data0);
            PassX(pass, startIdx + pass, data1);
            // All three buffers move with the same count, so the last one's half holds for the
            // others too.
            half = PassX(pass, startIdx + pass, data2);
        }
        return half;
    }

    /// <summary>Only the passes along y.</summary>
    public int PeformFFT_Y(int startIdx, Vector2[] data0, Vector4[] data1, Vector4[] data2)
    {
        int half = startIdx;
        for (int pass = 0; pass < m_passes; pass++)
        {
            PassY(pass, startIdx + pass, data0);
            PassY(pass, startIdx + pass, data1);
            half = PassY(pass, startIdx + pass, data2);
        }
        return half;
    }

    private int PassX(int pass, int count, Vector4[] data)
    {
        // An even count reads half 1 and writes half 0, an odd one the reverse. The halves must
        // differ, because two outputs need the same pair of inputs.
        int n = m_size,
            to = (count & 1) * n * n,
            from = ((count + 1) & 1) * n * n;
        // Pointers are not bounds-checked: data must hold at least 2 * n * n vectors.
        fixed (Vector4* start = data)
        fixed (Butterfly* table = &m_butterflyLookupTable[pass * n])
            for (int y = 0; y < n; y++)
            {
                var read = (Vector128<float>*)(start + from + y * n);
                var write = (Vector128<float>*)(start + to + y * n);
                for (int x = 0; x < n; x++)
                {
                    Butterfly b = table[x];
                    write[x] = Join(read[b.First], read[b.Second], Vector128.Create(b.Real), Turn(b.Imaginary));
                }
            }
        return count & 1;
    }

    private int PassY(int pass, int count, Vector4[] data)
    {
        int n = m_size,
            to = (count & 1) * n * n,
            from = ((count + 1) & 1) * n * n;
        fixed (Vector4* start = data)
        fixed (Butterfly* table = &m_butterflyLookupTable[pass * n])
            for (int y = 0; y < n; y++)
            {
                // Along y a whole row shares one butterfly, so weights are set up once per row and
                // memory is walked in order.
                Butterfly b = table[y];
                var first = (Vector128<float>*)(start + from + b.First * n);
                var second = (Vector128<float>*)(start + from + b.Second * n);
                var write = (Vector128<float>*)(start + to + y * n);
                Vector128<float> real = Vector128.Create(b.Real),
                    turn = Turn(b.Imaginary);
                for (int x = 0; x < n; x++)
                    write[x] = Join(first[x], second[x], real, turn);
            }
        return count & 1;
    }

    private int PassX(int pass, int count, Vector2[] data)
    {
        int n = m_size,
            to = (count & 1) * n * n,
            from = ((count + 1) & 1) * n * n;
        for (int y = 0; y < n; y++)
        for (int x = 0; x < n; x++)
        {
            Butterfly b = m_butterflyLookupTable[pass * n + x];
            data[to + y * n + x] = Join(data[from + y * n + b.First], data[from + y * n + b.Second], b);
        }
        return count & 1;
    }

    private int PassY(int pass, int count, Vector2[] data)
    {
        int n = m_size,
            to = (count & 1) * n * n,
            from = ((count + 1) & 1) * n * n;
        for (int y = 0; y < n; y++)
        {
            Butterfly b = m_butterflyLookupTable[pass * n + y];
            for (int x = 0; x < n; x++)
                data[to + y * n + x] = Join(data[from + b.First * n + x], data[from + b.Second * n + x], b);
        }
        return count & 1;
    }

    private static Vector2 Join(Vector2 a, Vector2 b, Butterfly w) =>
        a + new Vector2(w.Real * b.X - w.Imaginary * b.Y, w.Real * b.Y + w.Imaginary * b.X);

    /// <summary>
    /// Multiplies two complex numbers at once, in X,Y and Z,W. The shuffle swaps real and imaginary
    /// parts, and the signs from Turn give (x * re - y * im, y * re + x * im) for each.
    /// </summary>
    private static Vector128<float> Join(Vector128<float> a, Vector128<float> b, Vector128<float> real, Vector128<float> turn) =>
        a + b * real + Vector128.Shuffle(b, Vector128.Create(1, 0, 3, 2)) * turn;

    private static Vector128<float> Turn(float imaginary) => Vector128.Create(-imaginary, imaginary, -imaginary, imaginary);

    /// <summary>For each pass and place: which two values meet there, and the weight of the second.</summary>
    private static Butterfly[] MakeTable(int size, int passes)
    {
        var table = new Butterfly[size * passes];
        for (int pass = 0; pass < passes; pass++)
        {
            int half = 1 << pass,
                whole = half * 2;
            for (int x = 0; x < size; x++)
            {
                int block = x / whole * whole,
                    k = x % half;
                (double sin, double cos) = Math.SinCos(2 * Math.PI * (x % whole) / whole);
                // Both halves of a block read the same pair; only the angle differs, by half a
                // turn, which flips the weight's sign. In pass 1, places 1 and 3 both read 1 and
                // 3, with weights i and -i.
                int first = block + k,
                    second = first + half;
                // Only the first pass reads in bit-reversed order; its output is already arranged
                // for the later ones.
                if (pass == 0)
                    (first, second) = (Reverse(first, passes), Reverse(second, passes));
                table[pass * size + x] = new Butterfly(first, second, (float)cos, (float)sin);
            }
        }
        return table;
    }

    private static int Reverse(int value, int bits)
    {
        // Moves the lowest bit of value to the end of result each round: with 3 bits, 3 (011)
        // becomes 6 (110).
        int result = 0;
        for (int i = 0; i < bits; i++, value >>= 1)
            result = result << 1 | value & 1;
        return result;
    }
}
