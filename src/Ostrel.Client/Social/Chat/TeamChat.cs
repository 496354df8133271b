using Keel;
using Ostrel.Client.Battle;

namespace Ostrel.Client.Social;

/// <summary>The chat with the other member of the player's team, on the screens of the team.</summary>
public sealed class TeamChat : Component
{
    public Label Message = null!;

    /// <summary>0 while the player is alone.</summary>
    public long MateId { get; set; }

    protected override void OnCreated()
    {
        (Message.Key, Message.Color) = ("ChatTips", Engine.Assets.Style.Color("dim"));
        this.Observe(FriendManager.MessageAdded, news => RefreshFriendChatMessage((FriendManager.Message)news[0]!));
    }

    private void RefreshFriendChatMessage(FriendManager.Message line)
    {
        if (line.Partner != MateId)
            return;
        ChatMsg_t shown = FriendManager.Instance.Show(line);
        (Message.Text, Message.Color) = (shown.Brief, Engine.Assets.Style.Color("text"));
    }

    /// <summary>A mate who is no friend reads the fleet's chat.</summary>
    private void OnBtnInput()
    {
        if (FriendManager.Instance.IsFriend(MateId))
            ChatScene.CreateChatPanel(MateId);
        else
            ChatScene.CreateChatPanel(ChatScene.NoFriend)?.Tabs.Current = (int)ChatManager.Chanel.Fleet;
    }

    private void OnBtnQuick()
    {
        if (MateId == 0)
            GameUtil.Infor("TeamChatTips");
        else
            NotificationCenter.DefaultCenter.Announce(QuickPanel.OnBtnQuick, true);
    }
}
