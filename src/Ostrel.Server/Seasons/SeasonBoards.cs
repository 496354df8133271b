using Orvanta.Common.proto;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>The lists in which players compete during a season. When it ends they stay as they are.</summary>
public sealed class SeasonBoards(GameWorld world, SeasonCalendar calendar, Scoreboard scores)
{
    private static readonly string[] s_ofBattles = [SeasonList.Sunk, SeasonList.Damage, SeasonList.Victories];

    private readonly Dictionary<string, long> _ids = world
        .Tables.Read("SelectRankList", row => (row.GetString("KeyName")!, row.GetInt("Id")))
        .ToDictionary();

    public SeasonList ByMerit(long season) => List(SeasonList.Merit, season);

    public SeasonList ByFleet(long season) => List(SeasonList.Fleets, season);

    /// <summary>The lists that players are in.</summary>
    public IEnumerable<SeasonList> All(long season) => s_ofBattles.Select(key => List(key, season)).Prepend(ByMerit(season));

    /// <exception cref="Refusal">The running season has no such list of players.</exception>
    public SeasonList Find(long id) =>
        All(calendar.Season.Id).Where(list => list.Id == id).ToList() is [var found]
            ? found
            : throw new Refusal(Constants.InvalidInputParameter);

    public void KeepMerit(Player player, PlayerSeasonData standing) =>
        scores.Set(player.Transaction.Work, ByMerit(standing.SeasonId), player.Id, standing.Merit);

    /// <param name="results">All that the player has done in the running season.</param>
    public void KeepBattles(Player player, SeasonResults results)
    {
        foreach (SeasonList list in All(calendar.Season.Id).Where(list => s_ofBattles.Contains(list.Key)))
            scores.Set(player.Transaction.Work, list, player.Id, list.ScoreOf(results));
    }

    private SeasonList List(string key, long season) => new(key, _ids[key], season);
}
