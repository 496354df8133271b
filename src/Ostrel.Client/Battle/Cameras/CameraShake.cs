using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>A tremble that dies away, alike at every frame rate, and leaves the camera where it was.</summary>
internal sealed class CameraShake
{
    private const float Amplitude = 0.05f,
        FadePerSecond = 18;

    private float _left,
        _strength,
        _time;

    public void Start(float seconds) => _left = seconds;

    /// <summary>Returns the camera's offset for this frame.</summary>
    public Vector3 Advance(float seconds)
    {
        _strength = _left > 0 ? 1 : _strength * (1 - Smoothing.Part(FadePerSecond, seconds));
        _left -= seconds;
        if (_strength < 0.01f)
        {
            (_left, _strength, _time) = (0, 0, 0);
            return Vector3.Zero;
        }
        _time += seconds;
        // Frequencies without a common multiple, so that no pattern shows.
        return new Vector3(MathF.Sin(_time * 47), MathF.Sin(_time * 59), MathF.Sin(_time * 37)) * (Amplitude * _strength);
    }
}
