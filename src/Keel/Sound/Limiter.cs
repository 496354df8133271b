namespace Keel;

/// <summary>
/// Keeps the sum of all sounds from clipping: turns it down at once when it would be too loud, and slowly up again. Twenty guns
/// are then as loud as the speakers allow, and push music and sea into the background for a moment.
/// </summary>
public sealed class Limiter
{
    public const float Ceiling = 0.9f;

    /// <summary>The gain comes back within about a third of a second.</summary>
    private const float Recovery = 1 / 16000f;

    /// <summary>Frames by which the sound is held back, so that the gain is down before a peak arrives and makes no click.</summary>
    private const int LookAhead = 96;

    private readonly float[] _held = new float[LookAhead * 2];
    private int _at,
        _holdFor;
    private float _gain = 1,
        _target = 1;

    /// <param name="samples">Left and right in turns; changed in place.</param>
    public void Process(Span<float> samples)
    {
        for (int i = 0; i + 1 < samples.Length; i += 2)
        {
            float allowed = Ceiling / MathF.Max(MathF.Max(MathF.Abs(samples[i]), MathF.Abs(samples[i + 1])), Ceiling);
            if (allowed <= _target)
                (_target, _holdFor) = (allowed, LookAhead * 2);
            else if (_holdFor > 0)
                _holdFor--;
            else
                _target += (allowed - _target) * Recovery;
            _gain += (_target - _gain) * (6f / LookAhead);
            for (int channel = 0; channel < 2; channel++)
                (samples[i + channel], _held[_at + channel]) = (_held[_at + channel] * _gain, samples[i + channel]);
            _at = (_at + 2) % _held.Length;
        }
    }
}
