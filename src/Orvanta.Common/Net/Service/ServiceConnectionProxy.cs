namespace Orvanta.Common.Net.Service;

/// <summary>
/// How features call the server. A call goes out at once while there is a connection; otherwise it waits until the next
/// login has succeeded. Everything here belongs to the main thread.
/// </summary>
/// <param name="createConnection">
/// Connects and logs in, then tells once, on the main thread, the connection or what went wrong.
/// </param>
public sealed partial class ServiceConnectionProxy(
    Action<Action<ServiceConnection?, Error, object?>> createConnection,
    IServiceCallScreen screen
)
{
    private readonly Queue<WaitRequest> _waiting = new();

    /// <summary>The calls without a reply yet.</summary>
    private readonly List<SentCall> _sent = [];
    private readonly List<string> _awaited = [];

    public ServiceConnection? Connection { get; private set; }

    /// <summary>Set from the moment a connection is asked for until it is there or has failed.</summary>
    public bool IsConnecting { get; private set; }

    public bool IsStop => Connection is not { IsStop: false };

    public bool IsConnected => Connection is { IsStop: false, Socket.Connected: true };

    /// <summary>
    /// The server answers a call that comes again under its id as it did the first time. So calls that were lost with their link are
    /// repeated over the next one, in place of failing.
    /// </summary>
    public bool RepeatsCalls { get; set; }

    /// <summary>Ids of the calls that were lost with an earlier link.</summary>
    public IEnumerable<long> LostCalls => _sent.Where(call => call.Link != Connection).Select(call => (long)call.Id);

    /// <summary>The other end owes an answer.</summary>
    public bool IsAwaitingReply => !IsStop && _sent.Exists(call => call.Link == Connection);

    /// <summary>The commands for whose answers the player waits: the loading indicator tells him so.</summary>
    public IReadOnlyCollection<string> Awaited => _awaited;

    /// <summary>
    /// Calls the server. Later one of the callbacks runs, unless <see cref="Closed"/> drops the call.
    /// </summary>
    /// <param name="cmd">Full name of the command, such as "Player.GetInfo".</param>
    public void RequestAsync<T>(string cmd, object? data, Action<T>? success = null, Action<Error, object?>? error = null) =>
        Request(cmd, data, success, error, indicator: false);

    /// <summary>
    /// As <see cref="RequestAsync{T}"/>, and shows the loading indicator until the answer is there. A failure for which
    /// there is no callback is shown in a message box.
    /// </summary>
    public void RequestAsyncWithLoadIndicator<T>(string cmd, object? data, Action<T>? success = null, Action<Error, object?>? error = null)
    {
        screen.ShowIndicator();
        _awaited.Add(cmd);
        try
        {
            Request<object?>(cmd, data, Succeeded, Failed, indicator: true);
        }
        catch
        {
            EndIndicator(cmd);
            throw;
        }

        void Succeeded(object? reply)
        {
            EndIndicator(cmd);
            if (reply is null && default(T) is null)
                Log.Console.ErrorFormat("response cmd {0} is null", cmd);
            else
                success?.Invoke(Body.To<T>(reply));
        }

        void Failed(Error code, object? what)
        {
            EndIndicator(cmd);
            if (error is not null)
                error(code, what);
            else
                screen.ShowMessage(what?.ToString() ?? code.ToString());
        }
    }

    /// <summary>Gives out the live connection, or makes one.</summary>
    public void GetConnection(Action<ServiceConnection?, Error, object?> action)
    {
        if (!IsStop)
        {
            action(Connection, Error.None, null);
            return;
        }
        Log.Console.Info("network connect...");
        IsConnecting = true;
        createConnection(
            (connection, code, data) =>
            {
                Connection = connection;
                try
                {
                    action(connection, code, data);
                }
                finally
                {
                    IsConnecting = false;
                }
            }
        );
    }

    public void EnsureConnected(Action success, Action<Error, object?>? error = null) =>
        GetConnection(
            (_, code, data) =>
            {
                if (code == Error.None)
                {
                    success();
                    return;
                }
                Log.Console.ErrorFormat("network connect failed {0}: {1}", code, data);
                error?.Invoke(code, data);
            }
        );

    /// <summary>
    /// Sends, in their order, the calls that were lost with an earlier connection and those that were made while there was none. Lost ones
    /// that can't be repeated end: only now does the caller see whether they were carried out.
    /// </summary>
    public void ProcessWaitForRequests()
    {
        foreach (SentCall lost in _sent.FindAll(call => call.Link != Connection))
        {
            if (!_sent.Remove(lost))
                continue;
            if (RepeatsCalls && IsConnected)
                Try(() => lost.SendOver(Connection!));
            else
                Try(() => lost.Fail(Error.RequestTimeout, Constants.RequestTimeout));
        }
        // Only those that wait now: a call that is repeated whenever it fails must not keep us here for ever.
        for (int count = _waiting.Count; count > 0 && _waiting.TryDequeue(out WaitRequest? call); count--)
        {
            Log.Console.InfoFormat("- Dequeue cmd({0}) from request queue.", call.Cmd);
            if (!IsConnected)
                Try(() => call.Error?.Invoke(Error.ConnectFailed, Constants.RequestTimeout));
            else if (Try(() => call.Send(Connection!)) is { } failure)
                Try(() => call.Error?.Invoke(Error.RequestFailed, failure.Message));
        }

        // The calls behind one that fails must not wait for the next login.
        static Exception? Try(Action step)
        {
            try
            {
                step();
                return null;
            }
            catch (Exception e)
            {
                Log.Console.Error(e);
                return e;
            }
        }
    }

    /// <summary>Drops the connection, the calls that wait for one and those that wait for a reply; their callbacks will not run.</summary>
    public void Closed()
    {
        _sent.Clear();
        IsConnecting = false;
        ResetConnection();
        ClearRequests();
        if (_awaited.Count > 0)
            screen.HideIndicator();
        _awaited.Clear();
    }

    /// <summary>Drops the connection; the calls that wait go out over the next one.</summary>
    public void ResetConnection()
    {
        Connection?.Stop();
        Connection = null;
    }

    /// <summary>Drops the calls that wait for a connection.</summary>
    public void ClearRequests()
    {
        if (_waiting.Count == 0)
            return;
        Log.Console.InfoFormat("===== Clear request queue =====\n  {0}", string.Join("\n  ", _waiting.Select(call => call.Cmd)));
        foreach (WaitRequest call in _waiting)
            if (call.Indicator)
                EndIndicator(call.Cmd);
        _waiting.Clear();
    }

    private void EndIndicator(string cmd)
    {
        _awaited.Remove(cmd);
        screen.HideIndicator();
    }

    private void Request<T>(string cmd, object? data, Action<T>? success, Action<Error, object?>? error, bool indicator)
    {
        if (Connection is { IsStop: false } connection)
        {
            Send(connection, cmd, data, success, error);
            return;
        }
        Log.Console.InfoFormat("+ Enqueue cmd({0}) to request queue.", cmd);
        _waiting.Enqueue(new WaitRequest(cmd, to => Send(to, cmd, data, success, error), error, indicator));
    }

    private void CloseLinks() => screen.CloseLinks();

    private void Send<T>(ServiceConnection connection, string cmd, object? data, Action<T>? success, Action<Error, object?>? error) =>
        new SentCall(this, cmd, data, reply => success?.Invoke(Body.To<T>(reply)), (code, what) => error?.Invoke(code, what)).SendOver(
            connection
        );

    /// <summary>A call without a reply yet. It can be sent again over another link.</summary>
    private sealed class SentCall(
        ServiceConnectionProxy proxy,
        string cmd,
        object? data,
        Action<object?> succeed,
        Action<Error, object?> fail
    )
    {
        private ushort _id;

        /// <summary>The server may be too slow for this call on any link.</summary>
        private bool _hasTimedOut;

        public ServiceConnection? Link { get; private set; }

        public ushort Id => _id;

        public void SendOver(ServiceConnection link)
        {
            Link = link;
            bool isSent = link.Request<object?>(
                link.Dispatcher.Services[cmd],
                data,
                Succeeded,
                (code, what) => OnFailed(link, code, what),
                ref _id
            );
            // Not if it throws: what can't be encoded can't be repeated either.
            proxy._sent.Add(this);
            if (isSent)
                return;
            ThreadHelper mainThread = link.Dispatcher.MainThread ?? ThreadHelper.Instance;
            mainThread.QueueAction(() => OnFailed(link, Error.ConnectFailed, Constants.RequestTimeout));
        }

        public void Fail(Error code, object? what) => fail(code, what);

        private void Succeeded(object? reply)
        {
            if (proxy._sent.Remove(this))
                succeed(reply);
        }

        private void OnFailed(ServiceConnection link, Error code, object? what)
        {
            bool isLost = proxy.RepeatsCalls && !_hasTimedOut && code is Error.ConnectFailed or Error.RequestTimeout;
            if (code == Error.RequestTimeout && link == proxy.Connection)
            {
                _hasTimedOut = true;
                proxy.CloseLinks();
            }
            else if (code == Error.RequestTimeout)
            {
                isLost = true;
            }
            // A lost call ends, or is repeated, after the next login.
            if (!isLost && proxy._sent.Remove(this))
                Fail(code, what);
        }
    }

    /// <summary>A call that waits for a connection.</summary>
    private sealed record WaitRequest(string Cmd, Action<ServiceConnection> Send, Action<Error, object?>? Error, bool Indicator);
}
