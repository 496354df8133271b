/*
 * Builds the entries that a tab of the event window lists, from the notices or from the events
 * that the manager lists at that moment. Events with the same page key are merged into one entry.
 * An entry carries its page's filling and its check for news as functions that run later, so the
 * news is up to date while the set of events stays as it was when Of was called. ActivityPanel
 * calls Of again for each tab to set its dots.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Live;

/// <summary>A line of the event window's menu.</summary>
/// <param name="Id">An event, or 0 for what is none.</param>
/// <param name="Page">The template of its page.</param>
/// <param name="Fill">Gets the new page.</param>
public sealed record ActivityEntry(long Id, string Title, string? Picture, string Page, Action<Node> Fill, Func<bool> HasNews);

/// <summary>What the tabs of the event window list.</summary>
public static class ActivityMenu
{
    /// <summary>Types of events that share the page of bonuses.</summary>
    private const long FirstBonus = 31,
        LastBonus = 49;

    /// <summary>Stand for the pages that several events share.</summary>
    private const long Cards = -200,
        Bonuses = -100;

    private static ActivityManager Events => ActivityManager.Instance;

    /// <summary>
    /// The entry of the first days leads the gifts only while they are on; otherwise that tab falls
    /// to the last arm like any other tab of events.
    /// </summary>
    public static List<ActivityEntry> Of(long tab) =>
        tab switch
        {
            ActivityTab.Notices => [.. NoticesOf(UserData.Instance.notices)],
            ActivityTab.Gifts when FirstDays.AreOn => [FirstDays.Entry, .. EventsOf(tab)],
            _ => [.. EventsOf(tab)],
        };

    /// <summary>Events that share a page are one entry, where the first of them stands.</summary>
    private static IEnumerable<ActivityEntry> EventsOf(long tab) =>
        Events
            .sActivitiesConfig.Where(activity => activity.TabId == tab && Events.IsListed(activity))
            .GroupBy(PageKeyOf)
            .Select(group =>
            {
                // Grouping keeps the manager's show order, both between groups and within one, and
                // a group has at least one event, so the first always exists.
                Activity[] activities = [.. group];
                Activity first = activities[0];
                string title = first.ShowTemplate switch
                {
                    ActivityShowTemplate.MonthCardTemplate => Localized.Text("events_cards"),
                    ActivityShowTemplate.SummarizeParamTemplate => Localized.Text("events_bonuses"),
                    _ => ActivityManager.TitleOf(first),
                };
                // The shared entry takes its id and picture from the first event, but has news as
                // soon as one event of the group has.
                return new ActivityEntry(
                    first.Id,
                    title,
                    first.PicUrl,
                    ActivityPage.PathOf(first.ShowTemplate),
                    page => page.GetBelow<ActivityPage>()!.Show(activities),
                    () => Array.Exists(activities, HasNews)
                );
            });

    /// <summary>
    /// No notices give an empty list. The id is 0 because no event stands behind them, and the
    /// title is used only where the label is null.
    /// </summary>
    private static IEnumerable<ActivityEntry> NoticesOf(Notices? notices) =>
        (notices?.Items ?? []).Select(notice => new ActivityEntry(
            0,
            notice.Label ?? notice.Title ?? "",
            notice.Imagepath,
            "events/Notice",
            page => page.GetBelow<NoticeContent>()!.Show(notice),
            () => !NoticeContent.IsRead(notice)
        ));

    /// <summary>
    /// The template is tested before the type, so a card of type 40 still goes to the cards, while
    /// another event of type 40 gets -100. Events outside both groups keep their own id and stay
    /// alone.
    /// </summary>
    private static long PageKeyOf(Activity activity) =>
        activity.ShowTemplate == ActivityShowTemplate.MonthCardTemplate ? Cards
        : activity.Type is >= FirstBonus and <= LastBonus or EventOffers.GoldRateType or ShipPrices.ExperienceRateType ? Bonuses
        : activity.Id;

    /// <summary>
    /// Some pages have news that the levels of the event do not tell, such as today's sign-in or a
    /// reached task; the rest ask for a reward that waits.
    /// </summary>
    private static bool HasNews(Activity activity) =>
        activity.ShowTemplate switch
        {
            ActivityShowTemplate.SignTemplate => CheckInManager.CanSignToday,
            ActivityShowTemplate.ActiveTaskTemplate => TasksPage.Goals.Any(goal => goal.State == GoalState.Reached),
            ActivityShowTemplate.DrawWheelTemplate => DrawWheelTemplate.HasReward(activity),
            ActivityShowTemplate.LowRechargeRebase or ActivityShowTemplate.MidRechargeRebase or ActivityShowTemplate.HighRechargeRebase =>
                Events.HasReward(activity) || OneArmBanditTemplate.IsCalling,
            _ => Events.HasReward(activity),
        };
}
