namespace Keel.Studio.Instruments;

/// <summary>Turns a note into samples between about -1 and 1.</summary>
public interface IInstrument
{
    /// <summary>Seconds that a note goes on after it was let go.</summary>
    double Release { get; }

    /// <summary>Adds a note to a tape that begins with it and is long enough for its release.</summary>
    /// <param name="held">Seconds until the note is let go.</param>
    void Play(double hertz, double held, float volume, Random random, Span<float> tape);
}
