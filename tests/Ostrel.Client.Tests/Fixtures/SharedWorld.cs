using Ostrel.Client.Tests.Data;
using Ostrel.Server;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests;

/// <summary>What the played games of one test share: the server, the clock and the log.</summary>
internal sealed class SharedWorld : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-server-").FullName;
    private readonly QuietPort _httpPort = new(),
        _servicePort = new(),
        _relayPort = new();

    /// <summary>What the server draws must not differ from run to run.</summary>
    private readonly Random _random = new(1);

    public SharedWorld()
    {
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
                HttpPort = _httpPort.Number,
                ServicePort = _servicePort.Number,
                RelayPort = _relayPort.Number,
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
        foreach (QuietPort port in new[] { _httpPort, _servicePort, _relayPort })
            port.Dispose();
        Directory.Delete(_folder, recursive: true);
        Logged.Dispose();
    }
}
