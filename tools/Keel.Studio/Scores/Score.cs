using Keel.Studio.Instruments;

namespace Keel.Studio.Scores;

/// <param name="Start">In beats from the beginning of the piece.</param>
/// <param name="Length">In beats.</param>
public readonly record struct Note(double Start, double Length, int Pitch, float Volume);

/// <summary>One player or section, with all that it plays.</summary>
/// <param name="Hall">How much of it the hall gives back.</param>
/// <param name="IsWide">The section sits all across the stage.</param>
public sealed record Voice(IInstrument Instrument, float Volume, float Pan, float Hall, bool IsWide)
{
    public List<Note> Notes { get; } = [];
}

/// <summary>A piece of music, read from its text.</summary>
public sealed class Score
{
    /// <summary>Beats a minute.</summary>
    public double Tempo { get; internal set; } = 70;

    /// <summary>Beats a bar.</summary>
    public double Beats { get; internal set; } = 4;

    /// <summary>Seconds until the hall is silent again.</summary>
    public double Hall { get; internal set; } = 3;

    /// <summary>Of the whole piece, in beats.</summary>
    public double Length { get; internal set; }

    public Dictionary<string, Voice> Voices { get; } = [];
}
