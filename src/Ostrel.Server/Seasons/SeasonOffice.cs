using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerSeasonData), "PlayerSeasonData")]

namespace Ostrel.Server.Seasons;

/// <summary>Knows which season runs and how players stand in it.</summary>
public sealed class SeasonOffice(GameWorld world)
{
    private const long MeritOfVictory = 30,
        MeritOfDefeat = -20,
        MostMeritForWork = 15;

    private readonly List<(long Id, long Begin, long End)> _seasons = world.Tables.Read(
        "SelectSeasons",
        row => (row.GetInt("id"), row.GetInt("begin_time"), row.GetInt("end_time"))
    );

    private readonly List<MeritLevel> _levels = world.Tables.Read("SelectAllMeritlevelBySeason", MeritLevel.Read, new object[] { 0 });

    /// <summary>With the id 0 between seasons.</summary>
    public (long Id, long Begin, long End) Running =>
        _seasons.FindLast(season => season.Begin <= world.Clock.UnixNow && world.Clock.UnixNow < season.End);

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
        if (request.Rank != standing.RewardedMeritRank + 1 || level is null || level.Merit > standing.MostMerit)
            throw new Refusal(Constants.InvalidInputParameter);
        standing.RewardedMeritRank = request.Rank;
        world.Grants.Give(player, level.Rewards, ItemChangedReason.ReasonSeasonMeritReward);
    }

    /// <summary>Whether the player's merit level takes ships of a grade.</summary>
    public bool Admits(Player player, long grade) =>
        _levels.FindLast(level => level.Merit <= Standing(player).Merit) is { } level
        && grade >= level.LowestGrade
        && grade <= level.HighestGrade;

    /// <summary>
    /// Books a ranking battle. Good work earns merit even in a defeat, and nobody falls below a protected level: what that saves him is
    /// shown as credit.
    /// </summary>
    public void AwardMerit(Player player, Performance did, PlayerSummarizeRewards rewards)
    {
        PlayerSeasonData standing = Standing(player);
        long basic = did.IsVictory ? MeritOfVictory : (did.IsDefeat ? MeritOfDefeat : 0);
        rewards.MeritPerform = did.HasDeserted ? 0 : Math.Min(MostMeritForWork, (long)(did.Points * 10));
        long floor = _levels.FindLast(level => level.IsProtected && level.Merit <= standing.Merit)?.Merit ?? 0;
        rewards.MeritCredit = Math.Max(0, floor - (standing.Merit + basic + rewards.MeritPerform));
        long change = basic + rewards.MeritPerform + rewards.MeritCredit;
        rewards.Items.Add(
            new PlayerItem
            {
                Id = world.Tables.ItemId("merit"),
                Value = change,
                Attributes = "",
            }
        );

        player.Info.Merit = standing.Merit += change;
        standing.MostMerit = Math.Max(standing.MostMerit, standing.Merit);
        player.Info.MostMerit = Math.Max(player.Info.MostMerit, standing.Merit);
        player.Push(Commands.Season.SeasonDataChanged, standing);
    }

    private sealed record MeritLevel(
        long Level,
        long Merit,
        long LowestGrade,
        long HighestGrade,
        bool IsProtected,
        List<PlayerItem> Rewards
    )
    {
        public static MeritLevel Read(IRow row) =>
            new(
                row.GetInt("level"),
                row.GetInt("required_merit"),
                row.GetInt("min_ship_level"),
                row.GetInt("max_ship_level"),
                row.GetInt("level_protect") != 0,
                Util.DeserializeItems(row.GetString("rewards"))
            );
    }
}
