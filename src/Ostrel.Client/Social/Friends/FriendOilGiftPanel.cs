/*
 * Lists who has sent a gift today, with one button to send one back and one to collect. A change
 * among the friends rebuilds the list, while a gift sent or collected only redraws the buttons and
 * the label.
 */
using Keel;

namespace Ostrel.Client.Social;

/// <summary>The gifts that friends have sent today.</summary>
public sealed class FriendOilGiftPanel : PlayerListPage
{
    public Label Label = null!;
    public Node GetButton = null!;

    public override void UpdateList()
    {
        InitPlayerList(Friends.GetGiftList(), Friends.GetFriendFleet());
        UpdateLabel();
    }

    protected override void OnCreated()
    {
        this.Observe(FriendManager.Changed, UpdateWhenShown);
        // The rows are not sorted again here, so a row just collected keeps its place under the
        // player's finger until the next rebuild puts it behind the uncollected ones.
        this.Observe(FriendManager.GiftsChanged, OnGiftsChanged);
    }

    protected override void UpdateButtons(FriendItem item)
    {
        long friend = item.PlayerInfo.Id;
        bool isSent = Friends.HaveBeenSendGift(friend),
            isCollected = Friends.HaveBeenReceivedGift(friend);
        // A sender who is no longer a friend keeps the "sendBack" label, but the button gets no
        // action.
        FriendItem.SetButton(
            item.Button0,
            isSent ? "haveBeenSend" : "sendBack",
            isSent || !Friends.IsFriend(friend) ? null : () => Friends.SendGift(friend)
        );
        FriendItem.SetButton(
            item.Button1,
            isCollected ? "haveBeenReceived" : "receive",
            isCollected ? null : () => Friends.ReceiveGift(friend)
        );
    }

    private void OnGiftsChanged()
    {
        RefreshButtons();
        UpdateLabel();
    }

    private void UpdateLabel()
    {
        Label.Text = Localized.Text("GetGiftCount", Friends.GiftsLeftToday);
        GetButton.Active = Friends.HaveLeftGift();
    }

    private void OnGetAllBtnClick() => Friends.RecieveAllGifts();
}
