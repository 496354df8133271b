/*
 * Plays one course of events for seven kinds of reward: bring the collect button on the screen,
 * let the time run out, click it all the same, then expect a message and a letter. An entry of
 * s_cases holds only what differs: the way to the button, its path and the days to skip. Its key
 * serves both as the name of the test case and as the title that the letter must bear.
 */
using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Boxes;
using Ostrel.Client.Hub;
using Ostrel.Client.Live;
using Ostrel.Client.Seasons;
using Ostrel.Client.Shop;
using Ostrel.Server.Battles;
using Ostrel.Server.Live;
using Ostrel.Server.Tasks;

namespace Ostrel.Client.Tests.Live;

/// <summary>Rewards that the player collects a moment after their time is over, while the screen still offers them.</summary>
public sealed class LateRewardTests
{
    private const long Muster = 100,
        GunneryWeek = 2001;

    private static readonly Dictionary<string, Case> s_cases = new()
    {
        ["mail_task_rewards"] = new(
            static port =>
            {
                // The battles make tasks due. Muster is collected beforehand, so the button that
                // is clicked later belongs to one of these.
                port.Game.OnServer(static player => player.World.Count(player, GoalKind.Battle, 100));
                // This one is done at once on each new day.
                TaskGoals.Collect(Muster, static () => { });
                port.Game.Press<ShowItemsFormBoxControl>("Ok");
                port.Click("Tasks");
            },
            "List/Collect",
            Days: 1
        ),
        ["mail_box_rewards"] = new(
            static port =>
            {
                // The victory is counted on the server, so the client waits for it before the
                // scene with the boxes opens.
                port.Game.OnServer(static player => player.World.Get<BattleDay>().Count(player, isVictory: true, 100_000));
                port.Game.AwaitServer();
                MainUISwitchContrller.Instance.ChangeMenu(MainUIMenu.BattleModeSelect);
            },
            "Boxes/Next",
            Days: 1
        ),
        ["mail_event_rewards"] = new(
            static port =>
            {
                // The event has to be running before the damage is counted, or the count would not
                // go towards it.
                port.Game.AwaitEvent(static any => any.Id == GunneryWeek);
                port.Game.OnServer(static player => player.World.Count(player, GoalKind.Damage, 100_000_000));
                ActivityPanel.Open(activityId: GunneryWeek);
            },
            "Activity(Clone)/Page/Collect",
            Days: 28
        ),
        ["mail_card_rewards"] = new(
            static port =>
            {
                port.Game.Give("supply_card", 1);
                ActivityPanel.Open(activityId: ActivityManager.Instance.MonthCardPage);
            },
            "Activity(Clone)/Page/Collect",
            Days: 40
        ),
        ["mail_rebate"] = new(
            static port =>
            {
                port.Game.AwaitEvent(static any => any.ShowTemplate == ActivityShowTemplate.LowRechargeRebase);
                port.Game.Give("draw_times", 1);
                port.Game.OnServer(static player =>
                {
                    // Payment and draw are both made on the server, past the client's own
                    // commands, so the result of the draw is pushed to the client by hand.
                    player.World.Get<RebateOffice>().CountPayment(player, 600);
                    player.Push(Commands.Player.RechargeRebateChanged, player.World.Get<RebateOffice>().Draw(player).Data!);
                });
                port.Game.AwaitServer();
                ActivityPanel.Open(
                    activityId: ActivityManager
                        .Instance.sActivitiesConfig.Single(static any => any.ShowTemplate == ActivityShowTemplate.LowRechargeRebase)
                        .Id
                );
                port.Click("LowRechargeRebase(Clone)/Award");
            },
            "ConfirmPanel(Clone)/Yes",
            Days: 1
        ),
        ["mail_league_rewards"] = new(
            static port =>
            {
                // The merit is just what level 12 requires and level 11 counts as rewarded, so one
                // level is left to collect.
                port.EarnMerit(RankManager.Instance.GetLevel(12)!.requiredMerit, rewardedLevel: 11);
                RankManager.Instance.CheckMeritUpgrade();
            },
            "MeritUpPanel(Clone)/Ok",
            Days: 31
        ),
        ["mail_pass_rewards"] = new(
            static port =>
            {
                // The order matters: the diamonds pay for the pass, the points follow once it is
                // owned, and only then is the page opened from which the rewards are collected.
                port.SetItem("diamond", 5000);
                port.Click("MainSceneButtons/SeasonTicket");
                port.Click("Cards/Buy/Go");
                port.Game.Press<ShopGoodsBuyComfirmView>("Yes");
                port.Game.Press<ShowItemsFormBoxControl>("Ok");
                port.Game.Give("season_pass_exp_1", 700);
                port.Click("Cards/Open");
            },
            "SeasonTicketPanel(Clone)/Collect",
            Days: 100
        ),
    };

    public static TheoryData<string> Letters => [.. s_cases.Keys];

    [Theory]
    [MemberData(nameof(Letters))]
    public void Whoever_collects_too_late_is_told_that_the_reward_comes_by_mail(string letter)
    {
        (Action<PlayedPort> open, string path, int days) = s_cases[letter];
        using var port = new PlayedPort();
        open(port);
        // Being shown is not enough, as the screen may still be locked and the click would be
        // lost. The path is also the text that names this wait.
        port.Game.PlayUntil(() => port.Shows(path) && !port.Game.Engine.Ui.Locks.IsLocked, path);
        // The button is fetched before the clock moves, so the click goes to what was offered
        // while the reward was still in time.
        Button collect = port.Find(path).Need<Button>();
        port.Game.Clock.Skip(TimeSpan.FromDays(days));
        collect.Click();

        // Looks for the Chinese word for mail in the message. As long as no panel is open the
        // comparison with true is false, and the wait goes on.
        port.Game.PlayUntil(static () => ConfirmPanel.current?.TextLabel.Text.Contains("邮件") == true, "the message");
        // Asks the server again on each round, since the letter need not be there yet when the
        // message appears.
        port.Game.PlayUntil(() => port.Game.Call<MailHeadList>("Mail.GetMailHeadList").Mails.Exists(mail => mail.Title == letter), letter);
    }

    /// <summary>
    /// Button is a path as PlayedPort.Find takes it. Days must reach past the end of the reward, so
    /// it differs by kind: 1 for what ends with the day, 28 for the event.
    /// </summary>
    private sealed record Case(Action<PlayedPort> Open, string Button, int Days);
}
