/*
 * Answers questions about battle statistics from Archives and about the sprint race from
 * SprintRace.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Seasons;

namespace Ostrel.Server.Services;

/// <remarks>Battle statistics.</remarks>
public sealed partial class PlayerService
{
    /// <summary>
    /// Both fields are filled while the service is being constructed, so the world must be able to
    /// supply these objects by then.
    /// </summary>
    private readonly Archives _archives = world.Get<Archives>();
    private readonly SprintRace _sprint = world.Get<SprintRace>();

    public PlayerModeBattleData GetPlayerModeBattleData(Session caller, PlayerModeBattleDataRequest request) =>
        world.Serve(caller, player => _archives.OfMode(player.Transaction[request.PlayerId], request.ModeId, request.SeasonId));

    public ShipBattleDataResponse GetShipBattleData(Session caller, ShipBattleDataRequest request) =>
        world.Serve(caller, player => _archives.OfShips(player.Transaction[request.PlayerId], request.ShipSubFamilyId));

    public SimpleResponse ResetBattleData(Session caller) => world.Serve(caller, _archives.ResetLadder);

    /// <summary>
    /// Needs no session, as the race is the same for everybody.
    /// </summary>
    public SprintRaceInfo GetCurrentSprintRaceInfo() => _sprint.Info;

    /// <summary>
    /// This read can write: Standing starts the record anew if it belongs to another race. A player
    /// left at rank 4 by the last race gets the lowest rank and 0 stars here, before his first
    /// battle.
    /// </summary>
    public SprintRaceData GetSprintRaceData(Session caller) => world.Serve(caller, _sprint.Standing);
}
