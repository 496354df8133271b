using System.Reflection;

namespace Orvanta.Common.Net.Service;

/// <summary>
/// A server's side: every service of the command table is a class, such as FleetService for "Fleet", and every command a
/// public method of it with the command's name. All are found and checked when the dispatcher is made.
/// </summary>
public sealed class ClassMethodServiceDispatcher : ServiceDispatcher
{
    private const string ClassSuffix = "Service";

    private readonly Dictionary<ushort, ServiceMethod> _methods = [];

    /// <exception cref="InvalidOperationException">A public method serves no command, or does not fit its command.</exception>
    public ClassMethodServiceDispatcher(ServiceFile services, params IEnumerable<object> serviceObjects)
        : base(services)
    {
        Timeouts = new Timeout(TimeProvider.System);
        ILookup<string, ServiceFile.Command> commands = services.Commands.ToLookup(command => command.ServiceName);
        foreach (object service in serviceObjects)
        {
            string className = service.GetType().Name;
            string name = className.EndsWith(ClassSuffix) ? className[..^ClassSuffix.Length] : className;
            foreach (MethodInfo method in service.GetType().GetMethods(BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public))
            {
                if (method.DeclaringType == typeof(object) || method.IsSpecialName)
                    continue;
                ServiceFile.Command command =
                    commands[name].FirstOrDefault(command => command.Name == method.Name)
                    ?? throw new InvalidOperationException($"{className}.{method.Name} serves no command");
                _methods.Add(command.FullId, new ServiceMethod(service, method, command));
            }
        }
    }

    /// <summary>Makes the replies to commands that no method serves. Without it they are refused.</summary>
    public Func<ServiceFile.Command, object?>? AnswerUnserved { get; init; }

    /// <summary>Makes the error text for a caller when a method throws. Without it he gets the exception's message, which may reveal internals.</summary>
    public Func<Exception, string>? DescribeFailure { get; init; }

    /// <summary>The error text for a caller whose request exceeds its method's <see cref="RequestLimitsAttribute"/>.</summary>
    public string TooLargeText { get; init; } = "the request is too large";

    /// <summary>The commands of clients that no method serves.</summary>
    public IEnumerable<ServiceFile.Command> Unserved =>
        Services.Commands.Where(command => !command.IsPush && !_methods.ContainsKey(command.FullId));

    protected internal override void Dispatch(ServiceFile.Command command, ServiceConnection connection, in ServicePacket packet)
    {
        Session caller = connection.Session ?? throw new InvalidOperationException("the connection has no session");
        ServiceMethod? method = _methods.GetValueOrDefault(command.FullId);
        if (!caller.IsLoggedIn && method is not { AllowsBeforeLogin: true })
        {
            Refuse(command, connection, packet, Error.LoginFailed, $"{command.FullName} needs a login");
            return;
        }
        if (method is null && AnswerUnserved is not null)
        {
            connection.Response(packet, AnswerUnserved(command));
            return;
        }
        if (method is null)
        {
            Refuse(command, connection, packet, Error.NotImplemented, $"no method found for {command.FullName}");
            return;
        }
        if (!method.Limits.Allows(packet.Data))
        {
            Refuse(command, connection, packet, Error.PacketLengthExceeded, TooLargeText);
            return;
        }
        object? body;
        try
        {
            body = method.Convert(packet.Data);
        }
        catch (Exception wrong) when (wrong is InvalidCastException or OverflowException)
        {
            Refuse(command, connection, packet, Error.PacketReadFailed, wrong.Message);
            return;
        }
        if (LogCalls)
            Log.Default.InfoFormat("{0} {1}({2}) enters: {3}", connection.Alias, command.FullInfo, packet.Id, packet.DataDesc);
        caller.RequestId = packet.Id;
        try
        {
            object? result = method.Invoke(caller, body);
            if (result is Task<object?> later)
                _ = AnswerLater(command, connection, packet, later);
            else
                connection.Response(packet, result);
        }
        catch (ObjectDisposedException) when (connection.IsStop)
        {
            // The server closed while the call ran.
        }
        catch (Exception e)
        {
            Failed(command, connection, packet, e);
        }
    }

    private async Task AnswerLater(ServiceFile.Command command, ServiceConnection connection, ServicePacket packet, Task<object?> later)
    {
        try
        {
            connection.Response(packet, await later.ConfigureAwait(false));
        }
        catch (Exception e)
        {
            Failed(command, connection, packet, e);
        }
    }

    private void Failed(ServiceFile.Command command, ServiceConnection connection, in ServicePacket packet, Exception e)
    {
        Log.Default.ErrorFormat("service dispatcher invoke with error: {0}", e);
        Refuse(command, connection, packet, Error.RuntimeException, DescribeFailure?.Invoke(e) ?? e.Message);
    }

    private static void Refuse(
        ServiceFile.Command command,
        ServiceConnection connection,
        in ServicePacket packet,
        Error error,
        string reason
    )
    {
        Log.Default.WarnFormat("{0} {1}({2}) exits: {3} {4}", connection.Alias, command.FullInfo, packet.Id, error, reason);
        connection.Response(packet, reason, error);
    }
}
