/*
 * Keeps the dots on the tabs and the count of friends current, and asks the server for fresh data
 * when the menu opens.
 */
using Keel;

namespace Ostrel.Client.Social;

/// <summary>The friends' menu. Each of its pages fills itself.</summary>
public sealed class FriendPanel : Component
{
    public TabRow Tabs = null!;
    public Label Count = null!;

    public enum TabNames
    {
        /// <summary>
        /// The values serve as tab indices, so their order must match that of the tabs in the row.
        /// </summary>
        MyFriends,
        AddFriend,
        FriendVerification,
        FriendOilGift,
    }

    private static FriendManager Friends => FriendManager.Instance;

    protected override void OnCreated()
    {
        this.Observe(FriendManager.Changed, UpdateTips);
        this.Observe(FriendManager.GiftsChanged, UpdateTips);
    }

    protected override void OnShown()
    {
        // Shows what is known at once; the replies announce Changed, which brings the tips up to
        // date again.
        UpdateTips();
        // Friends may have come and gone since the login, which no push tells.
        Friends.UpdateFriendship(() => Friends.Update());
    }

    private void OnFindClicked() => Tabs.Current = (int)TabNames.AddFriend;

    private void UpdateTips()
    {
        Tabs.SetDot((int)TabNames.FriendVerification, Friends.HaveInvitation());
        Tabs.SetDot((int)TabNames.FriendOilGift, Friends.HaveLeftGift());
        // The count is capped for display: 52 friends with a limit of 50 show as 50/50, in the
        // accent colour.
        long most = FriendManager.GetMaxFriendCount(),
            count = Math.Min(Friends.GetFriendsList().Count, most);
        Count.Text = $"{count}/{most}";
        Count.Color = Engine.Assets.Style.Color(count < most ? "text" : "accent");
    }
}
