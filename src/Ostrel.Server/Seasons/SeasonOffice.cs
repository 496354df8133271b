using Orvanta.Common.proto;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerSeasonData), "PlayerSeasonData")]

namespace Ostrel.Server.Seasons;

/// <summary>Knows which season runs and how players stand in it.</summary>
public sealed class SeasonOffice(GameWorld world)
{
    private readonly List<(long Id, long Begin, long End)> _seasons = world.Tables.Read(
        "SelectSeasons",
        row => (row.GetInt("id"), row.GetInt("begin_time"), row.GetInt("end_time"))
    );

    private readonly List<(long Level, long Merit, List<PlayerItem> Rewards)> _levels = world.Tables.Read(
        "SelectAllMeritlevelBySeason",
        row => (row.GetInt("level"), row.GetInt("required_merit"), Util.DeserializeItems(row.GetString("rewards"))),
        new object[] { 0 }
    );

    public SeasonInfo Read(Player player)
    {
        long now = world.Clock.UnixNow;
        var running = Running;
        long last = _seasons.FindLast(season => season.End <= now && season.Id != running.Id).Id;
        return new SeasonInfo
        {
            Season = new Season
            {
                Id = running.Id,
                SeasonId = running.Id,
                LastSeasonId = last,
                Status = running.Id == 0 ? "closed" : "running",
                StartAt = running.Begin,
                EndAt = running.End,
                // Clients ask again from then on.
                RefreshAt = running.Id == 0 ? world.Calendar.NextDay : Math.Min(running.End, world.Calendar.NextDay),
                ShowHistory = last != 0,
            },
            SeasonData = Standing(player),
        };
    }

    /// <summary>The player's merit in the season that runs. Each season begins anew.</summary>
    public PlayerSeasonData Standing(Player player)
    {
        var standing = player.Get<PlayerSeasonData>();
        if (standing.SeasonId == Running.Id)
            return standing;
        (standing.SeasonId, standing.Merit, standing.MostMerit, standing.RewardedMeritRank) = (Running.Id, 0, 0, 0);
        return standing;
    }

    /// <summary>The ids of the players with the most merit in the running season.</summary>
    public IEnumerable<long> Leaders(Party party, int count)
    {
        long season = Running.Id;
        return party
            .Work.Scan<PlayerSeasonData>()
            .Where(saved => saved.Record.SeasonId == season && saved.Record.Merit > 0)
            .OrderByDescending(saved => saved.Record.Merit)
            .Take(count)
            .Select(saved => saved.Owner);
    }

    /// <summary>Pays for the next merit level, if the player has ever reached it in this season.</summary>
    public void Reward(Player player, ReceiveMeritRankRewardRequest request)
    {
        PlayerSeasonData standing = Standing(player);
        if (request.SeasonId != standing.SeasonId || standing.SeasonId == 0)
            throw new Refusal(Constants.SeasonInvaildSeasonId);
        if (request.Rank <= standing.RewardedMeritRank)
            throw new Refusal(Constants.SeasonAlreadyRewarded);
        var level = _levels.Find(level => level.Level == request.Rank);
        if (request.Rank != standing.RewardedMeritRank + 1 || level.Rewards is null || level.Merit > standing.MostMerit)
            throw new Refusal(Constants.InvalidInputParameter);
        standing.RewardedMeritRank = request.Rank;
        world.Grants.Give(player, level.Rewards, ItemChangedReason.ReasonSeasonMeritReward);
    }

    private (long Id, long Begin, long End) Running =>
        _seasons.FindLast(season => season.Begin <= world.Clock.UnixNow && world.Clock.UnixNow < season.End);
}
