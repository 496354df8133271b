using System.Diagnostics;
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
        int port;
        using (Process server = Start(out string address))
        {
            using var player = new TestPlayer(address, "survivor");
            equipped = player.Ships[^1].Id;
            player.Do("Player.SetEquipedShip", equipped);
            port = player.Place.Port;
            server.Kill();
            server.WaitForExit();
        }
        using (Process server = Start(out string address))
        {
            using var player = new TestPlayer(address, "survivor");
            Assert.Equal(equipped, WireMessage.Decode<PlayerInfo>(player.State.PlayerInfo).PlayerShipId);
            Assert.Equal(port, player.Place.Port);
            server.Kill();
            server.WaitForExit();
        }
    }

    private Process Start(out string address)
    {
        var server = Process.Start(new ProcessStartInfo("dotnet",
            [typeof(LocalServer).Assembly.Location, "--database", Path.Combine(_folder, "server.sqlite3"), "--tables", TestServer.BuiltTables]) { RedirectStandardOutput = true })!;
        const string Opening = "Ostrel server at ";
        string? line;
        do line = server.StandardOutput.ReadLine();
        while (line?.StartsWith(Opening) == false);
        Assert.NotNull(line);
        address = line[Opening.Length..line.IndexOf(". ", StringComparison.Ordinal)];
        return server;
    }
}
