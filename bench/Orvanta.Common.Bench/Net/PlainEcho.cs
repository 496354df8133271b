using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Orvanta.Common.Bench.Net;

/// <summary>
/// What the same sockets do without a protocol: frames of the same length come back as they are. Both ends read all that
/// has come, then write frame by frame, or all at once: then nothing is left to save but the calls themselves.
/// </summary>
internal static class PlainEcho
{
    public static IPEndPoint Serve(bool gather)
    {
        var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        _ = Accept(listener, gather);
        return (IPEndPoint)listener.LocalEndpoint;
    }

    /// <summary>Sends frames, so many under way at a time, and notes how long each read took to come.</summary>
    public static async Task Call(Socket socket, byte[] frame, bool gather, int count, int inFlight, List<long>? times = null)
    {
        byte[] burst = [.. Enumerable.Repeat(frame, inFlight).SelectMany(bytes => bytes)];
        byte[] received = new byte[burst.Length];
        long began = Stopwatch.GetTimestamp();
        await socket.SendAsync(burst);
        int toSend = count - inFlight;
        int rest = 0;
        for (int done = 0; done < count; )
        {
            rest += await socket.ReceiveAsync(received.AsMemory(rest));
            int frames = Frames(received.AsSpan(0, rest), out int length);
            if (frames == 0)
                continue;
            done += frames;
            received.AsSpan(length, rest - length).CopyTo(received);
            rest -= length;
            times?.Add(Stopwatch.GetTimestamp() - began);
            began = Stopwatch.GetTimestamp();
            int next = Math.Min(frames, toSend);
            toSend -= next;
            await Write(socket, burst.AsMemory(0, next * frame.Length), gather);
        }
    }

    private static async Task Accept(TcpListener listener, bool gather)
    {
        while (true)
            _ = Answer(await listener.AcceptSocketAsync(), gather);
    }

    private static async Task Answer(Socket socket, bool gather)
    {
        socket.NoDelay = true;
        byte[] buffer = new byte[64 * 1024];
        int rest = 0;
        while (await socket.ReceiveAsync(buffer.AsMemory(rest)) is var count and > 0)
        {
            rest += count;
            if (Frames(buffer.AsSpan(0, rest), out int length) == 0)
                continue;
            await Write(socket, buffer.AsMemory(0, length), gather);
            buffer.AsSpan(length, rest - length).CopyTo(buffer);
            rest -= length;
        }
    }

    private static async Task Write(Socket socket, ReadOnlyMemory<byte> frames, bool gather)
    {
        while (frames.Length > 0)
        {
            int length = gather ? frames.Length : BinaryPrimitives.ReadInt32BigEndian(frames.Span);
            await socket.SendAsync(frames[..length]);
            frames = frames[length..];
        }
    }

    private static int Frames(ReadOnlySpan<byte> received, out int length)
    {
        int frames = 0;
        for (length = 0; received.Length - length >= 4; frames++)
        {
            int next = BinaryPrimitives.ReadInt32BigEndian(received[length..]);
            if (next > received.Length - length)
                break;
            length += next;
        }
        return frames;
    }
}
