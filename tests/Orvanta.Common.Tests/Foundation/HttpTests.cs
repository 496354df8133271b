/*
 * Tests the HTTP helpers against a small server on a loopback socket, where the raw request and
 * the raw reply are both in the test's hands. A test starts Serve, sends its request to Address
 * and awaits the request text that Serve returns. Answers of the callback calls are awaited
 * through OnMainThread, which pumps ThreadHelper's queue meanwhile; the blocking calls return
 * theirs directly. Log lines of the whole test are gathered in _log, to show that no secret gets
 * there.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Orvanta.Common.Tests.Foundation;

public sealed class HttpTests : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free port. The real number is known only after Start, so
    /// Address is put together at each reading.
    /// </summary>
    private readonly TcpListener _server = new(IPAddress.Loopback, 0);
    private readonly List<string> _log = [];
    private readonly IDisposable _redirected;

    public HttpTests()
    {
        _redirected = Log.RedirectTo(
            (_, line) =>
            {
                // A request may log on another thread than the test's, and a List does not support
                // adding from two threads at once.
                lock (_log)
                    _log.Add(line);
            }
        );
        _server.Start();
    }

    private string Address => $"http://{_server.LocalEndpoint}/login";

    public void Dispose()
    {
        _server.Dispose();
        _redirected.Dispose();
    }

    [Fact]
    public async Task AsksJsonServicesAndLogsNoQuery()
    {
        var answer = new TaskCompletionSource<HTTP.RestResponse>();
        // The id is 2^53 + 1, which a double can't hold: a reader that went through double would
        // give 9007199254740992. The 404 shows that the body is read whatever the status.
        Task<string> served = Serve("404 Not Found", """{"id": 9007199254740993}""");
        HTTP.RestGetAsync(answer.SetResult, Address, new Dictionary<string, object> { ["type"] = "a", ["token"] = "secret" }, "{}", "POST");

        string request = await served;
        HTTP.RestResponse response = await OnMainThread(answer.Task);

        Assert.StartsWith("POST /login?type=a&token=secret HTTP/1.1", request);
        Assert.Contains("Content-Type: application/json", request);
        Assert.Equal((404, 9007199254740993), (response.Status, (long)response.Data!["id"]!));
        Assert.DoesNotContain("secret", Assert.Single(_log));
    }

    /// <summary>Whoever reads a member of such a reply would get an exception in place of it.</summary>
    [Theory]
    [InlineData("<html>")]
    [InlineData("""{"id": 1, "id": 2}""")]
    [InlineData("""{"id": ["\ud800"]}""")]
    public async Task AReplyThatIsNoSoundObjectHasNoData(string body)
    {
        var answer = new TaskCompletionSource<HTTP.RestResponse>();
        Task<string> served = Serve("200 OK", body);
        HTTP.RestGetAsync(answer.SetResult, Address, null, null, "GET");
        await served;
        // The bodies are no JSON, an object with one key twice, and an escaped half of a surrogate
        // pair inside an array. In each case the status 200 is kept and only the data is null.
        Assert.Equal(new HTTP.RestResponse(200, null), await OnMainThread(answer.Task));
    }

    [Fact]
    public async Task WithoutAReplyTheStatusIs502()
    {
        var answer = new TaskCompletionSource<HTTP.Response>();
        // Taken, so that nobody else gets it, but without anybody who listens.
        using var deaf = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        deaf.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        HTTP.GetAsync(answer.SetResult, $"http://{deaf.LocalEndPoint}/", null, "GET");
        Assert.Equal(new HTTP.Response(502, null, null), await OnMainThread(answer.Task));

        HTTP.Response? atOnce = null;
        // An address that is not HTTP is answered before GetAsync returns, so this needs no
        // pumping; a later callback would leave atOnce null here.
        HTTP.GetAsync(response => atOnce = response, "file:///etc/passwd", null, "GET");
        Assert.Equal(502, atOnce!.Status);
    }

    /// <summary>A proxy would look for the game's own server on its own machine.</summary>
    [Fact]
    public async Task PlainHttpGoesPastTheSystemsProxy()
    {
        // The proxy is the test's own server, so the request arrives there either way, and only
        // its first line tells which way it took.
        var proxy = new ProxyForHttps(new WebProxy($"{_server.LocalEndpoint}"));
        using var client = new HttpClient(new SocketsHttpHandler { Proxy = proxy });
        Task<string> served = Serve("200 OK", "");
        await client.GetStringAsync(Address);
        // A proxy is asked for the whole address.
        Assert.StartsWith("GET /login ", await served);
        // Only plain HTTP goes past the proxy; an https address still uses it.
        Assert.False(proxy.IsBypassed(new Uri("https://localhost.example")));
    }

    [Fact]
    public async Task BlockingRequestsGiveTheTextOrAnError()
    {
        // Serve has to be started before Post, which blocks this thread until the reply is there.
        Task<string> served = Serve("200 OK", "[1]");
        Assert.Equal(1, (int)HTTP.Post(Address, "secret", out string? error, "text/plain", 60)![0]!);
        Assert.Null(error);
        Assert.EndsWith("secret", await served);
        // A failing status gives null and an error code in place of the text.
        served = Serve("500 Broken", "");
        Assert.Null(HTTP.Request(Address, out error));
        Assert.Equal("E_ORDER_MARKET_CHANNEL_DOWN", error);
        await served;
        Assert.DoesNotContain(_log, line => line.Contains("secret"));
    }

    /// <summary>
    /// Runs queued callbacks on the test's thread until one of them completes the task. The yield
    /// lets other work go on between two pumps, and the last await hands over the result or throws
    /// the task's exception.
    /// </summary>
    private static async Task<T> OnMainThread<T>(Task<T> task)
    {
        while (!task.IsCompleted)
        {
            ThreadHelper.Instance.Pump();
            await Task.Yield();
        }
        return await task;
    }

    /// <summary>Answers one request and returns it.</summary>
    private async Task<string> Serve(string status, string body)
    {
        using TcpClient connection = await _server.AcceptTcpClientAsync();
        NetworkStream stream = connection.GetStream();
        byte[] buffer = new byte[4096];
        string text = "";
        // Headers and body may arrive in separate pieces, so it reads on until IsWhole agrees.
        do text += Encoding.UTF8.GetString(buffer, 0, await stream.ReadAsync(buffer));
        while (!IsWhole(text));
        // The length is counted in characters, which equals the bytes only while the bodies are
        // ASCII. Closing the connection keeps the client from sending its next request over it, as
        // each Serve accepts a connection of its own.
        await stream.WriteAsync(
            Encoding.UTF8.GetBytes($"HTTP/1.1 {status}\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n{body}")
        );
        return text;
    }

    /// <summary>
    /// A request is whole once the blank line has come and as many characters follow as
    /// Content-Length says; without that header it has no body. For "Content-Length: 6" the number
    /// starts at index 16, and "secret" completes the request.
    /// </summary>
    private static bool IsWhole(string request)
    {
        string[] parts = request.Split("\r\n\r\n", 2);
        if (parts.Length < 2)
            return false;
        string? length = parts[0].Split("\r\n").FirstOrDefault(line => line.StartsWith("Content-Length: "));
        return length is null || parts[1].Length >= int.Parse(length[16..]);
    }
}
