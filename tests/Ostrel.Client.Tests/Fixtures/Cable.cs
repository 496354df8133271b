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
    private readonly ConcurrentQueue<(Wires Wire, TcpClient End)> _ends = new();
    private readonly int _relayPort,
        _servicePort;
    private volatile Wires _cut;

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

    [Flags]
    public enum Wires
    {
        /// <summary>To the port's services, and for a new login.</summary>
        Port = 1,

        /// <summary>Of a match.</summary>
        Relay = 2,
        All = Port | Relay,
    }

    public string Gate { get; }

    /// <summary>Each way. Bytes stay in order, as TCP keeps them.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>Up to so much more, at random.</summary>
    public TimeSpan Jitter { get; set; }

    /// <summary>Gets each frame of the relay with its length, and returns what the game receives in its place.</summary>
    public Func<byte[], byte[]>? Tamper { get; set; }

    /// <summary>Gets each frame that the game sends to the relay, likewise; none goes on for an empty one.</summary>
    public Func<byte[], byte[]>? TamperUp { get; set; }

    /// <summary>Gets each packet of the services, either way, and returns what goes on in its place; null for nothing.</summary>
    public Func<byte[], byte[]?>? Intercept { get; set; }

    public void Cut() => Cut(Wires.All);

    public void Cut(Wires which)
    {
        _cut |= which;
        foreach ((Wires wire, TcpClient end) in _ends)
            if (which.HasFlag(wire))
                end.Dispose();
    }

    public void Mend() => Mend(Wires.All);

    public void Mend(Wires which) => _cut &= ~which;

    public void Dispose()
    {
        Cut();
        _listeners.ForEach(listener => listener.Dispose());
    }

    private async Task Serve(TcpListener listener, int port)
    {
        Wires wire = port == _relayPort ? Wires.Relay : Wires.Port;
        while (true)
        {
            TcpClient game = await listener.AcceptTcpClientAsync();
            if (_cut.HasFlag(wire))
            {
                game.Dispose();
                continue;
            }
            var server = new TcpClient("127.0.0.1", port);
            game.NoDelay = server.NoDelay = true;
            _ = Carry(game, server, wire, Reader(isUp: true));
            _ = Carry(server, game, wire, Reader(isUp: false));
        }

        Func<NetworkStream, Task<byte[]>> Reader(bool isUp) =>
            port == _relayPort ? stream => ReadFrame(stream, isUp)
            : port == _servicePort ? ReadPacket
            : ReadAny;
    }

    private static async Task<byte[]> ReadAny(NetworkStream stream)
    {
        byte[] bytes = new byte[8192];
        return bytes[..await stream.ReadAtLeastAsync(bytes, 1)];
    }

    private async Task<byte[]> ReadFrame(NetworkStream stream, bool isUp)
    {
        byte[] frame = new byte[sizeof(int)];
        await stream.ReadExactlyAsync(frame);
        Array.Resize(ref frame, sizeof(int) + BitConverter.ToInt32(frame));
        await stream.ReadExactlyAsync(frame.AsMemory(sizeof(int)));
        return (isUp ? TamperUp : Tamper)?.Invoke(frame) ?? frame;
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
    private async Task Carry(TcpClient from, TcpClient to, Wires wire, Func<NetworkStream, Task<byte[]>> read)
    {
        _ends.Enqueue((wire, to));
        // It was cut while the link was being made.
        if (_cut.HasFlag(wire))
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
