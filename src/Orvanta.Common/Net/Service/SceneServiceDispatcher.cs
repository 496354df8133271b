namespace Orvanta.Common.Net.Service;

/// <summary>
/// The client's side: a push reaches, on the main thread, the method OnService_&lt;Service&gt;_&lt;Command&gt; of every
/// live object that has one.
/// </summary>
public sealed class SceneServiceDispatcher : ServiceDispatcher
{
    private readonly IPushReceivers _receivers;

    public SceneServiceDispatcher(ServiceFile services, IPushReceivers receivers) : base(services)
    {
        _receivers = receivers;
        MainThread = ThreadHelper.Instance;
    }

    protected internal override void Dispatch(ServiceFile.Command command, ServiceConnection connection, in ServicePacket packet)
    {
        if (LogCalls)
            Log.Default.InfoFormat("{0} {1}({2}) enters: {3}", connection.Alias, command.FullInfo, packet.Id, packet.DataDesc);
        int called = _receivers.Call(command.PushHandler, packet.Data, packet.NeedResponse ? Answer(connection, packet) : null);
        if (called > 0) return;
        string reason = $"unhandled packet {packet.Cmd:X4}, {command.PushHandler} not implemneted";
        Log.Default.Warn(reason);
        if (packet.NeedResponse) connection.Response(packet, reason, Error.NotImplemented);
    }

    private static Action<object?, Exception?> Answer(ServiceConnection connection, ServicePacket packet) => (result, failure) =>
    {
        if (failure == null) connection.Response(packet, result);
        else connection.Response(packet, failure.Message, Error.RuntimeException);
    };
}
