using System.Net;
using Hawser;

namespace Ostrel.Client.Battle;

/// <summary>The outcome of connecting to the relay or of joining a channel.</summary>
public sealed record NetworkResult(bool Success, string? Message = null);

/// <summary>Handles the body of a relay packet.</summary>
public delegate void PacketHandler(ref PacketReader reader);

/// <summary>
/// The client of the battle relay: identifies the player, joins the battle's channel, and sends and dispatches packets. All of it runs
/// on the main thread.
/// </summary>
public sealed partial class GameClient(HWManager manager) : IRelayLink
{
    private const long PingPeriod = 4000;
    private const int LargestBatch = 1024;

    /// <summary>As long as the relay waits for a client. A link that dies without a word is closed by the system much later.</summary>
    private static readonly TimeSpan s_longestSilence = TimeSpan.FromSeconds(12);

    private readonly PacketWriter _single = new(),
        _batch = new();
    private readonly Dictionary<long, Player> _players = [];
    private TcpProtocol? _tcp;
    private long _askedAt;

    /// <summary>A timestamp of the clock's counter: when the last ping or the greeting was sent.</summary>
    private long _waitsSince;
    private bool _canPing,
        _isLossPending;

    public enum Stage
    {
        NotConnected,
        Connecting,
        Connected,
    }

    public Stage stage { get; private set; }

    public bool IsInChannel { get; private set; }

    /// <summary>Nothing is sent meanwhile.</summary>
    public bool IsJoiningChannel { get; private set; }

    public long HostId { get; private set; }

    /// <summary>Round trip in milliseconds; 0 while unknown.</summary>
    public int ping { get; private set; }

    /// <summary>Milliseconds by which the relay's clock is ahead of the device's.</summary>
    public long TimeDifference { get; private set; }

    public long serverTime => Util.Clock.UnixNow + TimeDifference;

    /// <summary>A handler here takes the place of the built-in one.</summary>
    public Dictionary<Packet, PacketHandler> packetHandlers { get; } = [];

    public Action<int>? onServerPing { get; set; }

    private bool AwaitsAnswer => stage != Stage.NotConnected && (IsJoiningChannel || !_canPing);

    public Player? GetPlayer(long id) => _players.GetValueOrDefault(id);

    public void Connect(EndPoint relay, Player player, string token)
    {
        Close();
        _isLossPending = false;
        (stage, _waitsSince) = (Stage.Connecting, Util.Clock.Time.GetTimestamp());
        Begin(Packet.RequestID).Write(RelayConnection.ProtocolVersion).Write(player.id);
        _single.WriteString(player.name is "" ? "Guest" : player.name).WriteString(token).WriteObject(null);
        _tcp = new TcpProtocol(relay, _single.End().ToArray());
    }

    /// <summary>Listeners hear of it with the next packets, as of any other loss.</summary>
    public void Disconnect()
    {
        _isLossPending |= stage == Stage.Connected;
        Close();
    }

    /// <param name="level">The map to load; empty on a rejoin.</param>
    /// <param name="lastLeaveAt">The relay's time when this client lost the channel; 0 on a first join.</param>
    public void JoinChannel(int channelId, string level, string password, long lastLeaveAt)
    {
        Send(
            Begin(Packet.RequestJoinChannel)
                .Write(channelId)
                .WriteString(password)
                .WriteString(level)
                .Write(false)
                .Write(ushort.MaxValue)
                .Write(lastLeaveAt)
        );
        IsJoiningChannel = stage == Stage.Connected;
    }

    public void LeaveChannel()
    {
        if (IsInChannel)
            Send(Begin(Packet.RequestLeaveChannel));
    }

    /// <summary>The writer of frames that leave at once, or with the frame's batch; <see cref="Send"/> follows.</summary>
    public PacketWriter Writer(bool batched)
    {
        if (batched)
            return _batch;
        _single.Clear();
        return _single;
    }

    public PacketWriter Begin(Packet id, bool batched = false) => Writer(batched).Begin(id);

    /// <summary>Ends the writer's open frame and sends it.</summary>
    public void Send(PacketWriter writer)
    {
        writer.End();
        Submit(writer);
    }

    /// <summary>Sends the writer's finished frames; the batch waits for the end of the frame unless it has grown large.</summary>
    public void Submit(PacketWriter writer)
    {
        if (writer == _batch && writer.Length <= LargestBatch)
            return;
        Transmit(writer);
    }

    public void Flush() => Transmit(_batch);

    void IRelayLink.Forward(uint objectId, CallKey call, Target target, object?[] arguments, bool batched) =>
        SendCall(
            Begin(target == Target.Broadcast ? Packet.Broadcast : Packet.ForwardToAll + (byte)target, batched),
            objectId,
            call,
            arguments
        );

    void IRelayLink.ForwardToPlayer(uint objectId, CallKey call, long playerId, object?[] arguments) =>
        SendCall(Begin(Packet.ForwardToPlayer).Write(playerId), objectId, call, arguments);

    void IRelayLink.RequestCreate(byte creationId, bool persistent, string template, object?[] arguments) =>
        Send(
            Begin(Packet.RequestCreate)
                .Write(RelayConnection.TemplateByPath)
                .Write((byte)(persistent ? 1 : 2))
                .WriteString(template)
                .Write(creationId)
                .WriteArguments(arguments)
        );

    void IRelayLink.RequestDestroy(uint objectId, bool batched) => Send(Begin(Packet.RequestDestroy, batched).Write(objectId));

    private void SendCall(PacketWriter writer, uint objectId, CallKey call, object?[] arguments)
    {
        writer.Write(objectId << 8 | call.Id);
        if (call.Id == 0)
            writer.WriteString(call.Name);
        Send(writer.WriteArguments(arguments));
    }

    private void Transmit(PacketWriter writer)
    {
        if (stage == Stage.Connected && !IsJoiningChannel)
            _tcp!.Send(writer.Written);
        writer.Clear();
    }

    private void Close()
    {
        _tcp?.Close();
        (_tcp, stage, ping) = (null, Stage.NotConnected, 0);
        IsInChannel = IsJoiningChannel = _canPing = false;
        _players.Clear();
        _batch.Clear();
    }
}
