using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Rooms;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Rooms of fleet matches. A reply without a number says no; it has no field for the reason, which is pushed before it.</summary>
public sealed class GameRoomService(GameWorld world, RoomOffice rooms)
{
    public GameRoomInfo Create(Session caller, CreateRoomRequest request) => Serve(caller, rooms.Create);

    public GameRoomInfo Join(Session caller, JoinRoomRequest request) => Serve(caller, player => rooms.Join(player, request.RoomId));

    private GameRoomInfo Serve(Session caller, Func<Player, GameRoomInfo> request)
    {
        try
        {
            return world.Do(caller, request);
        }
        catch (Refusal refusal)
        {
            caller.Push(Commands.Game.Down, new GameDown { Error = refusal.Message });
            return Replies.Refusing<GameRoomInfo>(refusal.Message);
        }
    }
}
