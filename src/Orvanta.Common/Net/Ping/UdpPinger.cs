using System.Net;
using System.Net.Sockets;

namespace Orvanta.Common.Net;

/// <summary>Pings over UDP, a datagram for each packet.</summary>
internal sealed class UdpPinger : IDisposable
{
    private readonly Socket _udp;
    private readonly Pinger _pinger;

    /// <param name="remote">Where pings go; null for a server, which only replies.</param>
    public UdpPinger(IPEndPoint local, IPEndPoint? remote, long timeout, TimerManager timers)
    {
        _udp = new Socket(local.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        _udp.Bind(local);
        _pinger = new Pinger(timeout, timers, (packet, destination) => _udp.SendTo(packet, destination ?? remote!));
        _ = Receive(new IPEndPoint(local.Address, 0));
    }

    public void Ping(int payload, Action<long> onPing) => _pinger.Ping(payload, onPing);

    public void Dispose() => _udp.Dispose();

    private async Task Receive(EndPoint anybody)
    {
        byte[] buffer = new byte[ushort.MaxValue];
        while (true)
        {
            try
            {
                SocketReceiveFromResult received = await _udp.ReceiveFromAsync(buffer, anybody).ConfigureAwait(false);
                _pinger.Handle(buffer[..received.ReceivedBytes], received.RemoteEndPoint);
            }
            catch (ObjectDisposedException)
            {
                return;
            }
            catch (SocketException e) when (e.SocketErrorCode == SocketError.OperationAborted)
            {
                return;
            }
            catch (Exception e)
            {
                // A peer that has gone, or a failing callback, concerns one ping and not the others.
                Log.Default.Error(e);
            }
        }
    }
}
