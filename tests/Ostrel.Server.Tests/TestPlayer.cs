using System.Net;
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using System.Xml.Linq;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Tests;

/// <summary>A client as the server sees one: it logs in over HTTP, then calls over its own link and keeps what is pushed.</summary>
public sealed class TestPlayer : IDisposable
{
    private static readonly ServiceFile s_commands = new(
        "commands",
        XElement.Load(Path.Combine(TablesFolder.Find(), "common-service.xml"))
    );

    private readonly HttpClient _http = new();
    private readonly List<(string Command, object? Body)> _pushes = [];
    private ServiceClient _client = null!;

    public TestPlayer(string address, string account)
    {
        _http.BaseAddress = new Uri($"http://{address}/");
        JsonObject login = Post(
            "public/login-token",
            new JsonObject
            {
                ["version"] = GameConstants.ProtocolVersion,
                ["udid-account"] = new JsonObject { ["name"] = DeviceName(account) },
            }
        );
        Assert.True((bool)login["success"]!, login.ToJsonString());
        Id = long.Parse((string)login["player"]!);
        JsonObject connect = Get($"account/connect-token?type=service&token={login["token"]}&playerId={Id}");
        Assert.True((bool)connect["success"]!, connect.ToJsonString());
        Place = new IPEndPoint(IPAddress.Parse((string)connect["host"]!), (int)connect["port"]!);
        Token = (string)connect["token"]!;
        Connect();
        State = Call<PlayerAuthResponse>("Player.Auth", Token);
        Assert.True(State.Success, State.Notice);
    }

    public long Id { get; }

    public string Token { get; }

    public IPEndPoint Place { get; }

    public PlayerAuthResponse State { get; }

    public ServiceConnection Connection => _client.Connection!;

    public List<PlayerShip> Ships => Call<PlayerShips>("Player.GetPlayerShips", "").Ships;

    public List<PlayerSailor> Sailors => Call<PlayerSailors>("Player.GetPlayerSailors", "").Sailors;

    /// <summary>Pads a test's short name to the length of a device's secret.</summary>
    public static string DeviceName(string account) => account.PadRight(32, '.');

    /// <summary>What was pushed since the last look, with all that the server had sent until now.</summary>
    public IReadOnlyList<(string Command, object? Body)> TakePushes()
    {
        CatchUp();
        lock (_pushes)
        {
            var taken = _pushes.ToList();
            _pushes.Clear();
            return taken;
        }
    }

    /// <summary>The last push of a kind since the last look; waits for one that the server has still to send.</summary>
    public T Push<T>()
    {
        T? push = default;
        Assert.True(
            SpinWait.SpinUntil(() => (push = TakePushes().Select(push => push.Body).OfType<T>().LastOrDefault()) is not null, 30_000),
            $"no push of {typeof(T).Name}"
        );
        return push!;
    }

    public long Count(long item) => Call<PlayerItems>("Player.GetPlayerItems", "").Items.Find(held => held.Id == item)?.Value ?? 0;

    public T Call<T>(string command, object? body = null) => Connection.Request<T>(command, body);

    /// <summary>Calls what must be done.</summary>
    public void Do(string command, object? body = null)
    {
        SimpleResponse reply = Call<SimpleResponse>(command, body);
        Assert.True(reply.Success, $"{command}: {reply.Error}");
    }

    /// <summary>Calls what must be refused, and gives the reason.</summary>
    public string? Refused(string command, object? body = null)
    {
        SimpleResponse reply = Call<SimpleResponse>(command, body);
        Assert.False(reply.Success, command);
        return reply.Error;
    }

    /// <summary>A new link to where the last one went.</summary>
    public void Connect()
    {
        _client?.Stop();
        _client = new ServiceClient(
            Place,
            new Receiver(this)
            {
                Timeouts = new Timeout(TimeProvider.System),
                LogCalls = false,
                MainThread = null,
            },
            compress: true
        );
        var opened = new TaskCompletionSource<Exception?>();
        _client.Start(opened.SetResult);
        long limit = Environment.TickCount64 + 30_000;
        while (!opened.Task.IsCompleted && Environment.TickCount64 < limit)
        {
            // Tests that run side by side share the queue, which one thread at a time may empty.
            lock (s_commands)
                ThreadHelper.Instance.Pump();
            Thread.Yield();
        }
        Assert.True(opened.Task.IsCompleted, "no link within 30 s");
        if (opened.Task.Result is { } failure)
            throw failure;
    }

    public JsonObject Get(string address) => _http.GetFromJsonAsync<JsonObject>(address).Result!;

    public byte[] Download(string address) => _http.GetByteArrayAsync(address).Result;

    public JsonObject Post(string address, JsonObject body) =>
        _http.PostAsJsonAsync(address, body).Result.Content.ReadFromJsonAsync<JsonObject>().Result!;

    public void Dispose()
    {
        _client.Stop();
        _http.Dispose();
    }

    /// <summary>Whatever was pushed before a call arrives before its reply. A link that has ended brings nothing more.</summary>
    private void CatchUp()
    {
        var replied = new TaskCompletionSource();
        if (Connection.RequestAsync<object>("System.Timestamp", 0L, _ => replied.SetResult(), (_, _) => replied.SetResult()))
            Assert.True(SpinWait.SpinUntil(() => replied.Task.IsCompleted || Connection.IsStop, 30_000), "no reply within 30 s");
    }

    private sealed class Receiver(TestPlayer player) : ServiceDispatcher(s_commands)
    {
        protected override void Dispatch(ServiceFile.Command command, ServiceConnection connection, in ServicePacket packet)
        {
            lock (player._pushes)
                player._pushes.Add((command.FullName, packet.Data));
        }
    }
}
