using Keel;

namespace Ostrel.Client.Social;

/// <summary>The gifts that friends have sent today.</summary>
public sealed class FriendOilGiftPanel : PlayerListPage
{
    public Label Label = null!;
    public Node GetButton = null!;

    private static long MaxReGift => GameDataManager.ShareManager.GetGameOption("player_friend_receive_gift_max", 0);

    public override void UpdateList()
    {
        InitPlayerList(Friends.GetGiftList(), Friends.GetFriendFleet());
        UpdateLabel();
    }

    protected override void OnCreated()
    {
        this.Observe(FriendManager.Changed, UpdateWhenShown);
        this.Observe(FriendManager.GiftsChanged, OnGiftsChanged);
    }

    protected override void UpdateButtons(FriendItem item)
    {
        long friend = item.PlayerInfo.Id;
        bool isSent = Friends.HaveBeenSendGift(friend),
            isCollected = Friends.HaveBeenReceivedGift(friend);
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
        int collected = Friends.GetGiftList().Count(friend => Friends.HaveBeenReceivedGift(friend.Id));
        Label.Text = Localized.Text("GetGiftCount", Math.Max(0, MaxReGift - collected));
        GetButton.Active = Friends.HaveLeftGift();
    }

    private void OnGetAllBtnClick() => Friends.RecieveAllGifts();
}
