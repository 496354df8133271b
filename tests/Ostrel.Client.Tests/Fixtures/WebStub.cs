/*
 * Serves bytes from memory on a loopback port: Answer fills Files, and the route that AddTo maps
 * looks each request up there, with 404 for a name not laid ready.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Ostrel.Server.Http;

namespace Ostrel.Client.Tests;

/// <summary>A web server that answers what a test lays ready, by the last name of the path.</summary>
public sealed class WebStub : IWebPart, IDisposable
{
    private readonly WebServer _server;

    /// <summary>
    /// Port 0 lets the system pick a free one, which Address reads back from the server.
    /// </summary>
    public WebStub() => _server = new WebServer(IPAddress.Loopback, 0, new(), this);

    public ConcurrentDictionary<string, byte[]> Files { get; } = new();

    public string Address => $"http://127.0.0.1:{_server.Port}";

    /// <summary>
    /// A second answer under the same name replaces the first.
    /// </summary>
    public void Answer(string name, string text) => Files[name] = Encoding.UTF8.GetBytes(text);

    public void AddTo(WebApplication app) =>
        app.Map(
            "/{**path}",
            (string path) => Files.TryGetValue(Path.GetFileName(path), out byte[]? file) ? Results.Bytes(file) : Results.NotFound()
        );

    public void Dispose() => _server.Dispose();
}
