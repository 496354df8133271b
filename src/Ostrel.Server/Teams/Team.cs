using Ostrel.Server.Battles;

namespace Ostrel.Server.Teams;

/// <summary>Two players who want to fight side by side. It lasts until they queue.</summary>
public sealed class Team(MatchMode mode, Entrant leader)
{
    public MatchMode Mode { get; } = mode;

    public Entrant Leader { get; set; } = leader;

    public Entrant? Mate { get; set; }

    public bool IsMateReady { get; set; }

    /// <summary>Ends the team when it is not queued in time.</summary>
    public ITimer? Limit { get; set; }

    /// <summary>Who has not answered yet.</summary>
    public HashSet<long> Invited { get; } = [];

    public IEnumerable<Entrant> Members => Mate is null ? [Leader] : [Leader, Mate];

    public bool Has(long playerId) => Members.Any(member => member.PlayerId == playerId);

    public Entrant? Other(long playerId) => Members.FirstOrDefault(member => member.PlayerId != playerId);
}
