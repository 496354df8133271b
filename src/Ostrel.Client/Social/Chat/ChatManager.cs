using Orvanta.Common.proto;

namespace Ostrel.Client.Social;

/// <summary>The latest lines of the world's and the fleet's chat, and when the player may write again.</summary>
public sealed class ChatManager
{
    /// <summary>Topic: somebody wrote to the world or to the fleet. The line and its channel are the arguments.</summary>
    public const string LineAdded = "ChatLineAdded";

    /// <summary>Until when the player has to wait on each channel, in server time.</summary>
    private readonly Dictionary<Chanel, long> _waits = [];

    private readonly Queue<ChatMsg_t> _world = [],
        _fleet = [];
    private long _latestWorldLine,
        _fleetId;

    public ChatManager()
    {
        foreach (TextMessage line in ChatHistory.Instance.ReadWorld(MostLines(Chanel.World)))
        {
            _world.Enqueue(ChatMsg_t.From(line));
            _latestWorldLine = line.Timestamp;
        }
    }

    public enum Chanel
    {
        World,
        Fleet,
        Friend,
    }

    public static ChatManager Instance => Scope.Login.Get<ChatManager>();

    /// <summary>The oldest first.</summary>
    public IReadOnlyCollection<ChatMsg_t> WorldMsgQueue => _world;

    /// <summary>The lines of the fleet that the player is in now; none without one.</summary>
    public IReadOnlyCollection<ChatMsg_t> FleetMsgQueue => FleetLines();

    /// <summary>Fetches what the world and the fleet wrote while the player was away.</summary>
    public void CatchUp()
    {
        OnlineManager.ServiceConnection.RequestAsync(
            Commands.World.GetMessages,
            _latestWorldLine,
            missed => missed.Messages.ForEach(AddOneWorldChatMsg)
        );
        CatchUpWithFleet();
    }

    /// <summary>After the login it waits until the fleet is known.</summary>
    public void CatchUpWithFleet()
    {
        if (UserData.Instance.FleetInfo is not null)
            OnlineManager.ServiceConnection.RequestAsync(
                Commands.Fleet.GetMessages,
                FleetLines().LastOrDefault()?.CreateAt ?? 0,
                missed => missed.Messages.ForEach(AddOneFleetChatMsg)
            );
    }

    public void AddOneWorldChatMsg(TextMessage message)
    {
        // A line can be pushed while it is also on its way in the reply.
        if (message.Channel != ChannelType.ChannelWorldMsg || message.Timestamp <= _latestWorldLine && IsKnown(message))
            return;
        _latestWorldLine = Math.Max(_latestWorldLine, message.Timestamp);
        ChatHistory.Instance.Add(message);
        Add(ChatMsg_t.From(message), Chanel.World, _world);
    }

    /// <summary>Only what members write; joining and leaving is no chat.</summary>
    public void AddOneFleetChatMsg(FleetMessage message)
    {
        if (message.Type != FleetMessage.MessageType.chat || UserData.Instance.FleetInfo?.Fleet is not { } fleet)
            return;
        Queue<ChatMsg_t> lines = FleetLines();
        if (lines.Any(line => line.CreateAt == message.CreatedAt && line.PlayerId == message.PlayerId))
            return;
        ChatHistory.Instance.Add(message, fleet.Id);
        Add(ChatMsg_t.From(message), Chanel.Fleet, lines);
    }

    /// <summary>The player has left his fleet, and no longer reads what it wrote.</summary>
    public void ClearFleetMessages()
    {
        _fleet.Clear();
        _fleetId = 0;
        ChatHistory.Instance.ForgetFleet();
    }

    /// <summary>The player has written: until the channel's interval is over, he cannot write there again.</summary>
    public void StartInterval(Chanel chanel) =>
        _waits[chanel] = OnlineManager.ServerNowTimestamp + (Option($"{chanel}_message_min_interval") * 1000);

    public int SecondsLeft(Chanel chanel) =>
        (int)Math.Max(0, Math.Ceiling((_waits.GetValueOrDefault(chanel) - OnlineManager.ServerNowTimestamp) / 1000.0));

    private static long MostLines(Chanel chanel) => Option($"{chanel}_recent_messages");

    private static long Option(string name) => Math.Max(0, GameDataManager.ShareManager.GetGameOption(name.ToLowerInvariant()));

    /// <summary>Reads the history when the player has come into another fleet.</summary>
    private Queue<ChatMsg_t> FleetLines()
    {
        long current = UserData.Instance.FleetInfo?.Fleet?.Id ?? 0;
        if (current == _fleetId)
            return _fleet;
        _fleetId = current;
        _fleet.Clear();
        if (current != 0)
            foreach (FleetMessage line in ChatHistory.Instance.ReadFleet(current, MostLines(Chanel.Fleet)))
                _fleet.Enqueue(ChatMsg_t.From(line));
        return _fleet;
    }

    private bool IsKnown(TextMessage message) => _world.Any(line => line.CreateAt == message.Timestamp && line.PlayerId == message.Sender);

    private void Add(ChatMsg_t line, Chanel chanel, Queue<ChatMsg_t> lines)
    {
        lines.Enqueue(line);
        while (lines.Count > MostLines(chanel))
            lines.Dequeue();
        NotificationCenter.DefaultCenter.Announce(LineAdded, line, chanel);
    }
}
