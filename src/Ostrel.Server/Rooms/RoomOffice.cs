using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.World;

namespace Ostrel.Server.Rooms;

/// <summary>
/// Rooms in which fleets meet for a match of their own. They can be opened and joined by their number; no battles are held in them yet, so
/// nobody pays for one. They are not saved.
/// </summary>
public sealed class RoomOffice(GameWorld world, MatchTables tables)
{
    private const int Lowest = 100_000,
        Highest = 999_999,
        Places = 14,
        MostRooms = 1_000;
    private const string Mode = "fleet_race";

    private readonly Dictionary<ulong, GameRoomInfo> _rooms = [];

    /// <summary>A player has one room at most; a new one takes its place.</summary>
    /// <exception cref="Refusal">He has no card, or is in no fleet.</exception>
    public GameRoomInfo Create(Player host)
    {
        if (host.Info.FleetId == 0)
            throw new Refusal(Constants.PlayerNotFleetMember);
        if (host.Items["fleet_room_card"] < 1)
            throw new Refusal(Constants.RoomCardInsufficient);
        ForgetOld();
        if (_rooms.Count >= MostRooms)
            throw new Refusal(Constants.RoomMemberFull);
        IReadOnlyList<MatchField> fields = tables.Modes.Values.First(mode => mode.Key == MatchMode.Ladder).Fields;
        MatchField field = fields[world.Random.Next(fields.Count)];
        var room = new GameRoomInfo
        {
            Id = NewNumber(),
            ModelId = world.Tables.Read("SelectBattleMode", row => row.GetInt("id"), new object[] { Mode })[0],
            BattleFieldId = field.FieldId,
            BattleTime = field.Length,
            PlayerCount = Places,
            CreateAt = world.Clock.UnixNow,
            ExpireAt = world.Clock.UnixNow + Constants.HourMilliSeconds,
            HostId = host.Id,
            Status = RoomStatus.Free,
        };
        room.Players.Add(EntryOf(host, seat: 0));
        host.Transaction.Work.AfterCommit(() =>
        {
            Leave(host.Id);
            _rooms[room.Id] = room;
        });
        return room;
    }

    /// <exception cref="Refusal">There is no such room, or no place in it.</exception>
    public GameRoomInfo Join(Player player, ulong number)
    {
        ForgetOld();
        if (!_rooms.TryGetValue(number, out GameRoomInfo? room))
            throw new Refusal(Constants.RoomNotExist);
        if (room.Players.Exists(other => other.Info!.Id == player.Id))
            return room;
        if (room.Players.Count >= Places)
            throw new Refusal(Constants.RoomMemberFull);
        RoomPlayer entry = EntryOf(player, room.Players.Max(other => other.Seat) + 1);
        var joined = WireMessage.Decode<GameRoomInfo>(room.ToBytes());
        joined.Players.Add(entry);
        player.Transaction.Work.AfterCommit(() =>
        {
            Leave(player.Id);
            room.Players.Add(entry);
        });
        return joined;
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

    private ulong NewNumber()
    {
        ulong number;
        do number = (ulong)world.Random.Next(Lowest, Highest + 1);
        while (_rooms.ContainsKey(number));
        return number;
    }

    private void ForgetOld()
    {
        foreach (GameRoomInfo room in _rooms.Values.Where(room => room.ExpireAt <= world.Clock.UnixNow).ToList())
            _rooms.Remove(room.Id);
    }

    /// <summary>A room ends with its host.</summary>
    private void Leave(long playerId)
    {
        foreach (GameRoomInfo room in _rooms.Values.ToList())
            if (room.HostId == playerId)
                _rooms.Remove(room.Id);
            else
                room.Players.RemoveAll(other => other.Info!.Id == playerId);
    }
}
