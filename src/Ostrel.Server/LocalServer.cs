using System.Net;
using System.Net.Sockets;
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Captains;
using Ostrel.Server.Http;
using Ostrel.Server.Services;
using Ostrel.Server.Store;
using Ostrel.Server.Tables;
using Ostrel.Server.World;

namespace Ostrel.Server;

/// <summary>A whole game server in this process: web requests, service calls, and everything that players own.</summary>
public sealed class LocalServer : IDisposable
{
    /// <summary>Ends what was opened, the last first.</summary>
    private readonly Stack<Action> _endings;

    private LocalServer(ServerSettings settings, Stack<Action> endings)
    {
        _endings = endings;
        var tables = new GameTables(settings.Tables);
        endings.Push(tables.Dispose);
        // It closes before the tables, and waits for a transaction that still reads them.
        var store = new GameStore(settings.Database, settings.Time);
        endings.Push(store.Dispose);
        var clock = new ZonedClock(settings.Time) { Zone = settings.TimeZone ?? SavedZone.ReadOrChoose(store, settings.Time) };
        World = new GameWorld(settings, store, tables, clock);

        // Who is cut off by a restart finds the server where it was.
        Ports last = store.Do(work => work.Get<Ports>(GameStore.Shared) with { });
        RelayServer relay = World.Get<RelayServer>();
        RelayPort = Open(new(settings.Address, settings.RelayPort), last.Relay, relay.Listen);
        endings.Push(relay.Stop);
        ServiceHost services = World.Get<ServiceHost>();
        ServicePort = Open(new(settings.Address, settings.ServicePort), last.Services, services.Listen);
        endings.Push(services.Stop);
        WebServer web = Open(
            new(settings.Address, settings.HttpPort),
            last.Web,
            port => new WebServer(settings.Address, port, settings.Limits, World.All<IWebPart>())
        );
        endings.Push(web.Dispose);
        store.Do(work =>
        {
            Ports ports = work.Get<Ports>(GameStore.Shared);
            return (ports.Services, ports.Web, ports.Relay) = (ServicePort, web.Port, RelayPort);
        });
        Address = $"{settings.Address}:{web.Port}";
        if (settings.HasComputerCaptains)
        {
            ComputerCaptains captains = World.Get<ComputerCaptains>();
            endings.Push(captains.Dispose);
            captains.SignOn();
        }
        store.File.Copies.Keep();
        RestoredFrom = store.File.RestoredFrom;
    }

    /// <summary>Where clients find the list of servers, as "host:port".</summary>
    public string Address { get; }

    public int ServicePort { get; }

    public int RelayPort { get; }

    public GameWorld World { get; }

    /// <inheritdoc cref="SaveFile.RestoredFrom"/>
    public DateTimeOffset? RestoredFrom { get; }

    /// <exception cref="SaveException">The saved game can't be opened.</exception>
    /// <exception cref="IOException">A port or the address of the settings can't be used.</exception>
    public static LocalServer Start(ServerSettings? settings = null)
    {
        var endings = new Stack<Action>();
        try
        {
            return new LocalServer(settings ?? new ServerSettings(), endings);
        }
        catch
        {
            // The next try would find the file in use.
            End(endings);
            throw;
        }
    }

    /// <summary>Tells all players why their links are about to close.</summary>
    public void AnnounceEnd() =>
        World.Online.PushAll(Commands.System.Instruct, new Instruct { Action = "alarm", Args = { "server_closes" } });

    public void Dispose() => End(_endings);

    private static void End(Stack<Action> endings)
    {
        while (endings.TryPop(out Action? end))
            end();
    }

    private static T Open<T>(IPEndPoint wanted, int last, Func<int, T> open)
    {
        try
        {
            return open(wanted.Port == 0 ? last : wanted.Port);
        }
        catch (Exception taken) when (taken is IOException or SocketException)
        {
            return wanted.Port == 0 && last != 0
                ? Open(wanted, last: 0, open)
                : throw taken as IOException ?? new IOException($"{taken.Message} ({wanted})", taken);
        }
    }

    [SavedAs("Ports")]
    private sealed record Ports
    {
        public int Services { get; set; }

        public int Web { get; set; }

        public int Relay { get; set; }
    }
}
