using System.Net;
using System.Net.Sockets;

namespace Orvanta.Common;

/// <summary>From host names to addresses.</summary>
public static partial class Util
{
    /// <summary>How long an address may keep silent before the next one is tried beside it.</summary>
    private static readonly TimeSpan s_headStart = TimeSpan.FromMilliseconds(250);

    [Flags]
    public enum NetWorkSupportIPType
    {
        SupportNone = 0,
        SupportIPv4 = 1,
        SupportIPv6 = 2,
        SupportAll = SupportIPv4 | SupportIPv6,
    }

    /// <summary>
    /// Connects to the first address of a host that answers. A name often has an IPv6 address at which nobody does, and the system would
    /// wait there for minutes.
    /// </summary>
    public static async Task<Socket> Connect(EndPoint remote, CancellationToken givenUp)
    {
        (IPAddress[] addresses, int port) = remote is DnsEndPoint host
            ? (await Dns.GetHostAddressesAsync(host.Host, givenUp).ConfigureAwait(false), host.Port)
            : ([((IPEndPoint)remote).Address], ((IPEndPoint)remote).Port);
        return await Connect(addresses, port, givenUp).ConfigureAwait(false);
    }

    /// <inheritdoc cref="Connect(EndPoint, CancellationToken)"/>
    public static async Task<Socket> Connect(IReadOnlyList<IPAddress> addresses, int port, CancellationToken givenUp)
    {
        using var found = CancellationTokenSource.CreateLinkedTokenSource(givenUp);
        Task<Socket>[] tries = [.. addresses.Select((address, i) => Try(new IPEndPoint(address, port), i * s_headStart, found.Token))];
        await foreach (Task<Socket> ended in Task.WhenEach(tries).ConfigureAwait(false))
        {
            if (ended.IsCanceled || ended.Exception is not null)
                continue;
            await found.CancelAsync().ConfigureAwait(false);
            foreach (Task<Socket> other in tries)
                if (other != ended)
                    _ = other.ContinueWith(static late => late.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
            return ended.Result;
        }
        return tries.Length > 0 ? await tries[0].ConfigureAwait(false) : throw new SocketException((int)SocketError.HostNotFound);
    }

    /// <summary>The address written in <paramref name="hostName"/>, or the first one that the name stands for.</summary>
    /// <exception cref="SocketException">The name is not known.</exception>
    public static IPAddress? GetHostAddess(string hostName) =>
        IPAddress.TryParse(hostName, out IPAddress? address) ? address : Dns.GetHostAddresses(hostName).FirstOrDefault();

    /// <summary>The host's first address of one family; null when there is none or the name is not known.</summary>
    public static IPAddress? DNS(string? host, AddressFamily family = AddressFamily.InterNetwork)
    {
        if (host is null || family == AddressFamily.Unspecified)
            return IPAddress.Any;
        try
        {
            return Array.Find(Dns.GetHostAddresses(host), address => address.AddressFamily == family);
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            return null;
        }
    }

    /// <summary>The end point of a text "host:port"; none, with a warning, for a text of another form.</summary>
    public static IPEndPoint? Resolve(string address, AddressFamily family = AddressFamily.InterNetwork)
    {
        if (address.Split(':') is not [var host, var portText])
        {
            Log.Default.WarnFormat("malformed address format {0}", address);
            return null;
        }
        if (DNS(host, family) is not { } ip)
            return null;
        if (int.TryParse(portText, out int port))
            return new IPEndPoint(ip, port);
        Log.Default.WarnFormat("malformed port of address {0}", address);
        return null;
    }

    /// <summary>As <see cref="DNS"/>, where "localhost" means the machine's own name and an unknown name is an error.</summary>
    public static IPAddress? GetIpAddress(string hostName, AddressFamily addressfamily)
    {
        if (addressfamily == AddressFamily.InterNetworkV6 && !Socket.OSSupportsIPv6)
            return null;
        if (hostName == "localhost")
            hostName = Dns.GetHostName();
        return Array.Find(Dns.GetHostAddresses(hostName), address => address.AddressFamily == addressfamily);
    }

    /// <summary>The address families that the machine's own name has.</summary>
    public static NetWorkSupportIPType GetWorkSupportType()
    {
        string self = Dns.GetHostName();
        if (self.Length == 0)
            return NetWorkSupportIPType.SupportAll;
        return Dns.GetHostAddresses(self)
            .Aggregate(
                NetWorkSupportIPType.SupportNone,
                (families, address) =>
                    families
                    | address.AddressFamily switch
                    {
                        AddressFamily.InterNetwork => NetWorkSupportIPType.SupportIPv4,
                        AddressFamily.InterNetworkV6 => NetWorkSupportIPType.SupportIPv6,
                        _ => NetWorkSupportIPType.SupportNone,
                    }
            );
    }

    private static async Task<Socket> Try(EndPoint address, TimeSpan after, CancellationToken givenUp)
    {
        await Task.Delay(after, givenUp).ConfigureAwait(false);
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(address, givenUp).ConfigureAwait(false);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
