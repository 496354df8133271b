/*
 * Holds the state of friendships for one login, in tables keyed by the other player's id.
 * UpdateFriendship replaces the tables with the server's answer, while Merge lays new entries over
 * the old ones. HandleInvitation and ReceiveGift alter their table only after the server has
 * replied, and raise their event after that, so listeners that ask HaveInvitation or HaveLeftGift
 * see the new state.
 */
using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Who wants to be the player's friend, and which gifts wait for him.</summary>
public sealed class FriendManager
{
    private readonly Dictionary<long, PlayerFriendInvitation> _invitations = [];
    private readonly Dictionary<long, PlayerFriendGift> _gifts = [];
    /// <summary>
    /// The value is null for a friend whose player data did not come along: IsFriend counts him,
    /// GetFriendsList leaves him out.
    /// </summary>
    private readonly Dictionary<long, PlayerInfo?> _friends = [];
    /// <summary>
    /// Whom the player has asked during this login. UpdateFriendship does not clear it.
    /// </summary>
    private readonly HashSet<long> _invited = [];

    public static FriendManager Instance => Scope.Login.Get<FriendManager>();

    public event Action? OnFriendDataChange;

    public event Action? OnHandleInvitation;

    public event Action? OnReceiveGift;

    /// <summary>Forgets the player's friends when he is forgotten.</summary>
    public static void Clear() => Scope.Login.Set(new FriendManager());

    /// <summary>Somebody waits for an answer.</summary>
    public bool HaveInvitation() => _invitations.Values.Any(invitation => !invitation.Read);

    /// <summary>A friend's gift is not collected yet.</summary>
    public bool HaveLeftGift() => _gifts.Values.Any(gift => !gift.Received);

    /// <summary>Asks the server for everything.</summary>
    public void UpdateFriendship(Action? callback = null) =>
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.Friend.GetFriendship,
            UserData.Instance.Info!.Id,
            friendship =>
            {
                // Emptied only when the answer is there, so the old state can be read until then.
                // Merge never removes anybody, so without this a lost friend would stay.
                _invitations.Clear();
                _gifts.Clear();
                _friends.Clear();
                Merge(friendship);
                callback?.Invoke();
            }
        );

    /// <summary>Takes what is new. Whoever isn't named in it stays as he is.</summary>
    public void Merge(PlayerFriendship friendship)
    {
        friendship.Prepare();
        // A missing list counts as empty, and a later entry for the same id replaces the earlier:
        // of two gifts from player 7 the second is kept.
        foreach (var friend in friendship.Friends?.Friends ?? [])
            _friends[friend.PlayerId] = friend.Player;
        foreach (var invitation in friendship.Invitations?.Invitations ?? [])
            _invitations[invitation.PlayerId] = invitation;
        foreach (var gift in friendship.Gifts?.Gifts ?? [])
            _gifts[gift.PlayerId] = gift;
        // Raised once, after all three tables are filled, so that no listener sees them half
        // merged.
        OnFriendDataChange?.Invoke();
    }

    public bool IsFriend(long playerId) => _friends.ContainsKey(playerId);

    public IEnumerable<PlayerInfo> GetFriendsList() => _friends.Values.OfType<PlayerInfo>();

    /// <summary>A player is asked once a login; after that only the callback runs.</summary>
    public void SendInvitation(long playerId, Action? callback = null)
    {
        if (_invited.Contains(playerId))
            callback?.Invoke();
        else
            Commands.Friend.SendInvitation.Ask(
                playerId,
                _ =>
                {
                    // Noted on the answer rather than on sending, so that a request without one
                    // can be repeated.
                    _invited.Add(playerId);
                    callback?.Invoke();
                }
            );
    }

    public void HandleInvitation(long playerId, HandleInvitationRequest.HandleType type, Action? callback = null) =>
        OnlineManager.ServiceConnection.RequestAsyncWithLoadIndicator(
            Commands.Friend.HandleInvitation,
            new HandleInvitationRequest { PlayerId = playerId, Type = type },
            reply =>
            {
                // Without success the invitation stays in the table, but the event and the
                // callback run all the same. A callback must not take its call as a sign of
                // success.
                if (reply.Success)
                    _invitations.Remove(playerId);
                OnHandleInvitation?.Invoke();
                callback?.Invoke();
            }
        );

    public void ReceiveGift(long playerId, Action? callback = null) =>
        Commands.Friend.ReceiveGift.Ask(
            playerId,
            _ =>
            {
                // The entry may be gone if the tables were reloaded meanwhile. It is marked, not
                // removed, which is enough for HaveLeftGift to pass over it.
                if (_gifts.TryGetValue(playerId, out var gift))
                    gift.Received = true;
                // Here the callback runs before the event; in HandleInvitation it runs after.
                callback?.Invoke();
                OnReceiveGift?.Invoke();
            }
        );
}
