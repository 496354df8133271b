using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>Receives the lines of the world and of the player's fleet.</summary>
public sealed class ChatFeature : Feature
{
    /// <summary>Topic: a friend has written something that the player has not read.</summary>
    public const string Dot = "refreshChat";

    public override IEnumerable<RedDot> RedDots =>
        [new(Dot, "ChatScene", static () => FriendManager.Instance.HaveNewMessage()) { IsFromPeople = true }];

    public override void OnConnected() => ChatManager.Instance.CatchUp();

    protected override void OnCreated()
    {
        this.Observe(PlayerTopics.FleetEntered, static () => ChatManager.Instance.CatchUpWithFleet());
        this.Observe(PlayerTopics.FleetLeft, static () => ChatManager.Instance.ClearFleetMessages());
        foreach (string topic in (string[])[FriendManager.Changed, FriendManager.MessagesRead])
            this.Observe(topic, static () => TipsManager.Instance.Refresh(Dot));
        this.Observe(FriendManager.MessageAdded, args => Announce((FriendManager.Message)args[0]!));
    }

    private void Announce(FriendManager.Message line)
    {
        TipsManager.Instance.Refresh(Dot);
        if (!line.IsUser && SceneLoader.loadedSceneName == SceneLoader.Main)
            Engine.Sound.Play("ChatMessage");
    }

    /// <summary>The push also carries news for the marquee, which takes them itself.</summary>
    private void OnService_World_MessageAdded(TextMessages lines) => lines.Messages.ForEach(ChatManager.Instance.AddOneWorldChatMsg);

    private void OnService_Fleet_MessageAdded(FleetMessage line) => ChatManager.Instance.AddOneFleetChatMsg(line);
}
