using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net;

/// <summary>Measures the delay to a <see cref="PingServer"/> over UDP and over TCP.</summary>
public sealed class PingClient(IPEndPoint remote, long timeout, TimerManager timers, ThreadHelper mainThread)
    : ClientBase(remote, mainThread)
{
    private readonly UdpPinger _udp = new(new IPEndPoint(AnyAddress(remote), 0), remote, timeout, timers);

    /// <summary>Once the client has connected: one ping over each protocol, each with its own handler.</summary>
    public void Ping(int payload, Action<long> onUdpPing, Action<long> onTcpPing)
    {
        _udp.Ping(payload, onUdpPing);
        ((PingConnection)Connection!).Ping(payload, onTcpPing);
    }

    public override void Stop()
    {
        base.Stop();
        _udp.Dispose();
    }

    protected override ConnectionBase Connected(Socket socket) => new PingConnection(socket, timeout, timers);

    private static IPAddress AnyAddress(IPEndPoint remote) =>
        remote.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;
}
