/*
 * Masks the text in a client's query with the word filter and answers with the result, calling the
 * text sensitive exactly when masking changed it.
 */
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Ostrel.Server.Social;

namespace Ostrel.Server.Http;

/// <summary>Checks texts that clients are about to send.</summary>
public sealed class WordFilterPart(WordFilter filter) : IWebPart
{
    /// <summary>
    /// Sent for normal and sensitive texts alike; the verdict is in dirty_type.
    /// </summary>
    private const int Answered = 100;

    public void AddTo(WebApplication app) =>
        app.MapGet(
            "/game-api/DirtyWordsFilterGetV2",
            (string? words) =>
            {
                // A request without the parameter is checked as an empty text, not refused.
                string text = words ?? "",
                    masked = filter.Mask(text);
                return WebServer.Json(
                    new JsonObject
                    {
                        ["code"] = Answered,
                        ["data"] = new JsonObject
                        {
                            ["dirty_type"] = masked == text ? "kDirtyWordsTypeNormal" : "kDirtyWordsTypeSensitive",
                            ["replace_string"] = masked,
                        },
                    }
                );
            }
        );
}
