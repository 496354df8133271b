using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Connection;
using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Battles;

/// <summary>The TCP port on which clients join their matches.</summary>
public sealed class RelayServer(GameWorld world, ServerSettings settings, Matches matches)
{
    private readonly ConcurrentDictionary<long, string> _hostNames = new();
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

    /// <summary>Notes the name by which a player reaches this server. Behind a router only he knows it.</summary>
    public void NoteHostName(long playerId, string name) => _hostNames[playerId] = name;

    public ServerInfo AddressFor(long playerId) =>
        new()
        {
            Id = settings.ServerId,
            Host = _hostNames.GetValueOrDefault(playerId) ?? $"{world.Online.Find(playerId)?.Connection.LocalAddress ?? settings.Address}",
            Port = _listener!.Local.Port,
        };

    private sealed class Listener(IPEndPoint local, Matches matches, ZonedClock clock) : ServerBase(local)
    {
        protected override ConnectionBase Connected(Socket socket)
        {
            socket.NoDelay = true;
            return new RelayLink(socket, this, matches, clock);
        }
    }
}
