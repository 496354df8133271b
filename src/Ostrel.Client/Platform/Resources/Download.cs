using System.Text;

namespace Ostrel.Client.Platform;

/// <summary>A file on its way from a web server. The main thread looks at it whenever it likes.</summary>
public sealed class Download
{
    private const int LargestFile = 256 << 20;
    private static readonly TimeSpan s_longestSilence = TimeSpan.FromSeconds(25);
    private static readonly HttpClient s_client = new(ProxyForHttps.NewHandler()) { Timeout = System.Threading.Timeout.InfiniteTimeSpan };

    private readonly Task<byte[]> _work;
    private long _size,
        _received;

    public Download(Uri address) => _work = Task.Run(() => Fetch(address));

    /// <summary>In bytes; 0 until the server has sent it.</summary>
    public long Size => Interlocked.Read(ref _size);

    public long Received => Interlocked.Read(ref _received);

    public bool IsDone => _work.IsCompleted;

    /// <summary>Why it failed; null if it has not.</summary>
    public string? Error => _work.IsCanceled ? "the server does not answer" : _work.Exception?.GetBaseException().Message;

    public byte[] Bytes => _work.Result;

    public string Text => Encoding.UTF8.GetString(Bytes);

    private async Task<byte[]> Fetch(Uri address)
    {
        using var silence = new CancellationTokenSource(s_longestSilence);
        using HttpResponseMessage reply = await s_client
            .GetAsync(address, HttpCompletionOption.ResponseHeadersRead, silence.Token)
            .ConfigureAwait(false);
        reply.EnsureSuccessStatusCode();
        if (!ResourceList.CanTrust(reply.RequestMessage!.RequestUri!))
            throw new InvalidDataException("it was moved to an unsafe place");
        Interlocked.Exchange(ref _size, reply.Content.Headers.ContentLength ?? 0);
        using Stream stream = await reply.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
        using var bytes = new MemoryStream();
        byte[] part = new byte[81920];
        for (int count; (count = await stream.ReadAsync(part, silence.Token).ConfigureAwait(false)) > 0; )
        {
            silence.CancelAfter(s_longestSilence);
            bytes.Write(part, 0, count);
            if (bytes.Length > LargestFile)
                throw new InvalidDataException("the file is too large");
            Interlocked.Exchange(ref _received, bytes.Length);
        }
        return bytes.ToArray();
    }
}
