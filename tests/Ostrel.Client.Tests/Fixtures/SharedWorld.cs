using Ostrel.Client.Tests.Data;
using Ostrel.Server;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests;

/// <summary>What the played games of one test share: the server, the clock and the log.</summary>
internal sealed class SharedWorld : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-server-").FullName;
    private readonly int _httpPort = QuietPort.Take(),
        _servicePort = QuietPort.Take(),
        _relayPort = QuietPort.Take();
    private readonly Random _random;

    /// <param name="random">The server's.</param>
    public SharedWorld(Random? random = null)
    {
        _random = random ?? Random.Shared;
        // What either end logs when the other closes the socket first, as it does when a game ends.
        Logged.Expect("receive failed", "send failed", "writer packet error", "faild io exception", "no more connected");
        StartServer();
    }

    public SharedClock Clock { get; } = new();

    public CaughtLog Logged { get; } = new();

    public List<PlayedGame> Games { get; } = [];

    public LocalServer? Server { get; private set; }

    public void StartServer() =>
        Server = LocalServer.Start(
            new ServerSettings
            {
                HttpPort = _httpPort,
                ServicePort = _servicePort,
                RelayPort = _relayPort,
                Database = Path.Combine(_folder, "server.sqlite3"),
                Tables = BuiltTables.Folder,
                Time = Clock,
                TimeZone = 8,
                HasComputerCaptains = false,
                Random = _random,
            }
        );

    public void EndServer()
    {
        Server?.Dispose();
        Server = null;
    }

    public void Dispose()
    {
        EndServer();
        Directory.Delete(_folder, recursive: true);
        Logged.Dispose();
    }
}
