/*
 * A client gets into the game in two steps. LogIn checks the request, finds or makes the account
 * of a device name and returns a login token. Connect takes that token and returns the host and
 * port of the game with a second token for connecting. Refusals are ordinary JSON replies with
 * success set to false, an error code and a detail.
 */
using System.Net;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Orvanta.Common.Net;
using Ostrel.Server.Accounts;
using Ostrel.Server.Battles;
using Ostrel.Server.Services;
using Ostrel.Server.World;

namespace Ostrel.Server.Http;

/// <summary>Logs accounts in, and returns the address of their game.</summary>
public sealed class AccountPart(ServerSettings settings, AccountOffice accounts, ServiceHost services, RelayServer relay) : IWebPart
{
    /// <summary>A shorter device name could be guessed.</summary>
    private const int ShortestName = 16;

    private const int LongestName = 200;

    private readonly RateLimit<IPAddress> _attempts = new(burst: 60, TimeSpan.FromSeconds(1), settings.Time);
    /// <summary>
    /// Counts apart from _attempts, so an address that has used up its new accounts can still log
    /// in to those it has.
    /// </summary>
    private readonly RateLimit<IPAddress> _newAccounts = new(burst: 16, TimeSpan.FromMinutes(30), settings.Time);

    public void AddTo(WebApplication app)
    {
        app.MapPost(
            "/public/login-token",
            async (HttpRequest request) => WebServer.Json(LogIn(await WebServer.ReadJson(request), request))
        );
        app.MapGet(
            "/account/connect-token",
            (HttpRequest request, string? token, long playerId) => WebServer.Json(Connect(request, token, playerId))
        );
    }

    private JsonObject LogIn(JsonObject? body, HttpRequest request)
    {
        IPAddress from = request.HttpContext.Connection.RemoteIpAddress!;
        // Comes before the checks of the body, so malformed requests use up attempts too.
        if (!Allows(_attempts, from))
            return Refuse("server_too_many_logins", "too many attempts from this address");
        if (body is null)
            return Refuse(Constants.LoginInvalidParameter, "the request is no valid JSON object");
        // The versions have to be equal, not merely compatible. This refusal alone carries a
        // download address, so that the client can get the matching version.
        if (Text(body, "version") != GameConstants.ProtocolVersion)
        {
            JsonObject refusal = Refuse(Constants.VersionMismatch, "the server speaks version " + GameConstants.ProtocolVersion);
            refusal["downloadurl"] = settings.DownloadAddress;
            return refusal;
        }
        // A main account needs the proof of an account service, and this server has none to ask.
        if (body["main-account"] is not null)
            return Refuse(Constants.LoginInvalidMainDomain, "accounts of this domain cannot be verified");
        // A missing account or name gives an empty text, which the length check refuses. Lengths
        // of exactly 16 and 200 pass.
        string name = Text(body["udid-account"] as JsonObject, "name");
        if (name.Length is < ShortestName or > LongestName)
            return Refuse(Constants.LoginInvalidAccount, $"a device name has {ShortestName} to {LongestName} characters");

        long player;
        try
        {
            // The limit is handed over as a function, so it is charged only when LogIn asks
            // whether it may create an account.
            player = accounts.LogIn(AccountOffice.DeviceDomain, name, mayCreate: () => Allows(_newAccounts, from));
        }
        catch (Refusal refusal)
        {
            return Refuse(refusal.Message, "no new account can be made");
        }
        var reply = new JsonObject
        {
            ["success"] = true,
            ["token"] = accounts.GiveToken(TokenPurpose.Login, player),
            ["udid"] = name,
            ["player"] = player.ToString(),
            ["serverId"] = settings.ServerId.ToString(),
        };
        if (settings.PlayMoney)
            reply["paymentCallBackUrl"] = $"http://{request.Host}/";
        return reply;
    }

    private JsonObject Connect(HttpRequest request, string? token, long playerId)
    {
        // The purpose has to match the one the token was given for in LogIn; 0 means that no
        // player belongs to it.
        long player = accounts.PlayerOf(TokenPurpose.Login, token);
        if (player == 0)
            return Refuse(Constants.LoginExpiredToken, "log in again");
        if (player != playerId)
            return Refuse(Constants.BadToken, "the player belongs to another account");
        // The relay learns the host name by which this client came, the same one that the reply
        // gives it.
        relay.NoteHostName(player, request.Host.Host);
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

    /// <summary>
    /// An address for which IsTrusted holds takes nothing from the limit, as the second test is
    /// then not run.
    /// </summary>
    private bool Allows(RateLimit<IPAddress> limit, IPAddress address) => settings.Limits.IsTrusted(address) || limit.TryTake(address);

    private static JsonObject Refuse(string error, string detail) =>
        new()
        {
            ["success"] = false,
            ["error"] = error,
            ["detail"] = detail,
        };

    /// <summary>
    /// Yields an empty text when the object or member is missing or the member is no string, so a
    /// number such as 5 is not converted.
    /// </summary>
    private static string Text(JsonObject? json, string member) =>
        json?[member] is JsonValue value && value.TryGetValue(out string? text) ? text : "";
}
