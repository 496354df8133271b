using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Service;
using Ostrel.Server.Accounts;
using Ostrel.Server.Http;
using Ostrel.Server.Services;
using Ostrel.Server.Shop;
using Ostrel.Server.Social;
using Ostrel.Server.Store;
using Ostrel.Server.Tables;
using Ostrel.Server.World;

namespace Ostrel.Server;

/// <summary>A whole game server in this process: web requests, service calls, and everything that players own.</summary>
public sealed class LocalServer : IDisposable
{
    /// <summary>Far more than any request needs, and too little to fill the memory with.</summary>
    private const int LongestRequest = 1 << 20;

    private readonly GameTables _tables;
    private readonly GameStore _store;
    private readonly ServiceServer _services;
    private readonly WebServer _web;

    private LocalServer(ServerSettings settings)
    {
        _store = new GameStore(settings.Database);
        _tables = new GameTables(settings.Tables);
        var clock = new ServerClock(settings.Time) { Zone = settings.TimeZone };
        World = new GameWorld(_store, _tables, clock, settings.Random);
        var accounts = new AccountOffice(_store, World, settings.ServerId);
        var orders = new OrderOffice(World, settings.ServerId, settings.PlayMoney);
        var filter = new WordFilter(settings.ForbiddenWords);
        Dispatcher = new ClassMethodServiceDispatcher(_tables.Commands, AllServices.Make(World, accounts, orders, filter, settings.Notice))
        {
            AnswerUnserved = command => Replies.Refusing(command.OutputType, nameof(Orvanta.Common.Net.Error.NotImplemented)),
            LogCalls = false,
        };

        // Who is cut off by a restart finds the server where it was.
        Ports last = _store.Do(work => work.Get<Ports>(GameStore.Shared) with { });
        _services = Open(settings.ServicePort, last.Services, port =>
        {
            var server = new ServiceServer(new IPEndPoint(settings.Address, port), Dispatcher, compress: true, Welcome);
            server.Start();
            return server;
        });
        _web = Open(settings.HttpPort, last.Web, port => new WebServer(settings.Address, port,
            new GatePart(settings), new AccountPart(settings, accounts, _tables, () => ServicePort),
            new ResourcePart(settings, _tables.DatabasePath), new PaymentPart(World, orders),
            new WordFilterPart(filter), new RedDotPart(World)));
        _store.Do(work =>
        {
            var ports = work.Get<Ports>(GameStore.Shared);
            return (ports.Services, ports.Web) = (_services.Local.Port, _web.Port);
        });
        Address = $"{settings.Address}:{_web.Port}";
    }

    /// <summary>Where clients find the list of servers, as "host:port".</summary>
    public string Address { get; }

    public int ServicePort => _services.Local.Port;

    public GameWorld World { get; }

    internal ClassMethodServiceDispatcher Dispatcher { get; }

    /// <exception cref="IOException">A port of the settings is taken, or another server uses the same file.</exception>
    public static LocalServer Start(ServerSettings? settings = null) => new(settings ?? new ServerSettings());

    public void Dispose()
    {
        _web.Dispose();
        _services.Stop();
        _store.Dispose();
        _tables.Dispose();
    }

    private Session Welcome(ServiceConnection connection)
    {
        connection.LongestReceived = LongestRequest;
        return new Session(connection, World.Online);
    }

    private static T Open<T>(int wanted, int last, Func<int, T> open)
    {
        if (wanted != 0 || last == 0) return open(wanted);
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
