using Ostrel.Server.Battles;
using Ostrel.Server.World;

namespace Ostrel.Server.Rooms;

/// <summary>Players who wait for a fleet match against each other.</summary>
/// <param name="number">By which others find it.</param>
/// <param name="hostId">Whoever opened it pays for its battle, even if he has left.</param>
/// <param name="wait">Milliseconds until the start.</param>
internal sealed class Room(ulong number, long hostId, MatchField field, long openedAt, long wait)
{
    private readonly List<Guest> _guests = [];

    public ulong Number { get; } = number;
    public long HostId { get; } = hostId;
    public MatchField Field { get; } = field;
    public long OpenedAt { get; } = openedAt;
    public long StartAt { get; set; } = openedAt + wait;

    /// <summary>The room stays for a while, since its guests may still ask for it.</summary>
    public bool HasStarted { get; set; }

    /// <summary>When anybody was last there.</summary>
    public long SeenAt { get; private set; }

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<Guest> Guests => _guests;

    public bool Has(long playerId) => _guests.Exists(guest => guest.PlayerId == playerId);

    /// <summary>A player comes in, or is still there.</summary>
    public void Greet(long playerId, long now) =>
        SeenAt = _guests.FindOrAdd(guest => guest.PlayerId == playerId, () => new Guest(playerId)).SeenAt = now;

    public void Drop(Predicate<Guest> isGone) => _guests.RemoveAll(isGone);

    public sealed class Guest(long playerId)
    {
        public long PlayerId { get; } = playerId;

        public long SeenAt { get; set; }
    }
}
