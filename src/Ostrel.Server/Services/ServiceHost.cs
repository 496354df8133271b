/*
 * Opens the server's port and connects it to the service classes. The dispatcher is built with the
 * host, before any connection; Listen then gives it to a new ServiceServer, which wraps each
 * connection in a Session.
 */
using System.Net;
using Microsoft.Data.Sqlite;
using Orvanta.Common.Net;
using Orvanta.Common.Net.Service;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Accepts the clients' connections and dispatches their calls to every class whose name ends in "Service".</summary>
public sealed class ServiceHost(GameWorld world, ServerSettings settings)
{
    /// <summary>
    /// Null until Listen has succeeded; until then Port is 0 and Stop does nothing.
    /// </summary>
    private ServiceServer? _server;

    /// <summary>
    /// The ending is compared with case, so renaming a service class can take its calls out of
    /// reach without a compile error.
    /// </summary>
    public ClassMethodServiceDispatcher Dispatcher { get; } =
        new(world.Tables.Commands, world.All(type => type.Name.EndsWith("Service", StringComparison.Ordinal)))
        {
            AnswerUnserved = command => Replies.Refusing(command.OutputType, nameof(Error.NotImplemented)),
            DescribeFailure = failure =>
                failure is SqliteException { SqliteErrorCode: SQLitePCL.raw.SQLITE_FULL } ? "server_disk_full" : "server_failed",
            TooLargeText = "server_request_too_large",
            LogCalls = false,
        };

    public int Port => _server?.Local.Port ?? 0;

    /// <param name="port">0 for any that is free.</param>
    /// <returns>The port that was taken.</returns>
    public int Listen(int port)
    {
        var server = new ServiceServer(
            new IPEndPoint(settings.Address, port),
            Dispatcher,
            compress: true,
            connection => new Session(connection, world.Online)
        )
        {
            Limits = settings.Limits,
        };
        // Started before it is stored: if Start throws, the field is left as it was. Port is read
        // last, because with port 0 the real number is known only after the start.
        server.Start();
        _server = server;
        return Port;
    }

    public void Stop() => _server?.Stop();
}
