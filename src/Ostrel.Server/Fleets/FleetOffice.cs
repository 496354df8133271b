/*
 * Founds, changes and ends fleets, and tells their members. Membership is kept twice, in
 * Fleet.Members and in the player's Info; Admit and Dismiss write both together, so joining and
 * leaving have to pass through them. Own, Led and Other find the fleet or member that a caller may
 * act on, or refuse. Changed keeps an altered fleet in the register and sends it to the members,
 * while TellOfMember sends news of a single one. InfoOf and ItemOf build what clients see.
 */
using System.Text;
using Orvanta.Common.proto;
using Ostrel.Rules.Calendar;
using Ostrel.Server.Social;
using Ostrel.Server.Store;
using Ostrel.Server.World;

namespace Ostrel.Server.Fleets;

/// <summary>Founds and runs fleets. A player is in one at most; its leader decides on everything but who stays.</summary>
public sealed class FleetOffice(GameWorld world, FleetRegister register, WordFilter filter)
{
    private const long LeaderRole = 1,
        MemberRole = 2;
    /// <summary>
    /// A BadgeId of -1 in a request leaves the badge alone; 0 can't mean that, as it is a badge
    /// itself.
    /// </summary>
    private const long KeepBadge = -1;
    private const int PicturesOfLayer = 100;
    private const int LongestNotice = 210;

    private readonly long _price = world.Tables.Number("create_fleet_gold");
    private readonly int _limit = (int)world.Tables.Number("fleet_member_limit");
    /// <summary>
    /// The settings times 1000, in the unit of UnixNow: a pause of 60 becomes 60,000.
    /// </summary>
    private readonly long _pause = world.Tables.Number("fleet_join_pause") * 1000,
        _removedPause = world.Tables.Number("fleet_removed_pause") * 1000;

    /// <summary>The id 0 stands for no fleet.</summary>
    public static PlayerFleetInfo MembershipOf(Player player) =>
        new()
        {
            Id = player.Info.FleetId,
            RoleId = player.Info.FleetRoleId,
            FleetName = player.Info.FleetName,
        };

    /// <summary>
    /// Looks the fleet up by the FleetId in the player's Info. Null stands for no fleet, which Own
    /// turns into a refusal.
    /// </summary>
    public Fleet? Of(Player player) => register.Find(player.Transaction.Work, player.Info.FleetId);

    /// <summary>Without players if the fleet is no more.</summary>
    public FleetInfo Read(Player player, long id) =>
        register.Find(player.Transaction.Work, id) is { } fleet ? InfoOf(player.Transaction, fleet) : new FleetInfo();

    public FleetAbstracts Recommend(Player player, int count)
    {
        var found = new FleetAbstracts();
        found.Fleets.AddRange(register.WithRoom(player.Transaction.Work, _limit, count).Select(AbstractOf));
        return found;
    }

    public SearchFleetResponse Search(Player player, string? text)
    {
        var found = new SearchFleetResponse();
        if (text?.Trim() is { Length: > 0 } name)
            found.Fleets.AddRange(register.Search(player.Transaction.Work, name).Select(fleet => InfoOf(player.Transaction, fleet)));
        return found;
    }

    /// <summary>What lists of players show of somebody's fleet.</summary>
    public FleetAbstract? AbstractOf(Player player) => Of(player) is { } fleet ? AbstractOf(fleet) : null;

    /// <summary>
    /// All input is checked before the gold is taken, and the fleet is founded after that. So a bad
    /// name, badge, status or notice costs nothing.
    /// </summary>
    public PlayerFleetInfo Create(Player player, CreateFleetRequest request)
    {
        if (player.Info.FleetId != 0)
            throw new Refusal(Constants.LeaveFleetBeforeCreate);
        string name = CheckName(player.Transaction.Work, request.Name, except: 0);
        (long badge, long status) = (CheckBadge(request.BadgeId), CheckStatus(request.StatusId));
        string notice = CheckNotice(request.Detail);
        player.Items.Take(world.Tables.ItemId("gold"), _price, ItemChangedReason.ReasonCreatFleet, Constants.CreateFleetInsufficient);
        Found(player, name, badge, notice, status);
        return MembershipOf(player);
    }

