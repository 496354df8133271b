using Orvanta.Common.proto;
using Orvanta.Db;
using Ostrel.Content;
using Ostrel.Content.Tables;

namespace Ostrel.Server.Tests;

/// <summary>A server with the game's own tables, a file of its own and a clock that the test moves.</summary>
public sealed class TestServer : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-server-").FullName;
    private readonly List<TestPlayer> _players = [];
    private LocalServer _server;

    public TestServer(Func<ServerSettings, ServerSettings>? adjust = null)
    {
        Settings = new ServerSettings
        {
            Database = Path.Combine(_folder, "server.sqlite3"),
            Tables = BuiltTables,
            Time = Time,
            TimeZone = 8,
            Random = new Random(7),
            HasComputerCaptains = false,
        };
        Settings = adjust?.Invoke(Settings) ?? Settings;
        _server = LocalServer.Start(Settings);
    }

    /// <summary>The tables as the content build makes them. They are built when they are out of date.</summary>
    public static string BuiltTables { get; } = Build();

    /// <summary>Noon of a Monday by the server's clock.</summary>
    public TestClock Time { get; } = new(new DateTimeOffset(2027, 3, 1, 4, 0, 0, TimeSpan.Zero));

    public ServerSettings Settings { get; }

    public string Address => _server.Address;

    public LocalServer Server => _server;

    /// <param name="hasTestPurse">A new player begins with the purse of the tests, not with what the tables give.</param>
    public TestPlayer LogIn(string account = "first", bool hasTestPurse = true)
    {
        if (hasTestPurse)
            TestPurse.OpenAccount(_server.World, TestPlayer.DeviceName(account));
        var player = new TestPlayer(Address, account);
        _players.Add(player);
        return player;
    }

    /// <summary>Gives a player items, as if they had been earned.</summary>
    public void Give(TestPlayer player, params (string Item, long Amount)[] items) =>
        _server.World.Do(
            player.Id,
            owner =>
                _server.World.Grants.Give(
                    owner,
                    items.Select(item => new PlayerItem { Id = Id(item.Item), Value = item.Amount }),
                    ItemChangedReason.ReasonGmOperating
                )
        );

    /// <summary>The id of an item or ship.</summary>
    public long Id(string key) => _server.World.Tables.ItemId(key);

    /// <param name="away">For how long it is switched off.</param>
    public void Restart(TimeSpan away = default)
    {
        _server.Dispose();
        Time.Advance(away);
        _server = LocalServer.Start(Settings);
    }

    public void Dispose()
    {
        foreach (TestPlayer player in _players)
            player.Dispose();
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private static string Build()
    {
        string folder = Path.Combine(ContentBuild.FindRoot(), "out", "config");
        var build = new ContentBuild(ContentBuild.FindRoot(), folder) { DatabaseKey = DatabaseKey.ReadOrCreate(folder) };
        return build.Run([new TablesStep(), new CommandsStep()])
            ? folder
            : throw new InvalidOperationException(string.Join('\n', build.Report.Errors));
    }
}
