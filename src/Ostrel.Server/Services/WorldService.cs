/*
 * Passes chat messages between players and the one WorldChat given to the constructor, with
 * world.Serve supplying the player for both writing and reading.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Social;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>What everybody on the server reads.</summary>
public sealed class WorldService(GameWorld world, WorldChat chat)
{
    public SendMessageResponse SendMessage(Session caller, SendMessageRequest request) =>
        world.Serve(caller, player => chat.Write(player, request));

    public TextMessages GetMessages(Session caller, long newestHeld) => world.Serve(caller, player => chat.Since(player, newestHeld));
}
