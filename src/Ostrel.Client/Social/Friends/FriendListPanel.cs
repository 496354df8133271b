using Keel;
using Orvanta.Common.Battle;
using Ostrel.Client.Shop;

namespace Ostrel.Client.Social;

/// <summary>The player's friends, each of whom can have a gift a day.</summary>
public sealed class FriendListPanel : PlayerListPage
{
    public Node GiveButton = null!;
    public Label GiveTips = null!;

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
        Friends.UpdateFriendOnlineStatus(() =>
        {
            if (this.Exists())
                Items.ForEach(item => item.SetLineStatus());
        });
    }

    protected override void UpdateButtons(FriendItem item)
    {
        bool isSent = Friends.HaveBeenSendGift(item.PlayerInfo.Id);
        FriendItem.SetButton(item.Button1, isSent ? "haveBeenSend" : "giftSend", isSent ? null : () => Send(item.PlayerInfo.Id));
    }

    private static void Send(long friendId) =>
        Friends.SendGift(
            friendId,
            static () => GameUtil.Infor(Localized.Text("GivingFriendGift", VipManager.GetPrivilegeValue(PrivilegeId.FriendGiftItemValue)))
        );

    private void OnGiftsChanged()
    {
        RefreshButtons();
        ShowGiftButton();
    }

    private void ShowGiftButton()
    {
        bool isOpen = FriendManager.GiftOpen();
        GiveButton.Active = isOpen && Friends.HaveNotSendGift();
        GiveTips.Text = isOpen || !Friends.HaveNotSendGift() ? "" : Localized.Text("GiveTips", FriendManager.GiftHoursText);
    }

    private void OnGiveAllBtnClick() => Friends.SendAllGifts(static () => GameUtil.Infor("GivingAllFriendGift"));
}