    /// <summary>Opens a fleet whose only member is its leader.</summary>
    public Fleet Found(Player leader, string name, long badge, string notice, long status)
    {
        Fleet fleet = register.Add(leader.Transaction.Work, leader.NewId(), name);
        fleet.Badge = badge;
        fleet.Notice = notice;
        fleet.Status = status;
        fleet.Leader = leader.Id;
        fleet.CreatedAt = world.Clock.UnixNow;
        // The last step, as it hands the fleet to the register with the fields set above.
        Admit(leader, fleet, LeaderRole);
        return fleet;
    }

    public PlayerFleetInfo Join(Player player, long id)
    {
        if (player.Info.FleetId != 0)
            throw new Refusal(Constants.LeaveFleetBeforeJoin);
        Fleet fleet = register[player.Transaction.Work, id];
        if (fleet.Status != Fleet.Open)
            throw new Refusal(Constants.FleetNotAllowJoin);
        // Lapsed removals go first, so that an entry found below still bars the player.
        ForgetOldRemovals(fleet);
        if (fleet.Removed.ContainsKey(player.Id))
            throw new Refusal("fleet_removed_you");
        // LeftAt is 0 for one who never left a fleet, so his pause ended long ago.
        if (Waits.Left(player.Get<FleetHistory>().LeftAt + _pause, world.Clock.UnixNow, _pause) > 0)
            throw new Refusal(Constants.JoinFleetFrequent);
        Enter(player, fleet);
        return MembershipOf(player);
    }

    /// <exception cref="Refusal">The fleet is full.</exception>
    public void Enter(Player player, Fleet fleet)
    {
        // Only room is checked here; Join has already looked at the status, the pause and whether
        // the player is in a fleet. Other callers must see to that themselves, as Admit overwrites
        // his old membership.
        if (fleet.Members.Count >= _limit)
            throw new Refusal(Constants.ReachMaxFleetMembers);
        Admit(player, fleet, MemberRole);
        TellOfMember(player.Transaction, fleet, FleetMemberChanged.ChangeType.Join, player, except: player.Id);
    }

    /// <summary>A leader leaves last: with him the fleet ends.</summary>
    public void Leave(Player player)
    {
        Fleet fleet = Own(player);
        // A leader alone may go: Dismiss then finds no members left and removes the fleet.
        if (fleet.Leader == player.Id && fleet.Members.Count > 1)
            throw new Refusal(Constants.LeaderNotAllowLeave);
        // Taken out before the news, which thus reaches only those who stay.
        Dismiss(player, fleet);
        player.Get<FleetHistory>().LeftAt = world.Clock.UnixNow;
        TellOfMember(player.Transaction, fleet, FleetMemberChanged.ChangeType.Leave, player);
    }

    public void Kick(Player leader, long id)
    {
        Fleet fleet = Led(leader);
        Player member = Other(leader, fleet, id);
        // Told before Dismiss, while he is still in Members, so that the removed player gets the
        // news as well.
        TellOfMember(leader.Transaction, fleet, FleetMemberChanged.ChangeType.Kick, member);
        Dismiss(member, fleet);
        ForgetOldRemovals(fleet);
        // Bars him from this fleet for _removedPause. LeftAt isn't touched, so a removal starts no
        // pause for other fleets.
        fleet.Removed[id] = world.Clock.UnixNow;
        if (world.Online.Find(id) is null)
            world.Post.Send(member, "mail_fleet_removed", "mail_fleet_removed_text", []);
    }

    /// <summary>Hands the leadership to another member.</summary>
    public void Appoint(Player leader, long id)
    {
        Fleet fleet = Led(leader);
        Player next = Other(leader, fleet, id);
        (fleet.Leader, leader.Info.FleetRoleId, next.Info.FleetRoleId) = (next.Id, MemberRole, LeaderRole);
        foreach (Player member in MembersOf(leader.Transaction, fleet))
            member.Push(Commands.Fleet.LeaderChanged, MemberOf(next, withCard: true));
    }

    public void Update(Player leader, UpdateFleetRequest request)
    {
        // Both checks below run before either field is written, so a bad status leaves the notice
        // as it was.
        Fleet fleet = Led(leader);
        (fleet.Notice, fleet.Status) = (CheckNotice(request.Detail), CheckStatus(request.StatusId));
        Changed(leader.Transaction, fleet);
    }

