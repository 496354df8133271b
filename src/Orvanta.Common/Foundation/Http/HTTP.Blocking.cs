/*
 * Sends one request and blocks the caller until the reply is read. Request and Post build the
 * message; Verify sends it through the client shared with the asynchronous calls and sets error to
 * null, or to an identifier when the status is not 200. A failed connection or an expired timeout
 * comes out as an exception instead, so callers have both to handle.
 */
using System.Net;
using System.Text;
using System.Text.Json.Nodes;

namespace Orvanta.Common;

public static partial class HTTP
{
    /// <summary>The text of a reply, or an error identifier for any status but success.</summary>
    public static string? Request(string url, out string? error, IReadOnlyDictionary<string, string>? headers = null)
    {
        Log.Default.InfoFormat("third party channel verify URL:{0}", WithoutQuery(url));
        using var request = new HttpRequestMessage(HttpMethod.Get, url);
        foreach ((string name, string value) in headers ?? new Dictionary<string, string>())
            request.Headers.TryAddWithoutValidation(name, value);
        return Verify(request, DefaultTimeout, out error);
    }

    /// <summary>Sends a text and reads the JSON that comes back, or an error identifier as <see cref="Request"/>.</summary>
    public static JsonNode? Post(string url, string content, out string? error, string contentType, int timeOutSeconds)
    {
        Log.Default.InfoFormat("verify {0}: {1} characters", WithoutQuery(url), content.Length);
        using var request = new HttpRequestMessage(HttpMethod.Post, url);
        request.Content = new ByteArrayContent(Encoding.UTF8.GetBytes(content));
        // ByteArrayContent sets no type of its own; the caller's string is added without being
        // parsed.
        request.Content.Headers.TryAddWithoutValidation("Content-Type", contentType);
        // Verify counts in milliseconds, so 25 seconds become 25000. Without a text there is
        // nothing to parse, and error says why.
        return Verify(request, timeOutSeconds * 1000, out error) is { } text ? Json.Parse(text) : null;
    }

    private static string? Verify(HttpRequestMessage request, int timeout, out string? error)
    {
        // The client's own timeout is infinite, so this token limits the call, sending and reading
        // together.
        using var expired = new CancellationTokenSource(timeout);
        using HttpResponseMessage reply = s_client.Send(request, expired.Token);
        // Even 201 or 204 counts as an error here; the status itself goes only to the log.
        if (reply.StatusCode != HttpStatusCode.OK)
        {
            Log.Default.ErrorFormat("{0} verify HTTP failed status={1}", Address(request), (int)reply.StatusCode);
            error = Constants.OrderMarketChannelDown;
            return null;
        }
        using Stream body = reply.Content.ReadAsStream(expired.Token);
        string text = Encoding.UTF8.GetString(Util.ReadBytes(body));
        Log.Default.DebugFormat("{0} verify result {1} characters", Address(request), text.Length);
        error = null;
        return text;
    }
}
