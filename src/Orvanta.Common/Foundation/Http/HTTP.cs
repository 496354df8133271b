using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvanta.Common;

/// <summary>
/// Requests to web services. The asynchronous ones call back on the main thread, exactly once and never with an exception; the others block
/// their caller and are for servers. Addresses are logged without their queries and bodies as their length: both carry login tokens.
/// </summary>
public static partial class HTTP
{
    public const int DefaultTimeout = 25_000;
    private const int BadGateway = 502;

    private static readonly HttpClient s_client = new(ProxyForHttps.NewHandler())
    {
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
        MaxResponseContentBufferSize = 64 << 20,
    };

    /// <summary>Sends a request and hands its result to <paramref name="action"/>: status 502 when no reply came.</summary>
    /// <param name="requestMdifier">May set headers on the prepared request.</param>
    public static void GetAsync(
        Action<Response> action,
        string url,
        byte[]? content,
        string method,
        Action<HttpRequestMessage>? requestMdifier = null,
        int timeout = DefaultTimeout
    )
    {
        HttpRequestMessage request;
        try
        {
            request = new HttpRequestMessage(new HttpMethod(method), url);
            if (content is not null)
                request.Content = new ByteArrayContent(content);
            requestMdifier?.Invoke(request);
            if (request.RequestUri is not { IsAbsoluteUri: true, Scheme: "http" or "https" })
                throw new NotSupportedException("only http and https addresses can be fetched");
        }
        catch (Exception error)
        {
            Log.Default.ErrorFormat("error {0}: {1}\n{2}", WithoutQuery(url), error.Message, error.StackTrace);
            action(new Response(BadGateway, null, null));
            return;
        }
        ThreadHelper mainThread = ThreadHelper.Instance;
        _ = Complete();

        async Task Complete()
        {
            Response response = await Send(request, timeout).ConfigureAwait(false);
            mainThread.QueueAction(() => action(response));
        }
    }

    /// <summary>Asks a JSON service. Queries are joined as they are: the caller escapes what needs it.</summary>
    public static void RestGetAsync(
        Action<RestResponse> action,
        string url,
        IReadOnlyDictionary<string, object>? queries,
        string? content,
        string method,
        int timeout = DefaultTimeout
    )
    {
        if (queries is not null)
            url += "?" + Util.FormatHTTPQueries(queries);
        GetAsync(
            response => action(new RestResponse(response.Status, ParseObject(response.Text))),
            url,
            content is null ? null : Encoding.UTF8.GetBytes(content),
            method,
            AskForJson,
            timeout
        );
    }

    private static async Task<Response> Send(HttpRequestMessage request, int milliseconds)
    {
        using var timeout = new CancellationTokenSource(milliseconds);
        try
        {
            using HttpResponseMessage reply = await s_client.SendAsync(request, timeout.Token).ConfigureAwait(false);
            if (!reply.IsSuccessStatusCode)
                Log.Default.ErrorFormat("{0} answered {1}", Address(request), (int)reply.StatusCode);
            byte[] bytes = await reply.Content.ReadAsByteArrayAsync(timeout.Token).ConfigureAwait(false);
            return new Response((int)reply.StatusCode, bytes, Encoding.UTF8.GetString(bytes));
        }
        catch (Exception error)
        {
            Log.Default.ErrorFormat("{0}: {1}", Address(request), error);
            return new Response(BadGateway, null, null);
        }
        finally
        {
            request.Dispose();
        }
    }

    private static void AskForJson(HttpRequestMessage request)
    {
        request.Headers.Accept.ParseAdd("application/json;q=0.9,*/*;q=0.8");
        if (request.Content is { } content)
            content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
    }

    /// <summary>An empty body reads as an object without members, one that is no object as nothing.</summary>
    private static JsonObject? ParseObject(string? text)
    {
        if (text is "")
            return [];
        try
        {
            JsonNode? reply = text is null ? null : Json.Parse(text);
            Json.ReadThrough(reply);
            return reply as JsonObject;
        }
        catch (Exception error) when (error is JsonException or ArgumentException or InvalidOperationException)
        {
            Log.Default.ErrorFormat("reply of {0} characters is no JSON: {1}", text!.Length, error.Message);
            return null;
        }
    }

    private static string WithoutQuery(string url) => url.Split('?', '#')[0];

    private static string Address(HttpRequestMessage request) => request.RequestUri!.GetLeftPart(UriPartial.Path);

    /// <param name="Status">The reply's status code, 502 without a reply.</param>
    public sealed record Response(int Status, byte[]? Bytes, string? Text);

    /// <param name="Status">The reply's status code, 502 without a reply.</param>
    public sealed record RestResponse(int Status, JsonObject? Data);
}
