/*
 * Finds a player's place by counting who had more merit when this week began, people and rivals
 * together.
 */
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>Where players stood by merit when the week began.</summary>
public sealed class LastWeek(GameWorld world, SeasonCalendar calendar, SeasonBoards boards, Scoreboard scores, Rivals rivals)
{
    /// <summary>Counted from 0, or <see cref="Place.Unlisted"/>.</summary>
    public long PlaceOf(Player player)
    {
        if (calendar.Season is not { Id: > 0 } season)
            return Place.Unlisted;
        long end = world.Calendar.BeginOf(Calendar.Monday(world.Calendar.Today));
        // If the season began after that moment, the list of the season before it counts.
        SeasonList list = boards.ByMerit(end < season.Begin ? season.Id - 1 : season.Id);
        List<(long Owner, long Score)> all = [.. scores.LastWeek(player.Transaction.Work, list), .. rivals.ScoresAt(list, end)];
        long own = all.Find(score => score.Owner == player.Id).Score;
        // Equal scores share a place: with 50, 40 and 40, both 40s get 1.
        return own > 0 ? all.Count(score => score.Score > own) : Place.Unlisted;
    }
}
