/*
 * Answers questions about seasons and ranking lists, and hands out merit rewards. Each call gets
 * its player from world.Serve; seasons and rewards then go to the season office, lists of players
 * to RankLists and lists of fleets to FleetLists.
 */
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Seasons;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Ranked seasons.</summary>
public sealed class SeasonService(GameWorld world, SeasonOffice seasons, RankLists lists, FleetLists fleets)
{
    public SeasonInfo GetSeason(Session caller) => world.Serve(caller, seasons.Read);

    public SimpleResponse ReceiveMeritRankReward(Session caller, ReceiveMeritRankRewardRequest request) =>
        world.Serve(caller, player => seasons.Reward(player, request));

    public PlayerRanklist GetPlayerRanklist(Session caller, RankListRequest request) =>
        world.Serve(caller, player => lists.OfSeason(player, request));

    /// <summary>
    /// Takes and returns the same types as GetPlayerRanklist but reads another list, so mixing up
    /// the two would still compile.
    /// </summary>
    public PlayerRanklist GetRankList(Session caller, RankListRequest request) =>
        world.Serve(caller, player => lists.OfBattles(player, request));

    public FleetRanklist GetFleetRanklist(Session caller, RankListRequest request) =>
        world.Serve(caller, player => fleets.List(player, request.RankListId));

    /// <summary>
    /// One row instead of a list: it is found from the calling player and the season, and the
    /// request needs no fleet id.
    /// </summary>
    public FleetRanklistItem GetFleetRanklistItem(Session caller, GetFleetRanklistItemRequest request) =>
        world.Serve(caller, player => fleets.RowOf(player, request.SeasonId));

    public PlayerRanklistItem GetPlayerRanklistItem(Session caller, GetPlayerRanklistItemRequest request) =>
        world.Serve(caller, player => lists.RowOf(player, request.SeasonId));
}
