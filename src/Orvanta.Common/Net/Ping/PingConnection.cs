/*
 * Lets a Pinger send its packets as TCP frames and hands it the payload of each frame received.
 */
using System.Net.Sockets;

namespace Orvanta.Common.Net.Connection;

/// <summary>Pings over one TCP connection, a frame for each packet.</summary>
public sealed class PingConnection : LengthConnection
{
    private readonly Pinger _pinger;

    public PingConnection(Socket socket, long timeout, TimerManager timers, ServerBase? server = null)
        : base(socket, server)
    {
        // Otherwise small packets could be held back, which would lengthen the measured delay.
        socket.NoDelay = true;
        _pinger = new Pinger(timeout, timers, (packet, _) => Send(packet));
    }

    public void Ping(int payload, Action<long> onPing) => _pinger.Ping(payload, onPing);

    /// <summary>
    /// Needs its own array, since a request is marked as an echo in place.
    /// </summary>
    protected override void HandleData(ReadOnlySpan<byte> payload) => _pinger.Handle(payload.ToArray(), Socket.RemoteEndPoint!);
}
