/*
 * Keeps one row of the hub on the newest chat line. Lines from LineAdded bring their channel
 * along, private ones are first converted by FriendManager, and both end in RefreshChatMessage,
 * which overwrites the row.
 */
using Keel;
using static Ostrel.Client.Social.ChatManager;

namespace Ostrel.Client.Social;

/// <summary>Shows the latest line of any chat in the hub, once there is one.</summary>
public sealed class ChatAccess : HubPart
{
    public Node Line = null!;
    public Label Title = null!,
        Message = null!;

    protected override void OnCreated()
    {
        this.Observe(LineAdded, news => RefreshChatMessage((ChatMsg_t)news[0]!, (Chanel)news[1]!));
        this.Observe(FriendManager.MessageAdded, news => RefreshFriendChatMessage((FriendManager.Message)news[0]!));
    }

    public override void OnHubRunning()
    {
        // Lines may have come before the hub ran. An empty queue leaves the row as it is.
        if (ChatManager.Instance.WorldMsgQueue.LastOrDefault() is { } latest)
            RefreshChatMessage(latest, Chanel.World);
    }

    private void RefreshFriendChatMessage(FriendManager.Message line) =>
        RefreshChatMessage(FriendManager.Instance.Show(line), Chanel.Friend);

    private void RefreshChatMessage(ChatMsg_t line, Chanel chanel)
    {
        Line.Active = true;
        // The enum name completes the key, as in ChatAccessWorld.
        Title.Key = $"ChatAccess{chanel}";
        Message.Text = line.Brief;
    }

    private void OnClick() => ChatScene.CreateChatPanel(ChatScene.NoFriend);
}
