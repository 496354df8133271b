using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;
using Ostrel.Server;

namespace Ostrel.Client.Tests;

/// <summary>The network between a game and a server that runs on: it offers the server's ports under another loopback address.</summary>
public sealed class Cable : IDisposable
{
    private static readonly IPAddress s_near = IPAddress.Parse("127.0.0.2");

    private readonly List<TcpListener> _listeners = [];
    private readonly ConcurrentQueue<TcpClient> _ends = new();
    private readonly int _relayPort,
        _servicePort;
    private volatile bool _isCut;

    public Cable(LocalServer server)
    {
        (_relayPort, _servicePort) = (server.RelayPort, server.ServicePort);
        int web = IPEndPoint.Parse(server.Address).Port;
        Gate = $"{s_near}:{web}";
        foreach (int port in new[] { web, server.ServicePort, server.RelayPort })
        {
            var listener = new TcpListener(s_near, port);
            listener.Start();
            _listeners.Add(listener);
            _ = Task.Run(() => Serve(listener, port));
        }
    }

    public string Gate { get; }

    /// <summary>Each way. Bytes stay in order, as TCP keeps them.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>Up to so much more, at random.</summary>
    public TimeSpan Jitter { get; set; }

    /// <summary>Gets each frame of the relay with its length, and returns what the game receives in its place.</summary>
    public Func<byte[], byte[]>? Tamper { get; set; }

    /// <summary>Gets each packet of the services, either way, and returns what goes on in its place; null for nothing.</summary>
    public Func<byte[], byte[]?>? Intercept { get; set; }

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
            game.NoDelay = server.NoDelay = true;
            _ = Carry(game, server, port == _servicePort ? ReadPacket : ReadAny);
            _ = Carry(
                server,
                game,
                port == _relayPort ? ReadFrame
                    : port == _servicePort ? ReadPacket
                    : ReadAny
            );
        }
    }

    private static async Task<byte[]> ReadAny(NetworkStream stream)
    {
        byte[] bytes = new byte[8192];
        return bytes[..await stream.ReadAtLeastAsync(bytes, 1)];
    }

    private async Task<byte[]> ReadFrame(NetworkStream stream)
    {
        byte[] frame = new byte[sizeof(int)];
        await stream.ReadExactlyAsync(frame);
        Array.Resize(ref frame, sizeof(int) + BitConverter.ToInt32(frame));
        await stream.ReadExactlyAsync(frame.AsMemory(sizeof(int)));
        return Tamper?.Invoke(frame) ?? frame;
    }

    private async Task<byte[]> ReadPacket(NetworkStream stream)
    {
        byte[] packet = new byte[sizeof(int)];
        await stream.ReadExactlyAsync(packet);
        Array.Resize(ref packet, BinaryPrimitives.ReadInt32BigEndian(packet));
        await stream.ReadExactlyAsync(packet.AsMemory(sizeof(int)));
        return Intercept is { } change ? change(packet) ?? [] : packet;
    }

    /// <summary>Ends with an exception when either end closes; what is under way is delivered first.</summary>
    private async Task Carry(TcpClient from, TcpClient to, Func<NetworkStream, Task<byte[]>> read)
    {
        _ends.Enqueue(to);
        // It was cut while the link was being made.
        if (_isCut)
            to.Dispose();
        var underWay = Channel.CreateUnbounded<(long SentAt, TimeSpan Takes, byte[] Bytes)>();
        _ = Deliver(underWay.Reader, to);
        try
        {
            while (await read(from.GetStream()) is var bytes)
                underWay.Writer.TryWrite((Stopwatch.GetTimestamp(), Delay + Jitter * Random.Shared.NextDouble(), bytes));
        }
        finally
        {
            underWay.Writer.Complete();
        }
    }

    private static async Task Deliver(ChannelReader<(long SentAt, TimeSpan Takes, byte[] Bytes)> underWay, TcpClient to)
    {
        using (to)
            await foreach ((long sentAt, TimeSpan takes, byte[] bytes) in underWay.ReadAllAsync())
            {
                if (takes - Stopwatch.GetElapsedTime(sentAt) is { Ticks: > 0 } left)
                    await Task.Delay(left);
                await to.GetStream().WriteAsync(bytes);
            }
    }
}
