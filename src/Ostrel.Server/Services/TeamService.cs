/*
 * Lets players form a team, answer invitations, choose ships and queue for battle. The class holds
 * no team itself: each call takes the player from world.Serve and leaves the rest to the one
 * TeamOffice given to the constructor, which all the calls share.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Teams;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Teams of two.</summary>
public sealed class TeamService(GameWorld world, TeamOffice teams)
{
    public SimpleResponse Create(Session caller, CreateTeam request) => world.Serve(caller, player => teams.Create(player, request));

    /// <summary>
    /// The id is that of the player to be invited; in Refuse it is the leader's, since there the
    /// invited player is the caller.
    /// </summary>
    public SimpleResponse Invite(Session caller, long playerId) => world.Serve(caller, player => teams.Invite(player, playerId));

    public TeamAcceptResponse Accept(Session caller, TeamInvitation answer) => world.Serve(caller, player => teams.Accept(player, answer));

    public SimpleResponse Refuse(Session caller, long leaderId) => world.Serve(caller, player => teams.Refuse(player, leaderId));

    public SimpleResponse Leave(Session caller) => world.Serve(caller, teams.Leave);

    public SimpleResponse MemberSetStaus(Session caller, TeamInfo status) => world.Serve(caller, player => teams.SetStatus(player, status));

    public SimpleResponse ChangeShip(Session caller, long shipId) => world.Serve(caller, player => teams.ChangeShip(player, shipId));

    public GameQueueResponse Queue(Session caller, TeamInfo team) => world.Serve(caller, teams.Queue);
}
