/*
 * Checks that rewards of tasks, achievements, sign-ins and letters are paid in full and not twice.
 * Progress is made by raising the battle counter in the server's world, and time passes by moving
 * its clock, so no battle is fought and nothing waits. Rewards are then claimed by the player's
 * requests, and the counts of his items are compared before and after. The order of the steps
 * matters, since a claim changes what the next one returns.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Players;
using Ostrel.Server.Tasks;
using static Orvanta.Common.proto.ReceiveTaskRewardResponse;

namespace Ostrel.Server.Tests;

public sealed class RewardTests : IDisposable
{
    private const long FirstBattle = 1;
    private const long DailyBattles = 101;

    private readonly TestServer _server = new();
    private readonly TestPlayer _player;

    public RewardTests() => _player = _server.LogIn();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void A_task_pays_once_when_it_is_done_and_its_experience_raises_the_rank()
    {
        Assert.Equal(ReceiveTaskRewardError.Unfinished, Reward(FirstBattle));
        Fight(2);
        Assert.Contains(_player.Push<ChangedTasks>().TaskSteps, step => step is { TaskId: FirstBattle, Status: TasksStaus.finished });
        // Leaves the player one point short of rank 10, so that the experience from the task must
        // carry him over.
        _server.Give(_player, ("experience", _server.Server.World.Get<Ranks>().ExperienceOf(10) - 1));
        Assert.Equal(9, Rise());
        // Read after the rank has been updated, so that the difference below comes from the task
        // alone.
        long gold = _player.Count(FixedItemIds.Gold);
        Assert.Equal(ReceiveTaskRewardError.None, Reward(FirstBattle));
        Assert.Equal(ReceiveTaskRewardError.HasReceived, Reward(FirstBattle));
        Assert.Equal(gold + _server.Server.World.TaskReward("gold", FirstBattle), _player.Count(FixedItemIds.Gold));

        Assert.Equal(10, Rise());
        Assert.Equal(10, _player.Count(_server.Id("rank")));

        // Asks for rank 20, which is out of reach, and takes the last update as the rank attained:
        // 9 before the reward and 10 after it.
        long Rise() => _player.Call<UpdateRankResponse>("Player.UpdateRank", 20L).Updates[^1].Rank;
    }

    [Fact]
    public void Experience_cards_count_when_they_come_and_stored_ones_of_earlier_versions_at_the_login()
    {
        const long ExperienceCard = 30011;
        long experience = _server.Id("experience"),
            before = _player.Count(experience);
        // Two cards bring 1000 experience at once, so one is worth 500.
        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = ExperienceCard, Count = 2 });
        Assert.Equal(before + 1000, _player.Count(experience));

        _server.Server.World.Do(
            _player.Id,
            owner =>
            {
                // Puts three cards straight among the items, without the purchase that would turn
                // them into experience. The login must do that: 1000 + 3 * 500 = 2500, with no
                // card left.
                owner.Items.Add(_server.Id("experience_card"), 3, ItemChangedReason.ReasonGmOperating);
                return true;
            }
        );
        TestPlayer again = _server.LogIn();
        Assert.Equal((before + 2500, 0), (again.Count(experience), again.Count(_server.Id("experience_card"))));
    }

    [Fact]
    public void Daily_tasks_begin_anew_when_the_games_day_does()
    {
        _server.Give(_player, ("experience", 300));
        _player.Call<UpdateRankResponse>("Player.UpdateRank", 3L);
        Fight(3);
        Assert.Equal(TasksStaus.finished, Task(DailyBattles).Status);
        // After 16.5 hours it is still the same day of the game. One hour more passes its end, so
        // the day does not simply last 24 hours from the progress made.
        _server.Time.Advance(TimeSpan.FromHours(16.5));
        Assert.Equal(TasksStaus.finished, Task(DailyBattles).Status);
        _server.Time.Advance(TimeSpan.FromHours(1));
        Assert.Equal((TasksStaus.proceed, 0), (Task(DailyBattles).Status, Task(DailyBattles).CurrentVal));
    }

    [Fact]
    public void Achievements_pay_level_by_level()
    {
        Fight(10);
        ReceiveAchievementRewardResponse first = _player.Call<ReceiveAchievementRewardResponse>("Player.ReceiveAchievementReward", 1L);
        Assert.Equal((ReceiveAchievementRewardResponse.ReceiveAchievementRewardError.None, 1), (first.Error, first.RewardedLevel));
        // Ten battles are enough for the first level but not for the next, so the second claim
        // finds nothing to pay.
        Assert.Equal(
            ReceiveAchievementRewardResponse.ReceiveAchievementRewardError.NothingReward,
            _player.Call<ReceiveAchievementRewardResponse>("Player.ReceiveAchievementReward", 1L).Error
        );
        Assert.Equal(
            3,
            _player
                .Call<PlayerAchievements>("Player.GetAchievements", _player.Id)
                .Achievements.Single(achievement => achievement.Id == 6)
                .CurrentVal
        );
    }

    [Fact]
    public void Signing_in_pays_once_a_day_and_missed_days_cost_diamonds()
    {
        Assert.True(_player.Call<SignResponse>("Player.Sign").Success);
        Assert.Equal(Constants.SignedAlreadySigned, _player.Call<SignResponse>("Player.Sign").Error);
        _server.Time.Advance(TimeSpan.FromDays(3));
        // It is now the fourth day. The first call signs for today and makes the count 2, as the
        // two days missed are not filled in by themselves.
        Assert.Equal(2, _player.Call<SignResponse>("Player.Sign").info!.SignedCount);
        long diamonds = _player.Count(FixedItemIds.Diamond);
        // Today is signed already, so this call makes up a missed day for 20 diamonds: count 3,
        // one of them made up. Another missed day is left, but the next call is refused because no
        // more may be made up.
        PlayerSignInfo made = _player.Call<SignResponse>("Player.Sign").info!;
        Assert.Equal((3, 1, diamonds - 20), (made.SignedCount, made.ReplenishSignCount, _player.Count(FixedItemIds.Diamond)));
        Assert.Equal(Constants.SignedReplenishCountNotEnough, _player.Call<SignResponse>("Player.Sign").Error);

        Assert.True(_player.Call<CollectDailyRewardResponse>("Player.CollectDailyReward", _player.Id).Success);
        Assert.False(_player.Call<CollectDailyRewardResponse>("Player.CollectDailyReward", _player.Id).Success);
    }

    [Fact]
    public void Letters_hand_their_gifts_over_once_and_are_kept_until_then()
    {
        // A new player has exactly one letter, and it carries a gift. Single fails if that
        // changes.
        MailHead letter = _player.Call<MailHeadList>("Mail.GetMailHeadList").Mails.Single();
        var ids = new MailIds { Ids = { letter.Id! } };
        Assert.Equal(CommonErrorCode.MAIL_ENCLOSURE_NOT_TOKEN, _player.Call<CommonResponse>("Mail.DeleteMails", ids).Error);
        // Letters without gifts expire after 30 days.
        _server.Time.Advance(TimeSpan.FromDays(40));
        // An empty list of ids stands for all letters. The second call finds nothing left to open,
        // and the pack has arrived once.
        Assert.Single(_player.Call<GetMailEnclosuresResponse>("Mail.GetMailEnclosures", new MailIds()).EnclosureItems);
        Assert.Empty(_player.Call<GetMailEnclosuresResponse>("Mail.GetMailEnclosures", new MailIds()).OpenMails!.Ids);
        Assert.Equal(1, _player.Count(_server.Id("supply_pack")));
        Assert.Equal(CommonErrorCode.ErrorNone, _player.Call<GetMailBodyResponse>("Mail.GetMailBody", letter.Id).Error);
        Assert.Equal(CommonErrorCode.ErrorNone, _player.Call<CommonResponse>("Mail.DeleteMails", ids).Error);
        Assert.Empty(_player.Call<MailHeadList>("Mail.GetMailHeadList").Mails);
    }

    [Fact]
    public void A_gift_that_the_game_has_no_more_holds_up_no_other()
    {
        _server.Server.World.Do(
            _player.Id,
            static player =>
            {
                // The item id is in no table. Together with the first letter that makes two
                // letters but one gift that can be handed over, hence 1 and 2 below.
                player.World.Post.Send(
                    player,
                    "mail_event_rewards",
                    "mail_event_rewards_text",
                    [new PlayerItem { Id = 987_654, Value = 1 }]
                );
                return true;
            }
        );
        GetMailEnclosuresResponse taken = _player.Call<GetMailEnclosuresResponse>("Mail.GetMailEnclosures", new MailIds());
        Assert.Equal((1, 2), (taken.EnclosureItems.Count, taken.OpenMails!.Ids.Count));
    }

    /// <summary>
    /// Raises the counter that tasks and achievements look at, in the way a number of finished
    /// battles would.
    /// </summary>
    private void Fight(int battles) =>
        _server.Server.World.Do(
            _player.Id,
            player =>
            {
                _server.Server.World.Count(player, GoalKind.Battle, battles);
                return true;
            }
        );

    /// <summary>
    /// Asks the server anew at each call, so a change of day shows at once. Single throws if the
    /// player does not have the task.
    /// </summary>
    private PlayerTask Task(long id) => _player.Call<PlayerTaskInfo>("Task.GetTaskInfo").Tasks.Single(task => task.Id == id);

    private ReceiveTaskRewardError Reward(long task) => _player.Call<ReceiveTaskRewardResponse>("Task.ReceiveTaskReward", task).Error;
}
