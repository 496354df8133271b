using Orvanta.Common.proto;
using Ostrel.Server.Battles;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(SprintRaceData), "SprintRaceData")]

namespace Ostrel.Server.Seasons;

/// <summary>The sprint race: victories earn stars, and a rank's stars the next rank, from 10 up to 1.</summary>
public sealed class SprintRace(GameWorld world, SeasonCalendar calendar)
{
    /// <summary>All races have the rules and rewards of the first.</summary>
    private const int FirstRace = 1;

    private readonly string _rules = world.Tables.Read("SelectSprintRaces", row => row.GetString("desc") ?? "", new object[] { FirstRace })[
        0
    ];

    private readonly Dictionary<int, (int Stars, List<PlayerItem> Rewards)> _ranks = world
        .Tables.Read(
            "SelectSprintRewards",
            row => ((int)row.GetInt("rank"), ((int)row.GetInt("point"), Util.DeserializeItems(row.GetString("reward_items")))),
            new object[] { FirstRace }
        )
        .ToDictionary();

    /// <summary>With the id 0 while none runs.</summary>
    public SprintRaceInfo Info =>
        calendar.Race is { Id: not 0 } race
            ? new SprintRaceInfo
            {
                Id = (int)race.Id,
                Title = "mode_sprint_race",
                Desc = _rules,
                StartAt = race.Begin,
                EndAt = race.End,
            }
            : new SprintRaceInfo();

    /// <summary>Each race begins anew at the lowest rank.</summary>
    public SprintRaceData Standing(Player player)
    {
        SprintRaceData standing = player.Get<SprintRaceData>();
        SprintRaceInfo race = Info;
        if (standing.Rank == 0 || standing.StartAt != race.StartAt)
        {
            (standing.PlayerId, standing.SprintRaceId, standing.StartAt) = (player.Id, race.Id, race.StartAt);
            (standing.Rank, standing.Point, standing.BestRankInHistory) = (_ranks.Keys.Max(), 0, 0);
        }
        return standing;
    }

    /// <summary>A defeat costs a star but never a rank, so each rank's rewards come once.</summary>
    public void Book(Player player, Performance did, BattlePlayerSummarize result)
    {
        SprintRaceData standing = Standing(player);
        if (did.IsDefeat)
            standing.Point = Math.Max(0, standing.Point - 1);
        else if (did.IsVictory && standing.Point < _ranks[standing.Rank].Stars)
            standing.Point++;
        else if (did.IsVictory && _ranks.TryGetValue(standing.Rank - 1, out (int Stars, List<PlayerItem> Rewards) next))
        {
            (standing.Rank, standing.Point) = (standing.Rank - 1, 1);
            result.SprintRewards.AddRange(world.Grants.Give(player, next.Rewards, ItemChangedReason.ReasonBattleReward));
        }
        (standing.BestRankInHistory, standing.UpdateAt) = (standing.Rank, world.Clock.UnixNow);
        (result.SprintRank, result.SprintPoint) = (standing.Rank, standing.Point);
        player.Push(Commands.Player.SprintRaceDataChanged, standing);
    }
}
