/*
 * Keeps friendships as pairs of records, one with each player, and changes both sides together: an
 * invitation is in Invitations of one and Asked of the other, a gift in Gifts of one and GiftsSent
 * of the other. Read gives a client the whole state, while the other methods push changes to the
 * other player through Tell, which attaches the cards of the players concerned. Gifts last for one
 * calendar day, so methods that count or send them call ForgetOldGifts first. Computer captains
 * take part as players, but accept invitations at once and cannot be written to.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.Net;
using Orvanta.Common.proto;
using Ostrel.Rules.Social;
using Ostrel.Server.Captains;
using Ostrel.Server.World;

namespace Ostrel.Server.Social;

/// <summary>Friendships: invitations, daily gifts and private lines.</summary>
public sealed class FriendOffice(GameWorld world, LineFilter filter, ComputerCaptains captains)
{
    private const int MostRecommended = 10;
    private const int MostWaitingLines = 200;

    /// <summary>One line in each interval, and one more for those that the network delayed.</summary>
    private readonly RateLimit<long> _writing = new(
        burst: 2,
        TimeSpan.FromSeconds(world.Tables.Number("friend_message_min_interval")),
        world.Clock.Time
    );

    private readonly long _gift = (long)(double)Json.Parse(world.Tables.Options["friend_gift"]!)!["item_id"]!;

    /// <summary>Everything about the player's friends, with the lines that his client may not have yet.</summary>
    public PlayerFriendship Read(Player player)
    {
        Friendship mine = player.Get<Friendship>();
        // Invitations that crossed used to stay behind.
        mine.Invitations.RemoveAll(mine.Friends.Contains);
        mine.Asked.RemoveAll(mine.Friends.Contains);
        // Has to come before the lists are copied, or gifts of earlier days would be shown.
        ForgetOldGifts(mine);
        // Gifts of computer captains come into being when the player reads. RecordGift is used
        // without a push, since this answer carries them, and it does nothing on a second read the
        // same day.
        foreach (long captain in mine.Friends.Where(captains.SendsGiftToday))
            RecordGift(player.Transaction[captain], player);
        var all = new PlayerFriendship
        {
            Friends = new(),
            Invitations = new(),
            OutInvitations = new(),
            Gifts = new(),
            OutGifts = new(),
            Messages = new(),
        };
        all.Friends.Friends.AddRange(mine.Friends.Select(id => new PlayerFriend { PlayerId = id }));
        all.Invitations.Invitations.AddRange(mine.Invitations.Select(id => new PlayerFriendInvitation { PlayerId = id }));
        all.OutInvitations.Invitations.AddRange(mine.Asked.Select(id => new PlayerFriendInvitation { PlayerId = id }));
        all.Gifts.Gifts.AddRange(
            mine.Gifts.Select(gift => new PlayerFriendGift
            {
                PlayerId = gift.From,
                Received = gift.IsTaken,
                UpdateAt = gift.SentAt,
            })
        );
        all.OutGifts.Gifts.AddRange(mine.GiftsSent.Select(sent => new PlayerFriendGift { PlayerId = sent.Key, UpdateAt = sent.Value }));
        all.Messages.Messages.AddRange(mine.Lines.Select(MessageOf));
        // Each goes out twice, since the link may swallow the first answer.
        mine.Lines.RemoveAll(line => line.IsTold);
        // Marked only after the removal above. A new line is sent and marked by the first read,
        // then sent and removed by the second; the other way round it would go out only once.
        mine.Lines.ForEach(line => line.IsTold = true);
        // Senders of gifts are added separately, because a gift stays in the list when its sender
        // is no longer a friend.
        Introduce(player, all, mine.Friends.Concat(mine.Invitations).Concat(mine.Gifts.Select(gift => gift.From)));
        return all;
    }

    public void Invite(Player player, long id)
    {
        if (id == player.Id)
            throw new Refusal(Constants.FriendInviteYouself);
        Player other = player.Transaction[id];
        Friendship mine = player.Get<Friendship>(),
            theirs = other.Get<Friendship>();
        if (mine.Friends.Contains(id))
            throw new Refusal(Constants.FriendAlreadyFriend);
        // The other has asked already, so this invitation counts as accepting his. Answer pushes
        // only to the other player, which is why this one is told separately.
        if (mine.Invitations.Contains(id))
        {
            // Each wants to be the other's friend.
            Answer(player, new HandleInvitationRequest { PlayerId = id, Type = HandleInvitationRequest.HandleType.Accept });
            Tell(player, NewFriend(id), id);
            return;
        }
        if (theirs.Invitations.Contains(player.Id))
            throw new Refusal(Constants.FriendInvited);
        // Only the inviter's room is checked here; Answer checks both sides, as either list may
        // have filled up by then.
        if (mine.Friends.Count >= Most(player))
            throw new Refusal(Constants.FriendReachLimit);
        // Both entries belong together: Answer looks for the first and clears both.
        theirs.Invitations.Add(player.Id);
        mine.Asked.Add(id);
        var news = new PlayerFriendship { Invitations = new() };
        news.Invitations.Invitations.Add(new PlayerFriendInvitation { PlayerId = player.Id });
        Tell(other, news, player.Id);
        if (ComputerCaptains.Contains(id))
        {
            // The captain is the one who answers, so the push of the new friendship goes to the
            // player.
            Answer(other, new HandleInvitationRequest { PlayerId = player.Id, Type = HandleInvitationRequest.HandleType.Accept });
            // The result is ignored: a captain who was removed and invited again the same day has
            // already sent his gift.
            TrySendGift(other, player);
        }
    }

    public void Answer(Player player, HandleInvitationRequest request)
    {
        Friendship mine = player.Get<Friendship>();
        // Only an invitation that is still open can be answered, so a second answer is refused.
        if (!mine.Invitations.Contains(request.PlayerId))
            throw new Refusal(Constants.FriendInvitationInvalid);
        Player other = player.Transaction[request.PlayerId];
        Friendship theirs = other.Get<Friendship>();
        var news = new PlayerFriendship();
        // Any other type declines: no friendship is made, but the invitation is cleared all the
        // same.
        if (request.Type == HandleInvitationRequest.HandleType.Accept)
        {
            // Both limits are checked before either list changes, so a refusal leaves the
            // invitation open for a later try.
            if (mine.Friends.Count >= Most(player))
                throw new Refusal(Constants.FriendReachLimit);
            if (theirs.Friends.Count >= Most(other))
                throw new Refusal(Constants.FriendOtherReachLimit);
            if (!mine.Friends.Contains(other.Id))
                mine.Friends.Add(other.Id);
            if (!theirs.Friends.Contains(player.Id))
                theirs.Friends.Add(player.Id);
            // Replaces the empty news, so that one push carries both the new friend and the
            // settled invitation.
            news = NewFriend(player.Id);
        }
        mine.Invitations.Remove(other.Id);
        theirs.Asked.Remove(player.Id);
        // Tells the inviter that his invitation has been dealt with, whether accepted or declined.
        news.OutInvitations = new();
        news.OutInvitations.Invitations.Add(new PlayerFriendInvitation { PlayerId = player.Id, Read = true });
        Tell(other, news, player.Id);
    }

    public void Remove(Player player, long id)
    {
        // Refuses when they are not friends. Gifts and GiftsSent are left alone, so becoming
        // friends again does not allow a second gift that day.
        Player other = Friend(player, id);
        player.Get<Friendship>().Friends.Remove(id);
        other.Get<Friendship>().Friends.Remove(player.Id);
        other.Push(Commands.Friend.FriendRemoved, new ProtoInt64 { Value = player.Id });
    }

    public void SendGift(Player player, long id)
    {
        if (!TrySendGift(player, Friend(player, id)))
            throw new Refusal(Constants.FriendGiftAlreadySent);
    }

    public void SendAllGifts(Player player)
    {
        if (!GiftHours.IsOpen(world.Tables.Options["send_all_gift_open"], world.Clock.Now))
            throw new Refusal(Constants.FriendSendAllGiftClosed);
        Friendship mine = player.Get<Friendship>();
        // Without this, a gift sent yesterday would still be in GiftsSent and its friend would be
        // skipped today.
        ForgetOldGifts(mine);
        // Friends who had today's gift are left out beforehand, since SendGift would refuse them
        // and break off the loop.
        foreach (long id in mine.Friends.Where(id => !mine.GiftsSent.ContainsKey(id)).ToList())
            SendGift(player, id);
    }

    /// <returns>The friends whose gifts were taken.</returns>
    /// <param name="from">Null for all.</param>
    public List<long> TakeGifts(Player player, long? from = null)
    {
        Friendship mine = player.Get<Friendship>();
        ForgetOldGifts(mine);
        // Gifts already taken stay in the list until the day ends, so they count against the daily
        // maximum: with a maximum of 20 and 18 taken, 2 more can be.
        long room = world.Tables.Number("player_friend_receive_gift_max") - mine.Gifts.Count(gift => gift.IsTaken);
        List<Friendship.Gift> open = [.. mine.Gifts.Where(gift => !gift.IsTaken && (from is null || gift.From == from))];
        // Asking for one friend's gift is refused when there is none or no room. Asking for all
        // just returns fewer, or an empty list.
        if (from is not null && open.Count == 0)
            throw new Refusal(Constants.FriendGiftInvalid);
        if (from is not null && room < 1)
            throw new Refusal(Constants.FriendGiftCountFull);
        // RecordGift appends, so the earliest gifts are taken first when there is not room for
        // all.
        var taken = open.Take((int)Math.Max(0, room)).ToList();
        foreach (Friendship.Gift gift in taken)
        {
            gift.IsTaken = true;
            // Whoever has more privileges gives more.
            player.Items.Add(
                _gift,
                world.Vip.Privilege(player.Transaction[gift.From], PrivilegeId.FriendGiftItemValue),
                ItemChangedReason.ReasonFriendGift
            );
        }
        return [.. taken.Select(gift => gift.From)];
    }

    /// <summary>Sends a private line. Members of a fleet can be a team, and then write to each other without being friends.</summary>
    public SendMessageResponse Write(Player player, FriendMessage message)
    {
        Player friend = player.Transaction[message.PlayerId];
        if (!AreAcquainted(player, friend))
            throw new Refusal(Constants.FriendNotFriend);
        if (ComputerCaptains.Contains(friend.Id))
            throw new Refusal("captain_no_chat");
        // Asked last, so that a line refused for another reason does not use up the sender's
        // allowance.
        if (!_writing.TryTake(player.Id))
            throw new Refusal(Constants.MessageIntervalLimited);
        // The cleaned text is what is stored, pushed and returned to the sender.
        var line = new Friendship.Line(player.Id, filter.Clean(player, message.Message), world.Clock.UnixNow);
        // Also for a friend who seems to be here: his link may be dead, and his client knows which lines it has.
        List<Friendship.Line> waiting = friend.Get<Friendship>().Lines;
        waiting.Add(line);
        // Only one line is added at a time, so dropping the oldest is enough to stay at 200.
        if (waiting.Count > MostWaitingLines)
            waiting.RemoveAt(0);
        var news = new PlayerFriendship { Messages = new() };
        news.Messages.Messages.Add(MessageOf(line));
        Tell(friend, news, player.Id);
        return new SendMessageResponse { Success = true, Message = line.Text };
    }

    /// <summary>Players who are no friends yet: who is online, then newcomers, then computer captains of about the same rank.</summary>
    public Binaries Recommend(Player player)
    {
        Friendship mine = player.Get<Friendship>();
        long rank = player.Items["rank"];
        var found = new Binaries();
        // The order of the sources is the order of preference, and Distinct keeps one entry for a
        // player found in several. For a player of rank 12, a captain of rank 11 comes before one
        // of rank 15. The query is lazy, so cards are made only for the ten at most that pass.
        found.Items.AddRange(
            world
                .Online.Select(session => session.PlayerId)
                .Take(MostRecommended * 2)
                .Concat(world.People.Newest(player.Transaction.Work))
                .Concat(captains.All.OrderBy(captain => Math.Abs(captain.Rank - rank)).Select(captain => captain.Id))
                .Distinct()
                .Where(id => id != player.Id && !mine.Friends.Contains(id) && !mine.Asked.Contains(id))
                .Take(MostRecommended)
                .Select(id => world.People.CardOf(player.Transaction[id]).ToBytes())
        );
        return found;
    }

    /// <summary>They are friends, or members of the same fleet.</summary>
    public static bool AreAcquainted(Player player, Player other) =>
        player.Get<Friendship>().Friends.Contains(other.Id)
        || player != other && player.Info.FleetId != 0 && player.Info.FleetId == other.Info.FleetId;

    /// <returns>False when today's gift has been sent already.</returns>
    private bool TrySendGift(Player player, Player friend)
    {
        // Nothing is pushed unless a gift was really recorded.
        if (!RecordGift(player, friend))
            return false;
        var news = new PlayerFriendship { Gifts = new() };
        news.Gifts.Gifts.Add(new PlayerFriendGift { PlayerId = player.Id, UpdateAt = world.Clock.UnixNow });
        Tell(friend, news, player.Id);
        return true;
    }

    /// <inheritdoc cref="TrySendGift"/>
    private bool RecordGift(Player from, Player to)
    {
        ForgetOldGifts(from.Get<Friendship>());
        ForgetOldGifts(to.Get<Friendship>());
        long now = world.Clock.UnixNow;
        // TryAdd is what limits gifts to one a day for each friend: the entry stays until
        // ForgetOldGifts removes it on a later date. Both sides get the same time, so they expire
        // together.
        if (!from.Get<Friendship>().GiftsSent.TryAdd(to.Id, now))
            return false;
        to.Get<Friendship>().Gifts.Add(new Friendship.Gift { From = from.Id, SentAt = now });
        return true;
    }

    /// <summary>
    /// Looks up a friend and refuses anyone else, so callers need no check of their own.
    /// </summary>
    private static Player Friend(Player player, long id) =>
        player.Get<Friendship>().Friends.Contains(id) ? player.Transaction[id] : throw new Refusal(Constants.FriendNotFriend);

    /// <summary>Computer captains have room for everybody.</summary>
    private int Most(Player player) =>
        ComputerCaptains.Contains(player.Id) ? int.MaxValue : world.Vip.Privilege(player, PrivilegeId.MaxFriendCount);

    /// <summary>Gifts count for the day of the clock.</summary>
    private void ForgetOldGifts(Friendship friendship)
    {
        friendship.Gifts.RemoveAll(gift => !world.Calendar.IsSameDate(gift.SentAt));
        // The ids are copied to a list first, so the dictionary is not changed while it is being
        // read.
        foreach (long id in friendship.GiftsSent.Where(sent => !world.Calendar.IsSameDate(sent.Value)).Select(sent => sent.Key).ToList())
            friendship.GiftsSent.Remove(id);
    }

    private static PlayerFriendship NewFriend(long id)
    {
        var news = new PlayerFriendship { Friends = new() };
        news.Friends.Friends.Add(new PlayerFriend { PlayerId = id });
        return news;
    }

    /// <summary>
    /// The player in about is the one whose card goes along, so that the client can show who the
    /// news concerns.
    /// </summary>
    private void Tell(Player other, PlayerFriendship news, long about)
    {
        Introduce(other, news, [about]);
        other.Push(Commands.Friend.FriendshipChanged, news);
    }

    /// <summary>
    /// Someone can be both a friend and the sender of a gift; Distinct sends his card once.
    /// </summary>
    private void Introduce(Player reader, PlayerFriendship news, IEnumerable<long> players) =>
        news.Players.AddRange(players.Distinct().Select(id => world.People.CardOf(reader.Transaction[id]).ToBytes()));

    private static FriendMessage MessageOf(Friendship.Line line) =>
        new()
        {
            PlayerId = line.From,
            Message = line.Text,
            CreatedAt = line.SentAt,
        };
}
