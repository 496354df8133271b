using System.Buffers;
using System.Net.Sockets;

namespace Orvanta.Common.Net.Connection;

/// <summary>
/// What goes out on one socket, whole and in order, from any number of threads. While one write is under way the next
/// bytes gather, so that many small packets leave in few writes; a slow peer never blocks the sender.
/// </summary>
internal sealed class Outbox(Socket socket, Action<Exception> onFailure) : IThreadPoolWorkItem
{
    /// <summary>A peer that leaves this much unread is lost.</summary>
    public const int MostWaiting = 64 * 1024 * 1024;

    private readonly Lock _gate = new();
    private ByteQueue _waiting = new();
    private ByteQueue _leaving = new();
    private Exception? _failure;
    private bool _busy;

    /// <summary>
    /// Set while the sending thread is about to send more: the pool then does the writing and takes several packets at
    /// once. Otherwise the sender writes by itself, which is the quickest way for a single packet.
    /// </summary>
    public bool MoreFollows { get; set; }

    /// <exception cref="IOException">The link is broken or the peer no longer reads.</exception>
    public void Send(ReadOnlySpan<byte> bytes)
    {
        lock (_gate)
        {
            if (_failure == null && _waiting.Count + bytes.Length > MostWaiting)
                _failure = new IOException($"{_waiting.Count} bytes wait for a peer that does not read");
            if (_failure != null) throw new IOException(_failure.Message, _failure);
            _waiting.Write(bytes);
            if (_busy) return;
            _busy = true;
        }
        if (MoreFollows) ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        else if (Write() is { } failure) throw new IOException(failure.Message, failure);
    }

    void IThreadPoolWorkItem.Execute()
    {
        if (Write() is { } failure) onFailure(failure);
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
