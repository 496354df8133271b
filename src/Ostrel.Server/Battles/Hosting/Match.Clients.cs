using Hawser;
using Orvanta.Common.proto;
using BattlePacket = Hawser.HawserPacket.Packet;

namespace Ostrel.Server.Battles;

/// <remarks>How clients come and go, and what they send.</remarks>
public sealed partial class Match
{
    /// <summary>A client pings every four seconds. A pulled cable closes no socket, and the robots would stand still.</summary>
    private static readonly TimeSpan s_longestSilence = TimeSpan.FromSeconds(12);

    /// <summary>At each arrival the other clients send the poses of all ships that they run. One that comes and goes must not flood them.</summary>
    private static readonly TimeSpan s_arrivalPeriod = TimeSpan.FromSeconds(2);

    /// <summary>Binds a link to a seat. The link that the same client has lost may still look open, and is closed.</summary>
    internal bool Attach(long playerId, string token, RelayLink link)
    {
        using Turn turn = Enter();
        if (_channel.Find(playerId) is not { IsPerson: true } seat || !Secrets.Match(seat.Token, token))
            return false;
        Disconnect(seat);
        (seat.Link, seat.HasAcknowledged, seat.HeardAt) = (link, true, _clock.Time.GetTimestamp());
        return true;
    }

    internal void Detach(long playerId, RelayLink link)
    {
        using Turn turn = Enter();
        if (_channel.Find(playerId) is { } seat && seat.Link == link)
            Disconnect(seat);
    }

    /// <exception cref="InvalidDataException">The frame cannot be read.</exception>
    internal void Receive(long playerId, RelayLink link, ReadOnlySpan<byte> frame)
    {
        using Turn turn = Enter();
        if (_channel.Find(playerId) is not { } sender || sender.Link != link)
            return;
        sender.HeardAt = _clock.Time.GetTimestamp();
        var reader = new PacketReader(frame[1..]);
        switch ((Packet)frame[0])
        {
            case Packet.RequestPing:
                _channel.Send(sender, _channel.Begin(Packet.ResponsePing).End());
                break;
            case Packet.RequestJoinChannel:
                Join(sender, ref reader);
                break;
            case Packet.RequestLeaveChannel:
                Leave(sender);
                _channel.Send(sender, _channel.Begin(Packet.ResponseLeaveChannel).End());
                break;
            case Packet.Custom when sender.HasJoined && !_isClosed:
                OnBattlePacket(sender, ref reader);
                break;
            case Packet.RequestVoice:
                sender.IsListening = reader.ReadBool();
                break;
            case Packet.VoiceFrame when sender.IsPresent && reader.Rest.Length is > 0 and <= RelayConnection.LongestVoiceFrame:
                PassOnSpeech(sender, reader.Rest);
                break;
            case Packet.RequestCreate when sender.IsPresent:
                _objects.Create(sender, ref reader, Now);
                break;
            case Packet.RequestDestroy when sender.IsPresent:
                _objects.Destroy(sender, reader.Read<uint>());
                break;
            case >= Packet.ForwardToAll and <= Packet.ForwardToPlayer or Packet.Broadcast when sender.IsPresent:
                _objects.Forward(sender, _handovers.Host, frame);
                break;
        }
    }

    private static PacketWriter WritePlayer(PacketWriter writer, Seat seat) =>
        writer.Write(seat.Id).WriteString(seat.Player.Name).WriteObject(null);

    private void PassOnSpeech(Seat speaker, ReadOnlySpan<byte> opus)
    {
        ReadOnlySpan<byte> frame = _channel.Begin(Packet.VoiceFrame).Write(speaker.Id).WriteBytes(opus).End();
        foreach (Seat seat in _channel.People)
            if (seat is { IsPresent: true, IsListening: true } && seat != speaker && seat.Side == speaker.Side)
                _channel.Send(seat, frame);
    }

    private void Join(Seat seat, ref PacketReader reader)
    {
        (int channelId, string password, string level) = (reader.Read<int>(), reader.ReadString(), reader.ReadString());
        string? refusal =
            channelId != ChannelId || !Secrets.Match(_password, password) ? "Wrong channel or password"
            : IsOver || seat.HasQuit ? "The battle is over"
            : seat.HasJoined ? "Already in the channel"
            : null;
        if (refusal is not null)
        {
            _channel.Send(seat, _channel.Begin(Packet.ResponseJoinChannel).Write(false).WriteString(refusal).End());
            return;
        }

        Seat[] others = Array.FindAll(_channel.People, other => other.IsPresent);
        PacketWriter joining = _channel.Begin(Packet.ResponseJoiningChannel).Write(ChannelId).Write((short)others.Length);
        foreach (Seat other in others)
            WritePlayer(joining, other);
        _channel.Send(seat, joining.End());
        _handovers.NameHost(seat);
        if (level is not "")
            _channel.Send(seat, _channel.Begin(Packet.ResponseLoadLevel).WriteString(Field.Map).End());
        _channel.Send(seat, _channel.Begin(Packet.ResponseJoinChannel).Write(true).End());
        seat.HasJoined = true;
    }

