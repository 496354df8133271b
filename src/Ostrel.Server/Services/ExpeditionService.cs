/*
 * Hands each call to ExpeditionOffice with the player that world.Serve finds for the session; the
 * office makes the reply, and no state is kept here.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Expeditions;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Ships that are sent away for a time, and what they bring back.</summary>
public sealed class ExpeditionService(GameWorld world, ExpeditionOffice expeditions)
{
    /// <summary>
    /// Read is static, so the player alone is enough to make this reply.
    /// </summary>
    public PlayerExpeditions GetPlayerExpeditions(Session caller) => world.Serve(caller, ExpeditionOffice.Read);

    public BeginExpeditionResponse BeginExpedition(Session caller, BeginExpeditionRequest request) =>
        world.Serve(caller, player => expeditions.Begin(player, request));

    /// <summary>
    /// The id comes wrapped in a ProtoInt32; the office gets the bare number.
    /// </summary>
    public SimpleResponse DirectFinishExpedition(Session caller, ProtoInt32 id) =>
        world.Serve(caller, player => expeditions.FinishNow(player, id.Value));

    public ExpeditionyRewardResponse ReceiveExpeditionyReward(Session caller, ProtoInt32 id) =>
        world.Serve(caller, player => expeditions.Collect(player, id.Value));
}
