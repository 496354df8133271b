using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Rooms;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Rooms of fleet matches. A reply without a number says no.</summary>
public sealed class GameRoomService(GameWorld world, RoomOffice rooms)
{
    public GameRoomInfo Create(Session caller, CreateRoomRequest request) => world.Serve(caller, rooms.Create);

    public GameRoomInfo Join(Session caller, JoinRoomRequest request) => world.Serve(caller, player => rooms.Join(player, request.RoomId));
}
