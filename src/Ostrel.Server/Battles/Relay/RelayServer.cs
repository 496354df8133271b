using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Connection;
using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>The TCP port on which clients join their matches.</summary>
public sealed class RelayServer(GameWorld world, ServerSettings settings, Matches matches)
{
    private Listener? _listener;

    /// <param name="port">0 for any that is free.</param>
    /// <returns>The port that was taken.</returns>
    public int Listen(int port)
    {
        var listener = new Listener(new IPEndPoint(settings.Address, port), matches, world.Clock) { Limits = settings.Limits };
        listener.Start();
        return (_listener = listener).Local.Port;
    }

    public void Stop()
    {
        matches.Stop();
        _listener?.Stop();
    }

    /// <summary>Notes the name by which a player reaches this server. Behind a router only he knows it, and tells it once.</summary>
    public void NoteHostName(long playerId, string name) => world.Do(playerId, player => player.Get<Route>().HostName = name);

    public ServerInfo AddressFor(Player player) =>
        new()
        {
            Id = settings.ServerId,
            Host = player.Get<Route>().HostName is { Length: > 0 } name
                ? name
                : $"{world.Online.Find(player.Id)?.Connection.LocalAddress ?? settings.Address}",
            Port = _listener!.Local.Port,
        };

    [SavedAs("Route")]
    public sealed class Route
    {
        public string HostName { get; set; } = "";
    }

    private sealed class Listener(IPEndPoint local, Matches matches, ZonedClock clock) : ServerBase(local)
    {
        protected override ConnectionBase Connected(Socket socket)
        {
            socket.NoDelay = true;
            return new RelayLink(socket, this, matches, clock);
        }
    }
}
