using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Service;
using Ostrel.Server.Accounts;
using Ostrel.Server.Http;
using Ostrel.Server.Services;
using Ostrel.Server.Shop;
using Ostrel.Server.Store;
using Ostrel.Server.Tables;
using Ostrel.Server.World;

namespace Ostrel.Server;

/// <summary>A whole game server in this process: web requests, service calls, and everything that players own.</summary>
public sealed class LocalServer : IDisposable
{
    /// <summary>Far more than any request needs, and too little to fill the memory with.</summary>
    private const int LongestRequest = 1 << 20;

    /// <summary>Ends what was opened, the last first.</summary>
    private readonly Stack<Action> _endings;

    private readonly ServiceServer _services;

    private LocalServer(ServerSettings settings, Stack<Action> endings)
    {
        _endings = endings;
        var store = new GameStore(settings.Database);
        endings.Push(store.Dispose);
        var tables = new GameTables(settings.Tables);
        endings.Push(tables.Dispose);
        var clock = new ServerClock(settings.Time) { Zone = settings.TimeZone };
        World = new GameWorld(store, tables, clock, settings.Random);
        var accounts = new AccountOffice(store, World, settings.ServerId);
        var orders = new OrderOffice(World, settings.ServerId, settings.PlayMoney);
        Dispatcher = new ClassMethodServiceDispatcher(tables.Commands, AllServices.Make(World, accounts, orders, settings.Notice))
        {
            AnswerUnserved = command => Replies.Refusing(command.OutputType, nameof(Orvanta.Common.Net.Error.NotImplemented)),
            LogCalls = false,
        };

        // Who is cut off by a restart finds the server where it was.
        Ports last = store.Do(work => work.Get<Ports>(GameStore.Shared) with { });
        _services = Open(
            settings.ServicePort,
            last.Services,
            port =>
            {
                var server = new ServiceServer(new IPEndPoint(settings.Address, port), Dispatcher, compress: true, Welcome);
                server.Start();
                return server;
            }
        );
        endings.Push(_services.Stop);
        WebServer web = Open(
            settings.HttpPort,
            last.Web,
            port => new WebServer(
                settings.Address,
                port,
                new GatePart(settings),
                new AccountPart(settings, accounts, tables, () => ServicePort),
                new ResourcePart(settings, tables.DatabasePath),
                new PaymentPart(World, orders),
                new WordFilterPart(World.Words),
                new RedDotPart(World)
            )
        );
        endings.Push(web.Dispose);
        store.Do(work =>
        {
            var ports = work.Get<Ports>(GameStore.Shared);
            return (ports.Services, ports.Web) = (_services.Local.Port, web.Port);
        });
        Address = $"{settings.Address}:{web.Port}";
    }

    /// <summary>Where clients find the list of servers, as "host:port".</summary>
    public string Address { get; }

    public int ServicePort => _services.Local.Port;

    public GameWorld World { get; }

    internal ClassMethodServiceDispatcher Dispatcher { get; }

    /// <exception cref="IOException">A port of the settings is taken, or another server uses the same file.</exception>
    /// <exception cref="System.Data.Common.DbException">The file is damaged.</exception>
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

    public void Dispose() => End(_endings);

    private static void End(Stack<Action> endings)
    {
        while (endings.TryPop(out Action? end))
            end();
    }

    private Session Welcome(ServiceConnection connection)
    {
        connection.LongestReceived = LongestRequest;
        return new Session(connection, World.Online);
    }

    private static T Open<T>(int wanted, int last, Func<int, T> open)
    {
        if (wanted != 0 || last == 0)
            return open(wanted);
        try
        {
            return open(last);
        }
        catch (Exception taken) when (taken is IOException or SocketException)
        {
            return open(0);
        }
    }

    private sealed record Ports
    {
        public int Services { get; set; }

        public int Web { get; set; }
    }
}
