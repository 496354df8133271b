using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Accounts;
using Ostrel.Server.Battles;
using Ostrel.Server.Players;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>What players ask about themselves. This part lets them in.</summary>
public sealed partial class PlayerService(GameWorld world, AccountOffice accounts, ReportOffice reports)
{
    private readonly PlayerState _state = world.Get<PlayerState>();

    [BeforeLogin]
    public PlayerAuthResponse Auth(Session caller, string token)
    {
        long playerId = accounts.PlayerOf(TokenPurpose.Connect, token);
        if (playerId == 0)
            return new PlayerAuthResponse { Notice = Constants.BadToken };
        accounts.EndOtherSessions(playerId, token);
        caller.Connection.OnStoped += () => world.Leave(playerId);
        if (caller.LogIn(playerId) is { } other)
        {
            other.Push(Commands.Player.Bye, new PlayerBye { Reason = Constants.DuplicateConnection });
            other.Connection.Stop();
        }
        return world.Serve(caller, _state.OnLogin);
    }

    [BeforeLogin]
    public RecheckSessionResponse RecheckSession(Session caller, RecheckSessionRequest request)
    {
        long playerId = accounts.PlayerOf(TokenPurpose.Connect, request.Token);
        if (playerId == 0)
            return new RecheckSessionResponse { Error = Constants.BadToken };
        caller.Connection.OnStoped += () => world.Leave(playerId);
        // The link that the same client has lost may look open from here for a long time.
        caller.LogIn(playerId)?.Connection.Stop();
        return world.Serve(
            caller,
            player => new RecheckSessionResponse
            {
                Success = true,
                PlayerItems = player.Get<PlayerItems>(),
                PlayerShip = player.FindShip(player.Items["equiped_ship_id"]) ?? player.Ships[0],
            }
        );
    }
}
