/*
 * Plays a new player's time in port with the client and the server in one process, so that tests
 * can act on either side. They change the player through OnServer or Give, move the shared clock
 * with Skip, and wait with PlayUntil until the client has caught up. The constructor logs in and
 * waits for a settled hub, on which the tests rely. Much of what they check is order: of tracked
 * tasks, of prompts and of banner pages. Days matter too, since some things renew at midnight and
 * others at five.
 */
using System.Numerics;
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Shop;
using Ostrel.Server.Players;
using Ostrel.Server.Shop;
using Ostrel.Server.Tasks;
using Ostrel.Server.Tests;
using Ostrel.Server.World;

namespace Ostrel.Client.Tests.Hub;

/// <summary>A new player's first day in port, over the real server.</summary>
public sealed class HubLifeTests : IDisposable
{
    /// <summary>
    /// Ids of tasks, goods and an activity in the game's data, which the client and the server look
    /// up alike.
    /// </summary>
    private const long FirstBattle = 1,
        ResearchShip = 2,
        Report = 9,
        Berth = 11,
        BerthGood = 21001,
        FreePack = 27005,
        LongSunday = 2023;
    private const long Muster = 100,
        DailyOnline = 104,
        DailyDamage = 107;
    /// <summary>
    /// Node names of the prompts, without the "(Clone)" that a copy carries. They must stay
    /// constants, as CloseAllPrompts uses them in a pattern.
    /// </summary>
    private const string Promotion = "UpgradeAwardsPanel",
        Rewards = "ShowItemsPanel",
        Unlocked = "SystemUnlockPanel";

    private readonly PlayedGame _game = new();

    public HubLifeTests()
    {
        _game.LogIn();
        // The login goes on after LogIn returns. Tests that click at once need the three tasks in
        // place and the input unlocked.
        _game.PlayUntil(() => Tracked.Length == 3 && !_game.Engine.Ui.Locks.IsLocked);
    }

    private static UserData Player => UserData.Instance;

    private Node Hub => _game.Root;

    /// <summary>
    /// Reads the keys of the titles rather than their text, so the tests don't depend on a
    /// language. Inactive items are left out.
    /// </summary>
    private string[] Tracked => [.. Hub.AllBelow<MainSceneTaskItem>(withInactive: false).Select(item => item.Title.Key!)];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_task_is_collected_once_and_makes_room_for_the_next()
    {
        Assert.Equal(["task_report", "task_first_battle", "task_first_watch"], Tracked);
        // One point short of rank 2, so that the task's reward lifts the player over the edge and
        // both prompts come.
        _game.SetItem("experience", _game.World.Get<Ranks>().ExperienceOf(2) - 1);
        long gold = Player.GetItem("gold");

        Collect();
        Assert.Equal([Rewards, Promotion], CloseAllPrompts());
        Assert.Equal(
            (gold + _game.World.TaskReward("gold", Report) + _game.World.RankReward("gold", 2), 2),
            (Player.GetItem("gold"), Player.GetItem("rank"))
        );
        Assert.Equal(TasksStaus.rewarded, Player.GetTask(Report)!.Status);
        Assert.Equal(["task_first_battle", "task_first_watch", "task_berth"], Tracked);

        _game.OnServer(player => player.World.Count(player, GoalKind.ShipResearched));
        _game.OnServer(player => player.World.Count(player, GoalKind.Battle));
        // Progress is counted on the server and reaches the client later, so the row is read only
        // after the task shows as finished.
        _game.PlayUntil(() => Player.GetTask(ResearchShip)!.Status == TasksStaus.finished);
        Assert.Equal(["task_first_battle", "task_research_ship", "task_second_battle"], Tracked);
    }

    [Fact]
    public void A_reward_that_the_server_refuses_is_explained_and_not_shown()
    {
        _game.Logged.Expect("HasReceived");
        // The server pays the reward without the client's asking. The status is then set back by
        // hand, so that the client offers a reward which the server has to refuse.
        _game.OnServer(player => player.World.Get<TaskOffice>().Reward(player, Report));
        _game.AwaitServer();
        Player.GetTask(Report)!.Status = TasksStaus.finished;
        Hub.GetBelow<MainSceneTaskPanel>()!.RefreshTask();

        Collect();
        _game.PlayUntil(() => Hub.GetBelow<Client.Ui.ConfirmPanel>() is not null);
        Assert.Null(Hub.GetBelow<ShowItemsFormBoxControl>());
    }

