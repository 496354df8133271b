/*
 * Computes a moving wind sea on the CPU with Fourier transforms. The constructor draws the
 * amplitudes once; each simulation turns them to their phase at time t, transforms three buffers
 * and packs the results into textures, either in one call or spread over four. Each buffer has two
 * halves: InitWaveSpectrum writes the second, and m_idx tells which half holds the transform's
 * result. SampleHeight reads heights from that half or, for staged use, from the copy in
 * m_heights.
 */
using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>
/// Heights and slopes of wind waves on four nested grids that repeat, after Bruneton, Neyret and Holzschuch (2010): each grid
/// holds the waves that the one before is too coarse for.
/// </summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
public sealed class WaveSpectrumCPU
{
    private const float MaxWindSpeed = 8,
        MinInverseWaveAge = 0.8f;

    /// <summary>
    /// Has to be a power of two, because Sample wraps its indices with the mask m_size - 1.
    /// </summary>
    private readonly int m_size;
    /// <summary>
    /// Side lengths in world units, from large to small: DrawAmplitudes takes each grid's limit
    /// from the one before it. None may be zero, as wave steps divide by them.
    /// </summary>
    private readonly float[] m_gridSizes;
    private readonly FourierCPU m_fourier;
    /// <summary>
    /// X is the height of grid 0 and Y that of grid 1 once transformed. m_heights is a finished
    /// copy that stays still while the stages reuse the buffer.
    /// </summary>
    private readonly Vector2[] m_fourierBuffer0,
        m_heights;
    /// <summary>
    /// Each holds the slopes of two grids, XY for the larger and ZW for the smaller.
    /// </summary>
    private readonly Vector4[] m_fourierBuffer1,
        m_fourierBuffer2;
    /// <summary>
    /// Complex amplitudes at time zero, two grids to a vector.
    /// </summary>
    private readonly Vector4[] m_spectrum01,
        m_spectrum23;
    /// <summary>
    /// Radians per unit of time for each wave, one component for each grid.
    /// </summary>
    private readonly Vector4[] m_WTable;
    private readonly byte[][] _pixels;
    private int m_stage;
    /// <summary>
    /// The second half is all zero at first, so sampling before any simulation gives height 0.
    /// </summary>
    private int m_idx = 1;

