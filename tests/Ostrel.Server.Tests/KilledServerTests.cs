/*
 * Runs the server as a separate process on a database in a temporary folder, so that it can be
 * ended abruptly and started again on the same files. A test starts a process through Start, talks
 * to it as a player, and leaves the using block to end it. Processes must be gone before Dispose
 * deletes the folder, which is why the tests own them and not the class.
 */
using Orvanta.Common.proto;

namespace Ostrel.Server.Tests;

/// <summary>A server in a process of its own, which is killed right after it has acknowledged changes.</summary>
public sealed class KilledServerTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("ostrel-server-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void Nothing_acknowledged_is_lost_when_the_server_is_killed()
    {
        long equipped;
        using var port = new QuietPort();
        using (ServerProcess server = Start("--services", $"{port.Number}"))
        {
            using var player = new TestPlayer(server.Address, "survivor");
            // The ship must be another than the one equipped at first, or the check after the
            // restart would pass with nothing saved.
            equipped = player.Ships[^1].Id;
            player.Do("Player.SetEquipedShip", equipped);
        }
        // This start names no service port, so the port checked below must come from what the
        // first run has kept.
        using (ServerProcess server = Start())
        {
            using var player = new TestPlayer(server.Address, "survivor");
            Assert.Equal(equipped, WireMessage.Decode<PlayerInfo>(player.State.PlayerInfo).PlayerShipId);
            Assert.Equal(port.Number, player.Place.Port);
        }
    }

    [Fact]
    public void Players_hear_why_their_link_ends_when_its_terminal_is_closed()
    {
        if (OperatingSystem.IsWindows())
            return;
        using ServerProcess server = Start();
        using var player = new TestPlayer(server.Address, "friend");
        server.HangUp();
        // Once the link has stopped, nothing more can arrive, so the reason must already be among
        // the pushes received.
        Assert.True(SpinWait.SpinUntil(() => player.Connection.IsStop, 30_000));
        Assert.Equal(["server_closes"], player.Push<Instruct>().Args);
    }

    [Fact]
    public void Its_log_lies_beside_the_database_and_names_the_version()
    {
        string log = Path.Combine(_folder, "server.log");
        // File.Exists comes first because ReadAllText would throw while the log is not there yet.
        using (Start())
            Assert.True(SpinWait.SpinUntil(() => File.Exists(log) && File.ReadAllText(log).Contains(BuildVersion.Text), 60_000));
    }

    private ServerProcess Start(params string[] options) => new(Path.Combine(_folder, "server.sqlite3"), TestServer.BuiltTables, options);
}
