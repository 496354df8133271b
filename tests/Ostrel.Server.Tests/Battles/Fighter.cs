/*
 * Plays a player's battle client over a real TCP connection to the relay named in his invitation.
 * Join or Rejoin identifies him, enters the channel and announces him; after that Send, Hit and
 * SailTo write frames. Nothing reads in the background: Sync sends a ping and stores what arrives
 * before the answer, and Take syncs, then hands out and removes the frames of one kind. While
 * _stream is null the client counts as closed, so writes are dropped and Sync returns false.
 */
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Hawser;
using Orvanta.Common.proto;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Server.Tests;

/// <summary>A client of the relay that keeps every frame it gets.</summary>
public sealed class Fighter(TestPlayer player, GameGo go) : IDisposable
{
    /// <summary>
    /// Frames without their length prefix, in order of arrival.
    /// </summary>
    private readonly List<byte[]> _frames = [];
    private NetworkStream? _stream;

    public TestPlayer Player { get; } = player;
    public GameGo Go { get; } = go;
    public long Id => Player.Id;
    public BattlePlayer Own => Go.MatchedPlayers.Single(seat => seat.Id == Id);
    public List<BattlePlayer> Enemies => Go.MatchedPlayers.FindAll(seat => seat.Seat!.Alliance != Own.Seat!.Alliance);
    /// <summary>
    /// Filled by Join and kept by Rejoin. SailTo looks up the ship's UniqueId here, so it throws
    /// before the first Join.
    /// </summary>
    public ShipObjects Ships { get; private set; } = new();

    public static PacketWriter Frame(Packet id) => new PacketWriter().Begin(id);

    /// <returns>Whether the relay accepted the token.</returns>
    public bool Identify(string? token = null, long? playerId = null)
    {
        // A repeated call ends the earlier connection and forgets its frames, so old notices
        // cannot pass for new ones.
        Dispose();
        _frames.Clear();
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true, ReceiveTimeout = 60_000 };
        socket.Connect(IPAddress.Parse(Go.Server!.Host!), Go.Server.Port);
        _stream = new NetworkStream(socket, ownsSocket: true);
        Send(
            Frame(Packet.RequestID)
                .Write(RelayConnection.ProtocolVersion)
                .Write(playerId ?? Id)
                .WriteString("")
                .WriteString(token ?? Own.Token)
                .WriteObject(null)
        );
        // Reads one frame straight from the stream. If the relay closes instead of answering, Read
        // gives null, which does not match either.
        return Read() is [(byte)Packet.ResponseID, ..];
    }

    public bool JoinChannel(string? password = null)
    {
        Send(Frame(Packet.RequestJoinChannel).Write(Go.Channel!.ChannelId).WriteString(password ?? Go.Channel.Password).WriteString("map"));
        return Take(Packet.ResponseJoinChannel).Single()[1] == 1;
    }

    /// <summary>Connects, loads and is ready.</summary>
    public void Join()
    {
        Assert.True(Identify() && JoinChannel());
        Send(BattlePacket.Connect);
        // Take waits for the relay, so the list is there before the client reports that it is
        // ready.
        Ships = Take<ShipObjects>(BattlePacket.ShipList).Single();
        Send(BattlePacket.Ready, new ProtoInt32 { Value = 100 });
        Sync();
    }

    public void Rejoin()
    {
        Assert.True(Identify() && JoinChannel());
        Send(BattlePacket.Reconnect);
        Sync();
    }

    public void Send(PacketWriter frame) => SendBytes(frame.End());

    public void Send(BattlePacket id, WireMessage? message = null) => SendBytes(HawserPacket.Send(new PacketWriter(), id, message));

    public void SendBytes(ReadOnlySpan<byte> bytes)
    {
        // Writing to a connection that the relay has closed only closes this side too; the caller
        // learns of it from Sync.
        try
        {
            _stream?.Write(bytes);
        }
        catch (IOException)
        {
            Dispose();
        }
    }

    public void Hit(
        long attacker,
        long victim,
        BattleAttackType weapon = BattleAttackType.he_gun,
        BattleShipBodyType body = BattleShipBodyType.normalBody,
        params double[] data
    )
    {
        var hit = new UnderAttackPacket
        {
            AttackPlayerId = attacker,
            UnderAttackPlayerId = victim,
            AttackType = weapon,
            Body = body,
            RelativeVelocity = 20,
        };
        // Only the default weapon gets two zeros when no data is given. For others the list stays
        // empty unless the caller passes values.
        hit.Data.AddRange(data is [] && weapon == BattleAttackType.he_gun ? [0, 0] : data);
        Send(BattlePacket.UnderAttack, hit);
    }

    /// <summary>Reports where a ship is: the own one, unless another is named.</summary>
    public void SailTo(double x, double z, long playerId = 0) =>
        Send(
            Frame(Packet.ForwardToOthers)
                .Write((uint)Ships.Ships.Single(ship => ship.PlayerId == (playerId == 0 ? Id : playerId)).UniqueId << 8 | 62)
                .WriteArguments([new Vector3((float)x, 0, (float)z), 0L])
        );

    /// <summary>Waits until the relay has handled all that was sent. False when it has closed the connection.</summary>
    public bool Sync()
    {
        // The relay answers in order, so whatever it sent in reply to earlier frames arrives
        // before the ping's answer.
        Send(Frame(Packet.RequestPing).Write(0L));
        while (Read() is { } frame)
        {
            if (frame[0] == (byte)Packet.ResponsePing)
                return true;
            _frames.Add(frame);
        }
        return false;
    }

    /// <summary>The frames of a kind since the last look.</summary>
    public List<byte[]> Take(Packet id) => Take(frame => frame[0] == (byte)id);

    /// <summary>
    /// The message starts after four bytes of header, of which the first is the frame's kind and
    /// the second the battle packet's.
    /// </summary>
    public List<T> Take<T>(BattlePacket id)
        where T : WireMessage, new() => Take(id).ConvertAll(frame => WireMessage.Decode<T>(frame.AsSpan(4)));

    public List<byte[]> Take(BattlePacket id) => Take(frame => frame is [(byte)Packet.Custom, var sub, ..] && sub == (byte)id);

    public void Dispose()
    {
        _stream?.Dispose();
        _stream = null;
    }

    /// <summary>
    /// Frames that do not match stay for a later Take, in their order.
    /// </summary>
    private List<byte[]> Take(Predicate<byte[]> matches)
    {
        Sync();
        List<byte[]> taken = _frames.FindAll(matches);
        _frames.RemoveAll(matches);
        return taken;
    }

    private byte[]? Read()
    {
        // A closed connection gives null. A relay silent for 60 seconds is let through as an
        // exception, so that a hang is not taken for a closing.
        try
        {
            if (_stream is null)
                return null;
            // Each frame follows a four-byte length that does not count itself: a length of 5
            // means five more bytes.
            byte[] length = new byte[sizeof(int)];
            _stream.ReadExactly(length);
            byte[] frame = new byte[BitConverter.ToInt32(length)];
            _stream.ReadExactly(frame);
            return frame;
        }
        catch (IOException closed) when (closed.InnerException is not SocketException { SocketErrorCode: SocketError.TimedOut })
        {
            Dispose();
            return null;
        }
    }
}