    [Fact]
    public void Each_gained_rank_is_celebrated_once_and_the_last_tells_what_it_opens()
    {
        Assert.Null(Player.GetTask(DailyDamage));
        Ranks ranks = _game.World.Get<Ranks>();
        // Two gifts that cross three ranks, first to 3 and then to 4. Three promotions must
        // follow, but a single prompt about what has been unlocked.
        _game.Give("experience", ranks.ExperienceOf(3));
        _game.Give("experience", ranks.ExperienceOf(4) - ranks.ExperienceOf(3));

        Assert.Equal([Promotion, Promotion, Promotion, Unlocked], CloseAllPrompts());
        Assert.Equal(4, Player.GetItem("rank"));
        Assert.NotNull(Player.GetTask(DailyDamage));
        bool isDone = false;
        // Nothing is left to celebrate, so the check returns false and runs the callback at once.
        // Callers that wait for it must not hang.
        Assert.False(TipsHelper.Instance!.CheckUpdateRank(() => isDone = true));
        Assert.True(isDone);
    }

    [Fact]
    public void Minutes_in_port_count_and_the_new_day_renews_tasks_and_counters()
    {
        // The tenth of a minute takes the clock safely past the third full minute; the counter
        // shows whole minutes.
        _game.Clock.Skip(TimeSpan.FromMinutes(3.1));
        _game.PlayUntil(() => Player.GetTask(DailyOnline)!.CurrentVal == 3 && !_game.Engine.Ui.Locks.IsLocked);
        _game.OnServer(player => player.World.Get<TaskOffice>().Reward(player, Muster));
        // The reward was given on the server directly, so the client's copy is brought in line by
        // hand.
        Player.GetTask(Muster)!.Status = TasksStaus.rewarded;
        PlayerDayPvpInfo day = Player.PlayerDayPvpInfo!;
        (day.DayRemainPvpEnergy, day.DayBuyPvpEnergyTimes, day.DayBattleExp) = (1, 2, 500);

        // Midnight closes the boxes alone: the game's day begins at five.
        SkipTo(hours: 4.9);
        // It is now 4:54 on the next day. The battle experience has gone back to 0, while the
        // energy, its purchases and the collected task still belong to the old day.
        _game.PlayUntil(() => day.DayBattleExp == 0);
        Assert.Equal((1, 2, TasksStaus.rewarded), (day.DayRemainPvpEnergy, day.DayBuyPvpEnergyTimes, Player.GetTask(Muster)!.Status));

        // From 4:54 to 5:01, just over the start of the game's day.
        _game.Clock.Skip(TimeSpan.FromMinutes(7));
        _game.PlayUntil(() => Player.GetTask(Muster)!.Status == TasksStaus.finished);
        Assert.Equal((day.DayMaxPvpEnergy, 0), (day.DayRemainPvpEnergy, day.DayBuyPvpEnergyTimes));
        Assert.Equal((TasksStaus.proceed, 0), (Player.GetTask(DailyOnline)!.Status, Player.GetTask(DailyOnline)!.CurrentVal));
        // A task that is not a daily one keeps its state through the change of day.
        Assert.Equal(TasksStaus.proceed, Player.GetTask(FirstBattle)!.Status);
    }

    [Fact]
    public void A_new_day_brings_gifts_and_events_whether_it_began_in_port_or_elsewhere()
    {
        ShopGoodManager shop = ShopGoodManager.Instance;
        _game.PlayUntil(() => shop.GetFreeDailyTimeLimit().Count == 1);
        _game.OnServer(player => player.World.Get<ShopOffice>().Buy(player, FreePack, 1));
        // The purchase went past the client, so it has to ask for the list again before the pack
        // disappears.
        shop.RefreshServerData("free_daily_time_limit");
        _game.PlayUntil(() => shop.GetFreeDailyTimeLimit().Count == 0);
        // Who looks after midnight sees the packs of the day before.
        SkipTo(hours: 1);
        TimeLimitGiftPanel.Show(GiftType.Daily);
        Assert.False(TipsManager.Instance.showDailyTips);
        // From 1:00 to 5:06. The pack and its tip must return by themselves, with the port left
        // open.
        _game.Clock.Skip(TimeSpan.FromHours(4.1));
        _game.PlayUntil(() => shop.GetFreeDailyTimeLimit().Count == 1 && TipsManager.Instance.showDailyTips);

        SceneLoader.LoadScene(SceneLoader.Campaign);
        // Waits until the port is really gone, so that the week passes while no hub is there to
        // notice it.
        _game.PlayUntil(() => SceneLoader.loadedSceneName == SceneLoader.Campaign && MainScene.Instance is null);
        long begun = Sunday();
        _game.Clock.Skip(TimeSpan.FromDays(7));
        GameManager.ShareManager().ReturnToPort();
        // The weekly event must have a later beginning than before. That shows that the return
        // fetched the new dates.
        _game.PlayUntil(() => Sunday() > begun);

        static long Sunday() => ActivityManager.Instance.sActivitiesConfig.First(activity => activity.Id == LongSunday).BeginTime;
    }

