using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.World;

namespace Ostrel.Server.Rooms;

/// <summary>
/// Rooms in which players meet for a fleet match against each other. Whoever is in one asks for it again every few seconds. Rooms are not
/// saved, and are touched only within transactions.
/// </summary>
public sealed class RoomOffice(GameWorld world, MatchTables tables, Admission admission, Rosters rosters, Matches matches)
{
    private const string Card = "fleet_room_card";

    private const int Lowest = 100_000,
        Highest = 999_999,
        MostRooms = 1_000;

    /// <summary>Milliseconds. Whoever hasn't asked for so long has left.</summary>
    private const long LongestSilence = 10_000;

    /// <summary>Milliseconds for which a room stays without anybody: its host may have told others the number, and looks into the shop.</summary>
    private const long LongestAbsence = 300_000;

    /// <summary>Milliseconds until the start when the second player comes, and when the last one does.</summary>
    private const long LeastWait = 30_000,
        LastWait = 5_000;

    private static readonly TimeSpan s_period = TimeSpan.FromSeconds(1);

    private readonly MatchMode _mode = tables.Modes.Values.Single(mode => mode.IsArranged);
    private readonly Dictionary<ulong, Room> _rooms = [];
    private ITimer? _timer;

    private int Places => 2 * _mode.Most;

    /// <summary>
    /// Opening a room needs a card, which is used up when the battle starts. While a room that the player has opened and left is still
    /// there, he comes back to it: others may know its number, or wait in it.
    /// </summary>
    /// <exception cref="Refusal">The player has no card, is in no fleet, or can't fight.</exception>
    public GameRoomInfo Create(Player host)
    {
        if (host.Info.FleetId == 0)
            throw new Refusal(Constants.PlayerNotFleetMember);
        List<Room> own = [.. _rooms.Values.Where(room => room.HostId == host.Id && !room.HasStarted)];
        if (own.Find(HasPlace) is { } left && host.Items[Card] > 0)
            return Enter(host, left);
        if (host.Items[Card] <= own.Count)
            throw new Refusal(Constants.RoomCardInsufficient);
        if (_rooms.Count >= MostRooms)
            throw new Refusal(Constants.RoomMemberFull);
        MatchField field = _mode.Fields[world.Random.Next(_mode.Fields.Count)];
        return Enter(host, new Room(NewNumber(), host.Id, field, world.Clock.UnixNow, _mode.Wait));
    }

    /// <summary>Enters a room, or asks for it again: that is how a player stays in it, and sees who else does.</summary>
    /// <exception cref="Refusal">There is no such room, no place in it, or the player can't fight.</exception>
    public GameRoomInfo Join(Player player, ulong number)
    {
        if (!_rooms.TryGetValue(number, out Room? room))
            throw new Refusal(Constants.RoomNotExist);
        if (room.HasStarted)
            return room.Has(player.Id) ? Describe(player.Transaction, room) : throw new Refusal(Constants.RoomIsFinghting);
        if (!HasPlace(room) && !room.Has(player.Id))
            throw new Refusal(Constants.RoomMemberFull);
        return Enter(player, room);
    }

    public void Leave(long playerId)
    {
        foreach (Room room in _rooms.Values.Where(room => !room.HasStarted))
            room.Drop(guest => guest.PlayerId == playerId);
    }

    private static RoomPlayer EntryOf(Player player, int seat) =>
        new()
        {
            Seat = seat,
            Info = new PlayerProfiles
            {
                Id = player.Id,
                Name = player.Info.Name,
                VIPExperience = player.Info.VipExperience,
                UsedShip = new ShipInfo { PlayerShipId = player.Info.PlayerShipId, PiShipId = player.Info.PiShipId },
            },
        };

    private bool HasPlace(Room room) => room.Guests.Count < Places;

