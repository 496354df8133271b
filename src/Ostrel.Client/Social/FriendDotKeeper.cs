namespace Ostrel.Client.Social;

/// <summary>Keeps the red dot of the friends' button true while the hub is there.</summary>
public sealed class FriendDotKeeper : HubPart
{
    public override void OnHubRunning()
    {
        FriendManager friends = FriendManager.Instance;
        Action refresh = TipsManager.Instance.RefreshFriendTips;
        refresh();
        friends.OnFriendDataChange += refresh;
        friends.OnHandleInvitation += refresh;
        friends.OnReceiveGift += refresh;
        AtEnd(() =>
        {
            friends.OnFriendDataChange -= refresh;
            friends.OnHandleInvitation -= refresh;
            friends.OnReceiveGift -= refresh;
        });
    }
}
