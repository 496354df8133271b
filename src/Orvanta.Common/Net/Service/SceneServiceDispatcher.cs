/*
 * Routes each arriving command by its PushHandler name to the receivers. A push ends there, with a
 * warning if nothing took it; a request goes through CallAndAnswer, which sends results back over
 * the same connection, or an error when none came.
 */
namespace Orvanta.Common.Net.Service;

/// <summary>
/// The client's side: a push reaches, on the main thread, the method OnService_&lt;Service&gt;_&lt;Command&gt; of every
/// live object that has one.
/// </summary>
public sealed class SceneServiceDispatcher : ServiceDispatcher
{
    private readonly IPushReceivers _receivers;

    public SceneServiceDispatcher(ServiceFile services, IPushReceivers receivers)
        : base(services)
    {
        _receivers = receivers;
        // Being non-null, this makes a ServiceConnection queue arrivals in its inbox instead of
        // dispatching them on the receiving thread.
        MainThread = ThreadHelper.Instance;
    }

    protected internal override void Dispatch(ServiceFile.Command command, ServiceConnection connection, in ServicePacket packet)
    {
        if (LogCalls)
            Log.Default.InfoFormat("{0} {1}({2}) enters: {3}", connection.Alias, command.FullInfo, packet.Id, packet.DataDesc);
        if (packet.NeedResponse)
            CallAndAnswer(command, connection, packet);
        else if (_receivers.Call(command.PushHandler, packet.Data, null) == 0)
            Log.Default.Warn(Unhandled(command));
    }

    private static string Unhandled(ServiceFile.Command command) =>
        $"unhandled packet {command.FullId:X4}, {command.PushHandler} not implemneted";

    /// <summary>
    /// Takes the packet by value, since a lambda cannot capture an in parameter.
    /// </summary>
    private void CallAndAnswer(ServiceFile.Command command, ServiceConnection connection, ServicePacket packet)
    {
        int answers = 0;
        int called = _receivers.Call(
            command.PushHandler,
            packet.Data,
            result =>
            {
                answers++;
                connection.Response(packet, result);
            }
        );
        // With 0 called the caller gets NotImplemented; with 2 called and 0 answers,
        // RuntimeException, so it need not wait for its time-out.
        if (called == 0)
            connection.Response(packet, Unhandled(command), Error.NotImplemented);
        else if (answers == 0)
            connection.Response(packet, $"{command.PushHandler} failed", Error.RuntimeException);
    }
}
