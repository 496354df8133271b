using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Orvanta.Common.Net.Connection;

/// <summary>
/// One connected socket and its receive loop. By itself it reads and drops everything; a derived class takes the bytes.
/// </summary>
public class ConnectionBase
{
    /// <summary>Milliseconds for which a server handles one peer's packets before the others get their turn.</summary>
    private const int Turn = 5;

    private readonly ByteQueue _received = new();
    private readonly Outbox _outbox;
    private readonly Lock _gate = new();
    private Action? _onStoped;
    private long _turnEndsAt;
    private bool _ended;
    private volatile bool _toStop;

    public ConnectionBase(Socket socket, ServerBase? server = null)
    {
        Socket = socket;
        Server = server;
        SilentDeath.Watch(socket);
        Address = Alias = socket.RemoteEndPoint?.ToString() ?? "";
        LocalAddress = (socket.LocalEndPoint as IPEndPoint)?.Address;
        _outbox = new Outbox(socket, server?.Limits?.MostUnsent ?? Outbox.MostWaiting, OnSendFailed);
        server?.OnClientConnected(this);
    }

    /// <summary>Raised once, when the receive loop has ended; a handler that is added too late is called at once.</summary>
    public event Action OnStoped
    {
        add
        {
            lock (_gate)
            {
                if (!_ended)
                {
                    _onStoped += value;
                    return;
                }
            }
            value();
        }
        remove
        {
            lock (_gate)
                _onStoped -= value;
        }
    }

    public Socket Socket { get; }

    /// <summary>The server that accepted this connection; null at the client's end.</summary>
    public ServerBase? Server { get; }

    /// <summary>The other end's address and port.</summary>
    public string Address { get; }

    /// <summary>The address of this end.</summary>
    public IPAddress? LocalAddress { get; }

    /// <summary>Names the connection in log lines.</summary>
    public string Alias { get; set; }

    /// <summary>Nothing can be sent any more.</summary>
    public bool IsStop => _toStop || _outbox.HasFailed;

    internal ConnectionGate.Ticket? Ticket { get; set; }

    /// <summary>What comes in is no longer wanted.</summary>
    private protected bool IsClosed => _toStop;

    /// <summary>What is not taken from the received bytes now is offered again after other connections have had their turn.</summary>
    private protected bool IsTurnOver => Server is not null && Environment.TickCount64 >= _turnEndsAt;

    /// <summary>That a client goes away is normal for a server; for a client the loss of its server is an error.</summary>
    private protected Log.LogType LossLevel => Server is null ? Log.LogType.Error : Log.LogType.Info;

    /// <summary>What a client sends wrongly is no failure of its server.</summary>
    private protected Log.LogType PeerFaultLevel => Server is null ? Log.LogType.Error : Log.LogType.Warn;

    public void Start() => _ = Receive();

    /// <summary>The peer has proved who it is, and may stay beyond the server's login deadline.</summary>
    public void LoggedIn() => Ticket?.LoggedIn();

    /// <summary>
    /// Closes the socket after what was sent before; the receive loop notices and ends. Any thread may call it, any number
    /// of times.
    /// </summary>
    public void Stop()
    {
        _toStop = true;
        _outbox.Flush();
        try
        {
            Socket.Close();
        }
        catch (SocketException e)
        {
            Log.Default.ErrorFormat("Error closing socket: {0}", e.Message);
        }
    }

    /// <summary>Sends the peer a result, or its error.</summary>
    public virtual void Response(object? ret, Error error = Error.None) => Write(Encoding.UTF8.GetBytes(Describe(ret, error)));

    private protected static string Describe(object? ret, Error error) => error == Error.None ? $"{ret}" : $"{error}:{ret}";

    /// <summary>Sends bytes as they are, after all that was sent before, without waiting for the peer to read them.</summary>
    /// <exception cref="IOException">The link is broken.</exception>
    protected void Write(ReadOnlySpan<byte> bytes) => _outbox.Send(bytes);

    /// <summary>
    /// Takes what it can use from the front of the received bytes and returns how many that were; the rest comes again
    /// together with the next ones.
    /// </summary>
    protected virtual int OnReceived(ReadOnlySpan<byte> received) => received.Length;

    /// <summary>Set while more received packets wait: their replies then leave together.</summary>
    private protected void MoreFollows(bool value) => _outbox.MoreFollows = value;

    private async Task Receive()
    {
        try
        {
            BeginTurn();
            while (!_toStop)
            {
                ValueTask<int> receiving = Socket.ReceiveAsync(_received.GetMemory());
                bool waits = !receiving.IsCompleted;
                int count = await receiving.ConfigureAwait(false);
                if (count == 0)
                {
                    Log.Default.Write(LossLevel, $"{Alias} no more connected");
                    break;
                }
                if (waits)
                    BeginTurn();
                _received.Advance(count);
                _received.Skip(OnReceived(_received.Span));
                while (IsTurnOver && !_toStop)
                {
                    await Task.Yield();
                    BeginTurn();
                    if (_received.Count > 0)
                        _received.Skip(OnReceived(_received.Span));
                }
            }
        }
        catch (Exception e)
        {
            ReportLoss("{0} receive failed: {1}", e);
        }
        Ended();
    }

    private void BeginTurn() => _turnEndsAt = Environment.TickCount64 + Turn;

    /// <summary>The other end may have said why it closes: the receive loop still reads that, and then comes to its end.</summary>
    private void OnSendFailed(Exception failure)
    {
        ReportLoss("{0} send failed: {1}", failure);
        if (failure is not SocketException)
        {
            Stop();
            return;
        }
        try
        {
            Socket.Shutdown(SocketShutdown.Send);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // Nothing is left to shut.
        }
    }

    private void ReportLoss(string format, Exception failure)
    {
        if (_toStop)
            Log.Default.InfoFormat("{0} no more receive", Alias);
        else
            Log.Default.Write(
                failure is SocketException or IOException or ObjectDisposedException ? LossLevel : Log.LogType.Error,
                string.Format(format, Alias, failure.Message)
            );
    }

    private void Ended()
    {
        Stop();
        Ticket?.Dispose();
        Log.Default.InfoFormat("stop connection {0}", Alias);
        try
        {
            Server?.OnClientDisconnected(this);
        }
        catch (Exception e)
        {
            Log.Default.Error("OnClientConnected error: " + e);
        }
        Action? told;
        lock (_gate)
        {
            _ended = true;
            told = _onStoped;
        }
        told?.Invoke();
    }
}
