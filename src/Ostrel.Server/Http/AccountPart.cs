using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Ostrel.Server.Accounts;
using Ostrel.Server.Services;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Http;

/// <summary>Logs accounts in, and tells them where their game is.</summary>
public sealed class AccountPart(ServerSettings settings, AccountOffice accounts, GameTables tables, ServiceHost services) : IWebPart
{
    private const int LongestName = 200;

    /// <summary>Device accounts need no proof but their name, which only the device knows.</summary>
    private const string DeviceDomain = "udid";

    public void AddTo(WebApplication app)
    {
        app.MapPost(
            "/public/login-token",
            async (HttpRequest request) =>
            {
                try
                {
                    return WebServer.Json(LogIn(await JsonNode.ParseAsync(request.Body) as JsonObject, request));
                }
                catch (JsonException)
                {
                    return WebServer.Json(Refuse(Constants.LoginInvalidParameter, "the request is no JSON"));
                }
            }
        );
        app.MapGet(
            "/account/connect-token",
            (HttpRequest request, string? token, long playerId) => WebServer.Json(Connect(request, token, playerId))
        );
    }

    private JsonObject LogIn(JsonObject? body, HttpRequest request)
    {
        if (Text(body, "version") != GameConstants.ProtocolVersion)
        {
            JsonObject refusal = Refuse(Constants.VersionMismatch, "the server speaks version " + GameConstants.ProtocolVersion);
            refusal["downloadurl"] = settings.DownloadAddress;
            return refusal;
        }
        // Nobody here can vouch for accounts of other services, so a main account is accepted only of this game's own domains.
        var main = body!["main-account"] as JsonObject;
        string domain = main is null ? DeviceDomain : Text(main, "domain");
        if (main is not null && tables.Read("SelectAccountDomains", row => row.GetString("keyname")).All(known => known != domain))
            return Refuse(Constants.LoginInvalidMainDomain, "accounts of this domain cannot be verified");
        string name = Text(main ?? body["udid-account"] as JsonObject, "name");
        if (name.Length is 0 or > LongestName)
            return Refuse(Constants.LoginInvalidAccount, "the account has no valid name");

        string player = accounts.LogIn(domain, name).ToString();
        var reply = new JsonObject
        {
            ["success"] = true,
            ["token"] = accounts.GiveToken(TokenPurpose.Login, long.Parse(player)),
            ["udid"] = name,
            ["player"] = player,
            ["serverId"] = settings.ServerId.ToString(),
        };
        if (settings.PlayMoney)
            reply["paymentCallBackUrl"] = $"http://{request.Host}/";
        return reply;
    }

    private JsonObject Connect(HttpRequest request, string? token, long playerId)
    {
        long player = accounts.PlayerOf(TokenPurpose.Login, token);
        if (player == 0)
            return Refuse(Constants.LoginExpiredToken, "log in again");
        if (player != playerId)
            return Refuse(Constants.BadToken, "the player belongs to another account");
        return new JsonObject
        {
            ["success"] = true,
            ["playerId"] = player.ToString(),
            ["serverId"] = settings.ServerId.ToString(),
            ["host"] = request.Host.Host,
            ["port"] = services.Port,
            ["token"] = accounts.GiveToken(TokenPurpose.Connect, player),
        };
    }

    private static JsonObject Refuse(string error, string detail) =>
        new()
        {
            ["success"] = false,
            ["error"] = error,
            ["detail"] = detail,
        };

    private static string Text(JsonObject? json, string member) =>
        json?[member] is JsonValue value && value.TryGetValue(out string? text) ? text : "";
}
