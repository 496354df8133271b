using Ostrel.Rules.Catalogue;

namespace Ostrel.Server.Battles;

/// <summary>A player who wants to fight, with the ship he brings.</summary>
public sealed record Entrant(long PlayerId, long ShipId, ShipProto Type);

/// <summary>One or more players who wait together and end up on the same side.</summary>
/// <param name="BattleId">The one map they accept; 0 for any.</param>
/// <param name="Since">By the matchmaker's own clock.</param>
public sealed record QueueEntry(MatchMode Mode, long BattleId, IReadOnlyList<Entrant> Members, TimeSpan Since)
{
    /// <summary>Since when one of them has no link; null while all have theirs.</summary>
    public TimeSpan? AwaySince { get; set; }

    /// <summary>A team with different grades meets what suits its best ship.</summary>
    public long Grade => Members.Max(member => member.Type.Stars);

    public bool Has(long playerId) => Members.Any(member => member.PlayerId == playerId);
}

/// <summary>The people of one match, spread over its two sides so that robots can make both sides alike.</summary>
public sealed class Lineup
{
    private readonly List<QueueEntry>[] _sides;

    /// <param name="side">0 or 1: where the first entry goes.</param>
    public Lineup(QueueEntry first, int side)
    {
        _sides =
        [
            [],
            [],
        ];
        _sides[side].Add(First = first);
    }

    /// <summary>Opponents who have chosen each other, in any ships: the first meets the second, the third the fourth.</summary>
    public static Lineup Of(MatchMode mode, long battleId, IEnumerable<Entrant> opponents)
    {
        QueueEntry[] entries = [.. opponents.Select(opponent => new QueueEntry(mode, battleId, [opponent], Since: default))];
        var lineup = new Lineup(entries[0], side: 0);
        foreach ((int index, QueueEntry entry) in entries.Index().Skip(1))
            lineup._sides[index % 2].Add(entry);
        return lineup;
    }

    /// <summary>Has waited longest.</summary>
    public QueueEntry First { get; }

    public MatchMode Mode => First.Mode;

    public IEnumerable<QueueEntry> Entries => _sides.SelectMany(side => side);

    public IEnumerable<Entrant> People => Entries.SelectMany(entry => entry.Members);

    public long BattleId => Entries.Max(entry => entry.BattleId);

    public long HighestGrade => Entries.Max(entry => entry.Grade);

    public long LowestGrade => Entries.Min(entry => entry.Grade);

    public bool IsFull => People.Count() >= 2 * Mode.Most;

    /// <summary>The places on each side that the people and their counterparts take.</summary>
    public int PlacesTaken => Mode.ClassLimits.Keys.Sum(Places);

    public IReadOnlyList<QueueEntry> Side(int side) => _sides[side];

    public int Places(string shipClass) => Math.Max(Count(0, shipClass), Count(1, shipClass));

    /// <summary>Puts the entry on the side with fewer people, or else on the other. False where it fits neither.</summary>
    public bool TryAdd(QueueEntry entry)
    {
        if (entry.Mode != Mode || entry.BattleId != 0 && BattleId != 0 && entry.BattleId != BattleId)
            return false;
        if (entry.Grade > LowestGrade + 1 || entry.Grade < HighestGrade - 1)
            return false;
        foreach (int side in Enumerable.Range(0, 2).OrderBy(side => _sides[side].Sum(queued => queued.Members.Count)))
        {
            _sides[side].Add(entry);
            if (PlacesTaken <= Mode.Most && entry.Members.All(member => IsWithinLimit(side, member.Type.ShipType)))
                return true;
            _sides[side].Remove(entry);
        }
        return false;
    }

    private bool IsWithinLimit(int side, string shipClass) => Count(side, shipClass) <= Mode.ClassLimits[shipClass];

    private int Count(int side, string shipClass) =>
        _sides[side].Sum(entry => entry.Members.Count(member => member.Type.ShipType == shipClass));
}
