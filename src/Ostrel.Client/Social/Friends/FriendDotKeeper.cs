/*
 * Refreshes both dots once when the hub starts, then whenever the friend manager reports a change,
 * until AtEnd takes the handlers off again.
 */
namespace Ostrel.Client.Social;

/// <summary>Keeps the red dots of the friends' and the chat's buttons true while the hub is there.</summary>
public sealed class FriendDotKeeper : HubPart
{
    public override void OnHubRunning()
    {
        // Kept in a local, so that the handlers come off the same object they were put on, even if
        // Instance gives another by then.
        FriendManager friends = FriendManager.Instance;
        Action refresh = TipsManager.Instance.RefreshFriendTips;
        // The events tell only of changes, so what was waiting before needs this first refresh.
        refresh();
        RefreshChat();
        friends.OnFriendDataChange += refresh;
        friends.OnHandleInvitation += refresh;
        friends.OnReceiveGift += refresh;
        friends.OnReadMessage += RefreshChat;
        friends.OnReceiveMessage += OnReceiveMessage;
        AtEnd(() =>
        {
            friends.OnFriendDataChange -= refresh;
            friends.OnHandleInvitation -= refresh;
            friends.OnReceiveGift -= refresh;
            friends.OnReadMessage -= RefreshChat;
            friends.OnReceiveMessage -= OnReceiveMessage;
        });
    }

    private static void RefreshChat() => TipsManager.Instance.Refresh(ChatFeature.Dot);

    /// <summary>
    /// Only fits the event's signature; the dot does not depend on the line.
    /// </summary>
    private static void OnReceiveMessage(FriendManager.Message line) => RefreshChat();
}
