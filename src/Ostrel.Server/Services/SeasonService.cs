using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;
using Ostrel.Server.Seasons;
using Ostrel.Server.World;

namespace Ostrel.Server.Services;

/// <summary>Ranked seasons.</summary>
public sealed class SeasonService(GameWorld world, SeasonOffice seasons)
{
    private readonly RankLists _lists = world.Get<RankLists>();

    public SeasonInfo GetSeason(Session caller) => world.Serve(caller, seasons.Read);

    public SimpleResponse ReceiveMeritRankReward(Session caller, ReceiveMeritRankRewardRequest request) =>
        world.Serve(caller, player => seasons.Reward(player, request));

    public PlayerRanklist GetPlayerRanklist(Session caller, RankListRequest request) =>
        world.Serve(caller, player => _lists.List(player, request.Type));

    public PlayerRanklist GetRankList(Session caller, RankListRequest request) =>
        world.Serve(caller, player => _lists.List(player, request.Type));
}
