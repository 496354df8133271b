/*
 * Maps each name to one instrument, built once and then shared by all notes that ask for it. That
 * works because each Play here keeps phases, filters and envelopes in locals and only adds to the
 * tape it is given, so notes of one instrument do not disturb each other.
 */
namespace Keel.Studio.Instruments;

/// <summary>All instruments by the names that scores use.</summary>
public static class Orchestra
{
    /// <summary>
    /// Names must match in case, since the dictionary compares strings ordinally. The strengths of
    /// a Struck count only relative to each other: the four of the timpani add up to 2.1, and Play
    /// divides by that sum.
    /// </summary>
    public static IReadOnlyDictionary<string, IInstrument> Instruments { get; } =
        new Dictionary<string, IInstrument>
        {
            ["strings"] = new Bowed(Attack: 0.55, Release: 1.1, Brightness: 4.6),
            ["cellos"] = new Bowed(Attack: 0.3, Release: 0.8, Brightness: 3.4),
            ["violins"] = new Bowed(Attack: 0.22, Release: 0.6, Brightness: 5.5),
            ["horn"] = new Blown(Attack: 0.09, Release: 0.3, Softness: 1.15f, Edge: 0.75f, Breath: 0.006f),
            ["trombones"] = new Blown(Attack: 0.07, Release: 0.25, Softness: 1f, Edge: 0.65f, Breath: 0.008f),
            ["flute"] = new Blown(Attack: 0.07, Release: 0.2, Softness: 1.9f, Edge: 0.5f, Breath: 0.05f),
            ["oboe"] = new Blown(Attack: 0.05, Release: 0.16, Softness: 0.75f, Edge: 0.3f, Breath: 0.01f),
            ["harp"] = Struck.String(ring: 4.5, pluckedAt: 0.31, softness: 0.42, stiffness: 0, damped: false, knock: 0.05f),
            ["pizzicato"] = Struck.String(ring: 0.9, pluckedAt: 0.2, softness: 0.55, stiffness: 0, damped: false, knock: 0.12f),
            ["piano"] = Struck.String(ring: 9, pluckedAt: 0.12, softness: 0.36, stiffness: 0.0004, damped: true, knock: 0.08f),
            ["timpani"] = new Struck([(1, 1), (1.5f, 0.55f), (1.98f, 0.35f), (2.44f, 0.2f)], Ring: 2.6, Damped: false, Knock: 0.5f),
            ["bell"] = new Struck(
                [(0.5f, 0.4f), (1, 1), (1.19f, 0.6f), (1.5f, 0.4f), (2, 0.7f), (2.66f, 0.35f), (4.1f, 0.2f)],
                Ring: 7,
                Damped: false,
                Knock: 0.1f
            ),
            ["surf"] = new Surf(),
        };
}
