using System.Net;
using System.Net.Sockets;

namespace Ostrel.Server.Tests;

/// <summary>Ports for servers that must find them free again after a restart: the system gives those above to whoever asks for any.</summary>
public static class QuietPort
{
    private const int First = 10_000,
        Count = 22_000;

    private static int s_last = Random.Shared.Next(Count);

    /// <summary>A free one that no other test of this process gets.</summary>
    public static int Take()
    {
        while (true)
        {
            int port = First + (Interlocked.Increment(ref s_last) % Count);
            using var probe = new TcpListener(IPAddress.Loopback, port);
            try
            {
                probe.Start();
                return port;
            }
            catch (SocketException)
            {
                // Somebody has it.
            }
        }
    }
}
