/*
 * Sends the friend commands to the server and works the replies into the lists and sets that the
 * rest of the class reads. Nothing local changes when a request goes out; the reply handlers do
 * that, so a screen does not show as done what the server has not answered. Most handlers then
 * announce Changed or GiftsChanged, on which pages and red dots redraw. UpdateFriendship loads who
 * is a friend, and Update afterwards fills in the fleets and fresh details of those already
 * listed.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using static Orvanta.Common.proto.HandleInvitationRequest;

namespace Ostrel.Client.Social;

/// <remarks>Requests to the server.</remarks>
public sealed partial class FriendManager
{
    /// <summary>Asks the server for everything.</summary>
    public void UpdateFriendship(Action? callback = null) =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Friend.GetFriendship,
            UserData.Instance.Info!.Id,
            friendship =>
            {
                // The lists are emptied first because GetFriendsData only merges: whoever the
                // reply does not name would otherwise stay. The sent and collected sets are kept,
                // since they belong to the day and WatchDay empties them. GetFriendsData announces
                // Changed itself, so listeners have redrawn before the callback runs.
                _friends.Clear();
                _invitations.Clear();
                _gifts.Clear();
                _asked.Clear();
                GetFriendsData(friendship);
                callback?.Invoke();
            }
        );

    /// <summary>Refreshes what may have changed about friends, and about those who want to be.</summary>
    public void Update(Action? callback = null) =>
        GetPlayerExtraInfo(
            _friends.Concat(_invitations),
            fleets =>
            {
                // Replaced as a whole, so a player who has left his fleet loses his entry. The
                // player records were already changed in place by then, which is why one
                // announcement covers both.
                _fleets = fleets;
                Announce(Changed);
                callback?.Invoke();
            }
        );

    /// <summary>Brings the records up to date, and tells the fleets of the players who have one.</summary>
    public static void GetPlayerExtraInfo(IEnumerable<PlayerInfo> players, Action<Dictionary<long, FleetAbstract>> callback)
    {
        // Built at once, so the reply updates the records that were listed when the request was
        // made. A player who occurs twice, say as a friend and in an invitation, is asked for once
        // and has both records updated. An id that the lookup lacks yields no records instead of
        // an exception.
        ILookup<long, PlayerInfo> known = players.ToLookup(player => player.Id);
        var ids = new Ints();
        ids.Values.AddRange(known.Select(player => player.Key));
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Player.GetPlayerExtraInfo,
            ids,
            extras =>
            {
                var fleets = new Dictionary<long, FleetAbstract>();
                foreach (PlayerExtraInfo extra in extras.ExtraInfo)
                {
                    foreach (PlayerInfo player in known[extra.PlayerId])
                    {
                        (player.Online, player.SceneId, player.PiShipId) = (extra.Online, extra.SceneId, extra.PiShipId);
                        (player.Name, player.VipExperience, player.FleetName) = (extra.Name, extra.VIPExperience, extra.Fleet?.Name);
                    }
                    // Players without a fleet get no entry, so readers must expect a missing key.
                    if (extra.Fleet is { } fleet)
                        fleets[extra.PlayerId] = fleet;
                }
                callback(fleets);
            }
        );
    }

    public void UpdateFriendOnlineStatus(Action callback) =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Friend.GetOnlineFriendIds,
            online =>
            {
                // Whoever is missing from the reply is set offline. No topic is announced here, so
                // the caller has to redraw in its callback.
                _friends.ForEach(friend => friend.Online = online.Values.Contains(friend.Id));
                callback();
            }
        );

    /// <summary>Players whom the server suggests.</summary>
    public static void GetRecommendFriends(Action<List<PlayerInfo>> callback) =>
        OnlineManager.ServiceConnection.RequestAsync(Commands.Friend.GetRecommend, players => callback(Decode(players.Items)));

    /// <summary>Players whose names hold the text.</summary>
    public static void Search(string text, Action<List<PlayerInfo>> callback) =>
        Commands.Player.Search2.Read(text, found => callback(Decode(found.Players)));

    /// <summary>Whoever has been asked already is not asked again; the callback runs all the same.</summary>
    public void SendInvitation(long playerId, Action? callback = null)
    {
        if (_asked.Contains(playerId))
            callback?.Invoke();
        else
            Commands.Friend.SendInvitation.Ask(
                playerId,
                _ =>
                {
                    // Some accept at once.
                    if (!IsFriend(playerId))
                        _asked.Add(playerId);
                    Announce(Changed);
                    callback?.Invoke();
                }
            );
    }

    public void HandleInvitation(PlayerInfo player, HandleType type) =>
        Commands.Friend.HandleInvitation.Ask(
            new HandleInvitationRequest { PlayerId = player.Id, Type = type },
            _ =>
            {
                // An accepted player becomes a friend without waiting for a push. Put replaces a
                // record with the same id, so a push that names him as well does not list him
                // twice.
                if (type == HandleType.Accept)
                    Put(_friends, player);
                // The invitation goes whether it was accepted or rejected.
                _invitations.RemoveAll(waiting => waiting.Id == player.Id);
                Announce(Changed);
            }
        );

    public void RemoveFriend(long playerId) => Commands.Friend.Remove.Ask(playerId, _ => OnRemoveFriend(playerId));

    public void SendGift(long friendId, Action? callback = null) =>
        Commands.Friend.SendGift.Ask(
            friendId,
            _ =>
            {
                _sent.Add(friendId);
                // The callback finds the gift already marked as sent, but runs before the
                // listeners hear of it.
                callback?.Invoke();
                Announce(GiftsChanged);
            }
        );

    public void SendAllGifts(Action? callback = null) =>
        Commands.Friend.SendAllGifts.Ask(_ =>
        {
            // Marks those who are friends when the reply comes, not when the button was pressed.
            // Ids already in the set are ignored.
            _sent.UnionWith(_friends.Select(friend => friend.Id));
            callback?.Invoke();
            Announce(GiftsChanged);
        });

    public void ReceiveGift(long friendId) => Commands.Friend.ReceiveGift.Ask(friendId, _ => Collect([friendId]));

    public void RecieveAllGifts() =>
        Commands.Friend.ReceiveAllGifts.Ask(reply =>
        {
            // With nothing to collect the player gets a message. Collect still runs with the empty
            // list, but its sum is 0 and no panel opens.
            if (reply.FriendIds.Count == 0)
                GameUtil.Infor("LocalizeString304");
            Collect(reply.FriendIds);
        });

    /// <summary>A gift is worth what the VIP level of its sender says.</summary>
    private void Collect(List<long> friendIds)
    {
        // A set, so an id that comes twice does not use up two of the day's gifts in
        // GiftsLeftToday.
        _collected.UnionWith(friendIds);
        Announce(GiftsChanged);
        // Only senders listed in _gifts add to the sum. If two senders' VIP levels gave 10 and 20,
        // the panel would show a single item with the value 30.
        long worth = _gifts
            .Where(friend => friendIds.Contains(friend.Id))
            .Sum(friend =>
                VipManager.GetPrivilegeValue(
                    PrivilegeId.FriendGiftItemValue,
                    UserData.Instance.GetCurrentPlayerVipLevel(friend.VipExperience)
                )
            );
        // Read even when the sum is 0, so the configuration must hold this entry for each
        // collection. The JSON number is taken as a double and then cut to a whole id.
        long item = (long)(double)Json.Parse(ClientConfig.GetValue("friend_gift")!)!["item_id"]!;
        if (worth > 0)
            GameUtil.ShowItemsPanel([new PlayerItem { Id = item, Value = worth }], "好友赠送");
    }

    /// <summary>
    /// Leaves out the player himself, so he is not offered as his own friend. While his own info is
    /// not loaded, the comparison with null drops nobody.
    /// </summary>
    private static List<PlayerInfo> Decode(IEnumerable<byte[]> players) =>
        [.. players.Select(bytes => WireMessage.Decode<PlayerInfo>(bytes)).Where(player => player.Id != UserData.Instance.Info?.Id)];
}
