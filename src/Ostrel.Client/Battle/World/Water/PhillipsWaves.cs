using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// A square of sea that repeats, after Tessendorf's "Simulating Ocean Water": heights, slopes and sideways movement of its
/// (N + 1) x (N + 1) points, of which the last row and column are those of the next square.
/// </summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
public sealed class PhillipsWaves
{
    private const float Gravity = 9.81f;

    /// <summary>All waves are back where they were after that many seconds.</summary>
    private const float Period = 200;

    private readonly float _amplitude,
        _length;
    private readonly Vector2 _wind;
    private readonly FourierCPU m_fourier;
    private readonly Vector2[] m_heightBuffer;
    private readonly Vector4[] m_slopeBuffer,
        m_displacementBuffer;
    private readonly Vector2[] m_spectrum,
        m_spectrum_conj;
    private readonly float[] m_dispersionTable;

    public PhillipsWaves(int size, float length, float amplitude, Vector2 wind, EngineLog log)
    {
        m_fourier = new FourierCPU(size, log);
        Size = m_fourier.Size;
        (_length, _amplitude, _wind) = (length, amplitude, wind);
        int count = Size * Size,
            points = (Size + 1) * (Size + 1);
        m_heightBuffer = new Vector2[count * 2];
        m_slopeBuffer = new Vector4[count * 2];
        m_displacementBuffer = new Vector4[count * 2];
        m_spectrum = new Vector2[points];
        m_spectrum_conj = new Vector2[points];
        m_dispersionTable = new float[points];
        Positions = new Vector3[points];
        Normals = new Vector3[points];

        // Every sea is the same one: the random numbers begin anew.
        var random = new Random(0);
        for (int m = 0; m <= Size; m++)
        for (int n = 0; n <= Size; n++)
        {
            int at = m * (Size + 1) + n;
            m_spectrum[at] = Amplitude(n, m, random);
            Vector2 opposite = Amplitude(-n, -m, random);
            m_spectrum_conj[at] = new Vector2(opposite.X, -opposite.Y);
            float slowest = MathF.Tau / Period;
            m_dispersionTable[at] = MathF.Floor(MathF.Sqrt(Gravity * WaveVector(n, m).Length()) / slowest) * slowest;
        }
    }

    /// <summary>N: points along a side, without the last.</summary>
    public int Size { get; }

    public Vector3[] Positions { get; }

    public Vector3[] Normals { get; }

    /// <summary>The Phillips spectrum; waves across the wind have nothing.</summary>
    public float Energy(int n, int m)
    {
        Vector2 k = WaveVector(n, m);
        float length = k.Length();
        if (length < 1e-6f)
            return 0;
        float largest = _wind.LengthSquared() / Gravity,
            along = Vector2.Dot(k / length, Vector2.Normalize(_wind));
        float square = length * length,
            small = largest / 1000;
        return _amplitude
            * MathF.Exp(-1 / (square * largest * largest))
            / (square * square)
            * MathF.Pow(along * along, 3)
            * MathF.Exp(-square * small * small);
    }

    public void Simulate(float t)
    {
        int start = Size * Size;
        for (int m = 0; m < Size; m++)
        for (int n = 0; n < Size; n++)
        {
            int at = m * (Size + 1) + n,
                to = start + m * Size + n;
            (float sin, float cos) = MathF.SinCos(m_dispersionTable[at] * t);
            Vector2 own = m_spectrum[at],
                other = m_spectrum_conj[at];
            var h = new Vector2((own.X + other.X) * cos + (other.Y - own.Y) * sin, (own.Y + other.Y) * cos + (own.X - other.X) * sin);
            Vector2 k = WaveVector(n, m);
            float length = k.Length();
            m_heightBuffer[to] = h;
            m_slopeBuffer[to] = new Vector4(-h.Y * k.X, h.X * k.X, -h.Y * k.Y, h.X * k.Y);
            Vector2 unit = length < 1e-6f ? Vector2.Zero : k / length;
            m_displacementBuffer[to] = new Vector4(h.Y * unit.X, -h.X * unit.X, h.Y * unit.Y, -h.X * unit.Y);
        }
        int half = m_fourier.PeformFFT(0, m_heightBuffer, m_slopeBuffer, m_displacementBuffer);
        Place(half * start);
    }

    private Vector2 WaveVector(int n, int m) => new Vector2(2 * n - Size, 2 * m - Size) * (MathF.PI / _length);

    private Vector2 Amplitude(int n, int m, Random random)
    {
        Vector2 pair;
        float square;
        do
        {
            pair = new Vector2(2 * random.NextSingle() - 1, 2 * random.NextSingle() - 1);
            square = pair.LengthSquared();
        } while (square is >= 1 or 0);
        return pair * MathF.Sqrt(-2 * MathF.Log(square) / square) * MathF.Sqrt(Energy(n, m) / 2);
    }

    private void Place(int start)
    {
        for (int row = 0; row <= Size; row++)
        for (int column = 0; column <= Size; column++)
        {
            int i = row % Size,
                j = column % Size,
                from = start + i * Size + j,
                to = row * (Size + 1) + column;
            // The wave vectors are counted from the middle, which turns every second sign.
            float sign = (i + j & 1) == 0 ? 1 : -1;
            Vector4 aside = m_displacementBuffer[from],
                slope = m_slopeBuffer[from];
            Positions[to] = new Vector3(
                _length * column / Size - sign * aside.X,
                sign * m_heightBuffer[from].X,
                _length * row / Size - sign * aside.Z
            );
            Normals[to] = Vector3.Normalize(new Vector3(-sign * slope.X, 1, -sign * slope.Z));
        }
    }
}
