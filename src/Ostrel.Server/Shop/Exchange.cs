/*
 * Spends a player's currency on gold, diamonds, fuel or PvP energy, and hands out VIP gifts. Both
 * currency exchanges go through Swap and differ only in items, rate and reason. The paid methods
 * check their input first, then take the payment, and only then give, so a Refusal from a check
 * comes before anything has changed.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.Battles;
using Ostrel.Server.Live;
using Ostrel.Server.Packages;
using Ostrel.Server.Players;
using Ostrel.Server.World;

namespace Ostrel.Server.Shop;

/// <summary>Turns one currency into another, and into fuel and energy.</summary>
public sealed class Exchange(GameWorld world, Assortment assortment, ShopOffice shop, ActivityOffice events)
{
    private const int EnergyOfAPurchase = 10;

    public void DiamondsToGold(Player player, long diamonds)
    {
        // The table's rate is handed to each set of offers, and the highest answer wins. Max
        // throws on an empty sequence, so RecentOffersTo must yield at least one entry.
        long usual = world.Tables.Number("exchange_gold_rate");
        Swap(
            player,
            FixedItemIds.Diamond,
            diamonds,
            FixedItemIds.Gold,
            events.RecentOffersTo(player).Max(offers => offers.GoldRate(usual)),
            ItemChangedReason.ReasonExchangeGold
        );
    }

    public void PointsToDiamonds(Player player, long points) =>
        Swap(
            player,
            FixedItemIds.Point,
            points,
            FixedItemIds.Diamond,
            world.Tables.Number("exchange_diamond_rate"),
            ItemChangedReason.ReasonExchangeDiamond
        );

    public void FillFuel(Player player)
    {
        PlayerFuel fuel = world.Get<FuelTank>().Read(player);
        // The price is flat however much fuel is missing, so a full tank is refused before
        // diamonds are taken.
        if (fuel.Value >= fuel.Max)
            throw new Refusal(Constants.InvalidInputParameter);
        player.Items.Take(
            FixedItemIds.Diamond,
            world.Tables.Number("fill_fuel_diamond"),
            ItemChangedReason.ReasonFullFuel,
            Constants.PlayerFillFuelInsufficient
        );
        world.Get<FuelTank>().Fill(player);
    }

    public BuyPvpEnergyResponse BuyEnergy(Player player, long goodId)
    {
        if (assortment.Find(goodId) is not { } good || good.Item != world.Tables.ItemId("day_remain_pvp_energy"))
            throw new Refusal(nameof(CommonErrorCode.InvalidParameter));
        PlayerDayPvpInfo day = world.Get<BattleDay>().Read(player);
        long bought = assortment.Bought(player, good);
        // A negative limit means none; with a limit of 3, the fourth purchase is refused.
        if (good.Limit >= 0 && bought >= good.Limit)
            throw new Refusal(nameof(CommonErrorCode.PvpEnergyIsFull));
        // The price depends on how many were bought before, so it has to be worked out before
        // Record counts this purchase.
        PlayerItem price = shop.PriceOf(player, good, 1);
        player.Items.Take(price.Id, price.Value, ItemChangedReason.ReasonBuyPvpEnergy, nameof(CommonErrorCode.DiamondInsufficient));
        assortment.Record(player, good, 1);
        day.DayRemainPvpEnergy += EnergyOfAPurchase;
        day.DayBuyPvpEnergyTimes++;
        day.BuyPvpEnergyAt = world.Clock.UnixNow;
        return new BuyPvpEnergyResponse
        {
            Error = CommonErrorCode.ErrorNone,
            DayRemainPvpEnergy = day.DayRemainPvpEnergy,
            DayBuyPvpEnergyTimes = day.DayBuyPvpEnergyTimes,
            BuyPvpEnergyAt = day.BuyPvpEnergyAt,
        };
    }

    /// <summary>The gift of a VIP level, once.</summary>
    public void VipReward(Player player, int level)
    {
        PlayerVIP vip = player.Get<PlayerVIP>();
        if (world.Vip.Levels.FirstOrDefault(entry => entry.Level == level) is not { } reached || level > world.Vip.LevelOf(player))
            throw new Refusal(Constants.InvaildVipLevel);
        if (vip.ReceivedRewardLevels.Contains(level))
            throw new Refusal(Constants.VipLevelGiftReceived);
        // The level is noted so that a second request fails the check above.
        vip.ReceivedRewardLevels.Add(level);
        world.Get<PackageOffice>().Unpack(player, reached.RewardItem, 1, ItemChangedReason.ReasonReceiveVipReward);
    }

    private static void Swap(Player player, long from, long amount, long to, long rate, ItemChangedReason reason)
    {
        // A negative amount would turn the exchange round, and zero would exchange nothing.
        if (amount < 1)
            throw new Refusal(Constants.InvalidInputParameter);
        player.Items.Take(from, amount, reason, Constants.ExchangeInsufficient);
        // At a rate of 10, 5 become 50. A product too large for a long throws instead of wrapping
        // round.
        player.Items.Add(to, checked(amount * rate), reason);
    }
}
