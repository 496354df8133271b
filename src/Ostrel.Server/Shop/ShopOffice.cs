using Orvanta.Common.proto;
using Ostrel.Rules.Shop;
using Ostrel.Server.Live;
using Ostrel.Server.Packages;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Shop;

/// <summary>Sells goods for the game's own currencies, at the prices of the tables.</summary>
public sealed class ShopOffice(GameWorld world, Assortment assortment, ActivityOffice events)
{
    private const int MostAtOnce = 999;

    /// <summary>What buying a good many times brings besides.</summary>
    private readonly ILookup<long, BuyGoodReward> _rewards = world
        .Tables.Read(
            "SelectShopGoodRewards",
            row => (Good: row.GetInt("good_id"), After: row.GetInt("buy_count"), Items: Util.DeserializeItems(row.GetString("rewards")))
        )
        .SelectMany(row => row.Items, (row, item) => (row.Good, Reward: new BuyGoodReward { BuyCount = row.After, Reward = item }))
        .ToLookup(entry => entry.Good, entry => entry.Reward);

    /// <exception cref="Refusal">It is not for sale, not to this player, or he cannot pay.</exception>
    /// <param name="agreed">What the player was shown for them all; -1 for what was free, 0 for any price.</param>
    public void Buy(Player player, long goodId, long count, long agreed = 0)
    {
        if (count is < 1 or > MostAtOnce)
            throw new Refusal(Constants.InvalidGoodCount);
        Good good = assortment.Offer(player, goodId, count);
        PlayerItem price = PriceOf(player, good, count);
        AgreedPrice.Check(price.Value, agreed);
        player.Items.Take(price.Id, price.Value, ItemChangedReason.ReasonBuyGood);
        assortment.Record(player, good, count);
        if (assortment.FindCategory(good.Category)!.Key == "buy_seat")
            player.Items.Add(world.Tables.ItemId("ship_seat_boughts"), count, ItemChangedReason.ReasonBuyGood);
        Deliver(player, good.Item, good.Amount * count, good.Duration, ItemChangedReason.ReasonBuyGood);
        long bought = assortment.Bought(player, good);
        foreach (BuyGoodReward reward in RewardsOf(good).Where(reward => reward.BuyCount > bought - count && reward.BuyCount <= bought))
            world.Grants.Give(player, reward.Reward!, ItemChangedReason.ReasonBuyGood);
        if (good.Item == world.Tables.ItemId("ship_seats"))
            world.Count(player, GoalKind.BerthBought, good.Amount * count);
    }

    public IEnumerable<BuyGoodReward> RewardsOf(Good good) => _rewards[good.Id];

    /// <summary>What the player's next purchases of a good cost together, with the discount of any running event.</summary>
    public PlayerItem PriceOf(Player player, Good good, long count)
    {
        long bought = assortment.Bought(player, good);
        EventOffers offers = events.OffersTo(player);
        return new PlayerItem
        {
            Id = good.PriceAfter(bought).Id,
            Value = Pricing.Total(
                earlier => (good.PriceAfter(earlier).Value, offers.PercentOf(good.Id, Pricing.PercentAfter(good.Discounts, earlier))),
                bought,
                count
            ),
        };
    }

    /// <summary>Gives what was paid for, and returns it for the player to see.</summary>
    public List<PlayerItem> Deliver(Player player, long item, long amount, long duration, ItemChangedReason reason)
    {
        if (PackageRules.IsPack(world.Tables.Catalogue.Items[item]))
            return world.Get<PackageOffice>().Unpack(player, item, amount, reason);
        var bought = new PlayerItem
        {
            Id = item,
            Value = amount,
            Duration = duration,
        };
        return [world.Grants.Give(player, bought, reason)];
    }
}
