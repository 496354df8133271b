using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>Knows which season runs and how players stand in it.</summary>
public sealed class SeasonOffice(GameWorld world)
{
    private readonly List<(long Id, long Begin, long End)> _seasons = world.Tables.Read(
        "SelectSeasons", row => (row.GetInt("id"), row.GetInt("begin_time"), row.GetInt("end_time")));

    public SeasonInfo Read(Player player)
    {
        long now = world.Clock.UnixNow;
        var running = _seasons.FindLast(season => season.Begin <= now && now < season.End);
        long last = _seasons.FindLast(season => season.End <= now && season.Id != running.Id).Id;
        PlayerSeasonData standing = Standing(player, running.Id);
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
            SeasonData = standing,
        };
    }

    /// <summary>Each season begins anew.</summary>
    private static PlayerSeasonData Standing(Player player, long season)
    {
        var standing = player.Get<PlayerSeasonData>();
        if (standing.SeasonId == season) return standing;
        (standing.SeasonId, standing.Merit, standing.MostMerit, standing.RewardedMeritRank) = (season, 0, 0, 0);
        return standing;
    }
}
