using Hawser;
using Orvanta.Common.proto;

namespace Ostrel.Server.Battles;

/// <summary>The seats of a match and the way to their clients. What is sent gathers until <see cref="Flush"/>, one write for each client.</summary>
internal sealed class Channel(Seat[] seats)
{
    private readonly PacketWriter _frame = new();

    public Seat[] Seats { get; } = seats;

    public Seat[] People { get; } = Array.FindAll(seats, seat => seat.IsPerson);

    /// <summary>Null for an id that is not in the match.</summary>
    public Seat? Find(long playerId)
    {
        foreach (Seat seat in Seats)
            if (seat.Id == playerId)
                return seat;
        return null;
    }

    /// <summary>Starts a frame in a buffer that the next one reuses.</summary>
    public PacketWriter Begin(Packet id)
    {
        _frame.Clear();
        return _frame.Begin(id);
    }

    public void Send(Seat to, ReadOnlySpan<byte> frames)
    {
        if (to.Link is not null)
            to.Unsent.WriteBytes(frames);
    }

    public void Send(Seat to, HawserPacket.Packet id, WireMessage? message = null) => Send(to, Encode(id, message));

    /// <summary>To every client that has the battle's ships.</summary>
    public void SendAll(ReadOnlySpan<byte> frames, Seat? except = null)
    {
        foreach (Seat seat in People)
            if (seat.IsPresent && seat != except)
                Send(seat, frames);
    }

    public void SendAll(HawserPacket.Packet id, WireMessage? message = null) => SendAll(Encode(id, message));

    public void Flush()
    {
        foreach (Seat seat in People)
        {
            seat.Link?.Send(seat.Unsent.Written);
            seat.Unsent.Clear();
        }
    }

    private ReadOnlySpan<byte> Encode(HawserPacket.Packet id, WireMessage? message)
    {
        _frame.Clear();
        return HawserPacket.Send(_frame, id, message);
    }
}
