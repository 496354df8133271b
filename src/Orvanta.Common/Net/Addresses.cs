using System.Net;
using System.Net.Sockets;

namespace Orvanta.Common;

/// <summary>From host names to addresses.</summary>
public static partial class Util
{
    [Flags]
    public enum NetWorkSupportIPType
    {
        SupportNone = 0,
        SupportIPv4 = 1,
        SupportIPv6 = 2,
        SupportAll = SupportIPv4 | SupportIPv6,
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
}
