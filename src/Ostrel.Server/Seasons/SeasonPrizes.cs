using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>
/// Pays a player for a season that is over: his places in the lists by mail, his league with what he takes into the next season.
/// </summary>
public sealed class SeasonPrizes(GameWorld world, MeritLevels levels, SeasonBoards boards, Standings standings, FleetLists fleets)
{
    private readonly ILookup<long, Tier> _tiers = world
        .Tables.Read("SelectNewRankRewards", row => new Tier(row.GetInt("RankListId"), row.GetInt("Rank"), row.GetString("Rewards")!))
        .ToLookup(tier => tier.List);

    /// <returns>Null for who had no merit, and so no league.</returns>
    public InheritInfo? Pay(Player player, PlayerSeasonData ended)
    {
        PlayerItem[] prizes =
        [
            .. boards
                .All(ended.SeasonId)
                .SelectMany(list => ForPlace(list, standings.Find(player.Transaction.Work, list, player.Id)?.Number))
                .Concat(ForFleet(player, ended))
                .GroupBy(item => item.Id, (id, items) => new PlayerItem { Id = id, Value = items.Sum(item => item.Value) }),
        ];
        if (prizes.Length > 0)
            world.Post.Send(player, "mail_season_prizes", "mail_season_prizes_text", prizes);

        if (ended.MostMerit == 0)
            return null;
        world.Post.SendUncollected(player, "mail_league_rewards", levels.Due(ended).SelectMany(level => level.Rewards));
        var inherited = new InheritInfo { InheritMerit = levels.InheritedFrom(ended.Merit), Items = new PlayerItems() };
        inherited.Items.Items.AddRange(
            world.Grants.Give(player, levels.Of(ended.Merit).SeasonRewards, ItemChangedReason.ReasonSeasonMeritReward)
        );
        return inherited;
    }

    /// <param name="place">Counted from 0; null for a player who is not on the list.</param>
    private List<PlayerItem> ForPlace(SeasonList list, long? place) =>
        _tiers[list.Id].FirstOrDefault(tier => place < tier.LastPlace) is { } tier ? Util.DeserializeItems(tier.Rewards) : [];

    /// <summary>Joining a leading fleet earns nothing by itself.</summary>
    private IEnumerable<PlayerItem> ForFleet(Player player, PlayerSeasonData ended)
    {
        if (fleets.PlaceOf(player, ended.SeasonId) is not { } fleet)
            return [];
        double share = fleets.ShareOf(player, fleet, ended.Merit);
        return ForPlace(boards.ByFleet(ended.SeasonId), fleet.Number)
            .Select(prize => new PlayerItem { Id = prize.Id, Value = (long)(prize.Value * share) })
            .Where(prize => prize.Value > 0);
    }

    private sealed record Tier(long List, long LastPlace, string Rewards);
}
