/*
 * Turns each socket given to Connected into a ServiceConnection; the connections share one
 * dispatcher, one compression setting and one set of online players. Start also begins a periodic
 * check of the dispatcher's time-outs, which Stop ends.
 */
using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net.Service;

/// <summary>A server whose links carry service calls, each with the session of the player at its other end.</summary>
public sealed class ServiceServer : ServerBase
{
    private static readonly TimeSpan s_timeoutCheck = TimeSpan.FromMilliseconds(250);

    private readonly Func<ServiceConnection, Session> _newSession;
    private Timer? _timeouts;

    /// <param name="newSession">Makes sessions that know more than the player's id.</param>
    public ServiceServer(
        IPEndPoint local,
        ServiceDispatcher dispatcher,
        bool compress = false,
        Func<ServiceConnection, Session>? newSession = null
    )
        : base(local)
    {
        Dispatcher = dispatcher;
        Compress = compress;
        _newSession = newSession ?? (connection => new Session(connection, Players));
    }

    public ServiceDispatcher Dispatcher { get; }

    public bool Compress { get; }

    public OnlinePlayers Players { get; } = new();

    public override void Start()
    {
        base.Start();
        _timeouts = new Timer(_ => Dispatcher.Timeouts.Check(), null, s_timeoutCheck, s_timeoutCheck);
    }

    public override void Stop()
    {
        base.Stop();
        // Null if Start never ran. Disposing does not wait for a check that is already running, so
        // one may still finish after Stop returns.
        _timeouts?.Dispose();
    }

    protected override ConnectionBase Connected(Socket socket)
    {
        var connection = new ServiceConnection(socket, Dispatcher, Compress, this);
        // The session is made from the connection, so it can only be attached afterwards, but
        // before the base class receives the link.
        connection.Session = _newSession(connection);
        return connection;
    }
}
