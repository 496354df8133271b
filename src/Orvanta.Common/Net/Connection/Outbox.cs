using System.Buffers;
using System.Net.Sockets;

namespace Orvanta.Common.Net.Connection;

/// <summary>
/// What goes out on one socket, whole and in order, from any number of threads. While one write is under way the next
/// bytes gather, so that many small packets leave in few writes; a slow peer never blocks the sender.
/// </summary>
/// <param name="onFailure">Ends the link. May be told more than once.</param>
internal sealed class Outbox(Socket socket, Action<Exception> onFailure) : IThreadPoolWorkItem
{
    /// <summary>A peer that leaves this much unread is lost.</summary>
    public const int MostWaiting = 64 * 1024 * 1024;

    /// <summary>How long the pool waits for the end of a burst: some microseconds, far less than a write costs.</summary>
    private const int MostSpins = 100;

    private readonly Lock _gate = new();
    private ByteQueue _waiting = new();
    private ByteQueue _leaving = new();
    private Exception? _failure;
    private bool _busy;

    /// <summary>
    /// Set while the sending thread is about to send more: the pool then does the writing and takes the whole burst at
    /// once. Otherwise the sender writes by itself, which is the quickest way for a single packet.
    /// </summary>
    public volatile bool MoreFollows;

    /// <exception cref="IOException">The link is broken or the peer no longer reads.</exception>
    public void Send(ReadOnlySpan<byte> bytes)
    {
        Exception? failure = Add(bytes, out bool writes);
        if (writes && MoreFollows)
        {
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
            return;
        }
        if (writes) failure = Write();
        if (failure == null) return;
        onFailure(failure);
        throw new IOException(failure.Message, failure);
    }

    void IThreadPoolWorkItem.Execute()
    {
        for (int i = 0; i < MostSpins && MoreFollows; i++) Thread.SpinWait(5);
        if (Write() is { } failure) onFailure(failure);
    }

    /// <summary>Adds to what waits and tells whether the caller has to see to the writing, because nobody else does.</summary>
    private Exception? Add(ReadOnlySpan<byte> bytes, out bool writes)
    {
        lock (_gate)
        {
            writes = false;
            if (_failure != null) return _failure;
            if (_waiting.Count + bytes.Length > MostWaiting)
                return _failure = new IOException($"{_waiting.Count} bytes wait for a peer that does not read");
            _waiting.Write(bytes);
            writes = !_busy;
            _busy = true;
            return null;
        }
    }

    /// <summary>Writes until nothing is left or the socket makes us wait; what went wrong, if anything did at once.</summary>
    private Exception? Write()
    {
        try
        {
            while (TakeWaiting())
            {
                while (_leaving.Count > 0)
                {
                    ValueTask<int> sending = socket.SendAsync(_leaving.Memory);
                    if (!sending.IsCompleted)
                    {
                        _ = WriteLater(sending);
                        return null;
                    }
                    _leaving.Skip(sending.Result);
                }
            }
            return null;
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            return Fail(e);
        }
    }

    private async Task WriteLater(ValueTask<int> sending)
    {
        Exception? failure;
        try
        {
            _leaving.Skip(await sending.ConfigureAwait(false));
            failure = Write();
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            failure = Fail(e);
        }
        if (failure != null) onFailure(failure);
    }

    private bool TakeWaiting()
    {
        if (_leaving.Count > 0) return true;
        lock (_gate)
        {
            if (_waiting.Count == 0) return _busy = false;
            (_waiting, _leaving) = (_leaving, _waiting);
            return true;
        }
    }

    private Exception Fail(Exception failure)
    {
        lock (_gate)
        {
            _waiting.Clear();
            return _failure ??= failure;
        }
    }
}
