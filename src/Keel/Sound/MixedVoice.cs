namespace Keel;

/// <summary>
/// Music or a loop that the game mixes itself. The audio thread takes what it needs, so a long frame leaves no gap; a loop has no
/// seam, and a change of volume makes no click.
/// </summary>
public sealed class MixedVoice(bool loops) : ISoundVoice
{
    /// <summary>The volume follows within about 10 ms.</summary>
    private const float Haste = 0.002f;

    private volatile short[] _samples = [];
    private volatile bool _isStopped;
    private float _volume,
        _pitch = 1,
        _pan,
        _left,
        _right;
    private double _at;

    /// <summary>True when it will not be heard again.</summary>
    public bool IsOver => _isStopped && _left < 0.0001f && _right < 0.0001f;

    /// <param name="samples">Left and right in turns, as many a second as the mix has.</param>
    public void Begin(short[] samples) => _samples = samples;

    public void Set(float volume, float pitch, float pan) => (_volume, _pitch, _pan) = (volume, pitch, pan);

    public void Stop() => _isStopped = true;

    /// <summary>Adds what comes next to the mix, left and right in turns.</summary>
    public void AddTo(Span<float> mix)
    {
        short[] samples = _samples;
        int frames = samples.Length / 2;
        float left = Level(0.5f - _pan / 2),
            right = Level(0.5f + _pan / 2);
        for (int i = 0; i + 1 < mix.Length; i += 2)
        {
            if (_at >= frames)
            {
                if (!loops || frames == 0)
                {
                    (_left, _right) = (0, 0);
                    return;
                }
                _at %= frames;
            }
            int now = (int)_at * 2,
                next = now + 2 < samples.Length ? now + 2 : 0;
            float part = (float)(_at - (int)_at);
            _left += (left - _left) * Haste;
            _right += (right - _right) * Haste;
            mix[i] += float.Lerp(samples[now], samples[next], part) / 32768 * _left;
            mix[i + 1] += float.Lerp(samples[now + 1], samples[next + 1], part) / 32768 * _right;
            _at += _pitch;
        }
    }

    /// <summary>A sound in the middle is as loud as raylib's own.</summary>
    private float Level(float side) => _isStopped ? 0 : _volume * side * (3 - side * side) / 2;
}
