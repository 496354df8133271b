using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net;

/// <summary>Replies to pings over TCP and over UDP, both on the same port.</summary>
public sealed class PingServer(IPEndPoint local, long timeout, TimerManager timers) : ServerBase(local)
{
    private UdpPinger? _udp;

    public override void Start()
    {
        base.Start();
        _udp = new UdpPinger(Local, null, timeout, timers);
    }

    public override void Stop()
    {
        base.Stop();
        _udp?.Dispose();
    }

    protected override ConnectionBase Connected(Socket socket) => new PingConnection(socket, timeout, timers, this);
}
