using Ostrel.Server.Captains;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>
/// The computer captains' results. Nobody fights their battles: how many there were and how they went follows from the date, so that
/// the captains are where they should be however long the server was off.
/// </summary>
public sealed class Rivals(GameWorld world, SeasonCalendar calendar, MeritLevels levels, ComputerCaptains captains)
{
    /// <summary>From this rank on players are admitted to ranking battles.</summary>
    private const long RankingRank = 12;

    /// <summary>They fight from 10 to 23 o'clock, and the game's day begins at 5.</summary>
    private const double FirstHour = 5,
        Hours = 13;

    private static readonly long s_day = (long)TimeSpan.FromDays(1).TotalMilliseconds,
        s_pause = (long)TimeSpan.FromMinutes(10).TotalMilliseconds;

    private readonly Dictionary<SeasonList, (long Pause, int Captains, Score[] Scores)> _lists = [];

    public static bool Contains(long playerId) => ComputerCaptains.Contains(playerId);

    /// <summary>Everybody who is on a list now. Results come in every ten minutes.</summary>
    public IReadOnlyList<Score> ScoresIn(SeasonList list)
    {
        long pause = world.Clock.UnixNow / s_pause;
        if (
            _lists.TryGetValue(list, out (long Pause, int Captains, Score[] Scores) known)
            && (known.Pause, known.Captains) == (pause, captains.All.Count)
        )
            return known.Scores;
        Term season = calendar.SeasonOf(list.Season);
        Score[] scores =
        [
            .. captains
                .All.Select(captain => new Score(
                    captain.Id,
                    list.ScoreOf(ResultsOf(captain, season, pause * s_pause)),
                    list.ScoreOf(ResultsOf(captain, season, world.Calendar.NextDay - s_day))
                ))
                .Where(score => score.Value > 0),
        ];
        _lists[list] = (pause, captains.All.Count, scores);
        return scores;
    }

    /// <summary>What everybody had at some time.</summary>
    public IEnumerable<(long Owner, long Score)> ScoresAt(SeasonList list, long time)
    {
        Term season = calendar.SeasonOf(list.Season);
        return captains.All.Select(captain => (captain.Id, list.ScoreOf(ResultsOf(captain, season, time))));
    }

    /// <summary>What a captain has done in a season until some time.</summary>
    public SeasonResults ResultsOf(Captain captain, Term season, long time)
    {
        long inherited =
            season.Id > 1 && time >= season.Begin ? Fight(captain, calendar.SeasonOf(season.Id - 1), long.MaxValue, 0).Merit : 0;
        return Fight(captain, season, time, levels.InheritedFrom(inherited));
    }

    private SeasonResults Fight(Captain captain, Term season, long time, long merit)
    {
        // The same dice for the same captain in the same season.
        var dice = new Random(HashOf(captain.Id, season.Id));
        double battlesADay = 2 + (4 * dice.NextDouble()),
            chance = 0.42 + (0.2 * captain.Rank / 30);
        long battles = BattlesBy(Math.Clamp(time, season.Begin, season.End) - season.Begin, battlesADay),
            victories = 0,
            sunk = 0,
            damage = 0;
        for (long i = 0; i < battles; i++)
        {
            bool isVictory = dice.NextDouble() < chance;
            double work = dice.NextDouble() * (isVictory ? 1 : 0.6);
            victories += isVictory ? 1 : 0;
            sunk += (long)(work * 3.5);
            damage += (long)(work * (8000 + (2500 * captain.Rank)));
            if (captain.Rank >= RankingRank)
                merit += levels.ChangeBy(isVictory, work, merit).Total;
        }
        return new SeasonResults(merit, battles, victories, sunk, damage);
    }

    private static long BattlesBy(long elapsed, double battlesADay)
    {
        double hour = elapsed % s_day / TimeSpan.FromHours(1).TotalMilliseconds;
        return (long)(battlesADay * ((elapsed / s_day) + Math.Clamp((hour - FirstHour) / Hours, 0, 1)));
    }

    private static int HashOf(long captain, long season) => (int)(((captain * 7919) + season) * 104_729 % int.MaxValue);
}
