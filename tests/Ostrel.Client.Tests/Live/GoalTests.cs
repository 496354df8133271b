/*
 * Checks achievements and tasks from both ends: a test changes counts on the server through
 * OnServer, lets the game play on with PlayUntil until UserData or the open panel has caught up,
 * and then compares. The first five tests start in port with a PlayedPort and look at dots and at
 * the rows of the achievement list. The last two take a PlayedGame with a Cable, so that the link
 * can be slowed, cut and mended between a deed and its answer.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Server.Battles;
using Ostrel.Server.Tasks;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Live;

public sealed class GoalTests
{
    /// <summary>
    /// Ids of tasks, as UserData.GetTask and TaskGoals.Collect take them. FirstBattle is the one
    /// that a single won battle finishes.
    /// </summary>
    private const long FirstBattle = 1,
        Report = 9,
        Muster = 100;

    [Fact]
    public void Each_reward_is_paid_once_however_often_it_is_clicked_and_the_dot_goes_out_with_the_last()
    {
        using var port = new PlayedPort();
        port.Game.PlayUntil(() => port.HasDot("Achieve"));
        port.Click("Achieve");
        RewardPanel panel = port.Game.Shown<RewardPanel>();
        // The expected balance is worked out before the first click: what the player has, plus the
        // gold of all levels that are due. A level paid twice would carry the balance past it.
        long gold =
            UserData.Instance.GetItem("gold")
            + UserData.Instance.CanDoAchieve.Sum(level => port.Game.World.Amount("gold", level.dic.Values));

        // Exactly two levels are expected to be due. Waiting for the count to equal left keeps the
        // second round from starting before the first level has gone from CanDoAchieve.
        for (int left = 2; left > 0; left--)
        {
            port.Game.PlayUntil(() => UserData.Instance.CanDoAchieve.Count == left);
            // The button is looked up once for both clicks, so the second click hits the same
            // button even if the list has changed in between.
            Button collect = panel.Rows.GetBelow<GoalRow>()!.Collect;
            collect.Click();
            collect.Click();
            port.Game.Press<ShowItemsFormBoxControl>("Ok");
        }

        port.Game.PlayUntil(() => UserData.Instance.GetItem("gold") == gold);
        Assert.DoesNotContain(panel.Rows.AllBelow<GoalRow>(), row => row.Collect.IsShown);
        MainUISwitchContrller.Instance.Back();
        Assert.False(port.HasDot("Achieve"));
    }

    [Fact]
    public void Of_several_levels_that_are_due_the_lowest_is_paid_and_shown()
    {
        using var port = new PlayedPort();
        port.Game.OnServer(static player =>
        {
            // The counts are high enough for several levels at once. Level 1 is marked as already
            // rewarded, so the lowest one due is level 2, the title that the test waits for.
            player.World.Count(player, GoalKind.Battle, 60);
            player.World.Count(player, GoalKind.Victory, 30);
            player.Get<PlayerAchievements>().Achievements.First(held => held.Id == 1).RewardedLevel = 1;
        });
        // The records were changed directly on the server, so the client's old copy is dropped
        // before the list opens.
        UserData.Instance.PlayerAchievesInfo = null;
        port.Click("Achieve");
        RewardPanel panel = port.Game.Shown<RewardPanel>();
        string second = $"{Localized.Text("achievement_victories")} 2";
        port.Game.PlayUntil(() => panel.Rows.AllBelow<GoalRow>().Any(row => row.Title.Text == second && row.Collect.IsShown));
        long gold = UserData.Instance.GetItem("gold");

        panel.Rows.AllBelow<GoalRow>().First(row => row.Title.Text == second).Collect.Click();

        // The amount on an icon is compared with the growth of the balance, so what is shown and
        // what is paid have to agree. Other icons may stand beside it.
        Itemicon[] shown = [.. port.Game.Shown<ShowItemsFormBoxControl>().Items.Node.AllBelow<Itemicon>()];
        Assert.Contains(GameUtil.ConvertToString(UserData.Instance.GetItem("gold") - gold), shown.Select(icon => icon.Count.Text));
    }

    [Fact]
    public void A_task_of_an_event_calls_to_the_event_and_not_to_the_list_of_tasks()
    {
        using var port = new PlayedPort();
        port.Game.OnServer(player => player.World.Count(player, GoalKind.BookUsed, 5));
        port.Game.PlayUntil(() => TasksPage.Goals.Any(goal => goal.State == GoalState.Reached));
        Assert.True(port.HasDot("Tasks"));

        // These two are marked as rewarded in the client's data alone, without a claim. What is
        // still reached then belongs to the event, so the dot of the tasks goes out while those of
        // the rewards and the activity stay lit.
        foreach (long collected in (long[])[Report, Muster])
            UserData.Instance.GetTask(collected)!.Status = TasksStaus.rewarded;
        PlayedPort.ComeBack();
        Assert.Equal((false, true, true), (port.HasDot("Tasks"), port.HasDot("Rewards"), port.HasDot("Activity")));
    }

    [Fact]
    public void Who_comes_back_from_where_a_goal_is_reached_finds_the_list_as_he_left_it()
    {
        using var port = new PlayedPort();
        port.Click("Achieve");
        RewardPanel panel = port.Game.Shown<RewardPanel>();
        // The last row with a Go button lies far enough down that the list has to scroll to it.
        GoalRow last = panel.Rows.AllBelow<GoalRow>().Last(row => row.Go.IsShown);
        panel.List.Show(last.Node);
        port.Game.Engine.Play(seconds: 1);
        float scrolled = panel.List.Progress;
        // Guards the comparison at the end: a list that still stood at its top would pass even if
        // its place were forgotten.
        Assert.InRange(scrolled, 0.1f, 1);

        last.Go.Click();
        port.Game.Engine.Play(seconds: 1);
        Assert.Equal(MainUIMenu.SailorPanel, MainUISwitchContrller.Instance.CurrentMenu);
        MainUISwitchContrller.Instance.Back();
        port.Game.Engine.Play(seconds: 1);
        Assert.Equal(scrolled, panel.List.Progress, 0.01f);
    }

    [Fact]
    public void An_open_list_follows_what_the_player_does()
    {
        using var port = new PlayedPort();
        port.Click("Achieve");
        RewardPanel panel = port.Game.Shown<RewardPanel>();
        Assert.StartsWith("0 / ", FirstBattles().Count.Text);

        port.Game.OnServer(player => player.World.Count(player, GoalKind.Battle, 4));

        port.Game.PlayUntil(() => FirstBattles().Count.Text.StartsWith("4 / "));

        // Looks the row up anew on each call, so a list that is rebuilt meanwhile does not leave
        // the test with an old row.
        GoalRow FirstBattles() =>
            panel.Rows.AllBelow<GoalRow>().First(row => row.Title.Text == $"{Localized.Text("achievement_battles")} 1");
    }

    [Fact]
    public void A_claim_whose_answer_was_lost_has_paid_once()
    {
        using var game = new PlayedGame();
        game.Logged.ExpectLostLink();
        using Cable cable = game.LogInByCable();
        game.PlayUntil(() => UserData.Instance.GetTask(Report)?.Status == TasksStaus.finished);
        long gold = UserData.Instance.GetItem("gold");

        // The delay opens a gap in which the server has paid and its answer is still on the way.
        // The wait for the gold on the server finds that moment, and the cut then takes the answer
        // away.
        cable.Delay = TimeSpan.FromSeconds(1);
        TaskGoals.Collect(Report, static () => { });
        game.PlayUntil(() => game.OnServer(player => player.Items["gold"]) > gold);
        cable.Cut();
        game.Engine.Play(seconds: 0.5);
        cable.Delay = default;
        cable.Mend();

        game.PlayUntil(() => UserData.Instance.GetTask(Report)?.Status == TasksStaus.rewarded);
        // Exactly one reward on top of the old balance: a claim that was sent again and paid again
        // would leave two.
        Assert.Equal(gold + game.World.TaskReward("gold", Report), game.OnServer(player => player.Items["gold"]));
    }

    [Fact]
    public void A_battle_that_ends_while_the_link_is_down_counts_for_the_tasks_in_port()
    {
        using var game = new PlayedGame();
        game.Logged.ExpectLostLink();
        // Nothing else has the tasks fetched anew, as a new rank would.
        game.Graduate();
        using Cable cable = game.LogInByCable();
        game.SetItem("experience", 400_000);
        game.PlayUntil(() => UserData.Instance.GetTask(FirstBattle)?.Status == TasksStaus.proceed);
        Match match = game.StartMatch();
        // The cut comes before the win, so the task changes to finished while no news can get
        // through. The cable is mended only once the server has that status.
        cable.Cut();
        match.WinBy(game.PlayerId);
        game.PlayUntil(() =>
            game.OnServer(static player => player.Get<PlayerTaskInfo>().Tasks.Find(static task => task.Id == FirstBattle)!.Status)
            == TasksStaus.finished
        );
        cable.Mend();
        game.AwaitSummary(match);

        GameManager.ShareManager().ReturnToPort();

        game.PlayUntil(() => UserData.Instance.GetTask(FirstBattle)?.Status == TasksStaus.finished);
    }
}
