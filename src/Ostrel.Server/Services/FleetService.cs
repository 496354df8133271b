/*
 * Connects a client's fleet calls with FleetOffice, which handles the fleets and their members,
 * and with FleetChat, which handles their messages. Each call goes through world.Serve, so the
 * office acts for the player of the session and never for an id in the request. Ids that do come
 * with a request name the fleet or the other player concerned.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Fleets;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Fleets of players.</summary>
public sealed class FleetService(GameWorld world, FleetOffice fleets, FleetChat chat)
{
    public FleetInfo GetInfo(Session caller, long id) => world.Serve(caller, player => fleets.Read(player, id));

    public FleetAbstracts GetRecommend(Session caller, int count) => world.Serve(caller, player => fleets.Recommend(player, count));

    public SearchFleetResponse Search(Session caller, SearchFleetRequest request) =>
        world.Serve(caller, player => fleets.Search(player, request.Query));

    /// <summary>
    /// Success is a constant: Create returns the fleet itself, so it can refuse only by throwing,
    /// and then this reply is not built.
    /// </summary>
    public CreateFleetResponse Create(Session caller, CreateFleetRequest request) =>
        world.Serve(caller, player => new CreateFleetResponse { Success = true, Fleet = fleets.Create(player, request) });

    /// <summary>
    /// As with Create, the reply says success whenever Join returns at all.
    /// </summary>
    public JoinFleetResponse Join(Session caller, JoinFleetRequest request) =>
        world.Serve(caller, player => new JoinFleetResponse { Success = true, Fleet = fleets.Join(player, request.FleetId) });

    public SimpleResponse Leave(Session caller) => world.Serve(caller, fleets.Leave);

    public SimpleResponse Kick(Session caller, long playerId) => world.Serve(caller, player => fleets.Kick(player, playerId));

    /// <summary>
    /// Only the player id goes on to the office; nothing else in the request has a say in the
    /// appointment.
    /// </summary>
    public SimpleResponse Appoint(Session caller, AppointFleetMemberRequest request) =>
        world.Serve(caller, player => fleets.Appoint(player, request.PlayerId));

    public SimpleResponse Update(Session caller, UpdateFleetRequest request) =>
        world.Serve(caller, player => fleets.Update(player, request));

    public SimpleResponse ChangeFleetInfo(Session caller, ChangeFleetInfoRequest request) =>
        world.Serve(caller, player => fleets.Rename(player, request));

    public FleetMessages GetMessages(Session caller, long newestHeld) => world.Serve(caller, player => chat.Since(player, newestHeld));

    public SendMessageResponse SendMessage(Session caller, string message) => world.Serve(caller, player => chat.Write(player, message));
}
