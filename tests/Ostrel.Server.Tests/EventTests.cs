/*
 * Checks timed activities, purchases and codes against a test server whose clock the tests move by
 * hand. xUnit builds a new instance for each test, so each one starts with its own server, clock
 * and logged-in player. Claim, Progress and Redeem send the player's own commands, while Do counts
 * a goal straight into the world without a battle. Results are mostly read as error values, and a
 * claim that succeeds changes what the next one returns, so the order of calls matters.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.Players;
using Ostrel.Server.Seasons;
using Ostrel.Server.Tasks;
using static Orvanta.Common.proto.ActivityReward;

namespace Ostrel.Server.Tests;

public sealed class EventTests : IDisposable
{
    /// <summary>
    /// Activity ids as sent in ActivityId. The goods that belong to some of them have ids of their
    /// own, such as 33001 for the card.
    /// </summary>
    private const long Gunnery = 2001,
        SupplyCard = 3001,
        Fund = 3003,
        Orders = 3004,
        Muster = 2010;

    private readonly TestServer _server = new();
    /// <summary>
    /// Not readonly, because a restart of the server calls for a new login.
    /// </summary>
    private TestPlayer _player;

    public EventTests() => _player = _server.LogIn();

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Ranking_battles_are_open_at_night_while_an_event_says_so()
    {
        // Three o'clock in the morning of a Saturday before the event, and of the next days.
        _server.Time.Advance(TimeSpan.FromHours((11 * 24) + 15));
        // 279 hours lead to Saturday 03:00, so the clock starts on a Monday at noon. The four
        // readings are Saturday to Tuesday, and only Sunday and Monday are open at that hour.
        bool[] isOpen = new bool[4];
        // The clock moves in the loop's last clause, after each reading, so the first one is taken
        // before any day is added.
        for (int day = 0; day < isOpen.Length; day++, _server.Time.Advance(TimeSpan.FromDays(1)))
            isOpen[day] = _server.Server.World.Get<RankingHours>().IsOpen;
        Assert.Equal([false, true, true, false], isOpen);
    }

    [Fact]
    public void An_event_pays_each_level_once_and_its_next_period_begins_at_nothing()
    {
        // 45 battles are enough for level 1 but not for level 3, which still shows the full 45 as
        // its progress.
        Do(GoalKind.Battle, 45);
        Assert.Equal((45, StatusType.Progress), Progress(Muster, level: 3));
        Assert.Equal([ActivityRewardError.None, ActivityRewardError.AlreadyRewarded], [Claim(Muster, 1), Claim(Muster, 1)]);
        Assert.Equal(ActivityRewardError.NotFinish, Claim(Muster, 3));

        // Over the month's end, with the server switched off.
        _server.Restart(away: TimeSpan.FromDays(31));
        _player = _server.LogIn();

        // Level 1 had been paid before the restart. Reading 0 and Progress here shows that both
        // the count and the mark of payment are gone.
        Assert.Equal((0, StatusType.Progress), Progress(Muster, level: 1));
        Assert.Equal(ActivityRewardError.NotFinish, Claim(Muster, 2));
    }

    [Fact]
    public void What_was_reached_in_time_can_be_collected_for_two_days_after_the_end()
    {
        Do(GoalKind.Damage, 500_000);
        // After seven days a claim is still answered, but the damage done from here on does not
        // bring level 3 within reach. Two more days close the claims too, even for level 2, which
        // was not asked for before.
        _server.Time.Advance(TimeSpan.FromDays(7));
        Do(GoalKind.Damage, 500_000);
        Assert.Equal([ActivityRewardError.None, ActivityRewardError.NotFinish], [Claim(Gunnery, 1), Claim(Gunnery, 3)]);
        _server.Time.Advance(TimeSpan.FromDays(2));
        Assert.Equal(ActivityRewardError.NotInRewardTime, Claim(Gunnery, 2));
    }

    [Fact]
    public void Weekly_orders_count_for_a_week_after_each_purchase_and_leave_no_reward_behind()
    {
        _server.Give(_player, ("diamond", 5000));
        // These six battles come before the purchase and must not count, hence the refusal right
        // after it. The same six afterwards, with five victories, earn level 1.
        Do(GoalKind.Battle, 6);
        BuyOrders();
        Assert.Equal(ActivityRewardError.NotFinish, Claim(Orders, 1));
        Do(GoalKind.Battle, 6);
        Do(GoalKind.Victory, 5);
        Assert.Equal(ActivityRewardError.None, Claim(Orders, 1));

        _server.Time.Advance(TimeSpan.FromDays(7));
        // The week is over, so twelve sunk ships leave the progress at 0. Buying again opens a new
        // week that also starts at 0.
        Do(GoalKind.ShipSunk, 12);
        Assert.Equal((0, StatusType.Progress), Progress(Orders, level: 3));
        BuyOrders();
        Assert.Equal((0, StatusType.Progress), Progress(Orders, level: 2));
        // Single demands exactly one such letter, although the orders were bought twice.
        Assert.Single(_player.Call<MailHeadList>("Mail.GetMailHeadList").Mails, mail => mail.Title == "mail_orders");

        void BuyOrders() => _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = 33004, Count = 1 });
    }

    [Fact]
    public void On_every_day_of_ten_years_there_is_something_on()
    {
        // 3650 days in steps of five make 730 samples, each at the same time of day.
        for (int i = 0; i < 3650; i += 5, _server.Time.Advance(TimeSpan.FromDays(5)))
        {
            long now = _server.Server.World.Clock.UnixNow;
            // EndTime is added to BeginTime, so it is a length and not a moment. The end is
            // exclusive: an event that begins when another ends is counted alone at that second,
            // and the total stays at two.
            int goals = _server.Server.World.Do(
                _player.Id,
                player =>
                    player
                        .World.Get<Live.ActivityOffice>()
                        .Events.Count(activity =>
                            activity.Type == 80
                            && activity.BeginTime > 0
                            && activity.BeginTime <= now
                            && now < activity.BeginTime + activity.EndTime
                        )
            );
            Assert.Equal(2, goals);
        }
    }

    [Fact]
    public void A_card_pays_once_a_day_until_it_has_run_out_and_a_second_one_prolongs_it()
    {
        Assert.Equal(ActivityRewardError.NotFinish, Claim(SupplyCard, 1));
        _server.Give(_player, ("diamond", 5000));
        // Two cards bought at once add up: the claim is paid on day 59 and refused on day 61.
        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = 33001, Count = 2 });
        Assert.Equal([ActivityRewardError.None, ActivityRewardError.AlreadyRewarded], [Claim(SupplyCard, 1), Claim(SupplyCard, 1)]);
        _server.Time.Advance(TimeSpan.FromDays(59));
        Assert.Equal(ActivityRewardError.None, Claim(SupplyCard, 1));
        _server.Time.Advance(TimeSpan.FromDays(2));
        Assert.Equal(ActivityRewardError.NotFinish, Claim(SupplyCard, 1));
    }

    [Fact]
    public void A_fund_pays_for_ranks_only_to_those_who_have_a_share_in_it()
    {
        // Grants exactly the experience that rank 4 asks for, so that the rank is there before the
        // share. The first claim then fails only for want of the share, and the purchase alone
        // turns it into a success.
        _server.Give(_player, ("diamond", 5000), ("experience", _server.Server.World.Get<Ranks>().ExperienceOf(4)));
        _player.Call<UpdateRankResponse>("Player.UpdateRank", 4L);
        Assert.Equal(ActivityRewardError.NotFinish, Claim(Fund, 1));
        _player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = 33003, Count = 1 });
        Assert.Equal([ActivityRewardError.None, ActivityRewardError.NotFinish], [Claim(Fund, 1), Claim(Fund, 2)]);
        Assert.NotEqual(0, _player.Call<GrowthFundInfo>("Player.GetGrowthFundInfo", 33003L).BuyAt);
    }

    [Fact]
    public void Sundays_give_five_battles_on_full_rewards_when_the_days_energy_is_spent()
    {
        // Six days after the Monday on which the clock starts.
        _server.Time.Advance(TimeSpan.FromDays(6));
        double[] shares = _server.Server.World.Do(
            _player.Id,
            player =>
            {
                BattleDay days = player.World.Get<BattleDay>();
                // No energy is left and a hundred battles are already counted, so a full share can
                // come only from the Sunday allowance.
                PlayerDayPvpInfo day = days.Read(player);
                (day.DayRemainPvpEnergy, day.DayPvpCnt) = (0, 100);
                // ToArray makes the seven calls here, inside the world's work. Without it they
                // would run lazily, later, while the assertions read the result.
                return Enumerable.Range(0, 7).Select(_ => days.SpendEnergy(player)).ToArray();
            }
        );
        Assert.All(shares[..5], share => Assert.Equal(1, share));
        Assert.All(shares[5..], share => Assert.True(share < 1));
    }

    [Fact]
    public void The_first_diamonds_bought_in_the_days_for_it_bring_half_as_many_again()
    {
        // Outside the days for it a purchase brings 60. Within them the first brings 60 * 1.5 = 90
        // and the second 60 again; 28 days later the bonus is there once more.
        Assert.Equal(60, Buy());
        _server.Time.Advance(TimeSpan.FromDays(18));
        Assert.Equal([90, 60], [Buy(), Buy()]);
        _server.Time.Advance(TimeSpan.FromDays(28));
        Assert.Equal(90, Buy());

        // Places an order, pays it by the id that comes back, and returns by how much the diamonds
        // grew, so earlier purchases do not disturb the figure.
        long Buy()
        {
            long before = _player.Count(FixedItemIds.Diamond);
            var request = new PlaceOrderRequest { MarketChannelGoodId = 10001, Data = "Data" };
            string? id = _player.Call<PlaceOrderResponse>("Order.PlaceOrder", request).OrderId;
            _player.Do("Order.PaidOrder", new PaidOrderRequest { OrderId = id });
            return _player.Count(FixedItemIds.Diamond) - before;
        }
    }

    [Fact]
    public void A_code_is_good_once_for_each_player_and_guessing_ends_soon()
    {
        // Spaces around a code and its case make no difference: the second spelling is recognised
        // as the code already used.
        Assert.Equal(GiftCode.GiftCodeError.None, Redeem(" fairwinds "));
        Assert.Equal(GiftCode.GiftCodeError.PlayerAlreadyUsed, Redeem("FAIRWINDS"));
        // Eight wrong codes still get a plain verdict. The next attempt gets Failed, whatever was
        // entered.
        for (int i = 0; i < 8; i++)
            Assert.Equal(GiftCode.GiftCodeError.InvalidCode, Redeem($"GUESS{i}"));
        Assert.Equal(GiftCode.GiftCodeError.Failed, Redeem("ALLHANDS"));
    }

    [Fact]
    public void A_players_code_rewards_him_and_each_friend_who_enters_it_once()
    {
        string code = WireMessage.Decode<PlayerAccounts>(_player.State.PlayerAccounts!).Accounts[0].InviteCode!;
        TestPlayer friend = _server.LogIn("friend");
        Assert.Equal(Constants.InviteCodeSelf, Invite(_player, code).Error);
        // Replacing the last character keeps the length, so the refusal is not owed to a code that
        // is too short.
        Assert.Equal(Constants.InviteCodeInvalid, Invite(friend, code[..^1] + "?").Error);
        Assert.Equal(2, Invite(friend, code.ToLowerInvariant()).ShowItems.Count);
        Assert.Equal(Constants.InviteCodeUsed, Invite(friend, code).Error);
        // The inviter's side: one friend has entered the code, which is enough for level 1 of this
        // activity and not for level 2.
        Assert.Equal([ActivityRewardError.None, ActivityRewardError.NotFinish], [Claim(3011, 1), Claim(3011, 2)]);

        static InviteCodeResponse Invite(TestPlayer player, string code) =>
            player.Call<InviteCodeResponse>("Player.InviteCode", new InviteCodeRequest { Code = code });
    }

    private GiftCode.GiftCodeError Redeem(string code) => _player.Call<GiftCode>("Player.ExchangeCode", code).Error;

    /// <summary>
    /// Returns None when the reward was paid. Lists of claims in the tests run from left to right,
    /// so a repeated claim meets the state its forerunner left.
    /// </summary>
    private ActivityRewardError Claim(long activity, long level) =>
        _player
            .Call<ActivityReward>("Player.ReceiveActivityReward", new ActivityReward { ActivityId = activity, ActivityLevel = level })
            .Error;

    /// <summary>
    /// Single throws when the activity or level is missing or doubled, so a test that reads 0 also
    /// proves that the record is listed.
    /// </summary>
    private (long, StatusType) Progress(long activity, long level)
    {
        PlayerActivityLevel found = _player
            .Call<GetActivitysResponse>("Player.GetActivitys", "0")
            .PlayerActivities.Single(record => record.Id == activity)
            .Levels.Single(progress => progress.Level == level);
        return (found.Value, found.Status);
    }

    /// <summary>
    /// Runs inside the world's work for this player, as a battle's result is not needed to move a
    /// goal. The returned true is not used.
    /// </summary>
    private void Do(GoalKind goal, long amount) =>
        _server.Server.World.Do(
            _player.Id,
            player =>
            {
                player.World.Count(player, goal, amount);
                return true;
            }
        );
}
