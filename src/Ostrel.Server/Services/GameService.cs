/*
 * Takes a player into the queue for a battle and out of it, and handles what follows: the signal
 * to go, the repair of ships and the receipt of the battle report. Calls are spread over
 * Matchmaker, Matches, Shipyard and ReportOffice.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Ships;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>The way into battles, and what they leave behind.</summary>
public sealed class GameService(GameWorld world, ReportOffice reports, Matchmaker queue, Matches matches)
{
    private readonly Shipyard _shipyard = world.Get<Shipyard>();

    public GameQueueResponse Queue(Session caller, GameQueueRequest request) =>
        world.Serve(caller, player => queue.Enqueue(player, request.ModeId, request.BattleId, request.PlayerShipId));

    /// <summary>
    /// The caller gets a bare bool, so only Success is kept of the queue's reply.
    /// </summary>
    public bool Dequeue(Session caller) => world.Serve(caller, queue.Dequeue).Success;

    /// <summary>
    /// Goes straight to Matches with the id held by the session, without world.Serve, so no Player
    /// is at hand here.
    /// </summary>
    public SimpleResponse AckGo(Session caller, int channelId) => new() { Success = matches.AcknowledgeGo(caller.PlayerId, channelId) };

    /// <summary>
    /// Repair returns the gold for the reply; ErrorNone is sent only if it returns.
    /// </summary>
    public RepairShipResponse RepairShip(Session caller, RepairShipRequest request) =>
        world.Serve(
            caller,
            player => new RepairShipResponse
            {
                Error = CommonErrorCode.ErrorNone,
                PayRepairGold = _shipyard.Repair(player, request.PlayerShipId),
            }
        );

    public SimpleResponse AckSummarize(Session caller, long battle) => world.Serve(caller, player => reports.Acknowledge(player, battle));
}
