using Keel;
using Orvanta.Common.proto;
using Ostrel.Client.Shop;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Seasons;

public enum PassLevelState
{
    /// <summary>Its reward can be collected.</summary>
    Reached = 0,
    Collected = 1,
    Ahead = 2,

    /// <summary>The player does not have the pass.</summary>
    Locked = 3,
}

/// <summary>How the player stands with season passes. They run by the device's clock.</summary>
public static class SeasonPassStatus
{
    private static DateTime Now => Util.Clock.Time.GetLocalNow().DateTime;

    /// <summary>Those that the player has, or can buy.</summary>
    public static List<SeasonPassProto> Shown =>
        [.. ItemManager.GetVaildSeasonPassConfigs().Where(static pass => pass.Held is not null || pass.Buyable)];

    /// <summary>The pass that an item stands for, whether it is on sale or not.</summary>
    public static SeasonPassProto? Find(long itemId) =>
        GameTables.Catalogue.SeasonPasses.FirstOrDefault(pass => pass.SeasonPassItemID == itemId);

    private static bool IsDone(long task) => UserData.Instance.GetTask(task)?.Status == TasksStaus.finished;

    extension(SeasonPassProto pass)
    {
        /// <summary>The player's item, until his time to collect is over.</summary>
        public PlayerItem? Held => UserData.Instance.GetValidPlayerSeasonPass(pass.SeasonPassItemID);

        public GoodData? Good => ShopGoodManager.Instance.GetGoodData(pass.GoodID);

        public bool Buyable => pass.Held is null && pass.IsOnSale(Now) && pass.Good is not null;

        /// <summary>Its tasks count. After that its rewards can be collected for some days more.</summary>
        public bool IsActive => pass.Held?.LeaseExpirationTime > Now;

        public bool HasReward => pass.Levels.Any(level => pass.StateOf(level) == PassLevelState.Reached);

        /// <summary>A level or a task has something to collect.</summary>
        public bool HasNews =>
            pass.HasReward || (pass.IsActive && new Attributes(pass.Held!.Attributes).SeasonPass_AllTasks.Exists(IsDone));

        /// <summary>What ends then: the text that has the time until <see cref="get_NextEnd"/> in its place.</summary>
        [NameOf("text")]
        public string NextEndText =>
            pass.Held is null ? "season_pass_sold_for"
            : pass.IsActive ? "season_pass_ends_in"
            : "season_pass_collect_for";

        /// <summary>When the player's pass ends, or else the last time to collect from it, or to buy it. In Unix milliseconds.</summary>
        public long NextEnd =>
            Util.ToUnixTimestamp(
                pass.Held is not { } held ? pass.SaleAt(Now).End
                : pass.IsActive ? held.LeaseExpirationTime
                : held.LeaseExpirationTime.AddDays(SeasonPassProto.DaysOfGrace)
            );

        public PassLevelState StateOf(SeasonPassRewardProto level) =>
            pass.Held is not { } held ? PassLevelState.Locked
            : held.SeasonPassExp < level.LevelUp ? PassLevelState.Ahead
            : held.SeasonPassReceivedLevels.Contains(level.Level) ? PassLevelState.Collected
            : PassLevelState.Reached;

        /// <summary>What comes with the pass at once. Whoever does not have the pass yet sees what he would get.</summary>
        public List<PlayerItem> Gifts =>
            pass.GiftsFrom(GameTables.Catalogue) is var gifts && pass.Held is null ? Replacement.MarkReplaced(gifts) : gifts;

        /// <summary>Asks the player, buys the pass, and shows what came with it.</summary>
        public void Buy() => ShopGoodManager.Instance.FirstRequestBuyGood(pass.GoodID);
    }
}
