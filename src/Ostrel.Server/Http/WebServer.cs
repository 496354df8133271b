using System.Net;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Orvanta.Common.Net;

namespace Ostrel.Server.Http;

/// <summary>Serves web requests. Its parts add the routes.</summary>
public sealed class WebServer : IDisposable
{
    private const int LargestRequest = 64 * 1024;

    private readonly WebApplication _app;

    /// <param name="port">0 for any that is free.</param>
    /// <exception cref="IOException">The port is taken.</exception>
    public WebServer(IPAddress address, int port, ConnectionLimits limits, params IEnumerable<IWebPart> parts)
    {
        // An empty builder reads no settings, watches no folders and logs nothing: requests carry tokens in their addresses.
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Services.AddRoutingCore().AddSingleton<IHostLifetime, Guest>();
        builder
            .WebHost.UseKestrelCore()
            .ConfigureKestrel(options =>
            {
                options.AddServerHeader = false;
                options.Limits.MaxRequestBodySize = LargestRequest;
                options.Limits.KeepAliveTimeout = options.Limits.RequestHeadersTimeout = limits.LoginDeadline;
                var gate = new ConnectionGate(limits);
                options.Listen(address, port, listener => listener.Use(next => connection => Admit(gate, connection, next)));
            });
        _app = builder.Build();
        _app.Use(
            (context, next) =>
            {
                // The web has no login: a first whole request counts as one, and the keep-alive time-out takes over.
                context.Features.Get<ConnectionGate.Ticket>()!.LoggedIn();
                return next(context);
            }
        );
        _app.Use(LogFailure);
        foreach (IWebPart part in parts)
            part.AddTo(_app);
        using IDisposable throttle = new LogThrottle().Apply();
        _app.StartAsync().GetAwaiter().GetResult();
    }

    public int Port => new Uri(_app.Urls.First()).Port;

    /// <summary>A reply with these members. The server's replies are small, so a node tree is light enough.</summary>
    public static IResult Json(JsonObject reply) => Results.Text(reply.ToJsonString(), "application/json");

    /// <summary>The request's body; null unless it is a JSON object with unique keys and valid Unicode throughout.</summary>
    public static async Task<JsonObject?> ReadJson(HttpRequest request)
    {
        try
        {
            JsonNode? body = await JsonNode.ParseAsync(request.Body);
            Orvanta.Common.Json.ReadThrough(body);
            return body as JsonObject;
        }
        catch (Exception malformed) when (malformed is JsonException or ArgumentException or InvalidOperationException)
        {
            return null;
        }
    }

    public void Dispose() => _app.DisposeAsync().AsTask().GetAwaiter().GetResult();

    /// <summary>Without the address's query, which may hold a token.</summary>
    private static async Task LogFailure(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (Exception failure) when (failure is not (BadHttpRequestException or OperationCanceledException))
        {
            Log.Default.ErrorFormat("The web request {0} failed: {1}", context.Request.Path, failure);
            throw;
        }
    }

    private static async Task Admit(ConnectionGate gate, ConnectionContext connection, ConnectionDelegate next)
    {
        using ConnectionGate.Ticket? ticket = gate.Admit(((IPEndPoint)connection.RemoteEndPoint!).Address, connection.Abort);
        if (ticket is null)
            return;
        connection.Features.Set(ticket);
        await next(connection);
    }

    /// <summary>The usual lifetime swallows the signals that are meant to end the program around the server.</summary>
    private sealed class Guest : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}

/// <summary>A group of routes. Implementing it is enough to be found.</summary>
public interface IWebPart
{
    void AddTo(WebApplication app);
}
