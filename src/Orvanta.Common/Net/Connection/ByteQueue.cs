using System.Buffers;

namespace Orvanta.Common.Net.Connection;

/// <summary>Bytes on their way through a socket: added at the end, taken from the front, in one array that is reused.</summary>
internal sealed class ByteQueue : IBufferWriter<byte>
{
    private const int SmallestArray = 16 * 1024;
    private const int LargestKept = 512 * 1024;

    private byte[] _bytes = [];
    private int _start;
    private int _end;

    public int Count => _end - _start;

    public Span<byte> Span => _bytes.AsSpan(_start, Count);

    public ReadOnlyMemory<byte> Memory => _bytes.AsMemory(_start, Count);

    /// <summary>Free space at the end, at least <paramref name="sizeHint"/> bytes.</summary>
    public Memory<byte> GetMemory(int sizeHint = 0)
    {
        sizeHint = Math.Max(sizeHint, 1);
        if (_bytes.Length - _end < sizeHint)
            MakeRoom(sizeHint);
        return _bytes.AsMemory(_end);
    }

    public Span<byte> GetSpan(int sizeHint = 0) => GetMemory(sizeHint).Span;

    public void Advance(int count) => _end += count;

    /// <summary>Takes bytes from the front. An array that grew large is given back once nothing is left in it.</summary>
    public void Skip(int count)
    {
        _start += count;
        if (_start < _end)
            return;
        _start = _end = 0;
        if (_bytes.Length > LargestKept)
            _bytes = [];
    }

    /// <summary>Drops what was added after the first <paramref name="count"/> bytes.</summary>
    public void Truncate(int count) => _end = _start + count;

    public void Clear() => Skip(Count);

    private void MakeRoom(int free)
    {
        byte[] old = _bytes;
        int count = Count;
        // Growing by doubling, and only for bytes that are there: nobody makes us take memory by announcing a size.
        if ((long)count + free > old.Length / 2)
            _bytes = new byte[Math.Max(SmallestArray, checked((int)Math.Max(2L * old.Length, (long)count + free)))];
        Array.Copy(old, _start, _bytes, 0, count);
        (_start, _end) = (0, count);
    }
}
