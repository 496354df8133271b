using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Hawser;
using Orvanta.Common.proto;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Server.Bench;

/// <summary>A client of the relay. Its calls carry the time at which they were sent.</summary>
internal sealed class LoadFighter : RelayConnection
{
    private const byte PositionCall = 62;

    private readonly TaskCompletionSource _started = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly PacketWriter _writer = new();
    private readonly GameGo _go;
    private readonly BattlePlayer _own;
    private List<double> _delays = [];
    private uint _shipId;

    public LoadFighter(long playerId, GameGo go)
        : base(Connect(go.Server!))
    {
        (_go, _own) = (go, go.MatchedPlayers.Single(player => player.Id == playerId));
        var greeting = new PacketWriter();
        greeting
            .Begin(Packet.RequestID)
            .Write(ProtocolVersion)
            .Write(playerId)
            .WriteString("")
            .WriteString(_own.Token)
            .WriteObject(null)
            .End();
        greeting.Begin(Packet.RequestJoinChannel).Write(go.Channel!.ChannelId).WriteString(go.Channel.Password).WriteString("").End();
        HawserPacket.Send(greeting, BattlePacket.Connect);
        Send(HawserPacket.Send(greeting, BattlePacket.Ready, new ProtoInt32 { Value = 100 }));
        Start();
    }

    public Task Started => _started.Task;

    public int HitsSeen { get; private set; }

    /// <summary>In milliseconds, since the last look.</summary>
    public List<double> TakeDelays() => Interlocked.Exchange(ref _delays, []);

    public void SendCall()
    {
        _writer.Clear();
        Send(
            _writer
                .Begin(Packet.ForwardToOthers)
                .Write(_shipId << 8 | PositionCall)
                .WriteArguments([new Vector3(1000, 0, 1000), Stopwatch.GetTimestamp()])
                .End()
        );
    }

    public void ReportHit()
    {
        List<BattlePlayer> enemies = _go.MatchedPlayers.FindAll(player => player.Seat!.Alliance != _own.Seat!.Alliance);
        var hit = new UnderAttackPacket
        {
            AttackPlayerId = _own.Id,
            UnderAttackPlayerId = enemies[Random.Shared.Next(enemies.Count)].Id,
            AttackType = BattleAttackType.he_gun,
            Data = { 30, 1 },
        };
        _writer.Clear();
        Send(HawserPacket.Send(_writer, BattlePacket.UnderAttack, hit));
    }

    protected override void OnFrame(ReadOnlySpan<byte> frame)
    {
        switch (frame)
        {
            case [(byte)Packet.ForwardToOthers, ..]:
                _delays.Add(Stopwatch.GetElapsedTime(BitConverter.ToInt64(frame[^sizeof(long)..])).TotalMilliseconds);
                break;
            case [(byte)Packet.Custom, (byte)BattlePacket.ShipList, _, _, .. var list]:
                _shipId = (uint)WireMessage.Decode<ShipObjects>(list).Ships.Single(ship => ship.PlayerId == _own.Id).UniqueId;
                break;
            case [(byte)Packet.Custom, (byte)BattlePacket.DamagePacketNotify, ..]:
                HitsSeen++;
                break;
            case [(byte)Packet.Custom, (byte)BattlePacket.GameTick]:
                _started.TrySetResult();
                break;
        }
    }

    private static Socket Connect(ServerInfo relay)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        socket.Connect(IPAddress.Parse(relay.Host!), relay.Port);
        return socket;
    }
}
