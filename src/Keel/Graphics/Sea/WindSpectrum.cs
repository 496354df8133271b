namespace Keel;

/// <summary>
/// How much wave energy the wind puts into each wave length and direction, after Elfouhaily and others (1997). Lengths are in
/// metres, the wind blows along x.
/// </summary>
public readonly struct WindSpectrum
{
    public const float WAVE_CM = 0.23f,
        WAVE_KM = 370;
    private const float Gravity = 9.81f;

    private readonly float _omega,
        _amplitude,
        _kp,
        _cp,
        _friction;

    /// <param name="inverseWaveAge">0.84 is a fully grown sea; larger values are a younger, steeper one.</param>
    public WindSpectrum(float windSpeed, float inverseWaveAge, float amplitude)
    {
        _omega = inverseWaveAge;
        _amplitude = amplitude;
        _kp = Gravity * Square(inverseWaveAge / windSpeed);
        _cp = Frequency(_kp) / _kp;
        float roughness = 3.7e-5f * windSpeed * windSpeed / Gravity * MathF.Pow(windSpeed / _cp, 0.9f);
        _friction = 0.41f * windSpeed / MathF.Log(10 / roughness);
    }

    /// <summary>Radians a second of a wave with <paramref name="k"/> radians a metre.</summary>
    public static float Frequency(float k) => MathF.Sqrt(Gravity * k * (1 + Square(k / WAVE_KM)));

    /// <summary>The spectrum's density at a wave vector; the same for a wave and its opposite.</summary>
    public float Density(float kx, float ky)
    {
        float k = MathF.Sqrt(kx * kx + ky * ky);
        if (k < 1e-6f)
            return 0;
        float c = Frequency(k) / k;

        // Long waves, around the peak that the wind has built up.
        float cutoff = MathF.Exp(-1.25f * Square(_kp / k));
        float gamma = _omega < 1 ? 1.7f : 1.7f + 6 * MathF.Log(_omega);
        float sigma = 0.08f * (1 + 4 / (_omega * _omega * _omega));
        float root = MathF.Sqrt(k / _kp) - 1;
        float peak = MathF.Pow(gamma, MathF.Exp(-Square(root) / (2 * sigma * sigma)));
        float longWaves = 0.003f * MathF.Sqrt(_omega) * _cp / c * cutoff * peak * MathF.Exp(-_omega / 3.1622777f * root);

        // Ripples, which follow the wind's grip on the water.
        float grip = MathF.Log(_friction / WAVE_CM);
        float strength = 0.01f * (1 + (_friction < WAVE_CM ? grip : 3 * grip));
        float ripples = 0.5f * strength * WAVE_CM / c * MathF.Exp(-0.25f * Square(k / WAVE_KM - 1)) * cutoff;

        float spread = MathF.Tanh(0.1732868f + 4 * MathF.Pow(c / _cp, 2.5f) + 0.13f * _friction / WAVE_CM * MathF.Pow(WAVE_CM / c, 2.5f));
        float alongWind = (kx * kx - ky * ky) / (k * k);
        return MathF.Max(0, _amplitude * (longWaves + ripples) * (1 + spread * alongWind) / (2 * MathF.PI * k * k * k * k));
    }

    private static float Square(float x) => x * x;
}
