/*
 * One GET address tells whether a player has a finished task that should show as new. The tests
 * run from cheap to dear: only for the function "daily" and a player who is online does it enter
 * the world to look through the tasks; otherwise the answer is false.
 */
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Http;

/// <summary>Lists which of the hub's web pages have something new.</summary>
public sealed class RedDotPart(GameWorld world) : IWebPart
{
    public void AddTo(WebApplication app) =>
        app.MapGet(
            "/active-tasks/redDot",
            (long playerId, string function) =>
                WebServer.Json(
                    new JsonObject
                    {
                        ["code"] = 0,
                        ["data"] =
                            function == "daily"
                            && world.Online.Find(playerId) is not null
                            && world.Do(
                                playerId,
                                player => player.Get<PlayerTaskInfo>().Tasks.Exists(task => task.Status == TasksStaus.finished)
                            ),
                    }
                )
        );
}
