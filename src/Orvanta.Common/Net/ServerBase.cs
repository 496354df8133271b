using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net;

/// <summary>A TCP server that accepts connections and keeps them by remote address.</summary>
public class ServerBase(IPEndPoint local)
{
    private static readonly TimeSpan s_pauseAfterFailure = TimeSpan.FromMilliseconds(100);

    private readonly ConcurrentDictionary<string, ConnectionBase> _connectionsByAddress = new();
    private volatile bool _toStop;

    public TcpListener Server { get; } = new(local);

    /// <summary>Where the server listens: after <see cref="Start"/> with the port that the system chose for port 0.</summary>
    public IPEndPoint Local => (IPEndPoint)Server.LocalEndpoint;

    /// <summary>
    /// What peers are allowed; null for no limits. With limits, each connection must call
    /// <see cref="ConnectionBase.LoggedIn"/> in time, and all that is logged while serving peers is throttled.
    /// </summary>
    public ConnectionLimits? Limits { get; init; }

    public IReadOnlyDictionary<string, ConnectionBase> ConnectionsByAddress => _connectionsByAddress;

    public virtual void Start()
    {
        Server.Start();
        Log.Default.InfoFormat("server {0} started", Local);
        _ = Accept();
    }

    /// <summary>Stops accepting and closes the open connections.</summary>
    public virtual void Stop()
    {
        _toStop = true;
        Server.Stop();
        foreach (ConnectionBase connection in _connectionsByAddress.Values)
            connection.Stop();
    }

    /// <summary>Makes the connection for an accepted socket.</summary>
    protected virtual ConnectionBase Connected(Socket socket) => new(socket, this);

    protected internal virtual void OnClientConnected(ConnectionBase connection) => _connectionsByAddress[connection.Address] = connection;

    protected internal virtual bool OnClientDisconnected(ConnectionBase connection) =>
        _connectionsByAddress.TryRemove(new(connection.Address, connection));

    private async Task Accept()
    {
        ConnectionGate? gate = Limits is null ? null : new ConnectionGate(Limits);
        LogThrottle? throttle = Limits is null ? null : new LogThrottle();
        using IDisposable? allLines = throttle?.Apply();
        while (!_toStop)
        {
            try
            {
                Serve(await Server.AcceptSocketAsync().ConfigureAwait(false), gate, throttle);
            }
            catch (Exception e)
            {
                if (_toStop)
                    break;
                Log.Default.ErrorFormat("accept tcp client failed: {0}", e.Message);
                // What lasts, such as too many open files, must not keep a processor busy.
                await Task.Delay(s_pauseAfterFailure).ConfigureAwait(false);
            }
        }
        Log.Default.InfoFormat("stop server {0}", local);
    }

    private void Serve(Socket socket, ConnectionGate? gate, LogThrottle? throttle)
    {
        ConnectionGate.Ticket? ticket = null;
        IDisposable? itsLines = null;
        try
        {
            IPAddress address = ((IPEndPoint)socket.RemoteEndPoint!).Address;
            itsLines = Limits?.IsTrusted(address) == false ? throttle?.ApplyTo(address) : null;
            if (gate is not null && (ticket = gate.Admit(address, socket.Dispose)) is null)
            {
                Log.Default.WarnFormat("{0} refused: too many connections", socket.RemoteEndPoint);
                socket.Dispose();
                return;
            }
            Log.Default.InfoFormat("{0} connected", socket.RemoteEndPoint);
            ConnectionBase connection = Connected(socket);
            connection.Ticket = ticket;
            connection.Start();
            if (_toStop)
                connection.Stop();
        }
        catch (Exception e)
        {
            // A client that has gone already concerns nobody else.
            bool isGone = e is SocketException or ObjectDisposedException;
            Log.Default.Write(isGone ? Log.LogType.Info : Log.LogType.Error, $"accept tcp client failed: {e.Message}");
            ticket?.Dispose();
            socket.Dispose();
        }
        finally
        {
            // What the connection has started keeps it.
            itsLines?.Dispose();
        }
    }
}
