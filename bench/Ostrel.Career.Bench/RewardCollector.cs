/*
 * Claims a player's rewards through the same named calls that a client makes to the server.
 * CollectDaily adds the once-a-day claims and then runs Collect, which goes through mail, tasks,
 * achievements, activities and battle boxes, and ends with crates and ranks. SpendEverything is
 * separate: it turns gold and diamonds into crates and opens them with the same OpenCrates. No
 * state is kept here between calls; balances are asked for anew each time.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;
using Ostrel.Server.Players;
using Ostrel.Server.Tests;

namespace Ostrel.Career.Bench;

/// <summary>Collects all that the game has for the player, as he would between two battles.</summary>
internal sealed class RewardCollector(TestServer server, TestPlayer player)
{
    private const int BattleBoxes = 3,
        MostAtOnce = 100;

    private static readonly (long Good, string Currency, long Price)[] s_crates = [(22001, "gold", 4000), (22002, "diamond", 30)];

    private readonly Ranks _ranks = server.Server.World.Get<Ranks>();

    public void CollectDaily()
    {
        player.Call<CollectDailyRewardResponse>("Player.CollectDailyReward", player.Id);
        player.Call<SignResponse>("Player.Sign");
        Collect();
    }

    /// <summary>
    /// The order matters at the end: crates come after the claims that may hand them out, and Rise
    /// comes last so that it counts the experience from all before it.
    /// </summary>
    public void Collect()
    {
        player.Call<GetMailEnclosuresResponse>("Mail.GetMailEnclosures", new MailIds());
        foreach (PlayerTask task in player.Call<PlayerTaskInfo>("Task.GetTaskInfo").Tasks)
            if (task.Status == TasksStaus.finished)
                player.Call<ReceiveTaskRewardResponse>("Task.ReceiveTaskReward", task.Id);
        foreach (PlayerAchievement achievement in player.Call<PlayerAchievements>("Player.GetAchievements", player.Id).Achievements)
            if (achievement.CurrentVal > 0)
                CollectAchievement(achievement.Id);
        foreach (PlayerActivity record in player.Call<GetActivitysResponse>("Player.GetActivitys", "0").PlayerActivities)
        foreach (PlayerActivityLevel level in record.Levels.Where(level => level.Status == StatusType.CanRewared))
            player.Call<ActivityReward>(
                "Player.ReceiveActivityReward",
                new ActivityReward { ActivityId = record.Id, ActivityLevel = level.Level }
            );
        for (long box = 1; box <= BattleBoxes; box++)
            player.Call<OpenPackageResponse>("Player.OpenBattleBox", new ProtoInt64 { Value = box });
        OpenCrates();
        Rise();
    }

    /// <summary>Crates for all his gold and diamonds.</summary>
    public void SpendEverything()
    {
        // Whole crates only, by integer division: 9,500 gold at 4,000 gives 2, and a balance below
        // the price gives 0 and no purchase. One order is capped at MostAtOnce, so 4,500 diamonds
        // at 30 make 100 crates, not 150, and the rest is kept.
        foreach ((long good, string currency, long price) in s_crates)
            if (player.Count(server.Id(currency)) / price is > 0 and var count)
                player.Do("Player.BuyGood", new BuyGoodRequest { GoodId = good, Count = Math.Min(count, MostAtOnce) });
        OpenCrates();
    }

    private void CollectAchievement(long id)
    {
        // One achievement can have several levels to claim, so the call is repeated until the
        // reply names no rewarded level.
        while (player.Call<ReceiveAchievementRewardResponse>("Player.ReceiveAchievementReward", id).RewardedLevel > 0) { }
    }

    private void OpenCrates()
    {
        IReadOnlyDictionary<long, Rules.Catalogue.Item> items = server.Server.World.Tables.Catalogue.Items;
        // Opens the whole stack of each package in one call. Items without a subfamily are passed
        // over, but an id that the catalogue lacks would throw.
        foreach (PlayerItem held in player.Call<PlayerItems>("Player.GetPlayerItems", "").Items)
            if (held.Value > 0 && items[held.Id].SubFamilie?.KeyName == "package")
                player.Call<OpenPackageResponse>("Player.OpenPackage", new OpenPackageReq { ItemId = held.Id, Count = held.Value });
    }

    private void Rise()
    {
        long experience = player.Count(server.Id("experience")),
            rank = player.Count(server.Id("rank"));
        // Rises one rank per call, as long as the next rank has a positive threshold and the
        // experience reaches it. The experience is read once and not reduced, so thresholds are
        // compared with the total. The increment inside the call sends the new rank and moves the
        // loop on.
        while (_ranks.ExperienceOf(rank + 1) is > 0 and var needed && needed <= experience)
            player.Call<UpdateRankResponse>("Player.UpdateRank", ++rank);
    }
}
