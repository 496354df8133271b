using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Server.Bench;

/// <summary>A logged-in player over real sockets.</summary>
internal sealed class LoadClient(ServiceConnection connection, long id, IPEndPoint place, Task<GameGo> invitation) : IDisposable
{
    public long Id { get; } = id;

    public IPEndPoint Place { get; } = place;

    /// <summary>The first match that is made for him.</summary>
    public Task<GameGo> Invitation { get; } = invitation;

    public static async Task<JsonObject> Register(MeasuredServer server, int account)
    {
        var body = new JsonObject
        {
            ["version"] = GameConstants.ProtocolVersion,
            ["udid-account"] = new JsonObject { ["name"] = $"{account:D32}" },
        };
        using HttpResponseMessage reply = await server.Http.PostAsJsonAsync("public/login-token", body);
        return (await reply.Content.ReadFromJsonAsync<JsonObject>())!;
    }

    public static async Task<(long Id, string Token, IPEndPoint Place)> GetToken(MeasuredServer server, int account)
    {
        JsonObject login = await Register(server, account);
        JsonObject connect = (
            await server.Http.GetFromJsonAsync<JsonObject>($"account/connect-token?token={login["token"]}&playerId={login["player"]}")
        )!;
        return (long.Parse((string)login["player"]!), (string)connect["token"]!, new(IPAddress.Loopback, (int)connect["port"]!));
    }

    public static async Task<LoadClient> LogIn(MeasuredServer server, int account)
    {
        (long id, string token, IPEndPoint place) = await GetToken(server, account);
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync(place);
        var dispatcher = new PushReceiver(server.Commands) { Timeouts = new Timeout(TimeProvider.System), LogCalls = false };
        var connection = new ServiceConnection(socket, dispatcher, compress: true);
        connection.Start();
        var client = new LoadClient(connection, id, place, dispatcher.Invitation.Task);
        await client.Call("Player.Auth", token);
        return client;
    }

    /// <returns>The reply; null when the call failed.</returns>
    public Task<object?> Call(string command, object? body = null)
    {
        var reply = new TaskCompletionSource<object?>(TaskCreationOptions.RunContinuationsAsynchronously);
        if (!connection.RequestAsync<object?>(command, body, reply.SetResult, (_, _) => reply.SetResult(null)))
            reply.SetResult(null);
        return reply.Task.WaitAsync(TimeSpan.FromMinutes(1));
    }

    public void Dispose() => connection.Stop();

    private sealed class PushReceiver(ServiceFile commands) : ServiceDispatcher(commands)
    {
        public TaskCompletionSource<GameGo> Invitation { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

        protected override void Dispatch(ServiceFile.Command command, ServiceConnection connection, in ServicePacket packet)
        {
            if (packet.Data is GameGo go)
                Invitation.TrySetResult(go);
        }
    }
}
