using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Social;

namespace Ostrel.Client.Social;

/// <summary>The player's friends, who wants to be one, and the gifts of the day.</summary>
public sealed partial class FriendManager
{
    /// <summary>Topic: somebody became a friend, left, asks to be one, or has answered.</summary>
    public const string Changed = "FriendsChanged";

    /// <summary>Topic: a gift was sent or collected.</summary>
    public const string GiftsChanged = "FriendGiftsChanged";

    /// <summary>By then it is the new day on the server, too, whose clock is known only so well.</summary>
    private static readonly TimeSpan s_afterMidnight = TimeSpan.FromSeconds(2);

    private readonly List<PlayerInfo> _friends = [],
        _invitations = [],
        _gifts = [];

    /// <summary>Whom the player has asked, to whom he sent a gift today, and whose gift he has collected today.</summary>
    private readonly HashSet<long> _asked = [],
        _sent = [],
        _collected = [];

    private Dictionary<long, FleetAbstract> _fleets = [];
    private DateTime _day;

    public FriendManager()
    {
        _messages = ChatHistory.Instance.ReadPrivate();
        _day = Today;
    }

    public static FriendManager Instance => Scope.Login.Get<FriendManager>();

    /// <summary>When gifts can be sent to all friends at once, by the player's own clock.</summary>
    public static string GiftHoursText
    {
        get
        {
            TimeProvider time = Util.Clock.Time;
            TimeSpan own = time.LocalTimeZone.GetUtcOffset(time.GetUtcNow());
            return GiftHours.Describe(SendAllGiftOpen, own - TimeSpan.FromHours(Util.ServerTimeZone));
        }
    }

    private static DateTime Today => (OnlineManager.ServerNow - s_afterMidnight).Date;

    private static string? SendAllGiftOpen => ClientConfig.GetValue("send_all_gift_open");

    /// <summary>Who is here first, then by VIP level.</summary>
    public List<PlayerInfo> GetFriendsList() =>
        [.. _friends.OrderByDescending(friend => friend.Online).ThenByDescending(friend => friend.VipExperience)];

    /// <summary>Who waits for the player's answer.</summary>
    public IReadOnlyList<PlayerInfo> GetInvitationPlayers() => _invitations;

    /// <summary>Who has sent a gift today; what is still to be collected comes first.</summary>
    public List<PlayerInfo> GetGiftList() =>
        [.. _gifts.OrderBy(friend => HaveBeenReceivedGift(friend.Id)).ThenByDescending(friend => friend.VipExperience)];

    /// <summary>The fleets of friends and of those who want to be, as far as <see cref="Update"/> found them.</summary>
    public IReadOnlyDictionary<long, FleetAbstract> GetFriendFleet() => _fleets;

    public PlayerInfo? FindFriend(long playerId) => _friends.Find(friend => friend.Id == playerId);

    public bool IsFriend(long playerId) => FindFriend(playerId) is not null;

    public bool HaveBeenSendInvitation(long playerId) => _asked.Contains(playerId);

    public bool HaveBeenSendGift(long playerId) => _sent.Contains(playerId);

    public bool HaveBeenReceivedGift(long playerId) => _collected.Contains(playerId);

    /// <summary>Somebody waits for an answer.</summary>
    public bool HaveInvitation() => _invitations.Count > 0;

    /// <summary>How many gifts the player can still collect today.</summary>
    public long GiftsLeftToday =>
        Math.Max(0, GameDataManager.ShareManager.GetGameOption("player_friend_receive_gift_max") - _collected.Count);

    /// <summary>A friend's gift can be collected.</summary>
    public bool HaveLeftGift() => GiftsLeftToday > 0 && _gifts.Exists(friend => !HaveBeenReceivedGift(friend.Id));

    /// <summary>A friend has no gift of today yet.</summary>
    public bool HaveNotSendGift() => _friends.Exists(friend => !HaveBeenSendGift(friend.Id));

    /// <summary>Gifts can be sent to all friends at once.</summary>
    public static bool GiftOpen() => GiftHours.IsOpen(SendAllGiftOpen, OnlineManager.ServerNow);

    public static long GetMaxFriendCount() => VipManager.GetPrivilegeValue(PrivilegeId.MaxFriendCount);

    /// <summary>
    /// Begins a new day when the server's clock has passed midnight. Gifts belong to a day, and those of computer captains are there
    /// when somebody asks for them.
    /// </summary>
    public void WatchDay()
    {
        if (_day == Today)
            return;
        _day = Today;
        _gifts.Clear();
        _sent.Clear();
        _collected.Clear();
        Announce(Changed);
        UpdateFriendship();
    }

    public void GetFriendsData(PlayerFriendship news)
    {
        news.Prepare();
        UpdateFriendData(news);
    }

    public void OnRemoveFriend(long playerId)
    {
        if (_friends.RemoveAll(friend => friend.Id == playerId) > 0)
            Announce(Changed);
    }

    /// <summary>Takes what is new. Whoever isn't named in it stays as he is.</summary>
    private void UpdateFriendData(PlayerFriendship news)
    {
        foreach (PlayerInfo friend in (news.Friends?.Friends ?? []).Select(entry => entry.Player).OfType<PlayerInfo>())
        {
            Put(_friends, friend);
            _invitations.RemoveAll(player => player.Id == friend.Id);
            _asked.Remove(friend.Id);
        }
        foreach (PlayerInfo player in (news.Invitations?.Invitations ?? []).Select(entry => entry.Player).OfType<PlayerInfo>())
            Put(_invitations, player);
        foreach (PlayerFriendGift gift in news.Gifts?.Gifts ?? [])
        {
            if (gift.Player is { } friend)
                Put(_gifts, friend);
            if (gift.Received)
                _collected.Add(gift.PlayerId);
        }
        _sent.UnionWith((news.OutGifts?.Gifts ?? []).Select(gift => gift.PlayerId));
        _asked.UnionWith(Answered(news, isRead: false));
        _asked.ExceptWith(Answered(news, isRead: true));
        // What was pushed comes once more with the next login, since a dead link may have swallowed it.
        foreach (FriendMessage line in news.Messages?.Messages ?? [])
            if (!_messages.Exists(known => known.PlayerId == line.PlayerId && known.CreatedAt == line.CreatedAt))
                Take(new Message(line.PlayerId, UserData.Instance.Info!.Id, line.CreatedAt, line.Message ?? ""));
        Announce(Changed);
    }

    private static IEnumerable<long> Answered(PlayerFriendship news, bool isRead) =>
        (news.OutInvitations?.Invitations ?? []).Where(entry => entry.Read == isRead).Select(entry => entry.PlayerId);

    private static void Put(List<PlayerInfo> players, PlayerInfo player)
    {
        players.RemoveAll(known => known.Id == player.Id);
        players.Add(player);
    }

    private static void Announce([Topic] string topic, params object?[] news) => NotificationCenter.DefaultCenter.Announce(topic, news);
}
