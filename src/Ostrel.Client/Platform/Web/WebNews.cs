using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Client.Platform;

/// <summary>Which page of tasks the web has for a new player.</summary>
public enum NewbieStage
{
    None = 0,
    Newbie = 1,
    Advanced = 2,
}

/// <summary>
/// Asks the service behind the hub's web pages what is new. Replies come on the main thread; a failure is logged and has none,
/// and without an address nobody is asked.
/// </summary>
public static class WebNews
{
    private const int TimeoutMilliseconds = 3000;
    private const string DotPath = "/active-tasks/redDot?playerId={0}&serverId={1}&function={2}&gameCode=120&channel={4}";

    private static OnlineManager Online => OnlineManager.ShareManager();

    /// <summary>Test servers have a service of their own, with this in its host's name.</summary>
    private static string Stage => Online.UsingServerId is "11" or "13" ? "-stage" : "";

    /// <summary>Makes each address unique, so that no cache replies.</summary>
    private static long Stamp => DateTime.Now.ToBinary();

    /// <summary>There is a service to ask for dots.</summary>
    public static bool HasDots =>
        !string.IsNullOrWhiteSpace(ClientConfig.GetValue("h5_RedPoint")) || GameSettings.Current.WebActivities is { Length: > 0 };

    public static void AskDot(string activityName, Action<bool> answer)
    {
        if (!HasDots)
            return;
        string? address = ClientConfig.GetValue("h5_RedPoint");
        if (string.IsNullOrWhiteSpace(address))
            address = $"{GameSettings.Current.WebActivities.TrimEnd('/')}{DotPath}&version={GameConstants.ProtocolVersion}";
        address = WebAddress.Fill(
            address + "&datetime={5}",
            UserData.Instance.Info?.Id,
            Online.UsingServerId,
            activityName,
            Stage,
            Online.UsingServerTag,
            Stamp
        );
        Ask(address, data => answer(data?.GetValueKind() == JsonValueKind.True));
    }

    public static void AskNewbieStage(Action<NewbieStage> answer)
    {
        string? address = ClientConfig.GetValue("h5_newbieTaskState");
        if (string.IsNullOrWhiteSpace(address))
            return;
        Ask(
            WebAddress.Fill(address + "&datetime={3}", UserData.Instance.Info?.Id, Online.UsingServerId, Stage, Stamp),
            data =>
            {
                if (Number(data) is { } stage)
                    answer((NewbieStage)stage);
            }
        );
    }

    private static void Ask(string address, Action<JsonNode?> take) =>
        HTTP.RestGetAsync(
            response =>
            {
                // The request itself has logged a status that is no success.
                if (response.Status is < 200 or >= 300)
                    return;
                if (response.Data is not { } reply)
                    Log.Default.Error("Invalid json text.");
                else if (Number(reply["code"]) is not { } code)
                    Log.Default.Error("Invalid response.");
                else if (code != 0)
                    Log.Default.Error(reply["msg"] is JsonValue text && text.TryGetValue(out string? why) ? why : "Unknown error");
                else
                    take(reply["data"]);
            },
            address,
            queries: null,
            content: null,
            "GET",
            TimeoutMilliseconds
        );

    private static double? Number(JsonNode? node) => node is JsonValue value && value.TryGetValue(out double number) ? number : null;
}
