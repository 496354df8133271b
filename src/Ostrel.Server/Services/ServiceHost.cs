using System.Net;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Accepts the clients' connections and dispatches their calls to every class whose name ends in "Service".</summary>
public sealed class ServiceHost(GameWorld world, ServerSettings settings)
{
    /// <summary>Far more than any request needs, and too little to fill the memory with.</summary>
    private const int LongestRequest = 1 << 20;

    private ServiceServer? _server;

    public ClassMethodServiceDispatcher Dispatcher { get; } =
        new(world.Tables.Commands, world.All(type => type.Name.EndsWith("Service", StringComparison.Ordinal)))
        {
            AnswerUnserved = command => Replies.Refusing(command.OutputType, nameof(Error.NotImplemented)),
            LogCalls = false,
        };

    public int Port => _server?.Local.Port ?? 0;

    /// <param name="port">0 for any that is free.</param>
    /// <returns>The port that was taken.</returns>
    public int Listen(int port)
    {
        var server = new ServiceServer(new IPEndPoint(settings.Address, port), Dispatcher, compress: true, Welcome);
        server.Start();
        _server = server;
        return Port;
    }

    public void Stop() => _server?.Stop();

    private Session Welcome(ServiceConnection connection)
    {
        connection.LongestReceived = LongestRequest;
        return new Session(connection, world.Online);
    }
}
