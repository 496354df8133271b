using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;

namespace Orvanta.Common.Net;

/// <summary>
/// Measures the delay to a peer. A ping is a number of 4 bytes, a byte that distinguishes request and echo, and zeros as payload;
/// the peer sends it back as an echo.
/// </summary>
/// <param name="timeout">Milliseconds after which a ping is given up.</param>
/// <param name="sender">Sends a packet to an end point; none is the one peer of a connection or a client.</param>
public sealed class Pinger(long timeout, TimerManager timers, Action<byte[], EndPoint?> sender)
{
    public const int HEAD_SIZE = 5;
    private const int LargestPayload = 500;

    private readonly ConcurrentDictionary<uint, Callback> _callbacks = new();
    private readonly CycleCounter _counter = new(0, uint.MaxValue);

    private long Now => timers.Time.GetUtcNow().ToUnixTimeMilliseconds();

    /// <param name="payload">Bytes to carry, at most 500.</param>
    /// <param name="onPing">Called with half the time until the echo in milliseconds, or -1 when none came in time.</param>
    public void Ping(int payload, Action<long> onPing)
    {
        if (payload is < 0 or > LargestPayload)
        {
            Log.Default.ErrorFormat("payerload illegal {0}", payload);
            return;
        }
        uint number = (uint)_counter.Next;
        byte[] packet = new byte[HEAD_SIZE + payload];
        BinaryPrimitives.WriteUInt32BigEndian(packet, number);
        long timer = timers.AddAt(
            Now + timeout,
            (_, _) =>
            {
                if (_callbacks.TryRemove(number, out _))
                    onPing(-1);
            }
        );
        _callbacks[number] = new Callback(Now, onPing, timer);
        sender(packet, null);
    }

    /// <summary>Handles a packet that came from a peer.</summary>
    public void Handle(byte[] data, EndPoint remote)
    {
        if (data.Length < HEAD_SIZE)
        {
            Log.Default.WarnFormat("error data size {0}", data.Length);
        }
        else if (data[HEAD_SIZE - 1] == 0)
        {
            data[HEAD_SIZE - 1] = 1;
            Log.Default.InfoFormat("ping {0} from {1}", data.Length - HEAD_SIZE, remote);
            sender(data, remote);
        }
        else if (BinaryPrimitives.ReadUInt32BigEndian(data) is var number && _callbacks.TryRemove(number, out Callback? ping))
        {
            timers.Remove(ping.TimeoutKey);
            ping.OnPing((Now - ping.StartedAt) / 2);
        }
        else
        {
            Log.Default.WarnFormat("callback not found for {0}", number);
        }
    }

    private sealed record Callback(long StartedAt, Action<long> OnPing, long TimeoutKey);
}
