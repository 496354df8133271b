using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Hawser;

namespace Ostrel.Client.Battle;

/// <summary>
/// One attempt to reach the relay, and the link that comes of it. Socket threads only fill its queue; a failure and the end of the
/// link arrive there as the packets <see cref="Packet.Error"/> and <see cref="Packet.Disconnect"/>.
/// </summary>
internal sealed class TcpProtocol
{
    private static readonly TimeSpan s_connectTimeout = TimeSpan.FromSeconds(3);

    private readonly ConcurrentQueue<byte[]> _inbox = new();
    private readonly CancellationTokenSource _closed = new();
    private readonly ZonedClock _clock = Util.Clock;
    private volatile Link? _link;

    /// <param name="greeting">Sent as soon as the socket is connected.</param>
    public TcpProtocol(EndPoint relay, byte[] greeting) => _ = Connect(relay, greeting);

    /// <summary>When the greeting left, in Unix milliseconds of the device.</summary>
    public long GreetedAt { get; private set; }

    /// <summary>When the first frame came. While a map loads, the main thread may read it seconds later.</summary>
    public long AnsweredAt { get; private set; }

    public bool TryReceive(out byte[] frame) => _inbox.TryDequeue(out frame!);

    public void Send(ReadOnlySpan<byte> frames) => _link?.Send(frames);

    public void Close()
    {
        _closed.Cancel();
        _link?.Stop();
    }

    private async Task Connect(EndPoint relay, byte[] greeting)
    {
        try
        {
            using var timeout = CancellationTokenSource.CreateLinkedTokenSource(_closed.Token);
            timeout.CancelAfter(s_connectTimeout);
            Socket socket = await Util.Connect(relay, timeout.Token).ConfigureAwait(false);
            Link link = _link = new Link(socket, this) { Alias = "relay" };
            link.OnStoped += () => _inbox.Enqueue([(byte)Packet.Disconnect]);
            GreetedAt = _clock.UnixNow;
            link.Send(greeting);
            link.Start();
            if (_closed.IsCancellationRequested)
                link.Stop();
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException or ObjectDisposedException or ArgumentException)
        {
            _inbox.Enqueue(new PacketWriter().Write((byte)Packet.Error).WriteString("Unable to connect").Written.ToArray());
        }
    }

    private sealed class Link(Socket socket, TcpProtocol owner) : RelayConnection(socket)
    {
        protected override void OnFrame(ReadOnlySpan<byte> frame)
        {
            if (owner.AnsweredAt == 0)
                owner.AnsweredAt = owner._clock.UnixNow;
            owner._inbox.Enqueue(frame.ToArray());
        }
    }
}