    /// <summary>
    /// Unsuitable size, wind, age and amplitude are corrected with a warning, so the properties can
    /// differ from what was passed.
    /// </summary>
    public WaveSpectrumCPU(int size, float windSpeed, float waveAmp, float inverseWaveAge, int ansio, Vector4 gridSizes, EngineLog log)
    {
        if (!BitOperations.IsPow2(size))
        {
            log.Warn("WaveSpectrumCPU::WaveSpectrumCPU\t- fourier grid size must be pow2 number, changing to nearest pow2 number");
            // This rounds up, however near the lower power is: 130 becomes 256. Zero and negative
            // sizes become 2.
            size = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(size, 2));
        }
        if (windSpeed > MaxWindSpeed)
        {
            log.Warn("WaveSpectrumCPU::WaveSpectrumCPU\t- wind speed must be <= 8.0, changing to 8.0");
            windSpeed = MaxWindSpeed;
        }
        if (inverseWaveAge < MinInverseWaveAge)
        {
            log.Warn("WaveSpectrumCPU::WaveSpectrumCPU\t- inverse wave age must be >= 0.8, changing to 0.8");
            inverseWaveAge = MinInverseWaveAge;
        }
        if (waveAmp is < 0 or > 1)
        {
            log.Warn("WaveSpectrumCPU::WaveSpectrumCPU\t- wave amp must be between 0 and 1, clamping");
            waveAmp = Math.Clamp(waveAmp, 0, 1);
        }
        m_size = size;
        m_windSpeed = windSpeed;
        m_omega = inverseWaveAge;
        m_waveAmp = waveAmp;
        m_gridSizes = [gridSizes.X, gridSizes.Y, gridSizes.Z, gridSizes.W];
        m_fourier = new FourierCPU(size, log);
        int count = size * size;
        m_fourierBuffer0 = new Vector2[count * 2];
        m_fourierBuffer1 = new Vector4[count * 2];
        m_fourierBuffer2 = new Vector4[count * 2];
        m_heights = new Vector2[count];
        m_spectrum01 = new Vector4[count];
        m_spectrum23 = new Vector4[count];
        m_WTable = new Vector4[count];
        _pixels = [new byte[count * 4], new byte[count * 4], new byte[count * 4]];
        GetMap0 = new Texture("waves 0", size, size);
        GetMap1 = new Texture("waves 1", size, size) { Anisotropy = ansio };
        GetMap2 = new Texture("waves 2", size, size) { Anisotropy = ansio };
        DrawAmplitudes(new WindSpectrum(windSpeed, inverseWaveAge, waveAmp));
    }

    public float m_windSpeed { get; }

    public float m_omega { get; }

    public float m_waveAmp { get; }

    public int Size => m_size;

    public Vector4 GetGridSizes => new(m_gridSizes);

    public float GetMipMapLevels => BitOperations.Log2((uint)m_size);

    /// <summary>Heights of the two large grids.</summary>
    public Texture GetMap0 { get; }

    /// <summary>Slopes of the two large grids.</summary>
    public Texture GetMap1 { get; }

    /// <summary>Slopes of the two small grids.</summary>
    public Texture GetMap2 { get; }

    public void SimulateWaves(float t)
    {
        InitWaveSpectrum(t);
        m_idx = m_fourier.PeformFFT(0, m_fourierBuffer0, m_fourierBuffer1, m_fourierBuffer2);
        PackTextures();
    }

    /// <summary>A quarter of the work at a time: new waves are there at every fourth call.</summary>
    public void SimulateWavesStaged(float t)
    {
        // The counter may wrap to negative numbers; its two lowest bits still run through 0, 1, 2,
        // 3.
        switch (m_stage++ & 3)
        {
            case 0:
                // The last cycle's heights are saved first, because the new spectrum and its
                // transform reuse the buffer. Staged sampling then sees one finished state for
                // four calls.
                Array.Copy(m_fourierBuffer0, m_idx * m_heights.Length, m_heights, 0, m_heights.Length);
                InitWaveSpectrum(t);
                break;
            case 1:
                // From here until the next stage m_idx names data transformed along one axis only,
                // which is not yet heights.
                m_idx = m_fourier.PeformFFT_X(0, m_fourierBuffer0, m_fourierBuffer1, m_fourierBuffer2);
                break;
            case 2:
                // Goes on from the half where the X pass ended, so m_idx must not change between
                // the two stages.
                m_idx = m_fourier.PeformFFT_Y(m_idx + 1, m_fourierBuffer0, m_fourierBuffer1, m_fourierBuffer2);
                break;
            case 3:
                PackTextures();
                break;
        }
    }

    public void ResetStage() => m_stage = 0;

    /// <summary>The height of the two large grids at a point; the waves of the others are too small to lift anything.</summary>
    public float SampleHeight(Vector3 worldPos, bool staged)
    {
        // The unstaged choice reads the buffer directly, so it needs a completed transform, as
        // SimulateWaves leaves it.
        ReadOnlySpan<Vector2> heights = staged ? m_heights : m_fourierBuffer0.AsSpan(m_idx * m_heights.Length, m_heights.Length);
        // Turns metres into texels: on a grid 100 wide with 256 texels, x = 50 gives 128.
        Vector2 place = new Vector2(worldPos.X, worldPos.Z) * m_size;
        return Sample(heights, place / m_gridSizes[0]).X + Sample(heights, place / m_gridSizes[1]).Y;
    }

    private Vector2 Sample(ReadOnlySpan<Vector2> heights, Vector2 uv)
    {
        // The cast cuts towards zero, so below zero the neighbour lies at -1 instead of +1. For
        // -0.25 this gives x = 0, nextX = -1 and a part of 0.25; with 256 texels the mask turns -1
        // into 255.
        int x = (int)uv.X,
            y = (int)uv.Y,
            nextX = x + (uv.X < 0 ? -1 : 1),
            nextY = y + (uv.Y < 0 ? -1 : 1),
            last = m_size - 1;
        float partX = MathF.Abs(uv.X - x),
            partY = MathF.Abs(uv.Y - y);
        var near = Vector2.Lerp(heights[(y & last) * m_size + (x & last)], heights[(y & last) * m_size + (nextX & last)], partX);
        var far = Vector2.Lerp(heights[(nextY & last) * m_size + (x & last)], heights[(nextY & last) * m_size + (nextX & last)], partX);
        return Vector2.Lerp(near, far, partY);
    }

    private void DrawAmplitudes(in WindSpectrum wind)
    {
        // A fixed seed gives the same sea for the same arguments.
        var random = new Random(0);
        for (int texel = 0; texel < m_spectrum01.Length; texel++)
        {
            int i = Signed(texel % m_size),
                j = Signed(texel / m_size);
            var amplitudes = new Vector2[4];
            for (int grid = 0; grid < 4; grid++)
            {
                float step = MathF.Tau / m_gridSizes[grid],
                    kx = i * step,
                    ky = j * step;
                // Below this limit the grid before already holds the wave. With 256 texels and
                // grids of 1000 and 100, it is 0.80 against a step of 0.063, so the second grid
                // drops waves whose i and j both lie within -12..12. For grid 0 only the wave of
                // length zero in k falls out.
                float shortest = grid == 0 ? MathF.PI / m_gridSizes[0] : MathF.PI * m_size / m_gridSizes[grid - 1];
                // Drawn even for waves that are left out, so a wave's phase doesn't depend on the
                // grid sizes.
                float phase = random.NextSingle() * MathF.Tau;
                bool isOthers = MathF.Abs(kx) < shortest && MathF.Abs(ky) < shortest;
                // The density is per area of wave space; one texel covers step * step, whose root
                // is step.
                float size = isOthers ? 0 : MathF.Sqrt(wind.Density(kx, ky) / 2) * step;
                amplitudes[grid] = new Vector2(MathF.Cos(phase), MathF.Sin(phase)) * size;
                m_WTable[texel][grid] = WindSpectrum.Frequency(MathF.Sqrt(kx * kx + ky * ky));
            }
            m_spectrum01[texel] = new Vector4(amplitudes[0], amplitudes[1].X, amplitudes[1].Y);
            m_spectrum23[texel] = new Vector4(amplitudes[2], amplitudes[3].X, amplitudes[3].Y);
        }
    }

    /// <summary>Moves each wave on to its phase at a time, and fills the buffers' second half with what is to be transformed.</summary>
    private void InitWaveSpectrum(float t)
    {
        int start = m_spectrum01.Length;
        for (int texel = 0; texel < start; texel++)
        {
            // The texel of the opposite wave vector: with size 8, x = 1 pairs with 7, which Signed
            // reads as -1. Zero pairs with itself.
            int x = texel % m_size,
                y = texel / m_size,
                mirrored = (m_size - y) % m_size * m_size + (m_size - x) % m_size;
            int i = Signed(x),
                j = Signed(y);
            Vector4 w = m_WTable[texel] * t;
            Vector4 own01 = m_spectrum01[texel],
                other01 = m_spectrum01[mirrored],
                own23 = m_spectrum23[texel],
                other23 = m_spectrum23[mirrored];
            Vector2 h0 = Wave(own01.X, own01.Y, other01.X, other01.Y, w.X),
                h1 = Wave(own01.Z, own01.W, other01.Z, other01.W, w.Y);
            Vector2 h2 = Wave(own23.X, own23.Y, other23.X, other23.Y, w.Z),
                h3 = Wave(own23.Z, own23.W, other23.Z, other23.W, w.W);
            // Both grids' heights are real numbers, so that one complex number carries them.
            m_fourierBuffer0[start + texel] = new Vector2(h0.X - h1.Y, h0.Y + h1.X);
            m_fourierBuffer1[start + texel] = new Vector4(Slopes(h0, i, j, 0), Slopes(h1, i, j, 1).X, Slopes(h1, i, j, 1).Y);
            m_fourierBuffer2[start + texel] = new Vector4(Slopes(h2, i, j, 2), Slopes(h3, i, j, 3).X, Slopes(h3, i, j, 3).Y);
        }
    }

    /// <summary>
    /// Adds the wave turned forward and the conjugate of its opposite turned backward. Opposite
    /// texels thus become conjugates of each other, which is what makes the transformed heights
    /// real.
    /// </summary>
    private static Vector2 Wave(float re, float im, float otherRe, float otherIm, float phase)
    {
        (float sin, float cos) = MathF.SinCos(phase);
        return new Vector2((re + otherRe) * cos - (im + otherIm) * sin, (im - otherIm) * cos + (re - otherRe) * sin);
    }

    /// <summary>
    /// A slope is the height times i * k. The slope along Z is multiplied by i once more and added,
    /// so the transform yields X's slope as the real part and Z's as the imaginary part.
    /// </summary>
    private Vector2 Slopes(Vector2 h, int i, int j, int grid)
    {
        float step = MathF.Tau / m_gridSizes[grid],
            kx = i * step,
            ky = j * step;
        return new Vector2(-kx * h.Y - ky * h.X, kx * h.X - ky * h.Y);
    }

    private void PackTextures()
    {
        int start = m_idx * m_heights.Length;
        for (int i = 0; i < m_heights.Length; i++)
        {
            // Heights need two channels; -1 packs to 0 in the others.
            Pack(0, i, new Vector4(m_fourierBuffer0[start + i], -1, -1));
            Pack(1, i, m_fourierBuffer1[start + i]);
            Pack(2, i, m_fourierBuffer2[start + i]);
        }
        GetMap0.SetPixels(_pixels[0]);
        GetMap1.SetPixels(_pixels[1]);
        GetMap2.SetPixels(_pixels[2]);
    }

    /// <summary>-1..1 as bytes.</summary>
    private void Pack(int map, int texel, Vector4 value)
    {
        // -1 becomes 0, 0 becomes 128 and 1 becomes 255 after rounding. Steeper or higher values
        // are cut off in the textures, but not in SampleHeight.
        var bytes = Vector4.Clamp((value + Vector4.One) * 127.5f, Vector4.Zero, new Vector4(255));
        for (int part = 0; part < 4; part++)
            _pixels[map][texel * 4 + part] = (byte)(bytes[part] + 0.5f);
    }

    /// <summary>
    /// The upper half of the indices stands for negative waves: with size 8, 3 stays 3, 4 becomes
    /// -4 and 7 becomes -1.
    /// </summary>
    private int Signed(int index) => index < m_size / 2 ? index : index - m_size;
}
