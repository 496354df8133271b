/*
 * Shows that frames sent before the other end closed are still handled after sending has failed.
 * BusyLink holds its handler in the first frame while the far end sends a second one and closes;
 * once a send has failed and the link counts as stopped, the handler is released and must still
 * get the second frame.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Tests.Net;

public sealed class LastWordsTests
{
    [Fact]
    public async Task What_the_other_end_said_before_it_closed_is_heard_also_by_whoever_could_not_send_any_more()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var near = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await near.ConnectAsync(listener.LocalEndpoint);
        using Socket far = await listener.AcceptSocketAsync();
        var link = new BusyLink(near);
        var ended = new TaskCompletionSource();
        link.OnStoped += ended.SetResult;
        link.Start();

        far.Send(Frame(1));
        await link.IsBusy.Task.WaitAsync(TimeSpan.FromSeconds(30));
        far.Send(Frame(2));
        far.Close();
        // The first send after the close may still succeed, so it is repeated until it fails, for
        // at most 30 seconds.
        Assert.True(SpinWait.SpinUntil(() => Record.Exception(() => link.Send([3])) is IOException && link.IsStop, 30_000));
        link.GoOn.Set();

        await ended.Task.WaitAsync(TimeSpan.FromSeconds(30));
        Assert.Equal([1, 2], link.Heard);
    }

    private static byte[] Frame(byte payload)
    {
        byte[] frame = [0, 0, 0, 0, payload];
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length);
        return frame;
    }

    /// <summary>Takes its time for each frame.</summary>
    private sealed class BusyLink(Socket socket) : LengthConnection(socket)
    {
        public TaskCompletionSource IsBusy { get; } = new();

        public ManualResetEventSlim GoOn { get; } = new();

        public List<byte> Heard { get; } = [];

        protected override void HandleData(ReadOnlySpan<byte> payload)
        {
            Heard.Add(payload[0]);
            // Runs for each frame, and SetResult would throw at the second.
            IsBusy.TrySetResult();
            GoOn.Wait();
        }
    }
}
