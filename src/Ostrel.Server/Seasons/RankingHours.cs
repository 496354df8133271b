/*
 * Tells whether ranked matches are open at this moment, from the daily periods of the running
 * season or of an event that replaces them.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Seasons;
using Ostrel.Rules.Shop;
using Ostrel.Server.Live;
using Ostrel.Server.World;

namespace Ostrel.Server.Seasons;

/// <summary>Ranked matches are played in some hours of the day only: the season's, unless an event sets others.</summary>
public sealed class RankingHours(GameWorld world, SeasonCalendar calendar, ActivityOffice events)
{
    /// <summary>
    /// Without a season the id is 0 and no hours are read; with an empty list of periods it stays
    /// closed.
    /// </summary>
    public bool IsOpen => calendar.Season.Id is not 0 and var season && HoursOf(season).Exists(period => period.Contains(world.Clock.Now));

    /// <summary>
    /// The first running event wins, and its periods are not merged with the season's.
    /// </summary>
    private List<SeasonDailyOpenPeriod> HoursOf(long season) =>
        events.Events.Find(IsRunningEvent) is { } activity
            ? SeasonDailyOpenPeriod.Of(activity)
            : SeasonDailyOpenPeriod.Parse(
                world.Tables.Read("SelectRankPrototypes", row => row.GetString("day_open_periods"), new object[] { season })[0]
            );

    private bool IsRunningEvent(Activity activity) =>
        activity.Type == SeasonDailyOpenPeriod.EventType && EventOffers.IsRunning(activity, world.Clock.UnixNow, defaultBeginAt: 0);
}
