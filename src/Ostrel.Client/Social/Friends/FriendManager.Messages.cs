using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <remarks>Private messages.</remarks>
public sealed partial class FriendManager
{
    /// <summary>Topic: a private line was written, by the player or to him. It is the argument.</summary>
    public const string MessageAdded = "FriendMessageAdded";

    /// <summary>Topic: the player has read a conversation.</summary>
    public const string MessagesRead = "FriendMessagesRead";

    private readonly List<Message> _messages;

    /// <summary>A friend has written something that the player has not read.</summary>
    public bool HaveNewMessage() => _messages.Exists(line => !line.IsRead && IsFriend(line.PlayerId));

    public bool HaveNewMessage(long friendId) => _messages.Exists(line => !line.IsRead && line.PlayerId == friendId);

    /// <summary>The conversation with a friend, the oldest line first.</summary>
    public List<Message> GetMessage(long friendId) => _messages.FindAll(line => line.Partner == friendId);

    /// <summary>A line as the chat shows it.</summary>
    public ChatMsg_t Show(Message line) =>
        ChatMsg_t.From(
            line,
            line.IsUser ? UserData.Instance.Info : FindFriend(line.PlayerId) ?? FleetManager.FindMember(line.PlayerId)?.Player
        );

    /// <param name="callback">Runs when the server has accepted the line.</param>
    /// <param name="refused">Runs after the reason was shown.</param>
    public void SendMessage(long friendId, string text, Action callback, Action? refused = null) =>
        Commands.Friend.SendMessage.Say(
            new FriendMessage { PlayerId = friendId, Message = text },
            reply =>
            {
                callback();
                Take(
                    new Message(UserData.Instance.Info!.Id, friendId, OnlineManager.ServerNowTimestamp, reply.Message ?? text)
                    {
                        IsRead = true,
                    }
                );
            },
            refused
        );

    public void ReadMessage(long friendId)
    {
        if (!HaveNewMessage(friendId))
            return;
        GetMessage(friendId).ForEach(line => line.IsRead = true);
        ChatHistory.Instance.MarkRead(friendId);
        Announce(MessagesRead);
    }

    private void Take(Message line)
    {
        _messages.Add(line);
        ChatHistory.Instance.Add(line);
        Announce(MessageAdded, line);
    }

    /// <summary>One line of a private chat.</summary>
    public sealed record Message(long PlayerId, long TargetPlayerId, long CreatedAt, string Text)
    {
        public bool IsRead { get; set; }

        /// <summary>The player wrote it himself.</summary>
        public bool IsUser => PlayerId == UserData.Instance.Info?.Id;

        /// <summary>With whom the player talks.</summary>
        public long Partner => IsUser ? TargetPlayerId : PlayerId;
    }
}