    [Fact]
    public void The_port_left_open_promises_what_first_victories_earn_when_the_weekend_has_begun()
    {
        Label ratio = Hub.GetBelow<FirstWinBar>()!.RatioLabel;
        _game.PlayUntil(() => ratio.Text == "×1.5");
        // From Monday to Saturday.
        _game.Clock.Skip(TimeSpan.FromDays(4));
        // Four days lead from Monday to Friday, and SkipTo then goes to 5:06 on the day after,
        // Saturday.
        SkipTo(hours: 5.1);
        _game.PlayUntil(() => ratio.Text == "×2");
    }

    [Fact]
    public void The_marquee_greets_the_player_and_tells_of_his_VIP_level_as_a_pop_up_does()
    {
        Label line = Hub.GetBelow<RevolvingDoorPanel>()!.Text;
        _game.PlayUntil(() => line.Text == Localized.Text("marquee_welcome"));

        // The brackets would be colour markup in a label. The line below expects them as round
        // ones, so a name can't colour the marquee.
        _game.OnServer(player => player.Info.Name = "[FF0000]Ann");
        // Levels count from 0, so index 1 holds the experience for the second level, whose badge
        // is V2.
        _game.Give("vip_experience", _game.World.Vip.Levels[1].Experience);
        _game.PlayUntil(() => Hub.GetBelow<VipUpgradeTipsView>() is not null);
        Assert.Equal("V2", Hub.GetBelow<VipUpgradeTipsView>()!.Badge.Name);
        _game.Engine.Play(seconds: 7);
        Assert.Equal(Localized.Text("marquee_vip", "(FF0000)Ann", 2), line.Text);
    }

    [Fact]
    public void The_banner_turns_there_and_back_and_a_picked_page_gets_its_full_time()
    {
        MainSceneCarouselBanner banner = Hub.GetBelow<MainSceneCarouselBanner>()!;
        _game.PlayUntil(() => banner.Pages.Children.Count == 4);
        // A hidden label counts as null, whatever text it holds, so just the second page may show
        // a discount.
        Assert.Equal(
            [null, "-50%", null, null],
            banner.Pages.AllBelow<MainSceneCarouselBannerItem>().Select(page => page.DisCountLabel.IsShown ? page.DisCountLabel.Text : null)
        );

        banner.Dots.Children[1].Need<Toggle>().IsOn = true;
        _game.Engine.Play(seconds: 4);
        List<int> shown = [];
        // Looks 4, 9, 14, 19, 24 and 29 seconds after the pick. The picked page is still there at
        // 4, and the order turns round at the last page instead of jumping to the first.
        for (int turn = 0; turn < 6; turn++, _game.Engine.Play(seconds: 5, frameLength: 0.05))
            shown.Add(banner.CurrentIndex);
        Assert.Equal([1, 2, 3, 2, 1, 0], shown);
    }

