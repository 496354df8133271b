/*
 * Ties the friend manager to the connection, the timer and the server's pushes. A connection loads
 * everything anew, pushes then merge in what changed, and both friend topics refresh the red dot.
 */
using Orvanta.Common.proto;
using static Ostrel.Client.Prompts.TipsManager;

namespace Ostrel.Client.Social;

/// <summary>Loads the friends and keeps them up to date.</summary>
public sealed class FriendsFeature : Feature
{
    public override IEnumerable<RedDot> RedDots =>
        [
            new(REFRESH_FRIEND, MainUIMenu.Friend, () => FriendManager.Instance.HaveInvitation() || FriendManager.Instance.HaveLeftGift())
            {
                IsFromPeople = true,
            },
        ];

    public override void OnConnected() => FriendManager.Instance.UpdateFriendship();

    protected override void OnCreated()
    {
        this.Observe(FriendManager.Changed, static () => TipsManager.Instance.RefreshFriendTips());
        this.Observe(FriendManager.GiftsChanged, static () => TipsManager.Instance.RefreshFriendTips());
        // Frequent but cheap, as the manager returns at once while the day is the same.
        Schedule(WatchDay, after: 1, every: 1);
    }

    private static void WatchDay()
    {
        // Without the player's info there is no id with which the new day's request could be made.
        if (UserData.Instance.Info is not null)
            FriendManager.Instance.WatchDay();
    }

    private void OnService_Friend_FriendshipChanged(PlayerFriendship changed)
    {
        Log.Default.Info("friendship changed");
        // Merged, not replaced: a push names only what is new, so the lists must not be cleared
        // here.
        FriendManager.Instance.GetFriendsData(changed);
    }

    private void OnService_Friend_FriendRemoved(ProtoInt64 friend)
    {
        Log.Default.Info("friend removed");
        FriendManager.Instance.OnRemoveFriend(friend.Value);
    }
}
