using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Ostrel.Server;

namespace Ostrel.Client.Tests;

/// <summary>The network between a game and a server that runs on: it offers the server's ports under another loopback address.</summary>
public sealed class Cable : IDisposable
{
    private static readonly IPAddress s_near = IPAddress.Parse("127.0.0.2");

    private readonly List<TcpListener> _listeners = [];
    private readonly ConcurrentQueue<TcpClient> _ends = new();
    private volatile bool _isCut;

    public Cable(LocalServer server)
    {
        int web = IPEndPoint.Parse(server.Address).Port;
        Gate = $"{s_near}:{web}";
        foreach (int port in new[] { web, server.ServicePort })
        {
            var listener = new TcpListener(s_near, port);
            listener.Start();
            _listeners.Add(listener);
            _ = Task.Run(() => Serve(listener, port));
        }
    }

    public string Gate { get; }

    public void Cut()
    {
        _isCut = true;
        while (_ends.TryDequeue(out TcpClient? end))
            end.Dispose();
    }

    public void Mend() => _isCut = false;

    public void Dispose()
    {
        Cut();
        _listeners.ForEach(listener => listener.Dispose());
    }

    private async Task Serve(TcpListener listener, int port)
    {
        while (true)
        {
            TcpClient game = await listener.AcceptTcpClientAsync();
            if (_isCut)
            {
                game.Dispose();
                continue;
            }
            var server = new TcpClient("127.0.0.1", port);
            _ = Carry(game, server);
            _ = Carry(server, game);
        }
    }

    private async Task Carry(TcpClient from, TcpClient to)
    {
        _ends.Enqueue(to);
        using (to)
            await from.GetStream().CopyToAsync(to.GetStream());
    }
}