    /// <summary>A new name, a new badge or both, for one card.</summary>
    public void Rename(Player leader, ChangeFleetInfoRequest request)
    {
        Fleet fleet = Led(leader);
        // A name equal to the present one counts as unchanged. Sent alone it is refused below;
        // sent with a new badge it is ignored.
        bool isNamed = !string.IsNullOrEmpty(request.Name) && request.Name != fleet.Name,
            isPainted = request.BadgeId != KeepBadge;
        if (isPainted && request.BadgeId == fleet.Badge)
            throw new Refusal(Constants.FleetChangeSameBadge);
        if (!isNamed && !isPainted)
            throw new Refusal(Constants.ChangeFleetInfoInvalid);
        if (isNamed)
            fleet.Name = CheckName(leader.Transaction.Work, request.Name, fleet.Id);
        if (isPainted)
            fleet.Badge = CheckBadge(request.BadgeId);
        leader.Items.Take(world.Tables.ItemId("fleet_renamed_card"), 1, ItemChangedReason.ReasonChangeFleetInfo);
        // Each member's Info holds a copy of the name, which must follow the fleet's.
        foreach (Player member in MembersOf(leader.Transaction, fleet))
            member.Info.FleetName = fleet.Name;
        Changed(leader.Transaction, fleet);
    }

    /// <exception cref="Refusal">The player is in no fleet.</exception>
    public Fleet Own(Player player) => Of(player) ?? throw new Refusal(Constants.PlayerNotFleetMember);

    /// <summary>
    /// Ids for which the transaction finds no player are left out. The sequence is lazy, so Members
    /// mustn't change while it is read.
    /// </summary>
    public static IEnumerable<Player> MembersOf(Transaction transaction, Fleet fleet) =>
        fleet.Members.Select(transaction.Find).OfType<Player>();

    private Fleet Led(Player player) =>
        Own(player) is { } fleet && fleet.Leader == player.Id ? fleet : throw new Refusal(Constants.PlayerNotFleetLeader);

    /// <summary>
    /// Serves Kick and Appoint, neither of which a leader may aim at himself.
    /// </summary>
    private static Player Other(Player leader, Fleet fleet, long id)
    {
        if (id == leader.Id)
            throw new Refusal(Constants.FleetCannotAppointYouself);
        return fleet.Members.Contains(id) ? leader.Transaction[id] : throw new Refusal(Constants.PlayerNotFleetMember);
    }

    /// <summary>
    /// Writes both sides of a membership and checks nothing: callers see to room and former fleets.
    /// </summary>
    private void Admit(Player player, Fleet fleet, long role)
    {
        fleet.Members.Add(player.Id);
        (player.Info.FleetId, player.Info.FleetRoleId, player.Info.FleetName) = (fleet.Id, role, fleet.Name);
        register.Keep(player.Transaction.Work, fleet);
    }

    /// <summary>
    /// Clears both sides, as the counterpart of Admit. With the last member the fleet leaves the
    /// register; otherwise the shorter list is kept.
    /// </summary>
    private void Dismiss(Player member, Fleet fleet)
    {
        fleet.Members.Remove(member.Id);
        (member.Info.FleetId, member.Info.FleetRoleId, member.Info.FleetName) = (0, 0, null);
        if (fleet.Members.Count == 0)
            register.Remove(member.Transaction.Work, fleet);
        else
            register.Keep(member.Transaction.Work, fleet);
    }

    private void ForgetOldRemovals(Fleet fleet)
    {
        long now = world.Clock.UnixNow;
        // Goes through a copy, as entries are removed meanwhile.
        foreach ((long id, long removedAt) in fleet.Removed.ToList())
            if (Waits.Left(removedAt + _removedPause, now, _removedPause) == 0)
                fleet.Removed.Remove(id);
    }

    private void Changed(Transaction transaction, Fleet fleet)
    {
        register.Keep(transaction.Work, fleet);
        FleetInfo info = InfoOf(transaction, fleet);
        foreach (Player member in MembersOf(transaction, fleet))
            // In a change of the record alone, clients take a 0 for what has not changed. It is a badge, too.
            if (fleet.Badge == 0)
                member.Push(Commands.Fleet.InfoChanged, info);
            else
                member.Push(Commands.Fleet.ItemChanged, info.Fleet!);
    }