    private void OnBattlePacket(Seat sender, ref PacketReader reader)
    {
        var id = (BattlePacket)reader.Read<byte>();
        if (id == BattlePacket.Drive)
        {
            BattleDrive drive = reader.ReceiveProto<BattleDrive>();
            sender.Tally.CountVoyage(drive.Distance, drive.Speed);
        }
        else if (IsOver)
            return;
        else if (id == BattlePacket.Exit)
            Quit(sender);
        else if (!sender.IsPresent)
        {
            if (id is BattlePacket.Connect or BattlePacket.Reconnect)
            {
                sender.Arrival = id;
                Admit(sender);
            }
        }
        else if (id == BattlePacket.Ready)
            OnReady(sender);
        else if (id == BattlePacket.DropControlPlayer)
            _handovers.OnLastPlace(sender, reader.ReceiveProto<ControlPlayer>());
        else if (id == BattlePacket.RecheckAlivePlayerIds)
            _channel.Send(sender, id, Scene.Afloat(Seats));
        else if (IsFighting)
            _combat.OnReport(sender, id, ref reader);
    }

    /// <summary>Lets a client in that waits for it, unless it was let in just before.</summary>
    private void Admit(Seat seat)
    {
        if (seat.Arrival is not { } arrival || _clock.Time.GetElapsedTime(seat.ArrivedAt) < s_arrivalPeriod)
            return;
        (seat.Arrival, seat.ArrivedAt) = (null, _clock.Time.GetTimestamp());
        Welcome(seat, hasShips: arrival == BattlePacket.Reconnect);
    }

    /// <summary>Gives a client all it needs to take part from here on, whether it is the first, late or back after a loss.</summary>
    private void Welcome(Seat seat, bool hasShips)
    {
        // Where somebody else sailed a ship before he left too, nobody is there to tell.
        Seat[] astray = hasShips && _handovers.Host is null ? [.. Seats.Where(ship => ship.Runner != seat)] : [];
        _handovers.Arrive(seat);
        seat.IsPresent = true;
        // While he loaded, another may have become the host.
        _handovers.NameHost(seat);
        if (!hasShips)
        {
            // In mid-battle he first hears how each ship was left, and takes over his own only then.
            _channel.Send(seat, BattlePacket.ShipList, Scene.List(Seats, except: Schedule is null ? null : seat));
            _objects.RepeatCalls(seat);
        }
        _objects.Replay(seat, Now);
        // One ship a packet: all of them with their properties would not fit one argument.
        if (hasShips || Schedule is not null)
            foreach (Seat ship in Seats)
                _channel.Send(seat, BattlePacket.UpdateSceneInfoNotify, Scene.Describe(ship, hasPlace: astray.Contains(ship)));
        // He heeds the calls for a ship only once he knows that he no longer runs her.
        if (hasShips)
            _objects.RepeatCalls(seat);
        if (Schedule is not null)
        {
            _channel.Send(seat, BattlePacket.UpdateScheduleNotify, Schedule);
            _channel.Send(seat, BattlePacket.CaptureNotify, Referee.Describe(Now));
            _channel.Send(seat, BattlePacket.ConsumableChangedNotify, Scene.Consumables(seat));
        }
        // The others answer with the poses of their ships, which he can use only now.
        _channel.SendAll(WritePlayer(_channel.Begin(Packet.ResponsePlayerJoined), seat).End(), except: seat);
        if (seat.IsReady)
            _handovers.AskBack(seat, Now);
    }

    private void OnReady(Seat seat)
    {
        bool isNews = !seat.IsReady;
        seat.IsReady = true;
        if (!isNews)
        {
            _channel.Send(seat, BattlePacket.Ready, Scene.Readiness(Seats));
            return;
        }
        _channel.SendAll(BattlePacket.Ready, Scene.Readiness(Seats));
        _handovers.AskBack(seat, Now);
        StartIfReady();
    }

    /// <summary>A client that is loading sends nothing, so only those that were ready are watched.</summary>
    private void DropSilentClients()
    {
        foreach (Seat seat in _channel.People)
            if (seat is { IsPresent: true, IsReady: true } && _clock.Time.GetElapsedTime(seat.HeardAt) > s_longestSilence)
                Disconnect(seat);
    }

    private void Quit(Seat seat)
    {
        if (IsOver || seat.HasQuit)
            return;
        (seat.HasQuit, seat.HasDeserted) = (true, !seat.Ship.IsSunk);
        Leave(seat);
    }

    private void Leave(Seat seat)
    {
        bool wasPresent = seat.IsPresent;
        seat.Arrival = null;
        seat.HasJoined = seat.IsPresent = seat.IsListening = false;
        if (!wasPresent || IsOver)
            return;
        _objects.DropCreationsOf(seat, Now);
        _channel.SendAll(_channel.Begin(Packet.ResponsePlayerLeft).Write(seat.Id).End());
        _handovers.Depart(seat);
    }

    private void Disconnect(Seat seat)
    {
        RelayLink? link = seat.Link;
        seat.Link = null;
        seat.Unsent.Clear();
        Leave(seat);
        link?.Stop();
    }
}
