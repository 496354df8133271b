/*
 * Drains the frames that the relay connection has received and turns them into state changes and
 * broadcast events. ProcessPackets reads the packet id from the first byte and passes the body to
 * Identify while connecting, afterwards to a registered handler or else to Dispatch. Around that
 * loop it reports a pending loss, sends the next ping and gives up on a silent relay. Handlers may
 * close the connection or start a level load in the middle of the loop, so its condition tests
 * both again before each frame.
 */
using Hawser;
using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Battle;

/// <remarks>
/// Network events go to every component with a method of their name: <c>OnNetworkConnect</c> and <c>OnNetworkJoinChannel</c> with a
/// <see cref="NetworkResult"/>, <c>OnNetworkPlayerJoin</c> and <c>OnNetworkPlayerLeave</c> with the <see cref="Player"/>,
/// <c>OnNetworkError</c> with its text, <c>OnNetworkLeaveChannel</c> and <c>OnNetworkDisconnect</c>.
/// </remarks>
public sealed partial class GameClient
{
    /// <summary>Handles what has arrived. A packet that cannot be read, or whose handler fails, costs only itself.</summary>
    public void ProcessPackets()
    {
        // The flag is cleared before the broadcast, so a loss that a listener causes in turn stays
        // pending for the next call.
        if (_isLossPending)
        {
            _isLossPending = false;
            Raise("OnNetworkDisconnect");
        }
        // One ping is out at a time. None starts during a join, because Transmit would discard it
        // and _canPing would then wait for an answer to a ping that never left.
        if (_canPing && !IsJoiningChannel && Util.Clock.UnixNow > _askedAt + PingPeriod)
        {
            (_canPing, _askedAt, _waitsSince) = (false, Util.Clock.UnixNow, Util.Clock.Time.GetTimestamp());
            Send(Begin(Packet.RequestPing).Write(_askedAt));
        }
        while (!manager.IsHoldingPackets && _tcp?.TryReceive(out byte[] frame) == true)
        {
            var id = (Packet)frame[0];
            var reader = new PacketReader(frame.AsSpan(1));
            try
            {
                if (stage == Stage.Connecting)
                    Identify(id, ref reader);
                else if (packetHandlers.TryGetValue(id, out PacketHandler? handler))
                    handler(ref reader);
                else
                    Dispatch(id, ref reader);
            }
            catch (Exception e) when (e is InvalidDataException or ProtoException)
            {
                // While connecting, the unreadable packet was the awaited greeting, so the attempt
                // ends with it; later the loop just goes on to the next frame.
                Log.Default.WarnFormat("Dropped the relay packet {0}: {1}", id, e.Message);
                if (stage == Stage.Connecting)
                    FailToConnect(e.Message);
            }
            catch (Exception e)
            {
                manager.LogPeerError($"The relay packet {id} failed: {e}");
            }
        }
        // Checked after the loop, so an answer that has already arrived counts first. While
        // packets are held the answer may be waiting unread, and silence proves nothing.
        if (AwaitsAnswer && !manager.IsHoldingPackets && Util.Clock.Time.GetElapsedTime(_waitsSince) > s_longestSilence)
            Disconnect();
    }

    private static Player ReadPlayer(ref PacketReader reader)
    {
        var player = new Player(reader.Read<long>(), reader.ReadString());
        // Read only to get past it: the channel list holds several players in a row, and the next
        // one starts after this object.
        reader.ReadObject();
        return player;
    }

    private void Raise([NameOf("method")] string name, object? argument = null) => manager.Engine.Receivers.Broadcast(name, argument);

    private void Identify(Packet id, ref PacketReader reader)
    {
        if (id != Packet.ResponseID)
            FailToConnect(id == Packet.Error ? reader.ReadString() : $"Expected a response ID, got {id}");
        else if (reader.Read<int>() != RelayConnection.ProtocolVersion)
            FailToConnect("Version mismatch! Server is running a different protocol version!");
        else
        {
            HWManager.playerID = reader.Read<long>();
            (long asked, long answered) = (_tcp!.GreetedAt, _tcp.AnsweredAt);
            // The relay's time is taken to be half a round trip old on arrival. Asked at 1000,
            // answered at 1100 with relay time 5000: 5000 + 50 - 1100 = 3950, so serverTime reads
            // 5050 at that moment.
            TimeDifference = reader.Read<long>() + (answered - asked) / 2 - answered;
            (stage, _canPing, _askedAt) = (Stage.Connected, true, 0);
            Raise("OnNetworkConnect", new NetworkResult(true));
        }
    }

