using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Server.Tasks;
using Ostrel.Server.Tests;

namespace Ostrel.Client.Tests.Live;

public sealed class GoalTests
{
    private const long Report = 9;

    [Fact]
    public void Each_reward_is_paid_once_however_often_it_is_clicked_and_the_dot_goes_out_with_the_last()
    {
        using var port = new PlayedPort();
        port.Game.PlayUntil(() => port.HasDot("Achieve"));
        port.Click("Achieve");
        RewardPanel panel = port.Game.Shown<RewardPanel>();
        long gold =
            UserData.Instance.GetItem("gold")
            + UserData.Instance.CanDoAchieve.Sum(level => port.Game.World.Amount("gold", level.dic.Values));

        for (int left = 2; left > 0; left--)
        {
            port.Game.PlayUntil(() => UserData.Instance.CanDoAchieve.Count == left);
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
    public void An_open_list_follows_what_the_player_does()
    {
        using var port = new PlayedPort();
        port.Click("Achieve");
        RewardPanel panel = port.Game.Shown<RewardPanel>();
        Assert.StartsWith("0 / ", FirstBattles().Count.Text);

        port.Game.OnServer(player => player.World.Count(player, GoalKind.Battle, 4));

        port.Game.PlayUntil(() => FirstBattles().Count.Text.StartsWith("4 / "));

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

        cable.Delay = TimeSpan.FromSeconds(1);
        TaskGoals.Collect(Report, static () => { });
        game.PlayUntil(() => game.OnServer(player => player.Items["gold"]) > gold);
        cable.Cut();
        game.Engine.Play(seconds: 0.5);
        cable.Delay = default;
        cable.Mend();

        game.PlayUntil(() => UserData.Instance.GetTask(Report)?.Status == TasksStaus.rewarded);
        Assert.Equal(gold + game.World.TaskReward("gold", Report), game.OnServer(player => player.Items["gold"]));
    }
}
