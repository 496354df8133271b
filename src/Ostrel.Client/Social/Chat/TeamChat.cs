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
        FriendManager friends = FriendManager.Instance;
        friends.OnReceiveMessage += RefreshFriendChatMessage;
        AtEnd(() => friends.OnReceiveMessage -= RefreshFriendChatMessage);
    }

    private void RefreshFriendChatMessage(FriendManager.Message line)
    {
        if (line.Partner != MateId)
            return;
        ChatMsg_t shown = FriendManager.Instance.Show(line);
        (Message.Text, Message.Color) = ($"{shown.PlayerName}: {shown.Message}", Engine.Assets.Style.Color("text"));
    }

    /// <summary>Without a mate the friends' chat opens, and he can be invited there.</summary>
    private void OnBtnInput() => ChatScene.CreateChatPanel(MateId);

    private void OnBtnQuick()
    {
        if (MateId == 0)
            GameUtil.Infor("TeamChatTips");
        else
            NotificationCenter.DefaultCenter.Announce(QuickPanel.OnBtnQuick, true);
    }
}
