/*
 * Keeps one player's record: running totals that its owner sets, and events stamped with those
 * totals. Battles, Played and Day must be brought up to date before Reach or Stop is called,
 * because the stamp is taken from them at that moment.
 */
namespace Ostrel.Career.Bench;

/// <summary>When the player reached what, and what held him up.</summary>
internal sealed class Milestones
{
    private readonly Dictionary<string, Moment> _reached = [];
    private readonly Dictionary<string, (int Times, Moment First)> _stops = [];

    public int Battles { get; set; }

    public TimeSpan Played { get; set; }

    public int Day { get; set; } = 1;

    public IReadOnlyDictionary<string, Moment> Reached => _reached;

    public IReadOnlyDictionary<string, (int Times, Moment First)> Stops => _stops;

    /// <summary>What each match has paid, after the bills.</summary>
    public List<(long Grade, long Gold, long ShipExperience)> Matches { get; } = [];

    private Moment Now => new(Battles, Played, Day);

    /// <summary>
    /// TryAdd leaves an existing entry alone, so repeated calls keep the first moment.
    /// </summary>
    public void Reach(string what) => _reached.TryAdd(what, Now);

    /// <summary>
    /// Counts each call but carries the first moment over: a third stop gives 3 with the stamp of
    /// the first.
    /// </summary>
    public void Stop(string cause) =>
        _stops[cause] = _stops.TryGetValue(cause, out (int Times, Moment First) known) ? (known.Times + 1, known.First) : (1, Now);

    internal readonly record struct Moment(int Battles, TimeSpan Played, int Day)
    {
        public override string ToString() => $"{Battles}, {Played.TotalHours:F1} h, day {Day}";
    }
}
