/*
 * Lists the friends with their fleets and lets the player send gifts, one by one or to all. A
 * change of friendships rebuilds the list if it is shown, while a change of gifts redraws only the
 * buttons and the gift line. The list is drawn from what FriendManager holds, and showing the page
 * also asks it to update.
 */
using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Social;

/// <summary>The player's friends, each of whom can have a gift a day.</summary>
public sealed class FriendListPanel : PlayerListPage
{
    public Node GiveButton = null!;
    public Label GiveTips = null!;

    /// <summary>
    /// Read at each use, so the texts follow the player's current privilege.
    /// </summary>
    private static long GiftWorth => VipManager.GetPrivilegeValue(PrivilegeId.FriendGiftItemValue);

    public override void UpdateList()
    {
        InitPlayerList(Friends.GetFriendsList(), Friends.GetFriendFleet());
        ShowGiftButton();
    }

    protected override void OnCreated()
    {
        this.Observe(FriendManager.Changed, UpdateWhenShown);
        this.Observe(FriendManager.GiftsChanged, OnGiftsChanged);
    }

    protected override void OnShown()
    {
        base.OnShown();
        // Whoever became a friend since the menu opened may have a fleet, too.
        Friends.Update();
    }

    protected override void UpdateButtons(FriendItem item)
    {
        // A friend who has had his gift gets a null action, which locks the button and leaves only
        // its text.
        bool isSent = Friends.HaveBeenSendGift(item.PlayerInfo.Id);
        FriendItem.SetButton(item.Button1, isSent ? "haveBeenSend" : "giftSend", isSent ? null : () => Send(item.PlayerInfo.Id));
    }

    private static void Send(long friendId) =>
        Friends.SendGift(friendId, static () => GameUtil.Infor(Localized.Text("GivingFriendGift", GiftWorth)));

    private void OnGiftsChanged()
    {
        RefreshButtons();
        ShowGiftButton();
    }

    private void ShowGiftButton()
    {
        bool isOpen = FriendManager.GiftOpen();
        // Offered only while gifts are open and somebody is still without one.
        GiveButton.Active = isOpen && Friends.HaveNotSendGift();
        // Set before the hours are appended below, so that repeated calls don't pile them up.
        // While gifts are closed and some are unsent, a player with friends sees the worth and,
        // under it, the hours.
        GiveTips.Text = Friends.GetFriendsList().Count == 0 ? "" : Localized.Text("gift_worth", GiftWorth);
        if (!isOpen && Friends.HaveNotSendGift())
            GiveTips.Text += "\n" + Localized.Text("GiveTips", FriendManager.GiftHoursText);
    }

    private void OnGiveAllBtnClick() => Friends.SendAllGifts(static () => GameUtil.Infor("GivingAllFriendGift"));
}
