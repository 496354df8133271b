using Keel;
using Ostrel.Client.Battle;
using static Ostrel.Client.Social.ChatManager;

namespace Ostrel.Client.Social;

/// <summary>The chat with those who wait for a battle with the player: the other member of his team, or all in his room.</summary>
public sealed class TeamChat : Component
{
    private IReadOnlyList<long> _mates = [];

    /// <summary>Whose chat the button opens: whoever wrote last, and at first a friend.</summary>
    private long _partner;

    public Label Message = null!;

    /// <summary>Shows until somebody writes.</summary>
    [NameOf("text")]
    public string Hint = "ChatTips";

    /// <param name="mates">Nobody while the player is alone.</param>
    public void TalkWith(IReadOnlyList<long> mates)
    {
        _mates = mates;
        if (mates.Contains(_partner))
            return;
        _partner = mates.FirstOrDefault(FriendManager.Instance.IsFriend, mates.FirstOrDefault());
        ShowHint();
    }

    protected override void OnCreated()
    {
        ShowHint();
        this.Observe(FriendManager.MessageAdded, news => RefreshFriendChatMessage((FriendManager.Message)news[0]!));
        this.Observe(LineAdded, news => RefreshChatMessage((ChatMsg_t)news[0]!, (Chanel)news[1]!));
    }

    /// <summary>Who is no friend reads the fleet's chat, and a stranger in the room only that of the world.</summary>
    private static Chanel ChanelTo(long mate) =>
        FriendManager.Instance.IsFriend(mate) ? Chanel.Friend
        : FleetManager.FindMember(mate) is null ? Chanel.World
        : Chanel.Fleet;

    private void ShowHint() => (Message.Key, Message.Color) = (Hint, Engine.Assets.Style.Color("dim"));

    private void RefreshFriendChatMessage(FriendManager.Message line)
    {
        if (_mates.Contains(line.Partner))
            Show(FriendManager.Instance.Show(line), line.Partner);
    }

    private void RefreshChatMessage(ChatMsg_t line, Chanel chanel)
    {
        long partner = line.IsOwn ? _partner : line.PlayerId;
        if (_mates.Contains(partner) && ChanelTo(partner) == chanel)
            Show(line, partner);
    }

    private void Show(ChatMsg_t line, long partner)
    {
        _partner = partner;
        (Message.Text, Message.Color) = (line.Brief, Engine.Assets.Style.Color("text"));
    }

    private void OnBtnInput()
    {
        Chanel chanel = ChanelTo(_partner);
        if (chanel == Chanel.Friend)
            ChatScene.CreateChatPanel(_partner);
        else
            ChatScene.CreateChatPanel(ChatScene.NoFriend)?.Tabs.Current = (int)chanel;
    }

    private void OnBtnQuick()
    {
        if (_mates.Count == 0)
            GameUtil.Infor("TeamChatTips");
        else
            NotificationCenter.DefaultCenter.Announce(QuickPanel.OnBtnQuick, true);
    }
}
