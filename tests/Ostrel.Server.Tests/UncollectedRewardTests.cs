/*
 * Runs one scenario for each kind of reward that expires: a player earns it, leaves it
 * uncollected, and must find exactly one letter with it once the time is over. Each entry of
 * s_cases says how to earn the reward, how many days to wait, which item to look for and how much
 * of it to expect. The theory takes its titles from the keys, so a new entry is a new test. The
 * days pass while the server is switched off, so the letter has to come from what the restarted
 * server does by itself or at log-in.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.Live;
using Ostrel.Server.Seasons;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

/// <summary>Whatever can be collected for a time only, sends what is left when the time is over.</summary>
public sealed class UncollectedRewardTests : IDisposable
{
    /// <summary>
    /// The first two are looked up among the events of ActivityOffice, the last two as task_id in
    /// the table of task rewards.
    /// </summary>
    private const long GunneryWeek = 2001,
        SupplyCard = 3001,
        DailyMuster = 100,
        DailyBattles = 101;

    /// <summary>
    /// Keyed by the title of the expected letter. The amounts are functions because they are worked
    /// out from the tables of the running server, and they add up all steps reached: damage equal
    /// to the target of level 2 must pay levels 1 and 2 together.
    /// </summary>
    private static readonly Dictionary<string, Case> s_cases = new()
    {
        ["mail_league_rewards"] = new(
            WinThirdLeague,
            Days: 31,
            "gold",
            world => new[] { 2, 3 }.Sum(league => world.Amount("gold", world.Get<MeritLevels>().Find(league)!.Rewards))
        ),
        ["mail_event_rewards"] = new(
            player => player.World.Count(player, GoalKind.Damage, LevelOf(player.World, GunneryWeek, 2).TargetValue),
            Days: 10,
            "gold",
            world => new[] { 1, 2 }.Sum(level => world.Amount("gold", LevelOf(world, GunneryWeek, level).Rewards))
        ),
        ["mail_task_rewards"] = new(
            player => player.World.Count(player, GoalKind.Battle, 100),
            Days: 1,
            "gold",
            world => world.TaskReward("gold", DailyMuster) + world.TaskReward("gold", DailyBattles)
        ),
        ["mail_box_rewards"] = new(
            player => player.World.Get<BattleDay>().Count(player, isVictory: true, 1_000_000),
            Days: 1,
            "daily_crate_2",
            _ => 1
        ),
        ["mail_card_rewards"] = new(
            player => Give(player, "supply_card"),
            Days: 5,
            "gold",
            world => 5 * world.Amount("gold", LevelOf(world, SupplyCard, 1).Rewards)
        ),
        ["mail_rebate"] = new(DrawRebate, Days: 1, "crystal", Amount: null),
    };

    private readonly TestServer _server = new();

    public static TheoryData<string> Letters => [.. s_cases.Keys];

    public void Dispose() => _server.Dispose();

    [Theory]
    [MemberData(nameof(Letters))]
    public void What_was_earned_and_not_collected_comes_once_by_mail(string title)
    {
        (Action<Player> earn, int days, string item, Func<GameWorld, long>? amount) = s_cases[title];
        // A Saturday, on which the rebate machine is on.
        if (title == "mail_rebate")
            _server.Time.Advance(TimeSpan.FromDays(5));
        TestPlayer player = _server.LogIn();
        _server.Server.World.Do(
            player.Id,
            owner =>
            {
                earn(owner);
                return true;
            }
        );
        // Without this check, a letter sent at the moment of earning would pass for one sent after
        // the time was over.
        Assert.DoesNotContain(player.Call<MailHeadList>("Mail.GetMailHeadList").Mails, letter => letter.Title == title);

        // The clock starts at 1 March, so 31 days lead to 1 April and into another month.
        _server.Restart(away: TimeSpan.FromDays(days));
        // The second log-in would bring a second letter if each one sent what is left;
        // Assert.Single below rules that out.
        _server.LogIn();
        player = _server.LogIn();

        MailHead letter = Assert.Single(player.Call<MailHeadList>("Mail.GetMailHeadList").Mails, letter => letter.Title == title);
        PlayerItem gift = player
            .Call<GetMailBodyResponse>("Mail.GetMailBody", letter.Id)
            .Enclosure!.Items.Single(gift => gift.Id == _server.Id(item));
        // Where no amount is given, the gift is compared with itself, so that case checks only
        // that the letter came and holds the item.
        Assert.Equal(amount?.Invoke(_server.Server.World) ?? gift.Value, gift.Value);
    }

    /// <summary>
    /// Single throws when the id or the level is missing or doubled, so a changed table shows up
    /// here and not as a wrong sum.
    /// </summary>
    private static ActivityLevel LevelOf(GameWorld world, long activity, long level) =>
        world.Get<ActivityOffice>().Events.Single(each => each.Id == activity).Levels.Single(each => each.Level == level);

    private static void Give(Player player, [ItemKey] string item) =>
        player.World.Grants.Give(
            player,
            new PlayerItem { Id = player.World.Tables.ItemId(item), Value = 1 },
            ItemChangedReason.ReasonGmOperating
        );

    private static void WinThirdLeague(Player player)
    {
        // The merit per victory is left to SeasonOffice. The loop stops at the first total that
        // reaches league 3, and it relies on every award raising Merit.
        var victory = new Performance(BattleResult.win, 0, 0, 0, 0, 0);
        while (player.Get<PlayerSeasonData>().Merit < player.World.Get<MeritLevels>().Find(3)!.Merit)
            player.World.Get<SeasonOffice>().AwardMerit(player, victory, new PlayerSummarizeRewards());
    }

    private static void DrawRebate(Player player)
    {
        Give(player, "draw_times");
        player.World.Get<RebateOffice>().CountPayment(player, 100);
        player.World.Get<RebateOffice>().Draw(player);
    }

    /// <param name="Amount">Null for one that depends on luck.</param>
    private sealed record Case(Action<Player> Earn, int Days, string Item, Func<GameWorld, long>? Amount);
}
