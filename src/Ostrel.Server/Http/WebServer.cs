using System.Net;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Ostrel.Server.Http;

/// <summary>Serves web requests. What it answers, its parts add.</summary>
public sealed class WebServer : IDisposable
{
    private const int LargestRequest = 64 * 1024;

    private readonly WebApplication _app;

    /// <param name="port">0 for any that is free.</param>
    /// <exception cref="IOException">The port is taken.</exception>
    public WebServer(IPAddress address, int port, params IEnumerable<IWebPart> parts)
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
                options.Listen(address, port);
            });
        _app = builder.Build();
        foreach (IWebPart part in parts)
            part.AddTo(_app);
        _app.StartAsync().GetAwaiter().GetResult();
    }

    public int Port => new Uri(_app.Urls.First()).Port;

    /// <summary>An answer with these members. The server's replies are small, so a node tree is light enough.</summary>
    public static IResult Json(JsonObject reply) => Results.Text(reply.ToJsonString(), "application/json");

    public void Dispose() => _app.DisposeAsync().AsTask().GetAwaiter().GetResult();

    /// <summary>The usual lifetime swallows the signals that are meant to end the program around the server.</summary>
    private sealed class Guest : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}

/// <summary>Some of what a web server answers. Implementing it is enough to be found.</summary>
public interface IWebPart
{
    void AddTo(WebApplication app);
}