    private void TellOfMember(Transaction transaction, Fleet fleet, FleetMemberChanged.ChangeType type, Player who, long except = 0)
    {
        // Only a newcomer's card goes along. The role is read now: 0 for one who left, as Dismiss
        // came first, but still his old one for one being removed.
        var news = new FleetMemberChanged { Type = type, Member = MemberOf(who, withCard: type == FleetMemberChanged.ChangeType.Join) };
        foreach (Player member in MembersOf(transaction, fleet).Where(member => member.Id != except))
            member.Push(Commands.Fleet.MemberChanged, news);
    }

    private FleetMember MemberOf(Player player, bool withCard = false) =>
        new()
        {
            PlayerId = player.Id,
            RoleId = player.Info.FleetRoleId,
            Player = withCard ? world.People.CardOf(player) : null,
        };

    private FleetInfo InfoOf(Transaction transaction, Fleet fleet)
    {
        // Read once into a list, so that members and cards come in the same order and ItemOf can
        // use the same cards.
        List<Player> members = [.. MembersOf(transaction, fleet)];
        List<PlayerInfo> cards = members.ConvertAll(world.People.CardOf);
        var info = new FleetInfo { Fleet = ItemOf(fleet, cards), Members = new FleetMembers() };
        info.Members.Members.AddRange(members.Select(member => MemberOf(member)));
        info.Players.AddRange(cards.Select(card => card.ToBytes()));
        return info;
    }

    /// <summary>
    /// LeaderName is null if the leader has no card in the list. Merit below 0 counts as 0: 50, -20
    /// and 30 give 80. MemberCnt counts the ids in Members, even those for which no player was
    /// found.
    /// </summary>
    private FleetItem ItemOf(Fleet fleet, List<PlayerInfo> cards) =>
        new()
        {
            Id = fleet.Id,
            LeaderId = fleet.Leader,
            LeaderName = cards.Find(card => card.Id == fleet.Leader)?.Name,
            Name = fleet.Name,
            BadgeId = fleet.Badge,
            Detail = fleet.Notice,
            StatusId = fleet.Status,
            Limit = _limit,
            MemberCnt = fleet.Members.Count,
            Merit = cards.Sum(card => Math.Max(0, card.Merit)),
        };

    private FleetAbstract AbstractOf(Fleet fleet) =>
        new()
        {
            Id = fleet.Id,
            Name = fleet.Name,
            Status = (int)fleet.Status,
            MemberCount = fleet.Members.Count,
            Limit = _limit,
            BadgeId = fleet.Badge,
        };

    private string CheckName(UnitOfWork work, string? wanted, long except)
    {
        // Newlines are cut out, not replaced by a space. Null becomes an empty name, which goes
        // through the same checks.
        string name = (wanted ?? "").Replace("\n", "").Trim();
        if (!Util.IsVaildString(name) || !filter.Allows(name))
            throw new Refusal(Constants.InvalidFleetNameFormat);
        if (Util.IsInvaildNameLen(name))
            throw new Refusal(Constants.InvalidNameLen);
        // Rename passes the fleet's own id as except, so its present name doesn't stand in its
        // way; Create passes 0, as no fleet has that id.
        return register.IsNameUsed(work, name, except) ? throw new Refusal(Constants.FleetNameUsed) : name;
    }

    private string CheckNotice(string? notice)
    {
        string text = (notice ?? "").Trim();
        // Measured in UTF-8 bytes and before masking: 210 plain letters fit, but only 70
        // characters of three bytes each.
        return Encoding.UTF8.GetByteCount(text) > LongestNotice ? throw new Refusal(Constants.MessageLengthLimited) : filter.Mask(text);
    }

    /// <summary>
    /// Three layers of 100 pictures allow 0 to 999,999: front 12, middle 34 and ground 56 give
    /// 120,000 + 3,400 + 56 = 123,456. KeepBadge lies outside this range, so Rename must sort it
    /// out before it calls.
    /// </summary>
    private static long CheckBadge(long badge) =>
        badge is >= 0 and < PicturesOfLayer * PicturesOfLayer * PicturesOfLayer
            ? badge
            : throw new Refusal(Constants.InvalidInputParameter);

    private static long CheckStatus(long status) =>
        status is Fleet.Open or Fleet.Closed ? status : throw new Refusal(Constants.InvalidFleetStatus);
}
