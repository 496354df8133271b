using System.Buffers;
using System.Net.Sockets;

namespace Orvanta.Common.Net.Connection;

/// <summary>
/// What goes out on one socket, whole and in order, from any number of threads. While one write is under way the next
/// bytes gather, so that many small packets leave in few writes; a slow peer never blocks the sender.
/// </summary>
/// <param name="mostWaiting">A peer that leaves this many bytes unread is lost.</param>
/// <param name="onFailure">Ends the link.</param>
internal sealed class Outbox(Socket socket, int mostWaiting, Action<Exception> onFailure) : IThreadPoolWorkItem
{
    /// <summary>The limit where no server sets a lower one.</summary>
    public const int MostWaiting = 64 * 1024 * 1024;

    /// <summary>How long the pool waits for the end of a burst: some microseconds, no more than a write costs.</summary>
    private const int MostSpins = 100;

    private readonly Lock _gate = new();
    private ByteQueue _waiting = new();
    private ByteQueue _leaving = new();
    private volatile Exception? _failure;
    private bool _writing;
    private bool _queued;

    /// <summary>
    /// Set while the sending thread is about to send more: what it sends then leaves at the end of the burst, or from the
    /// pool if that takes long.
    /// </summary>
    public volatile bool MoreFollows;

    /// <summary>From now on nothing leaves.</summary>
    public bool HasFailed => _failure is not null;

    /// <exception cref="IOException">The link is broken or the peer no longer reads.</exception>
    public void Send(ReadOnlySpan<byte> bytes)
    {
        bool later = MoreFollows;
        bool queue = false;
        int waiting;
        lock (_gate)
        {
            waiting = _waiting.Count;
            if (_failure is null && waiting <= mostWaiting)
            {
                _waiting.Write(bytes);
                queue = later && !_writing && !_queued;
                _queued |= queue;
            }
        }
        if (waiting > mostWaiting)
            Fail(new IOException($"{waiting} bytes wait for a peer that does not read"));
        else if (queue)
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        else if (!later)
            Flush();
        if (_failure is { } failure)
            throw new IOException(failure.Message, failure);
    }

    /// <summary>Writes what waits, unless another thread is at it.</summary>
    public void Flush()
    {
        lock (_gate)
        {
            if (_writing || _waiting.Count == 0)
                return;
            _writing = true;
        }
        Write();
    }

    void IThreadPoolWorkItem.Execute()
    {
        for (int i = 0; i < MostSpins && MoreFollows; i++)
            Thread.SpinWait(5);
        lock (_gate)
            _queued = false;
        Flush();
    }

    /// <summary>Writes until nothing is left; where the socket makes us wait, it goes on by itself.</summary>
    private void Write()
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
                        return;
                    }
                    _leaving.Skip(sending.Result);
                }
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Fail(e);
        }
    }

    private async Task WriteLater(ValueTask<int> sending)
    {
        try
        {
            _leaving.Skip(await sending.ConfigureAwait(false));
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Fail(e);
            return;
        }
        Write();
    }

    private bool TakeWaiting()
    {
        if (_leaving.Count > 0)
            return true;
        lock (_gate)
        {
            if (_waiting.Count == 0)
                return _writing = false;
            (_waiting, _leaving) = (_leaving, _waiting);
            return true;
        }
    }

    private void Fail(Exception failure)
    {
        lock (_gate)
        {
            if (_failure is not null)
                return;
            _failure = failure;
            _waiting.Clear();
        }
        onFailure(failure);
    }
}
