using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Accounts;
using Ostrel.Server.Battles;
using Ostrel.Server.Fleets;
using Ostrel.Server.Players;
using Ostrel.Server.Teams;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Requests of players about themselves. Here is their login.</summary>
public sealed partial class PlayerService(GameWorld world, AccountOffice accounts, ReportOffice reports, FleetOffice fleets)
{
    private readonly PlayerState _state = world.Get<PlayerState>();
    private readonly Receipts _receipts = world.Get<Receipts>();

    [BeforeLogin]
    public PlayerAuthResponse Auth(Session caller, string token)
    {
        long playerId = PlayerOf(caller, token);
        if (playerId == 0)
            return new PlayerAuthResponse { Notice = Constants.BadToken };
        accounts.EndOtherSessions(playerId, token);
        if (LogIn(caller, playerId) is { } other)
        {
            other.Push(Commands.Player.Bye, new PlayerBye { Reason = Constants.DuplicateConnection });
            other.Connection.Stop();
        }
        return world.Serve(
            caller,
            player =>
            {
                _receipts.Open(player.Id);
                PlayerAuthResponse state = _state.OnLogin(player);
                Log.Default.InfoFormat("{0} is {1}", caller.Connection.Address, player.Info.Name);
                state.RepeatsReplies = true;
                return state;
            }
        );
    }

    [BeforeLogin]
    public RecheckSessionResponse RecheckSession(Session caller, RecheckSessionRequest request)
    {
        long playerId = PlayerOf(caller, request.Token);
        if (playerId == 0)
            return new RecheckSessionResponse
            {
                // With this answer the client may get itself a new one: nobody has logged in as this player since.
                Error = accounts.Find(TokenPurpose.Connect, request.Token).HasExpired ? Constants.LoginExpiredToken : Constants.BadToken,
            };
        // Or he has never been away, and only asks how things stand.
        bool isBack = !caller.IsLoggedIn;
        // The link that the same client has lost may look open from here for a long time, and still be served: it must not take over again.
        if (isBack)
            LogIn(caller, playerId)?.Connection.Stop();
        return world.Serve(
            caller,
            player =>
            {
                if (isBack)
                {
                    world.Get<Matches>().Resume(player);
                    world.Get<Matchmaker>().Resume(player);
                }
                PlayerAuthResponse state = _state.Read(player);
                state.RepeatsReplies = _receipts.Expect(player.Id, request.LostCalls);
                return new RecheckSessionResponse
                {
                    Success = true,
                    PlayerItems = player.Get<PlayerItems>(),
                    PlayerShip = player.FindShip(player.Items["equiped_ship_id"]) ?? player.Ships[0],
                    State = state,
                };
            }
        );
    }

    /// <summary>0 for a bad token, and for that of another player than the connection has. One grows too old only while its link is down.</summary>
    private long PlayerOf(Session caller, string? token)
    {
        (long id, bool hasExpired) = accounts.Find(TokenPurpose.Connect, token);
        return caller.IsLoggedIn ? (caller.PlayerId == id ? id : 0)
            : hasExpired ? 0
            : id;
    }

    /// <returns>The player's earlier session.</returns>
    private Session? LogIn(Session caller, long playerId)
    {
        bool isFirst = !caller.IsLoggedIn;
        Session? earlier = caller.LogIn(playerId);
        if (isFirst)
            caller.Connection.OnStoped += () =>
            {
                world.Leave(playerId);
                world.Get<TeamOffice>().Abandon(playerId);
            };
        return earlier;
    }
}
