using System.Net.Sockets;

namespace Orvanta.Common.Net.Connection;

/// <summary>
/// Has the system close a link whose other end is gone without a word: unplugged, asleep, or forgotten by a router on the way. By itself
/// it notices that after many minutes only.
/// </summary>
internal static class SilentDeath
{
    private const int SecondsBeforeProbe = 15,
        SecondsBetweenProbes = 5,
        Probes = 3;

    /// <summary>Linux does not probe while it still repeats what it has sent, and would do that for a quarter of an hour.</summary>
    private const int LinuxUserTimeout = 18;

    public static void Watch(Socket socket)
    {
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, SecondsBeforeProbe);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, SecondsBetweenProbes);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, Probes);
        if (OperatingSystem.IsLinux())
        {
            int milliseconds = (SecondsBeforeProbe + (SecondsBetweenProbes * Probes)) * 1000;
            socket.SetRawSocketOption((int)SocketOptionLevel.Tcp, LinuxUserTimeout, BitConverter.GetBytes(milliseconds));
        }
    }
}
