/*
 * Leads a team from Create through Invite and Accept to Queue, or to its end by leaving, a lost
 * link or a timeout. Each request checks first, then pushes messages to the players concerned, and
 * leaves changes to teams to AfterCommit callbacks. Until those run, the code still sees the old
 * team, which is why a new or changed entrant is handed on as an argument. Part and Dismiss are
 * the common ways out, and Join is the one way in for a mate, whether a player or a computer
 * captain.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Players;
using Ostrel.Server.Battles;
using Ostrel.Server.Captains;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Teams;

/// <summary>
/// Brings two players together for a battle. Teams are not saved. They are touched only within transactions, and change once those are
/// saved.
/// </summary>
public sealed class TeamOffice(
    GameWorld world,
    MatchTables tables,
    Admission admission,
    Matchmaker queue,
    Matches matches,
    Companions companions
)
{
    /// <summary>
    /// The status number that clients send and receive for a ready member; StatusOf sends 0
    /// otherwise.
    /// </summary>
    private const long Ready = 1;

    /// <summary>How long a team of two may take: the clients' own countdown, and some seconds for the leader's request.</summary>
    private readonly TimeSpan _limit = TimeSpan.FromSeconds(world.Tables.Number("team_wait_ready") + 10);

    /// <summary>
    /// Holds teams from the commit of Create to that of Dismiss. Of returns the first match, so a
    /// player must leave his earlier team before he enters another.
    /// </summary>
    private readonly List<Team> _teams = [];

    /// <summary>Null for a player without a team, and for one who has queued.</summary>
    public Team? Of(Player player) => _teams.Find(team => team.Has(player.Id));

    public void Create(Player leader, CreateTeam request)
    {
        // Sprint and arranged modes can't be played as a team, and get the same refusal as an
        // unknown mode.
        if (!tables.Modes.TryGetValue(request.ModeId, out MatchMode? mode) || mode.Key == MatchMode.Sprint || mode.IsArranged)
            throw new Refusal(Constants.TeamInvalidModeId);
        var team = new Team(mode, admission.Check(leader, mode, request.PlayerShipId));
        // Comes after all checks, so a refused request leaves the earlier team as it was.
        if (Of(leader) is { } earlier)
            Part(leader, earlier);
        leader.Transaction.KeepsReply = false;
        leader.Transaction.Work.AfterCommit(() => _teams.Add(team));
    }

    public void Invite(Player leader, long id)
    {
        Team team = Led(leader, Constants.TeamInviterNotHaveTeam, Constants.TeamInviterNotLeader);
        if (team.Mate is not null)
            throw new Refusal(Constants.TeamMemberFull);
        if (id == leader.Id)
            throw new Refusal(Constants.TeamInvalidInvitee);
        if (!FriendOffice.AreAcquainted(leader, leader.Transaction[id]))
            throw new Refusal(Constants.TeamInviteeNotFriend);
        // A computer captain gets no invitation to answer: he joins at once and ready, and the
        // checks below for being online, busy or of sufficient rank are passed over.
        if (CaptainIds.IsComputer(id))
        {
            Join(leader.Transaction[id], team, companions.Beside(leader.Transaction[id], team.Mode, team.Leader.Type), isReady: true);
            return;
        }
        if (world.Online.Find(id) is null)
            throw new Refusal(Constants.TeamInviteeOffline);
        // A player who leads a team without a mate may still be invited, as Accept takes him out
        // of it. One in a full team may not.
        if (matches.IsFighting(id) || _teams.Exists(other => other.Mate is not null && other.Has(id)))
            throw new Refusal(Constants.TeamInviteeHaveTeam);
        if (!Admission.HasRank(leader.Transaction[id], team.Mode))
            throw new Refusal("TeamRankingLevel");
        if (team.Invited.Contains(id))
            throw new Refusal(Constants.TeamAlreadyInvite);
        // The invitation is entered in Invited only after the commit, and Accept and Refuse find
        // the team by that entry.
        leader.Transaction[id].Push(Commands.Team.NewInvite, CardOf(leader, team));
        leader.Transaction.Work.AfterCommit(() => team.Invited.Add(id));
    }

    /// <returns>The team as the new member sees it, its leader first.</returns>
    public TeamAcceptResponse Accept(Player player, TeamInvitation answer)
    {
        // His first answer was lost with a link whose end the server has not noticed yet.
        if (Of(player) is { Mate: { } known } joined && known.PlayerId == player.Id && joined.Leader.PlayerId == answer.FriendPlayerId)
            return Welcome(player, joined, known);
        Team team = InvitationFrom(answer.FriendPlayerId, player.Id);
        if (team.Mate is not null)
            throw new Refusal(Constants.TeamMemberFull);
        // The ship is checked for the team's mode and against the leader's class before the player
        // gives up an earlier team.
        Entrant mate = admission.Check(player, team.Mode, answer.PlayerShipId);
        RequireRoom(team.Mode, mate, team.Leader);
        if (Of(player) is { } earlier)
            Part(player, earlier);
        // Accepting counts as being ready; SetStatus can take that back.
        Join(player, team, mate, isReady: true);
        player.Transaction.KeepsReply = false;
        return Welcome(player, team, mate);
    }

    public void Refuse(Player player, long leaderId)
    {
        // Once the entry is removed, the leader may invite the same player again.
        Team team = InvitationFrom(leaderId, player.Id);
        player.Transaction[leaderId].Push(Commands.Team.RefuseInvite, CardOf(player, team));
        player.Transaction.Work.AfterCommit(() => team.Invited.Remove(player.Id));
    }

    public void Leave(Player player) => Part(player, Of(player) ?? throw new Refusal(Constants.PlayerNotHaveTeam));

    /// <summary>Whoever goes to a campaign, a room or a battle of his own leaves his team, if he has one.</summary>
    public void Desert(Player player)
    {
        if (Of(player) is { } team)
            Part(player, team);
    }

    /// <summary>A player's link has closed, and with it his open invitations. If he is not back yet, he leaves his team, too.</summary>
    public void Abandon(long playerId) =>
        matches.Transact(transaction =>
        {
            // Open invitations lapse even if the player is already back online; only his place in
            // a team depends on that.
            foreach (Team inviting in _teams.FindAll(team => team.Invited.Contains(playerId)))
            {
                transaction[inviting.Leader.PlayerId].Push(Commands.Team.InviteFailed, new ProtoInt64 { Value = playerId });
                transaction.Work.AfterCommit(() => inviting.Invited.Remove(playerId));
            }
            if (world.Online.Find(playerId) is null && _teams.Find(team => team.Has(playerId)) is { } team)
                Part(transaction[playerId], team);
        });

    public void SetStatus(Player player, TeamInfo status)
    {
        Team team = Of(player) ?? throw new Refusal(Constants.PlayerNotHaveTeam);
        // Readiness belongs to the mate alone. The leader shows his by queueing, so a status from
        // him is refused.
        if (team.Mate is not { } mate || mate.PlayerId != player.Id)
            throw new Refusal(Constants.InvalidInputParameter);
        bool isReady = status.Status == Ready;
        Tell(player, team, mate, isReady);
        player.Transaction.Work.AfterCommit(() => team.IsMateReady = isReady);
    }

    public void ChangeShip(Player player, long shipId)
    {
        Team team = Of(player) ?? throw new Refusal(Constants.PlayerNotHaveTeam);
        Entrant changed = admission.Check(player, team.Mode, shipId);
        // The other member's ship stays as it is, so the new one has to fit beside it. Equip
        // follows only when both checks have passed.
        RequireRoom(team.Mode, changed, team.Other(player.Id));
        world.Harbour.Equip(player, shipId);
        bool isLeader = team.Leader.PlayerId == player.Id;
        // A leader is reported as ready in any case, while a mate keeps the readiness he had.
        Tell(player, team, changed, isReady: isLeader || team.IsMateReady);
        player.Transaction.Work.AfterCommit(() =>
        {
            if (isLeader)
                team.Leader = changed;
            else
                team.Mate = changed;
        });
    }

    /// <summary>Both go into the queue, and the team has served its purpose.</summary>
    public GameQueueResponse Queue(Player leader)
    {
        Team team = Led(leader, Constants.TeamQueueNotHaveTeam, Constants.TeamQueueNotLeader);
        // A leader without a mate may queue alone; a mate who is there must be ready.
        if (team.Mate is not null && !team.IsMateReady)
            throw new Refusal(Constants.TeamNotReady);
        GameQueueResponse reply = queue.Enqueue(leader.Transaction, team.Mode, 0, [.. team.Members]);
        foreach (Entrant member in team.Members)
            leader.Transaction[member.PlayerId].Push(Commands.Team.BeginQueue, reply);
        // Members are told of the queue and not that somebody left. Dismiss withdraws open
        // invitations, removes the team and stops its timer.
        Dismiss(leader, team);
        leader.Transaction.KeepsReply = true;
        return reply;
    }

    /// <summary>A mode may take only one ship of a class on each side.</summary>
    private static void RequireRoom(MatchMode mode, Entrant newcomer, Entrant? other)
    {
        string shipClass = newcomer.Type.ShipType;
        // With a limit of 1, two ships of the same class are refused, as 1 < 2; with 2 they pass.
        // Different classes, or no other member, pass without a look at the limits.
        if (other?.Type.ShipType == shipClass && mode.ClassLimits[shipClass] < 2)
            throw new Refusal(Constants.LimitTeamShipTypes);
    }

    /// <summary>
    /// The caller names both refusals, as clients are told different things when inviting and when
    /// queueing.
    /// </summary>
    private Team Led(Player player, string withoutTeam, string asMate) =>
        Of(player) is not { } team ? throw new Refusal(withoutTeam)
        : team.Leader.PlayerId == player.Id ? team
        : throw new Refusal(asMate);

    /// <summary>
    /// A leader without a team and an invitation that is no longer open give the same refusal.
    /// </summary>
    private Team InvitationFrom(long leaderId, long playerId) =>
        _teams.Find(team => team.Leader.PlayerId == leaderId && team.Invited.Contains(playerId))
        ?? throw new Refusal(Constants.TeamInviterNotHaveTeam);

    private void Join(Player player, Team team, Entrant mate, bool isReady)
    {
        Player leader = player.Transaction[team.Leader.PlayerId];
        leader.Push(Commands.Team.SomeoneJoin, CardOf(player, team, mate));
        leader.Push(Commands.Team.MemberInfoChanged, StatusOf(mate, isReady));
        // The new mate is still in Invited here, since it is cleared after the commit. Without the
        // exception he would be told that the team he joins is dismissed.
        Withdraw(player, team, except: player.Id);
        player.Transaction.Work.AfterCommit(() =>
        {
            (team.Mate, team.IsMateReady) = (mate, isReady);
            team.Invited.Clear();
            // The time runs from the moment a mate joins, so a leader who waits alone has no
            // limit. The infinite period makes the timer fire once.
            team.Limit = world.Clock.Time.CreateTimer(
                _ => Expire(team, mate.PlayerId),
                null,
                _limit,
                System.Threading.Timeout.InfiniteTimeSpan
            );
        });
    }

    private void Expire(Team team, long mateId) =>
        matches.Transact(transaction =>
        {
            // The timer may fire just as the team queues, ends or loses its mate, since disposing
            // it doesn't recall a callback under way. So the team and the mate it was set for are
            // checked again.
            if (!_teams.Contains(team) || team.Mate?.PlayerId != mateId)
                return;
            var members = new Ints();
            members.Values.AddRange(team.Members.Select(member => member.PlayerId));
            foreach (long id in members.Values)
                transaction[id].Push(Commands.Team.TeamTimeout, members);
            Dismiss(transaction[team.Leader.PlayerId], team);
        });

    /// <summary>Without its leader a team is over; without its mate the leader waits for another.</summary>
    private void Part(Player player, Team team)
    {
        if (team.Other(player.Id) is { } other)
            player.Transaction[other.PlayerId].Push(Commands.Team.SomeoneLeave, CardOf(player, team));
        if (team.Leader.PlayerId == player.Id)
            Dismiss(player, team);
        else
            player.Transaction.Work.AfterCommit(() =>
            {
                // IsMateReady may keep its old value: Queue looks at it only when there is a mate,
                // and Join sets it anew.
                team.Mate = null;
                team.Limit?.Dispose();
            });
    }

    private void Dismiss(Player leader, Team team)
    {
        // Must read Invited while the entries are still there. The team itself stays in the list
        // until the commit.
        Withdraw(leader, team);
        leader.Transaction.Work.AfterCommit(() =>
        {
            _teams.Remove(team);
            team.Limit?.Dispose();
        });
    }

    /// <summary>Invitations that are still open lead nowhere any more.</summary>
    private static void Withdraw(Player anybody, Team team, long except = 0)
    {
        // Sends the leader's id, by which clients can tell whose invitation has ended. Invited
        // itself is not changed here.
        foreach (long id in team.Invited.Where(id => id != except))
            anybody.Transaction[id].Push(Commands.Team.TeamDismiss, new ProtoInt64 { Value = team.Leader.PlayerId });
    }

    private static void Tell(Player player, Team team, Entrant member, bool isReady)
    {
        // Tells the other member and not the one who made the change; in a team of one nothing is
        // sent.
        if (team.Other(player.Id) is { } other)
            player.Transaction[other.PlayerId].Push(Commands.Team.MemberInfoChanged, StatusOf(member, isReady));
    }

    private static MemberInfo StatusOf(Entrant member, bool isReady) =>
        new()
        {
            PlayerId = member.PlayerId,
            UsedShip = new ShipInfo { PlayerShipId = member.ShipId, PiShipId = member.Type.ShipProtoId },
            Status = isReady ? Ready : 0,
        };

    private TeamAcceptResponse Welcome(Player player, Team team, Entrant mate)
    {
        var reply = new TeamAcceptResponse { Success = true };
        // The mate is passed in because team.Mate is still empty when Accept calls this.
        reply.members.AddRange([CardOf(player.Transaction[team.Leader.PlayerId], team), CardOf(player, team, mate)]);
        return reply;
    }

    /// <param name="entrant">For who is not in the team yet.</param>
    private TeamPlayerInfo CardOf(Player player, Team team, Entrant? entrant = null)
    {
        PlayerInfo card = world.People.CardOf(player);
        // Someone who is neither passed in nor a member, such as a player who refuses, is shown
        // with the ship of his own card.
        entrant ??= team.Members.FirstOrDefault(member => member.PlayerId == player.Id);
        return new TeamPlayerInfo
        {
            Id = card.Id,
            Name = card.Name,
            Nation = card.Nation,
            PiShipId = entrant?.Type.ShipProtoId ?? card.PiShipId,
            Leader = team.Leader.PlayerId == card.Id,
            ModeId = team.Mode.Id,
            Merit = card.Merit,
            VIPExperience = card.VipExperience,
        };
    }
}