    [Fact]
    public void The_mouse_turns_the_banner_to_the_berths_and_buying_one_there_finishes_its_task()
    {
        MainSceneCarouselBanner banner = Hub.GetBelow<MainSceneCarouselBanner>()!;
        _game.PlayUntil(() => banner.Pages.Children.Count == 4);
        _game.Engine.Play(seconds: 1);
        banner.StartTimer();
        Vector2 middle = banner.Body.Need<Widget>().RectIn(null).Center;

        Mouse(0, isDown: false, wheel: -1);
        _game.Engine.Play(seconds: 1.5);
        Assert.Equal(1, banner.CurrentIndex);
        // Drags 400 units to the left in steps of 40, frame by frame, as a hand would. The release
        // comes at the same place where the drag ended.
        for (int x = 200; x >= -200; x -= 40)
            Mouse(x, isDown: true);
        Mouse(-200, isDown: false);
        _game.Engine.Play(seconds: 4);
        // The drag turns the page but must not count as a click, so the menu is still Main.
        // Pressing and releasing in one place then opens the berths.
        Assert.Equal((2, MainUIMenu.Main), (banner.CurrentIndex, MainUISwitchContrller.Instance.CurrentMenu));
        Mouse(0, isDown: true);
        Mouse(0, isDown: false);
        Assert.Equal(MainUIMenu.BuySeatPanel, MainUISwitchContrller.Instance.CurrentMenu);

        _game.OnServer(player => player.World.Get<ShopOffice>().Buy(player, BerthGood, 1));
        _game.PlayUntil(() => Player.GetTask(Berth)!.Status == TasksStaus.finished);
        MainUISwitchContrller.Instance.Back();
        // The finished berth task has moved up, ahead of those still in progress.
        Assert.Equal(["task_report", "task_berth", "task_first_battle"], Tracked);

        void Mouse(float x, bool isDown, float wheel = 0)
        {
            // The offset is in the hub's units, from the middle of the banner, and input wants
            // window coordinates.
            Vector2 at = Hub.Need<Screen>().ToWindow(middle + new Vector2(x, 0));
            _game.Engine.Input.Update([new PointerState(PointerState.Mouse, at, isDown)], new Vector2(0, wheel));
            _game.Engine.Play(seconds: 1 / 60.0);
        }
    }

    [Fact]
    public void The_first_win_clock_runs_and_the_hub_at_rest_allocates_nothing()
    {
        Numerals clock = Hub.GetBelow<FirstWinBar>()!.TimeLabel;
        // Lets what happens once after the login run out before anything is measured.
        _game.Engine.Play(seconds: 40, frameLength: 0.05);
        string before = clock.Text.ToString();
        DateTimeOffset start = _game.Clock.GetUtcNow();
        long allocated = Rest();

        Assert.Matches(@"^\d+:\d\d:\d\d$", before);
        double passed = (_game.Clock.GetUtcNow() - start).TotalSeconds;
        // At least the 12 skipped seconds must have gone from the clock. The upper bound uses the
        // time that really passed, plus 2 seconds for rounding.
        Assert.InRange((TimeSpan.Parse(before) - TimeSpan.Parse(clock.Text)).TotalSeconds, 12, passed + 2);
        // A garbage collection for another test may add 8 KB to this thread's count. What the hub allocates comes again.
        for (int again = 0; again < 3 && allocated > 0; again++)
            allocated = Rest();
        Assert.Equal(0, allocated);

        long Rest()
        {
            long sum = 0;
            for (int second = 0; second < 12; second++)
            {
                _game.Clock.Skip(TimeSpan.FromSeconds(1));
                // Starts counting after the skip, so that the sum covers just the second that the
                // hub plays, on this thread.
                long start = GC.GetAllocatedBytesForCurrentThread();
                _game.Engine.Play(seconds: 1);
                sum += GC.GetAllocatedBytesForCurrentThread() - start;
            }
            return sum;
        }
    }

    private void Collect() => Hub.GetBelow<MainSceneTaskItem>()!.StatusButton.Click();

    /// <summary>Waits for the first, and returns the names of all that came.</summary>
    private List<string> CloseAllPrompts()
    {
        List<string> seen = [];
        _game.PlayUntil(() => Prompts().Count > 0);
        while (Prompts().Count > 0)
        {
            // Prompts must come one after the other. Two at the same time fail here.
            Node prompt = Assert.Single(Prompts());
            seen.Add(prompt.Name.Replace("(Clone)", ""));
            (prompt.Descendant("Ok") ?? prompt.Descendant("Close"))!.Need<Button>().Click();
            _game.Engine.Play(seconds: 0.05);
            // The answer to a click may bring the next prompt. Without this wait the loop could
            // find none and end too early.
            _game.AwaitServer();
        }
        return seen;

        List<Node> Prompts() =>
            [.. Hub.Children.Where(node => node.Exists() && node.Name.Replace("(Clone)", "") is Promotion or Rewards or Unlocked)];
    }

    /// <summary>
    /// Goes to an hour of the server's next calendar day, even if that hour is still to come today.
    /// At 22:00, 5.1 hours means a skip of 7 hours and 6 minutes, to 5:06.
    /// </summary>
    private void SkipTo(double hours) =>
        _game.Clock.Skip(OnlineManager.ServerNow.Date.AddDays(1).AddHours(hours) - OnlineManager.ServerNow);
}
