using Ostrel.Server.Store;

namespace Ostrel.Server.Seasons;

/// <summary>Who stands where in a rank list, people and computer captains together. Equal scores share a place.</summary>
public sealed class Standings(Scoreboard scores, Rivals rivals)
{
    /// <summary>From the first place on.</summary>
    public List<Place> Best(UnitOfWork work, SeasonList list, int count)
    {
        List<Score> best =
        [
            .. scores.Best(work, list, count).Concat(rivals.ScoresIn(list)).OrderByDescending(score => score.Value).Take(count),
        ];
        return [.. best.Select(score => new Place(score, CountAbove(best, score), LastPlaceOf(work, list, score)))];
    }

    /// <summary>The same among some players only.</summary>
    public List<Place> Among(UnitOfWork work, SeasonList list, IEnumerable<long> owners) =>
        Rank(owners.Select(owner => FindScore(work, list, owner)).OfType<Score>());

    /// <summary>The places of scores among themselves.</summary>
    public static List<Place> Rank(IEnumerable<Score> scores)
    {
        List<Score> all = [.. scores.OrderByDescending(score => score.Value)];
        return
        [
            .. all.Select(score => new Place(
                score,
                CountAbove(all, score),
                score.ThisMorning > 0 ? all.Count(other => other.ThisMorning > score.ThisMorning) : Place.Unlisted
            )),
        ];
    }

    /// <summary>Null for who is not on the list.</summary>
    public Place? Find(UnitOfWork work, SeasonList list, long owner) =>
        FindScore(work, list, owner) is { } score
            ? new Place(
                score,
                scores.CountAbove(work, list, score.Value) + CountAbove(rivals.ScoresIn(list), score),
                LastPlaceOf(work, list, score)
            )
            : null;

    private static int CountAbove(IEnumerable<Score> scores, Score one) => scores.Count(other => other.Value > one.Value);

    private Score? FindScore(UnitOfWork work, SeasonList list, long owner) =>
        Rivals.Contains(owner)
            ? rivals.ScoresIn(list).Where(rival => rival.Owner == owner).Select(rival => (Score?)rival).FirstOrDefault()
            : scores.Find(work, list, owner);

    private long LastPlaceOf(UnitOfWork work, SeasonList list, Score score) =>
        score.ThisMorning > 0
            ? scores.CountAboveThisMorning(work, list, score.ThisMorning)
                + rivals.ScoresIn(list).Count(rival => rival.ThisMorning > score.ThisMorning)
            : Place.Unlisted;
}

/// <param name="Number">Counted from 0.</param>
/// <param name="Last">The place when the day began, or <see cref="Unlisted"/>.</param>
public readonly record struct Place(Score Score, long Number, long Last)
{
    public const long Unlisted = -1;
}
