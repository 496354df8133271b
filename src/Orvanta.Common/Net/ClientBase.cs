using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net;

/// <summary>Opens a TCP connection to one server and makes the connection object for it.</summary>
/// <param name="remote">A host name is resolved while connecting, and each of its addresses is tried.</param>
public class ClientBase(EndPoint remote, ThreadHelper mainThread)
{
    private readonly CancellationTokenSource _stopped = new();
    private volatile bool _isStop;

    /// <summary>Null until the connect has succeeded.</summary>
    public ConnectionBase? Connection { get; private set; }

    public bool IsStop => _isStop;

    /// <summary>
    /// A host that is off, or hidden by a firewall, does not even refuse. The system would wait for it for two minutes, and ask ever
    /// more seldom.
    /// </summary>
    public TimeSpan LongestConnect { get; init; } = TimeSpan.FromSeconds(8);

    /// <summary>Connects; <paramref name="callback"/> runs on the main thread with the error, or with null.</summary>
    public virtual void Start(Action<Exception?> callback) => _ = Connect(callback);

    /// <summary>Ends the connection, or the attempt to make it.</summary>
    public virtual void Stop()
    {
        if (_isStop)
            return;
        _isStop = true;
        if (Connection is { } connection)
            connection.Stop();
        else
            _stopped.Cancel();
        Log.Default.InfoFormat("{0} disconnected", remote);
    }

    /// <summary>Makes the connection for the connected socket.</summary>
    protected virtual ConnectionBase Connected(Socket socket) => new(socket);

    private async Task Connect(Action<Exception?> callback)
    {
        Exception? failure = null;
        Socket? socket = null;
        try
        {
            Log.Default.InfoFormat("begin connect {0}", remote);
            using var timeout = CancellationTokenSource.CreateLinkedTokenSource(_stopped.Token);
            timeout.CancelAfter(LongestConnect);
            socket = await Util.Connect(remote, timeout.Token).ConfigureAwait(false);
            Log.Default.InfoFormat("{0} connected", remote);
            ConnectionBase connection = Connection = Connected(socket);
            connection.OnStoped += Stop;
            connection.Start();
            if (_isStop)
                connection.Stop();
        }
        catch (Exception e)
        {
            socket?.Dispose();
            failure = e;
        }
        mainThread.QueueAction(() => callback(failure));
    }
}
