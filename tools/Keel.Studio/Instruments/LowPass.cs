namespace Keel.Studio.Instruments;

/// <summary>Lets through what is below a pitch: 12 decibels less for each octave above it.</summary>
internal struct LowPass
{
    private readonly float _g,
        _k;
    private float _first,
        _second;

    public LowPass(double hertz)
    {
        _g = (float)Math.Tan(Math.PI * Math.Min(hertz, Tape.Rate * 0.45) / Tape.Rate);
        _k = 1 / (1 + _g * (_g + 1.4142f));
    }

    /// <summary>The same filter at another pitch; what it holds of the sound stays.</summary>
    public readonly LowPass MovedTo(double hertz) => new(hertz) { _first = _first, _second = _second };

    public float Next(float value)
    {
        float high = (value - (1.4142f + _g) * _first - _second) * _k,
            band = _g * high + _first,
            low = _g * band + _second;
        _first = _g * high + band;
        _second = _g * band + low;
        return low;
    }
}
