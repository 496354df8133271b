using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Ostrel.Server.Http;

/// <summary>Lists the servers that players can choose: this one.</summary>
public sealed class GatePart(ServerSettings settings) : IWebPart
{
    public void AddTo(WebApplication app) =>
        app.MapGet(
            "/orvanta/ostrel-servers.php",
            (HttpRequest request, string? channel) =>
            {
                // The name by which a client reached this server is one under which it will reach it again.
                string address = request.Host.Value ?? "";
                return WebServer.Json(
                    new JsonObject
                    {
                        ["servers"] = new JsonArray(
                            new JsonObject
                            {
                                ["serverid"] = settings.ServerId.ToString(),
                                ["name"] = settings.Name,
                                ["tag"] = channel ?? "",
                                ["address"] = address,
                                ["ping"] = address,
                                ["status"] = "Open",
                            }
                        ),
                    }
                );
            }
        );
}
