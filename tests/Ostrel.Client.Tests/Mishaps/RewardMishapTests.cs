using Ostrel.Client.Live;
using Ostrel.Server.Players;
using Ostrel.Server.Tasks;

namespace Ostrel.Client.Tests.Mishaps;

public sealed class RewardMishapTests
{
    private const long CheckIns = 1001,
        Muster = 2010;

    private static readonly MishapTable s_table = new(
        new Trial("Task.ReceiveTaskReward", static port => port.Click("Tasks"), static port => port.Click("List/Collect")),
        new Trial("Task.ReceiveTaskReward beside the ship", static _ => { }, static port => port.Click("TaskTracker/TaskItem0/Act")),
        new Trial(
            "Task.CheckTaskSteps",
            static port =>
            {
                port.Click("Tasks");
                port.Game.Clock.Skip(TimeSpan.FromMinutes(28.5));
            },
            static port => port.Game.Clock.Skip(TimeSpan.FromMinutes(1))
        )
        {
            // Nobody gives this command.
            Except = [Mishap.Refused],
        },
        new Trial("Player.ReceiveAchievementReward", static port => port.Click("Achieve"), static port => port.Click("List/Collect")),
        new Trial(
            "Player.ReceiveActivityReward",
            static port =>
            {
                port.Game.OnServer(static player => player.World.Count(player, GoalKind.Battle, 10));
                ActivityPanel.Open(activityId: Muster);
            },
            static port => port.Click("Activity(Clone)/Page/Collect")
        ),
        new Trial(
            "Player.ReceiveActivityReward of a card",
            static port =>
            {
                port.Game.Give("supply_card", 1);
                ActivityPanel.Open(activityId: ActivityManager.Instance.MonthCardPage);
            },
            static port => port.Click("Activity(Clone)/Page/Collect")
        ),
        new Trial(
            "Player.CollectDailyReward",
            static port => port.Click("CheckIn"),
            static port => port.Click("Activity(Clone)/Page/Collect")
        ),
        new Trial(
            "Player.Sign",
            static _ => ActivityPanel.Open(activityId: CheckIns),
            static port => port.Click("Activity(Clone)/Page/SignIn")
        ),
        new Trial(
            "Player.Sign for a missed day",
            static port =>
            {
                port.SetItem("diamond", 1000);
                port.Game.OnServer(static player => player.World.Get<Attendance>().Sign(player));
                CheckInManager.CatchUp();
                ActivityPanel.Open(activityId: CheckIns);
            },
            static port =>
            {
                port.Click("Activity(Clone)/Page/SignIn");
                port.Confirm(Localized.Text("sign_missed_cost", 20));
            }
        )
    );

    public static TheoryData<string, Mishap> Cases => s_table.Cases(("Player.CollectDailyReward", Mishap.Restarted));

    [Theory]
    [MemberData(nameof(Cases))]
    public void A_reward_is_paid_once_and_shown(string command, Mishap mishap) => s_table.Play(command, mishap);
}
