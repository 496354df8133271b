using System.Text.Json.Nodes;

namespace Ostrel.Client.Social;

/// <summary>Lets a web service replace forbidden words before a line is sent, where the settings name one and its key.</summary>
public static class WebWordFilter
{
    private const string Answered = "100";
    private const int Timeout = 5000;

    /// <param name="callback">Gets the text to send: the one given unless the service found something in it.</param>
    public static void Check(string text, Action<string> callback)
    {
        GameSettings settings = GameSettings.Current;
        if (settings is not { WordFilter.Length: > 0, WordFilterKey.Length: > 0 } || UserData.Instance.Info is not { } player)
        {
            callback(text);
            return;
        }
        // The service's accounts are players here.
        (string Name, object Value)[] signed =
        [
            ("words", text),
            ("accountid", player.Id),
            ("playername", player.Name ?? ""),
            ("playerid", player.Id),
            ("areaid", 1),
            ("channelcode", GameConstants.Channel),
            ("signkey", settings.WordFilterKey),
        ];
        Dictionary<string, object> queries = signed[..^1]
            .ToDictionary(entry => entry.Name, entry => (object)Uri.EscapeDataString($"{entry.Value}"));
        queries["gamekey"] = "ostrel";
        queries["sign"] = Util.MD5(string.Concat(signed.Select(entry => $"{entry.Name}{entry.Value}")), lowercase: true);
        HTTP.RestGetAsync(
            reply =>
            {
                // Whoever has logged out meanwhile must not speak as the next player.
                if (UserData.Instance.Info?.Id == player.Id)
                    callback(Replacement(reply.Data) ?? text);
            },
            $"{GameSettings.Origin(settings.WordFilter)}/game-api/DirtyWordsFilterGetV2",
            queries,
            null,
            "GET",
            Timeout
        );
    }

    /// <summary>Null when there is nothing to replace, or no answer.</summary>
    private static string? Replacement(JsonObject? reply) =>
        $"{reply?["code"]}" == Answered
        && reply!["data"] is JsonObject data
        && $"{data["dirty_type"] ?? data["enumDirtyWordsType"]}" == "kDirtyWordsTypeSensitive"
            ? data["replace_string"]?.ToString()
            : null;
}
