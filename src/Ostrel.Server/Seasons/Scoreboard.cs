using Ostrel.Server.Store;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>
/// The scores in the rank lists of all seasons. Equal scores share a place. Who is listed is found by an index, so that a list opens
/// as fast with ten thousand players as with ten.
/// </summary>
public sealed class Scoreboard(GameWorld world)
{
    private const string ScoreThisMorning = "case when day = @today then score_before else score end";

    /// <summary>When the day began, everybody stood where he still stands in that order, so it is worked out once a day.</summary>
    private readonly Dictionary<SeasonList, (DateOnly Day, long[] Scores)> _mornings = [];

    private int Today => world.Calendar.Today.DayNumber;

    private int ThisWeek => Calendar.Monday(world.Calendar.Today).DayNumber;

    /// <param name="score">0 takes the owner off the list.</param>
    public void Set(UnitOfWork work, SeasonList list, long owner, long score)
    {
        KeepLastWeek(work, list, owner);
        work.Write(
            $"""
            insert into scores (list, season, owner, score, day, score_before) values (@Id, @Season, @owner, @score, @today, 0)
            on conflict do update set score_before = {ScoreThisMorning}, day = @today, score = excluded.score
            """,
            new
            {
                list.Id,
                list.Season,
                owner,
                score,
                today = Today,
            }
        );
    }

    /// <summary>What everybody on a list of merit had when the week began.</summary>
    public List<(long Owner, long Score)> LastWeek(UnitOfWork work, SeasonList list) =>
        work.Find(
            """
            select owner, case when week = @week then last.score else scores.score end
            from scores left join scores_last_week last using (list, season, owner) where list = @Id and season = @Season
            """,
            new
            {
                list.Id,
                list.Season,
                week = ThisWeek,
            },
            row => (row.GetInt64(0), row.GetInt64(1))
        );

    /// <summary>The best, from the first place on.</summary>
    public List<Score> Best(UnitOfWork work, SeasonList list, int count) =>
        work.Find(
            $"""
            select owner, score, {ScoreThisMorning} from scores
            where list = @Id and season = @Season and score > 0 order by score desc limit @count
            """,
            new
            {
                list.Id,
                list.Season,
                count,
                today = Today,
            },
            Read
        );

    /// <summary>Null for who is not on the list.</summary>
    public Score? Find(UnitOfWork work, SeasonList list, long owner) =>
        work.Find(
            $"select owner, score, {ScoreThisMorning} from scores where list = @Id and season = @Season and owner = @owner and score > 0",
            new
            {
                list.Id,
                list.Season,
                owner,
                today = Today,
            },
            Read
        )
            is [var found]
            ? found
            : null;

    /// <summary>How many have more.</summary>
    public long CountAbove(UnitOfWork work, SeasonList list, long score) =>
        work.Find(
            "select count(*) from scores where list = @Id and season = @Season and score > @score",
            new
            {
                list.Id,
                list.Season,
                score,
            },
            row => row.GetInt64(0)
        )[0];

    /// <summary>How many had more when the day began.</summary>
    public long CountAboveThisMorning(UnitOfWork work, SeasonList list, long score)
    {
        DateOnly today = world.Calendar.Today;
        if (!_mornings.TryGetValue(list, out (DateOnly Day, long[] Scores) morning) || morning.Day != today)
        {
            List<long> scores = work.Find(
                $"select {ScoreThisMorning} from scores where list = @Id and season = @Season order by 1",
                new
                {
                    list.Id,
                    list.Season,
                    today = Today,
                },
                row => row.GetInt64(0)
            );
            _mornings[list] = morning = (today, [.. scores]);
        }
        int below = Array.BinarySearch(morning.Scores, score, Comparer<long>.Create((one, other) => one <= other ? -1 : 1));
        return morning.Scores.Length - ~below;
    }

    /// <summary>Remembers a score before it changes for the first time in a week.</summary>
    private void KeepLastWeek(UnitOfWork work, SeasonList list, long owner)
    {
        if (list.Key == SeasonList.Merit)
            work.Write(
                """
                insert into scores_last_week (list, season, owner, week, score) values (@Id, @Season, @owner, @week,
                    coalesce((select score from scores where list = @Id and season = @Season and owner = @owner), 0))
                on conflict do update set week = excluded.week, score = excluded.score where week <> excluded.week
                """,
                new
                {
                    list.Id,
                    list.Season,
                    owner,
                    week = ThisWeek,
                }
            );
    }

    private static Score Read(System.Data.Common.DbDataReader row) => new(row.GetInt64(0), row.GetInt64(1), row.GetInt64(2));
}

/// <param name="ThisMorning">The score when the day began; 0 for who was not on the list.</param>
public readonly record struct Score(long Owner, long Value, long ThisMorning);
