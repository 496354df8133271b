/*
 * Works out battle statistics for computer captains from their season results and stores no
 * totals. Basic and Statistics look the captain up and let Sum add up the current season and the
 * one before it, each fetched by ResultsIn from Rivals. Describe and Count then turn the figures
 * into messages. Results are asked for at the current clock time, so the numbers can differ from
 * one call to the next.
 */
using Orvanta.Common.proto;
using Ostrel.Server.Seasons;
using Ostrel.Server.World;

namespace Ostrel.Server.Captains;

/// <summary>The battle records of computer captains. It follows from their seasons, so that rank lists agree with it.</summary>
public sealed class CaptainRecords(GameWorld world, SeasonCalendar calendar, Rivals rivals, ComputerCaptains captains)
{
    /// <summary>Their service is taken to have begun with the season before this one.</summary>
    private const int Seasons = 2;

    /// <summary>
    /// MostSunk caps the best single battle at three ships; ExperiencePerRank is the ship
    /// experience that a battle brings for each rank of the captain.
    /// </summary>
    private const long MostSunk = 3,
        ExperiencePerRank = 60;

    /// <summary>Those who have merit fight in ranking battles, the others on the ladder.</summary>
    public PlayerBasicBattleData Basic(long playerId)
    {
        // An id that belongs to no signed-on captain gets a record without entries.
        if (captains.Find(playerId) is not { } captain)
            return new PlayerBasicBattleData();
        (SeasonResults season, SeasonResults all) = (ResultsIn(captain, calendar.Season.Id), Sum(captain));
        var data = new PlayerBasicBattleData();
        // Both branches fill the same three types, and default stands for zeros. The choice rests
        // on the sum of the seasons: merit from the previous season alone still puts a captain
        // among the ranking battles.
        data.Data.AddRange(
            all.Merit > 0
                ?
                [
                    Describe(BattleDataType.AllSeason, captain, all),
                    Describe(BattleDataType.CurrentSeason, captain, season),
                    Describe(BattleDataType.Ladder, captain, default),
                ]
                :
                [
                    Describe(BattleDataType.AllSeason, captain, default),
                    Describe(BattleDataType.CurrentSeason, captain, default),
                    Describe(BattleDataType.Ladder, captain, all),
                ]
        );
        return data;
    }

    /// <summary>The same as the counters that people have among their items.</summary>
    public IEnumerable<PlayerItem> Statistics(long playerId)
    {
        if (captains.Find(playerId) is not { } captain)
            return [];
        SeasonResults all = Sum(captain);
        return
        [
            Count("ladder_battle", all.Battles),
            Count("ladder_win", all.Victories),
            Count("ladder_sink", all.Sunk),
            Count("ladder_damage", all.Damage),
            Count("most_sink", Math.Min(all.Sunk, MostSunk)),
        ];
    }

    /// <summary>
    /// The best battle is taken as twice the average: 50,000 damage in 10 battles gives a
    /// MostDamage of 10,000. For a captain of rank 5 those battles bring 10 * 60 * 5 = 3000 ship
    /// experience, and the best one 600. Zero battles are caught before the division.
    /// </summary>
    private static BasicBattleData Describe(BattleDataType type, Captain captain, SeasonResults results) =>
        new()
        {
            DataType = type,
            BattleCount = results.Battles,
            WinCount = results.Victories,
            Damage = results.Damage,
            MostDamage = results.Battles == 0 ? 0 : 2 * results.Damage / results.Battles,
            Sink = results.Sunk,
            MostSink = Math.Min(results.Sunk, MostSunk),
            ShipExperience = results.Battles * ExperiencePerRank * captain.Rank,
            MostShipExperience = results.Battles == 0 ? 0 : 2 * ExperiencePerRank * captain.Rank,
        };

    private SeasonResults Sum(Captain captain)
    {
        SeasonResults sum = default;
        // Counts down from the current season and stops above the limit: in season 5 it takes 5
        // and 4, in season 1 only 1.
        for (long season = calendar.Season.Id; season > Math.Max(0, calendar.Season.Id - Seasons); season--)
        {
            SeasonResults one = ResultsIn(captain, season);
            sum = new(
                sum.Merit + one.Merit,
                sum.Battles + one.Battles,
                sum.Victories + one.Victories,
                sum.Sunk + one.Sunk,
                sum.Damage + one.Damage
            );
        }
        return sum;
    }

    /// <summary>
    /// Season 0 gives zeros without asking the calendar. Sum stops before 0, but Basic passes the
    /// current id on as it is.
    /// </summary>
    private SeasonResults ResultsIn(Captain captain, long season) =>
        season == 0 ? default : rivals.ResultsOf(captain, calendar.SeasonOf(season), world.Clock.UnixNow);

    private PlayerItem Count([ItemKey] string key, long value) => new() { Id = world.Tables.ItemId(key), Value = value };
}