    private void FailToConnect(string message)
    {
        // Closing comes first, so a listener that connects again at once is not turned away by
        // isTryingToConnect, nor its new connection closed here.
        Close();
        Raise("OnNetworkConnect", new NetworkResult(false, message));
    }

    private void Dispatch(Packet id, ref PacketReader reader)
    {
        switch (id)
        {
            case Packet.Error:
                string error = reader.ReadString();
                Log.Default.Warn("Relay error: " + error);
                Raise("OnNetworkError", error);
                break;
            case Packet.Disconnect:
                Close();
                Raise("OnNetworkDisconnect");
                break;
            case Packet.ResponsePing when !_canPing:
                (_canPing, ping) = (true, (int)(Util.Clock.UnixNow - _askedAt));
                onServerPing?.Invoke(ping);
                break;
            // The guard itself reads the id and removes the player; for an id not in the list no
            // event is raised.
            case Packet.ResponsePlayerLeft when _players.Remove(reader.Read<long>(), out Player? left):
                Raise("OnNetworkPlayerLeave", left);
                break;
            case Packet.ResponsePlayerJoined:
                Player joined = ReadPlayer(ref reader);
                Raise("OnNetworkPlayerJoin", _players[joined.id] = joined);
                break;
            case Packet.ResponseJoiningChannel:
                reader.Read<int>();
                // The list replaces the old one whole, and players already present raise no join
                // event.
                _players.Clear();
                for (int count = reader.Read<short>(); count > 0; count--)
                {
                    Player present = ReadPlayer(ref reader);
                    _players[present.id] = present;
                }
                break;
            // The joining flag falls before the event, so listeners can send from their handler. A
            // text follows only a refusal.
            case Packet.ResponseJoinChannel:
                (IsInChannel, IsJoiningChannel) = (reader.ReadBool(), false);
                Raise("OnNetworkJoinChannel", new NetworkResult(IsInChannel, IsInChannel ? null : reader.ReadString()));
                break;
            case Packet.ResponseLeaveChannel:
                IsInChannel = false;
                _players.Clear();
                Raise("OnNetworkLeaveChannel");
                break;
            case Packet.ResponseSetHost:
                HostId = reader.Read<long>();
                break;
            case Packet.ResponseLoadLevel:
                manager.LoadLevel(reader.ReadString());
                break;
            case Packet.ResponseCreate:
                Create(ref reader);
                break;
            case Packet.ResponseDestroy:
                for (int count = reader.Read<ushort>(); count > 0; count--)
                    manager.Find(reader.Read<uint>())?.DestroyLocally();
                break;
            case >= Packet.ForwardToAll and <= Packet.ForwardToPlayer or Packet.Broadcast:
                if (id == Packet.ForwardToPlayer)
                    reader.Read<long>();
                uint address = reader.Read<uint>();
                // Undoes the packing in SendCall: object 300 with call 5 travels as 300 * 256 + 5
                // = 76805. A low byte of 0 means that the call's name follows as a string.
                CallKey call = (byte)address == 0 ? reader.ReadString() : new CallKey((byte)address);
                manager.Find(address >> 8)?.Execute(call, reader.ReadArguments());
                break;
        }
    }

    private void Create(ref PacketReader reader)
    {
        (long creator, ushort index, uint objectId) = (reader.Read<long>(), reader.Read<ushort>(), reader.Read<uint>());
        // Throwing InvalidDataException makes ProcessPackets drop this packet with a warning and
        // carry on.
        if (index != RelayConnection.TemplateByPath)
            throw new InvalidDataException("Attempting to create an invalid object. Index: " + index);
        (string template, byte creationId) = (reader.ReadString(), reader.Read<byte>());
        // After a rejoin the relay repeats all lasting creations.
        if (BattleManager.Instance is not null && manager.Find(objectId) is null)
            manager.RunCreation(creator, objectId, creationId, template, reader.ReadArguments());
    }
}
