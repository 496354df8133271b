using System.Buffers;
using System.IO.Compression;
using Orvanta.Common.Net.Connection;

namespace Orvanta.Common.Net.Service;

/// <summary>Raw deflate for long bodies.</summary>
internal static class Deflated
{
    /// <summary>Nothing the game sends is nearly as long; a small frame that grows beyond it is an attack.</summary>
    public const int LongestBody = 64 * 1024 * 1024;

    private static readonly ZLibCompressionOptions s_level = new() { CompressionLevel = 6 };

    /// <summary>Replaces everything from <paramref name="start"/> on by its deflated form.</summary>
    public static void Pack(ByteQueue frame, int start)
    {
        using var packed = new MemoryStream();
        using (var deflate = new DeflateStream(packed, s_level, leaveOpen: true))
            deflate.Write(frame.Span[start..]);
        frame.Truncate(start);
        frame.Write(packed.GetBuffer().AsSpan(0, (int)packed.Length));
    }

    /// <exception cref="InvalidDataException">The bytes are not deflated, or far too many come out of them.</exception>
    public static object? Read(ReadOnlySpan<byte> packed, BodyType type, Type? message, int longest = LongestBody)
    {
        var body = new ByteQueue();
        using var inflate = new DeflateStream(new MemoryStream(packed.ToArray()), CompressionMode.Decompress);
        while (inflate.Read(body.GetSpan()) is var count and > 0)
        {
            body.Advance(count);
            if (body.Count > longest)
                throw new InvalidDataException($"more than {longest} bytes come out of a body");
        }
        return Body.Read(body.Span, type, message);
    }
}
