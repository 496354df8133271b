using Orvanta.Common.proto;

namespace Ostrel.Client.Seasons;

/// <summary>The rules of sprint races.</summary>
public static class SprintRankManager
{
    private static readonly FromTables<IReadOnlyList<SprintRank>> s_ranks = new(() =>
        [
            .. DB.Get()
                .Rows(Sql.Client["SelectSprintRewards"], SprintRank.Race)
                .Select(row => new SprintRank(
                    (int)row.GetInt("rank"),
                    (int)row.GetInt("point"),
                    Util.DeserializeItems(row.GetString("reward_items"))
                )),
        ]
    );

    /// <summary>From the lowest rank, in which everybody begins, to the first.</summary>
    public static IReadOnlyList<SprintRank> SprintLevels => s_ranks.Value;

    public static SprintRaceInfo? SeasonInstace => UserData.Instance.SprintRaceInfo;

    /// <summary>Whether a race is running.</summary>
    public static bool IsOpening() =>
        SeasonInstace is { } race && OnlineManager.ServerNowTimestamp is var now && race.StartAt <= now && now < race.EndAt;

    /// <summary>Asks how the player stands in the race.</summary>
    public static void RefreshPlayerSprintData(Action show) =>
        Commands.Player.GetSprintRaceData.Read(data =>
        {
            UserData.Instance.SprintRaceData = data;
            show();
        });
}

/// <param name="Stars">So many victories more than defeats earn the next rank.</param>
/// <param name="Rewards">For reaching it.</param>
public sealed record SprintRank(int Rank, int Stars, IReadOnlyList<PlayerItem> Rewards)
{
    /// <summary>All races have the ranks and rewards of the first.</summary>
    internal const int Race = 1;
}
