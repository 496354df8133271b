/*
 * Pays two kinds of attendance rewards from tables read at construction. Collect goes down the
 * list of first days, at most one entry a date, until the list ends. Sign goes through the list of
 * the month: Read first clears the counters of an earlier month, the first call of a date is free,
 * and later ones cost diamonds and use up a VIP allowance. In both, the player's counter picks the
 * reward, not the date.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Store;
using Ostrel.Server.World;

[assembly: MessageSavedAs(typeof(PlayerDailyReward), "PlayerDailyReward")]
[assembly: MessageSavedAs(typeof(PlayerSignInfo), "PlayerSignInfo")]

namespace Ostrel.Server.Players;

/// <summary>Rewards players for coming back: on each of their first days, and day by day in every month.</summary>
public sealed class Attendance(GameWorld world)
{
    private readonly List<List<PlayerItem>> _firstDays = world.Tables.Read(
        "SelectDailyRewards",
        row => Util.DeserializeItems(row.GetString("rewards"))
    );

    private readonly List<(long Month, long Day, List<PlayerItem> Rewards)> _month = world.Tables.Read(
        "GetSignPrototype",
        row => (row.GetInt("month"), row.GetInt("day"), Util.DeserializeItems(row.GetString("rewards")))
    );

    public CollectDailyRewardResponse Collect(Player player)
    {
        PlayerDailyReward reward = player.Get<PlayerDailyReward>();
        // Value is the number of rewards collected and so the index of the next. With seven rows,
        // 0 to 6 pay and 7 is refused; a missed day only delays the rest.
        if (reward.Value >= _firstDays.Count || world.Calendar.IsSameDate(reward.UpdatedAt))
            throw new Refusal(Constants.GetDailyRewardAlready);
        var reply = new CollectDailyRewardResponse { Success = true, DailyReward = reward };
        reply.PlayerItems.AddRange(world.Grants.Give(player, _firstDays[(int)reward.Value], ItemChangedReason.ReasonDailyReward));
        (reward.Value, reward.UpdatedAt) = (reward.Value + 1, world.Clock.UnixNow);
        return reply;
    }

    /// <summary>The counters of this month.</summary>
    public PlayerSignInfo Read(Player player)
    {
        PlayerSignInfo info = player.Get<PlayerSignInfo>();
        DateTime last = world.Clock.FromUnixTimestamp(info.LastSignedAt),
            now = world.Clock.Now;
        // The year is compared too, or a player back after exactly a year would keep his old
        // counters.
        if ((last.Year, last.Month) != (now.Year, now.Month))
            (info.SignedCount, info.ReplenishSignCount) = (0, 0);
        return info;
    }

    /// <summary>Signs in for today; later calls of the day make up for days missed, for diamonds.</summary>
    public SignResponse Sign(Player player)
    {
        PlayerSignInfo info = Read(player);
        if (world.Calendar.IsSameDate(info.LastSignedAt))
        {
            // There cannot be more sign-ins than days so far. On the 10th with 7 signed, the free
            // one makes 8, two more can be bought, and the next is refused.
            if (info.SignedCount >= world.Clock.Now.Day)
                throw new Refusal(Constants.SignedAlreadySigned);
            if (info.ReplenishSignCount >= world.Vip.Privilege(player, PrivilegeId.ReplenishSignCount))
                throw new Refusal(Constants.SignedReplenishCountNotEnough);
            player.Items.Take(
                FixedItemIds.Diamond,
                world.Tables.Number("replenish_signed_cost_gold"),
                ItemChangedReason.ReasonSigned,
                Constants.SignedReplenishCostNotEnough
            );
            info.ReplenishSignCount++;
        }
        info.SignedCount++;
        info.LastSignedAt = world.Clock.UnixNow;
        // Month 0 stands for every month without rows of its own.
        long month = _month.Exists(day => day.Month == world.Clock.Now.Month) ? world.Clock.Now.Month : 0;
        // The fourth sign-in pays the row of day 4, whatever the date. Without such a row Find
        // gives a default tuple, whose Rewards are null, and the call is refused.
        List<PlayerItem> rewards =
            _month.Find(day => day.Month == month && day.Day == info.SignedCount).Rewards ?? throw new Refusal(Constants.SignedFull);
        world.Grants.Give(player, rewards, ItemChangedReason.ReasonSigned);
        return new SignResponse { Success = true, info = info };
    }
}
