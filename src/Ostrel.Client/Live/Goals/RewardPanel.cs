/*
 * Builds its pages of goals from TaskGoals and AchievementGoals. GoalsOf decides what belongs to a
 * page, and both the rows and the dots come from it, so they follow the same rules. Fill redraws
 * the whole panel from the player's current data and is the common path for showing, returning and
 * refreshing.
 */
using Keel;
using Ostrel.Client.Hub;

namespace Ostrel.Client.Live;

/// <summary>Lists the player's tasks and achievements, those with a reward to collect first. Its template says which pages it has.</summary>
public sealed class RewardPanel : Component
{
    /// <summary>
    /// The names become text keys, such as goals_Daily and goals_Daily_none, so renaming a member
    /// means renaming its texts.
    /// </summary>
    public enum Page
    {
        /// <summary>All that can be collected now.</summary>
        Rewards,
        Daily,
        Weekly,
        Growth,
        Achievements,
        Finished,
    }

    /// <summary>
    /// Tab number i stands for Pages[i], so the tabs must be made from this list in its own order.
    /// </summary>
    public List<Page> Pages = [];
    public TabRow Tabs = null!;
    public ScrollView List = null!;
    public Node Rows = null!;
    public Template Row = null!;
    public Node Empty = null!;
    public Label EmptyText = null!;

    /// <summary>When the page's tasks begin anew.</summary>
    public CountDownLabel Renewal = null!;

    private static UserData Player => UserData.Instance;

    private Page Current => Pages[Tabs.Current];

    /// <summary>One of the pages has something to collect.</summary>
    public static bool HasReward(params IEnumerable<Page> pages) => pages.SelectMany(GoalsOf).Any(goal => goal.State == GoalState.Reached);

    /// <param name="achievements">What has changed: achievements, or tasks.</param>
    public void RefreshSystemRewardPanel(bool achievements) => Fill();

    protected override void OnCreated() => Tabs.SetTabs(Pages.Select(page => $"goals_{page}"));

    protected override void OnShown()
    {
        // A player who comes back keeps his tab and scroll position; otherwise the panel starts at
        // the top of the first tab.
        if (MainUISwitchContrller.Instance.HasComeBack)
        {
            Fill();
            return;
        }
        Tabs.Current = 0;
        Open();
    }

    /// <summary>
    /// Tasks of category Active are split by reset_type: "week" goes to Weekly, anything else, null
    /// included, to Growth. Rewards takes tasks of every category, so a reached event task is
    /// listed there although Daily, Weekly and Growth leave it out.
    /// </summary>
    private static IEnumerable<Goal> GoalsOf(Page page) =>
        page switch
        {
            Page.Rewards =>
            [
                .. TaskGoals.Of(_ => true).Where(goal => goal.State == GoalState.Reached),
                .. AchievementGoals.Of(Player.CanDoAchieve, GoalState.Reached),
            ],
            Page.Daily => TaskGoals.Of(type => type.Category == TaskCategory.Daily),
            Page.Weekly => TaskGoals.Of(type => type is { Category: TaskCategory.Active, reset_type: "week" }),
            Page.Growth => TaskGoals.Of(type =>
                type is { Category: TaskCategory.Newbie } or { Category: TaskCategory.Active, reset_type: not "week" }
            ),
            Page.Achievements =>
            [
                .. AchievementGoals.Of(Player.CanDoAchieve, GoalState.Reached),
                .. AchievementGoals.Of(Player.DoingAchieve, GoalState.Open),
            ],
            _ => AchievementGoals.Of(Player.DoneAchieve, GoalState.Collected),
        };

    private void Open()
    {
        Fill();
        List.Reset();
    }

    private void Fill()
    {
        // A panel with a single page shows no dot, as there is no other tab to point to.
        foreach ((int index, Page page) in Pages.Index())
            Tabs.SetDot(index, Pages.Count > 1 && HasReward(page));
        Rows.FillRows(Row, GoalsOf(Current), (row, goal) => row.Need<GoalRow>().Show(goal), Empty);
        EmptyText.Key = $"goals_{Current}_none";
        // Only these two pages count down, Weekly to the next weekly roll-over and Daily to the
        // next daily one.
        Renewal.Node.Active = Current is Page.Daily or Page.Weekly;
        if (Renewal.Node.Active)
            Renewal.CountTo(DayRollOver.Next(isWeek: Current == Page.Weekly));
    }
}
