/*
 * Routes battle reports to the client in one of two ways: into a batched writer or into one that
 * leaves on its own. A single plane hit takes neither way at first. Send stores it in _flakHits,
 * and SendFlakHits later passes the whole collection back through Send, so stored hits leave only
 * when SendFlakHits is called.
 */
using Hawser;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <summary>Sends a match's reports to the battle server: the frequent ones with the frame's batch, the others at once.</summary>
internal sealed class HWSendManager(GameClient client) : IBattleReports
{
    private readonly PlaneUnderAttacks _flakHits = new();

    public void Send(HawserPacket.Packet id, WireMessage? message = null)
    {
        if (message is PlaneUnderAttack hit)
        {
            // The round trip through bytes stores a separate object, so later changes to the
            // caller's message don't reach the list. The id is ignored on this path.
            _flakHits.Packets.Add(WireMessage.Decode<PlaneUnderAttack>(hit.ToBytes()));
            return;
        }
        // A collision is batched whatever its id; any other message is judged by its id alone.
        bool batched =
            message is UnderAttackPacket { AttackType: BattleAttackType.collision }
            || id
                is HawserPacket.Packet.Drive
                    or HawserPacket.Packet.RecheckAlivePlayerIds
                    or HawserPacket.Packet.ReportPingInfo
                    or HawserPacket.Packet.PlaneCommand
                    or HawserPacket.Packet.PlaneUnderAttack;
        PacketWriter writer = client.Writer(batched);
        HawserPacket.Send(writer, id, message);
        client.Submit(writer);
    }

    public void SendId(HawserPacket.Packet id, long playerId)
    {
        PacketWriter writer = client.Writer(batched: false);
        HawserPacket.SendId(writer, id, playerId);
        client.Submit(writer);
    }

    /// <summary>The frame's hits on squadrons travel as one message.</summary>
    public void SendFlakHits()
    {
        if (_flakHits.Packets.Count == 0)
            return;
        Send(HawserPacket.Packet.PlaneUnderAttack, _flakHits);
        // Send receives the collection itself, so it may be emptied only after that call; left
        // filled, the same hits would go out again.
        _flakHits.Packets.Clear();
    }
}