    private GameRoomInfo Enter(Player player, Room room)
    {
        admission.Check(player, _mode, player.Info.PlayerShipId);
        long now = world.Clock.UnixNow;
        if (!room.Has(player.Id))
        {
            Leave(player.Id);
            if (room.Guests.Count == 1)
                room.StartAt = Math.Max(room.StartAt, now + LeastWait);
            else if (room.Guests.Count == Places - 1)
                room.StartAt = Math.Min(room.StartAt, now + LastWait);
        }
        room.Greet(player.Id, now);
        _rooms[room.Number] = room;
        _timer ??= world.Clock.Time.CreateTimer(_ => OnTimer(), null, s_period, s_period);
        return Describe(player.Transaction, room);
    }

    private GameRoomInfo Describe(Transaction transaction, Room room)
    {
        var info = new GameRoomInfo
        {
            Id = room.Number,
            ModelId = _mode.Id,
            BattleFieldId = room.Field.FieldId,
            BattleTime = room.Field.Length,
            PlayerCount = Places,
            CreateAt = room.OpenedAt,
            ExpireAt = room.StartAt,
            HostId = room.HostId,
            Status = room.HasStarted ? RoomStatus.Fighting : RoomStatus.Free,
        };
        info.Players.AddRange(room.Guests.Select((guest, seat) => EntryOf(transaction[guest.PlayerId], seat)));
        return info;
    }

    private ulong NewNumber()
    {
        ulong number;
        do number = (ulong)world.Random.Next(Lowest, Highest + 1);
        while (_rooms.ContainsKey(number));
        return number;
    }

    private void OnTimer()
    {
        Room[] due = [];
        // This fails only once the server has stopped.
        if (!matches.Transact(_ => due = Tidy()))
            _timer?.Dispose();
        // Each in a transaction of its own: a room whose host has no card left must not end those of others.
        foreach (Room room in due)
            if (!matches.Transact(transaction => Start(transaction, room)))
                matches.Transact(_ => Close(failed => failed == room));
    }

    /// <summary>Lets go of who has left, and of rooms that are over.</summary>
    /// <returns>The rooms whose battle begins now.</returns>
    private Room[] Tidy()
    {
        long silentSince = world.Clock.UnixNow - LongestSilence,
            absentSince = world.Clock.UnixNow - LongestAbsence;
        foreach (Room room in _rooms.Values.Where(room => !room.HasStarted))
            room.Drop(guest => guest.SeenAt < silentSince);
        Close(room => room.HasStarted ? room.Guests.Count == 0 || room.StartAt < silentSince : room.SeenAt < absentSince);
        return [.. _rooms.Values.Where(IsDue)];
    }

    private bool IsDue(Room room) => !room.HasStarted && room.Guests.Count > 1 && world.Clock.UnixNow >= room.StartAt;

    private void Start(Transaction transaction, Room room)
    {
        // Somebody may have left since, or a timer that was late has started it.
        if (!IsDue(room))
            return;
        List<Entrant> opponents = [.. room.Guests.Select(guest => Admit(transaction[guest.PlayerId])).OfType<Entrant>()];
        if (opponents.Count < 2)
            return;
        (Player host, long card) = (transaction[room.HostId], world.Tables.ItemId(Card));
        host.Items.Take(card, 1, ItemChangedReason.ReasonUseItem);
        Match match = matches.Open(transaction, rosters.Draw(transaction, Lineup.Of(_mode, room.Field.BattleId, opponents)));
        host.Get<Sorties>().Charge(match.Id, card);
        transaction.Work.AfterCommit(() =>
        {
            (room.HasStarted, room.StartAt) = (true, world.Clock.UnixNow);
            // Whoever could not come along learns that it has begun, and doesn't wait on.
            room.Drop(guest => !opponents.Exists(opponent => opponent.PlayerId == guest.PlayerId));
        });
    }

    /// <summary>Null for a player who has closed his game, or changed his ship for one that can't fight.</summary>
    private Entrant? Admit(Player player)
    {
        try
        {
            return world.Online.Find(player.Id) is null ? null : admission.Check(player, _mode, player.Info.PlayerShipId);
        }
        catch (Refusal)
        {
            return null;
        }
    }

    private void Close(Func<Room, bool> isOver)
    {
        foreach (Room room in _rooms.Values.Where(isOver).ToList())
            _rooms.Remove(room.Number);
        if (_rooms.Count > 0)
            return;
        _timer?.Dispose();
        _timer = null;
    }
}
