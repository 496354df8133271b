namespace Keel;

/// <summary>A clip in the mix. The game sets it, while another thread takes the samples.</summary>
internal sealed class MixedVoice(SoundClip clip, bool loops) : ISoundVoice
{
    /// <summary>The volume follows within about 10 ms: a step would click.</summary>
    private const float Haste = 0.002f;

    private readonly QoaReader _reader = new(clip.NextTake());
    private readonly short[] _slice = new short[QoaPredictor.SliceLength * 2];

    private volatile bool _isSet,
        _isStopped;
    private float _volume,
        _pitch,
        _pan;

    // Where it is: between two samples, of which the second is the last one taken from the slice.
    private int _at,
        _count;
    private float _between = 2,
        _left,
        _right,
        _nextLeft,
        _nextRight;

    // How loud it is now.
    private float _leftLevel,
        _rightLevel;
    private bool _hasBegun;

    /// <summary>True when it will not be heard again.</summary>
    public bool IsOver { get; private set; }

    public void Set(float volume, float pitch, float pan)
    {
        _volume = volume;
        _pitch = pitch;
        _pan = pan;
        _isSet = true;
    }

    public void Stop() => _isStopped = true;

    /// <summary>Adds what comes next to the mix, left and right in turns.</summary>
    public void AddTo(Span<float> mix)
    {
        if (!_isSet && !_isStopped)
            return;
        float left = Level(0.5f - _pan / 2),
            right = Level(0.5f + _pan / 2),
            pitch = _pitch;
        // A shot is loudest as it begins.
        if (!_hasBegun && !loops)
            (_leftLevel, _rightLevel) = (left, right);
        _hasBegun = true;
        for (int i = 0; i + 1 < mix.Length; i += 2)
        {
            for (; _between >= 1; _between--)
                if (!Advance())
                    return;
            _leftLevel += (left - _leftLevel) * Haste;
            _rightLevel += (right - _rightLevel) * Haste;
            mix[i] += float.Lerp(_left, _nextLeft, _between) * _leftLevel;
            mix[i + 1] += float.Lerp(_right, _nextRight, _between) * _rightLevel;
            _between += pitch;
        }
        IsOver = _isStopped && _leftLevel < 0.0001f && _rightLevel < 0.0001f;
    }

    /// <summary>A sound in the middle has 0.69 of its volume on each side.</summary>
    private float Level(float side) => _isStopped ? 0 : _volume * side * (3 - side * side) / 2;

    /// <summary>Goes to the next sample; false at the end.</summary>
    private bool Advance()
    {
        if (_at == _count)
        {
            (_at, _count) = (0, _reader.Read(_slice));
            if (_count == 0 && loops)
            {
                _reader.Rewind();
                _count = _reader.Read(_slice);
            }
            IsOver = _count == 0;
            if (IsOver)
                return false;
        }
        (_left, _right) = (_nextLeft, _nextRight);
        (_nextLeft, _nextRight) = (_slice[_at * 2] / 32768f, _slice[_at * 2 + 1] / 32768f);
        _at++;
        return true;
    }
}
