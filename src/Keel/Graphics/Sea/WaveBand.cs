using System.Numerics;

namespace Keel;

/// <summary>
/// The waves of some lengths on a square patch of water that repeats. Several bands of odd sizes, each turned differently, make
/// a sea in which no repetition shows.
/// </summary>
internal sealed class WaveBand
{
    private readonly int _size;
    private readonly FourierCPU _fourier;

    /// <summary>Two random amplitudes for each wave vector: its own, and its opposite's conjugate.</summary>
    private readonly Vector4[] _amplitudes;
    private readonly float[] _frequencies;
    private readonly Vector2[] _waveVectors;
    private readonly Vector4[] _fieldsA,
        _fieldsB;

    /// <summary>How much the water is pushed together on an average.</summary>
    private float _usualSqueeze;

    /// <param name="length">Side of the patch in metres.</param>
    /// <param name="turn">Angle of the patch against the world, in radians.</param>
    /// <param name="density">Wave energy at a wave vector of the world.</param>
    public WaveBand(int size, float length, float turn, Func<Vector2, float> density, int seed)
    {
        _size = size;
        _fourier = new FourierCPU(size);
        Length = length;
        (float sin, float cos) = MathF.SinCos(turn);
        Axis = new Vector2(cos, sin);
        int count = size * size;
        _amplitudes = new Vector4[count];
        _frequencies = new float[count];
        _waveVectors = new Vector2[count];
        _fieldsA = new Vector4[count * 2];
        _fieldsB = new Vector4[count * 2];
        Displacement = new Vector4[count];
        Slope = new Vector4[count];
        Draw(density, new Random(seed));
    }

    public float Length { get; }

    /// <summary>The patch's own x axis in the world.</summary>
    public Vector2 Axis { get; }

    /// <summary>For each texel: how far the water is moved aside along x, up, and aside along z, in metres; and foam, 0..1.</summary>
    public Vector4[] Displacement { get; }

    /// <summary>
    /// For each texel: slope along x and z, foam, and the slope's square, from which its spread is known when texels are
    /// averaged.
    /// </summary>
    public Vector4[] Slope { get; }

    /// <param name="choppiness">How sharp crests are: 0 for round waves, 1 for real ones.</param>
    /// <param name="breaking">Crests break that are squeezed so many times more than usual.</param>
    /// <param name="foamFade">What is left of the foam since the last call.</param>
    public void Simulate(double time, float choppiness, float breaking, float foamFade)
    {
        Evaluate(time);
        int half = _fourier.PeformFFT(0, _fieldsA);
        _fourier.PeformFFT(0, _fieldsB);
        int start = half * _size * _size;
        for (int i = 0; i < Displacement.Length; i++)
        {
            Vector4 a = _fieldsA[start + i],
                b = _fieldsB[start + i];
            float squeeze = -(b.Z + b.W) / _usualSqueeze;
            float foam = MathF.Max(Displacement[i].W * foamFade, Math.Clamp((squeeze - breaking) * 0.9f, 0, 1));
            float slopeX = b.X / MathF.Max(1 + choppiness * b.Z, 0.3f),
                slopeZ = b.Y / MathF.Max(1 + choppiness * b.W, 0.3f);
            Displacement[i] = new Vector4(choppiness * a.Y, a.X, choppiness * a.Z, foam);
            Slope[i] = new Vector4(slopeX, slopeZ, foam, slopeX * slopeX + slopeZ * slopeZ);
        }
    }

    /// <summary>The displacement that belongs to a point at rest, in the world's directions.</summary>
    public Vector3 Sample(Vector2 point)
    {
        float u = Vector2.Dot(point, Axis) / Length * _size - 0.5f;
        float v = (point.Y * Axis.X - point.X * Axis.Y) / Length * _size - 0.5f;
        float u0 = MathF.Floor(u),
            v0 = MathF.Floor(v);
        int mask = _size - 1,
            x = (int)u0,
            y = (int)v0;
        Vector4 near = Vector4.Lerp(At(x, y), At(x + 1, y), u - u0),
            far = Vector4.Lerp(At(x, y + 1), At(x + 1, y + 1), u - u0);
        var d = Vector4.Lerp(near, far, v - v0);
        return new Vector3(d.X * Axis.X - d.Z * Axis.Y, d.Y, d.X * Axis.Y + d.Z * Axis.X);

        Vector4 At(int column, int row) => Displacement[(row & mask) * _size + (column & mask)];
    }

    private void Draw(Func<Vector2, float> density, Random random)
    {
        float step = 2 * MathF.PI / Length;
        var own = new Vector2[_amplitudes.Length];
        for (int i = 0; i < own.Length; i++)
        {
            Vector2 k = new Vector2(Signed(i % _size), Signed(i / _size)) * step;
            _waveVectors[i] = k;
            float length = k.Length();
            _frequencies[i] = WindSpectrum.Frequency(length);
            var world = new Vector2(k.X * Axis.X - k.Y * Axis.Y, k.X * Axis.Y + k.Y * Axis.X);
            float size = length < 1e-6f ? 0 : MathF.Sqrt(density(world) / 2) * step;
            // Two independent normal numbers.
            float radius = MathF.Sqrt(-2 * MathF.Log(1 - random.NextSingle())),
                angle = random.NextSingle() * 2 * MathF.PI;
            own[i] = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (radius * size);
        }
        for (int i = 0; i < own.Length; i++)
        {
            int x = i % _size,
                y = i / _size,
                opposite = (_size - y) % _size * _size + (_size - x) % _size;
            // The highest frequency has no opposite.
            bool lone = x == _size / 2 || y == _size / 2;
            _amplitudes[i] = lone ? Vector4.Zero : new Vector4(own[i].X, own[i].Y, own[opposite].X, -own[opposite].Y);
            _usualSqueeze += _amplitudes[i].LengthSquared() * _waveVectors[i].LengthSquared();
        }
        _usualSqueeze = MathF.Max(MathF.Sqrt(_usualSqueeze), 1e-6f);
    }

    /// <summary>Fills the spectra of eight real fields; two share one complex value, and two of those one vector.</summary>
    private void Evaluate(double time)
    {
        int start = _size * _size;
        for (int i = 0; i < _amplitudes.Length; i++)
        {
            Vector4 h0 = _amplitudes[i];
            if (h0 == Vector4.Zero)
            {
                _fieldsA[start + i] = _fieldsB[start + i] = Vector4.Zero;
                continue;
            }
            (float sin, float cos) = MathF.SinCos((float)Math.IEEERemainder(_frequencies[i] * time, 2 * Math.PI));
            // A wave runs along its vector, its opposite the other way.
            float re = (h0.X + h0.Z) * cos + (h0.Y - h0.W) * sin;
            float im = (h0.Y + h0.W) * cos + (h0.Z - h0.X) * sin;
            Vector2 k = _waveVectors[i],
                unit = k / k.Length();
            float side = unit.Y * (1 - k.X);
            _fieldsA[start + i] = new Vector4(re * (1 - unit.X), im * (1 - unit.X), -im * side, re * side);
            float xx = -k.X * unit.X,
                zz = -k.Y * unit.Y;
            _fieldsB[start + i] = new Vector4(-k.X * im - k.Y * re, k.X * re - k.Y * im, xx * re - zz * im, xx * im + zz * re);
        }
    }

    private int Signed(int index) => index < _size / 2 ? index : index - _size;
}
