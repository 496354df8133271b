using System.Net;
using System.Net.Sockets;

namespace Orvanta.Common;

/// <summary>
/// The system's proxy, past which plain http goes: that leads to game servers, most often to the one on this machine, and the game's other
/// links go there directly, too.
/// </summary>
public sealed class ProxyForHttps(IWebProxy system) : IWebProxy
{
    public ICredentials? Credentials
    {
        get => system.Credentials;
        set => system.Credentials = value;
    }

    /// <summary>For a client that must reach a game server.</summary>
    public static SocketsHttpHandler NewHandler() =>
        new()
        {
            Proxy = new ProxyForHttps(HttpClient.DefaultProxy),
            ConnectCallback = static async (connection, givenUp) =>
                new NetworkStream(await Util.Connect(connection.DnsEndPoint, givenUp).ConfigureAwait(false), ownsSocket: true),
        };

    public Uri? GetProxy(Uri destination) => system.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.Scheme == Uri.UriSchemeHttp || system.IsBypassed(host);
}
