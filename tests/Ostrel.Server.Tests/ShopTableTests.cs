/*
 * Checks the shop's tables, as a test server loads them, for prices that contradict each other or
 * let a player gain by trading in circles. The profit test joins exchanges, purchases and
 * recycling into one list of trades and repeatedly works out what each item can fetch in a chosen
 * currency, opening crates at their average yield. The other tests compare goods with the
 * catalogue, with each other and with crates, and look for days without offers. They read the
 * world directly and send no player requests. The year-long comparison moves the server's clock,
 * so what is on sale there depends on the steps taken before.
 */
using Orvanta.Common.Battle;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Gear;
using Ostrel.Rules.Shop;
using Ostrel.Server.Gear;
using Ostrel.Server.Live;
using Ostrel.Server.Packages;
using Ostrel.Server.Shop;
using Ostrel.Server.World;

namespace Ostrel.Server.Tests;

/// <summary>What the tables sell, for how much, and when.</summary>
public sealed class ShopTableTests : IDisposable
{
    private readonly TestServer _server = new();

    private GameWorld World => _server.Server.World;

    private IReadOnlyCollection<Good> Goods => World.Get<Assortment>().All;

    private ItemCatalogue Catalogue => World.Tables.Catalogue;

    public void Dispose() => _server.Dispose();

    /// <summary>Follows every currency through all that it can be turned into, and back.</summary>
    [Theory]
    [InlineData("gold")]
    [InlineData("diamond")]
    [InlineData("point")]
    [InlineData("crystal")]
    [InlineData("precision_parts")]
    public void No_round_of_buying_opening_exchanging_and_selling_makes_a_profit(string currency)
    {
        // The currency under test is worth 1 by definition. Everything else is measured against
        // it, and a trade that pays with it must never give back more than 1.
        long start = World.Tables.ItemId(currency);
        // How much of the currency one piece of each item can be turned into.
        var worth = new Dictionary<long, double> { [start] = 1 };
        // Each trade reads: give Amount of Item, receive Gives. The last field names the trade in
        // the failure message.
        List<(long Item, double Amount, List<(long Item, double Amount)> Gives, string What)> trades =
        [
            .. Exchanges(),
            .. Purchases(),
            .. Recycling(),
        ];
        // One pass carries a value at least one trade further back, so a chain such as currency to
        // crate to accessory to gold needs several passes. Values of other items only rise, and
        // the test covers chains that settle within 12 passes.
        for (int round = 0; round < 12; round++)
        {
            foreach ((long item, double amount, List<(long Item, double Amount)> gives, string what) in trades)
            {
                // Worth per single piece paid. Paying 50 for two pieces worth 20 each gives 2 * 20
                // / 50 = 0.8, a loss; anything above 1 would be a profit.
                double value = gives.Sum(gain => gain.Amount * Worth(gain.Item)) / amount;
                if (item == start)
                    Assert.True(value <= 1, $"{what}: {value:0.###} {currency} for each");
                else if (value > worth.GetValueOrDefault(item))
                    worth[item] = value;
            }
        }

        // An item without a known value is worth its average contents, and 0 if it holds nothing.
        // The two functions call each other through nested crates, so this ends only while no
        // crate contains itself.
        double Worth(long item) =>
            worth.TryGetValue(item, out double known) ? known : Open(item).Sum(gain => gain.Amount * Worth(gain.Item));
    }

    [Fact]
    public void Every_ship_can_be_researched_bought_or_won()
    {
        // First the enabled ships that diamonds can buy must be among the goods, then each ship
        // among the goods must ask the same currency and amount as the catalogue does.
        HashSet<long> sold = [.. Goods.Select(good => good.Item)];
        Assert.Empty(
            Catalogue
                .ShipsById.Values.Where(ship => ship.IsEnabled && ship.CanBuyByDiamond && !sold.Contains(ship.ShipProtoId))
                .Select(ship => ship.KeyName)
        );
        foreach (Good ship in Goods.Where(good => Catalogue.Items[good.Item].IsShip))
            Assert.Equal(
                (Catalogue.ShipsById[ship.Item].BuyPrice!.ItemId, Catalogue.ShipsById[ship.Item].PriceValue),
                (ship.Prices[0].Id, ship.Prices[0].Value)
            );
    }

    /// <summary>Each day is tested at its end and after the next has begun, when sales change.</summary>
    [Fact]
    public void Ships_and_sailors_cost_the_same_wherever_they_are_sold_on_every_day_of_a_year()
    {
        Assortment assortment = World.Get<Assortment>();
        // The word "or" belongs to the pattern, so the limit of one purchase applies to ships and
        // sailors alike.
        Good[] single = [.. Goods.Where(good => good.Limit == 1 && Catalogue.Items[good.Item] is { IsShip: true } or { IsSailor: true })];
        var lowered = new HashSet<long>();
        for (int day = 0; day < 366; day++)
        {
            // Stops one millisecond before the next day. The second step, of one millisecond,
            // lands exactly on its start, so the next turn of the loop again begins at a day's
            // first moment.
            _server.Time.Advance(TimeSpan.FromMilliseconds(World.Calendar.NextDay - World.Clock.UnixNow - 1));
            Compare();
            _server.Time.Advance(TimeSpan.FromMilliseconds(1));
            Compare();
        }
        // Offers with a limited sale must have been seen below full price at least once during the
        // year. This also fails if such an offer never came on sale, since prices are worked out
        // only for goods on sale.
        Assert.All(single.Where(good => !good.Sale.IsAlways), offer => Assert.Contains(offer.Id, lowered));

        // Groups what is on sale at this moment by item and demands one price within each group.
        // For a ship the price in the ship tree joins the group, so even a ship with a single
        // offer is compared with something.
        void Compare()
        {
            var events = new EventOffers(World.Get<ActivityOffice>().Events, World.Clock.UnixNow, joinedAt: 0);
            foreach (IGrouping<long, Good> offers in single.Where(assortment.IsOnSale).GroupBy(good => good.Item))
            {
                var prices = offers.ToDictionary(good => good.Key, PriceOf);
                if (Catalogue.ShipsById.TryGetValue(offers.Key, out ShipProto? ship))
                    prices["ship tree"] = new ShipPrices(events).Purchase(ship);
                Assert.True(prices.Values.Distinct().Count() == 1, $"{World.Clock.Now}: {string.Join(", ", prices)}");
            }

            // Follows the price of a first purchase: the good's own discount at zero bought goes
            // through the running events, and the resulting percentage is applied to the first
            // price. As a side effect it notes the goods that were lowered.
            long PriceOf(Good good)
            {
                long percent = events.PercentOf(good.Id, Pricing.PercentAfter(good.Discounts, bought: 0));
                if (percent < Pricing.FullPrice)
                    lowered.Add(good.Id);
                return Pricing.Discounted(good.Prices[0].Value, percent);
            }
        }
    }

    /// <summary>
    /// A crate is compared with a single piece only if both cost the same currency, the piece is
    /// permanently on sale and the crate's entry has no duration. If a crate costs 100 and a piece
    /// in it 90, the pair counts as dearer and the test fails.
    /// </summary>
    [Fact]
    public void Whoever_picks_from_a_crate_pays_no_more_than_for_what_he_picks()
    {
        PackageContents contents = World.Get<PackageOffice>().Contents;
        ILookup<(long, long), Good> singly = Goods
            .Where(good => good.Sale.IsAlways && good.Amount == 1)
            .ToLookup(good => (good.Item, good.Prices[0].Id));
        IEnumerable<(string Crate, string Single, bool IsDearer)> compared =
            from crate in Goods
            where Catalogue.Items[crate.Item].SubFamilie.KeyName == "package_choose"
            from entry in contents.Of(crate.Item)
            where entry.Duration == 0
            from good in singly[(entry.Id, crate.Prices[0].Id)]
            select (Crate: crate.Key, Single: good.Key, IsDearer: crate.Prices[0].Value > good.Prices[0].Value);
        // Without this, a crate kind or currency that matches nothing would leave the next check
        // with an empty list, which passes.
        Assert.NotEmpty(compared);
        Assert.DoesNotContain(compared, pair => pair.IsDearer);
    }

    /// <summary>
    /// Goes through the days one by one across a turn of the year. A category that has no goods
    /// yields an empty group in the lookup, so it fails the check instead of throwing.
    /// </summary>
    [Fact]
    public void The_hub_has_gifts_and_the_shop_has_offers_on_every_day()
    {
        ILookup<string, Good> gifts = Goods.ToLookup(good => World.Get<Assortment>().FindCategory(good.Category)!.Key);
        string[] changing = ["weekly_offers", "daily_time_limit", "recruit_time_limit", "free_daily_time_limit", "buy_accessory"];
        for (DateOnly day = new(2026, 12, 20); day < new DateOnly(2027, 3, 1); day = day.AddDays(1))
            foreach (string category in changing)
                Assert.Contains(gifts[category], good => good.Sale.IsAlways || good.Sale.SaleOn(day).From <= day);
    }

    /// <summary>
    /// Gives the trades that turn one currency into the next and ships into gold. Ships without a
    /// purchase price are left out.
    /// </summary>
    private IEnumerable<(long, double, List<(long, double)>, string)> Exchanges()
    {
        yield return (FixedItemIds.Diamond, 1, [(FixedItemIds.Gold, World.Tables.Number("exchange_gold_rate"))], "gold for diamonds");
        yield return (FixedItemIds.Point, 1, [(FixedItemIds.Diamond, World.Tables.Number("exchange_diamond_rate"))], "diamonds for points");
        long goldRate = World.Tables.Number("exchange_gold_rate"),
            sellRate = World.Tables.Number("ship_sell_rate");
        foreach (ShipProto ship in Catalogue.ShipsById.Values.Where(ship => ship.BuyPrice is not null))
            yield return (
                ship.ShipProtoId,
                1,
                [(FixedItemIds.Gold, ShipPrices.Sale(ship, goldRate, sellRate))],
                $"the sale of {ship.KeyName}"
            );
    }

    /// <summary>Accessories taken apart, at once or after they were improved, and sailors dismissed.</summary>
    private IEnumerable<(long, double, List<(long, double)>, string)> Recycling()
    {
        AccessoryTables gear = World.Get<Workshop>().Tables;
        // Each accessory is tried at the levels listed for its quality and also at 0, that is,
        // recycled as it was bought. Distinct keeps 0 from being tried twice where the table lists
        // it.
        foreach (Accessory kind in Catalogue.Items.Values.OfType<Accessory>())
        foreach (long level in gear.Levels.Keys.Where(key => key.Quality == kind.QualityId).Select(key => key.Level).Append(0).Distinct())
        {
            // What the improvement costs is entered as negative gains. If recycling returns 30 of
            // a material and the level took 40, the trade counts it as -10, so improving first
            // pays only if the yield outweighs the cost. No costs at all count as an empty list.
            List<PlayerItem> costs = gear.GetAccessoryUpgradeCosts(new PlayerAccessory { PiAccessoryId = kind.Id }, level) ?? [];
            List<PlayerItem> yield = gear.RecycleYield([new PlayerAccessory { PiAccessoryId = kind.Id, Level = level }]);
            yield return (
                kind.Id,
                1,
                [.. yield.Select(gain => (gain.Id, (double)gain.Value)), .. costs.Select(cost => (cost.Id, -(double)cost.Value))],
                $"recycling {kind.KeyName} at level {level}"
            );
        }
        // A sailor's item number is the first sailor's number plus that of the template, which
        // ties the refund to the item sold in the shop.
        foreach (
            SailorInfoPrototype sailor in World.Tables.Careers.Records.Values.Where(record =>
                record.Type != NewbieSailorType.ExperienceSailor
            )
        )
            yield return (
                FixedItemIds.FirstSailor + sailor.SailorTemplateId,
                1,
                [
                    .. World
                        .Tables.CrewPrices.Refund(new PlayerSailor { SailorTitleId = sailor.PrefessinId })
                        .Select(refund => (refund.Id, (double)refund.Value)),
                ],
                $"dismissing sailor {sailor.SailorTemplateId}"
            );
    }

    /// <summary>
    /// Takes each price of a good at the lowest percentage it can reach, be it a step of its own
    /// discounts or an event, so the profit test meets the best bargain. Prices of 0 are dropped
    /// because the price becomes the divisor there.
    /// </summary>
    private IEnumerable<(long, double, List<(long, double)>, string)> Purchases() =>
        from good in Goods
        from tier in good.Prices.Index()
        let price = Pricing.Discounted(tier.Item.Value, good.Discounts.Select(step => step.Percent).Append(LowestInSales(good)).Min())
        where price > 0
        select (tier.Item.Id, (double)price, new List<(long, double)> { (good.Item, good.Amount) }, good.Key);

    /// <summary>
    /// Looks at events whether or not they are running. A good that no event names gets the full
    /// price, which keeps the minimum from failing on an empty sequence.
    /// </summary>
    private long LowestInSales(Good good) =>
        World
            .Get<ActivityOffice>()
            .Events.Where(sale => EventOffers.IsSaleOfGoods(sale.Type))
            .SelectMany(sale => sale.Levels)
            .Where(level => level.Target[0] == good.Id)
            .Select(level => level.TargetValue)
            .DefaultIfEmpty(Pricing.FullPrice)
            .Min();

    /// <summary>What a crate gives on average. Who may pick takes the same as chance would give him: there is no best entry to sell.</summary>
    private List<(long Item, double Amount)> Open(long item)
    {
        PackageContents contents = World.Get<PackageOffice>().Contents;
        IReadOnlyList<PlayerItem> all = contents.Of(item);
        // Must come before the minimum below, which throws on an empty sequence. The empty result
        // also ends the recursion in the profit test.
        if (all.Count == 0)
            return [];
        // Null means that nothing is drawn and the entries are received together in full; a number
        // is how many are drawn for each opening.
        int? draws = PackageContents.Draws(Catalogue.Items[item]);
        double sum = all.Sum(contents.WeightOf);
        // Of so many openings, one gives the best for certain.
        double certain = PackageRules.OpeningsToBest(Catalogue.Items[item], opened: 0) is { } every ? 1.0 / every : 0;
        // The best entry is taken to be the one with the smallest weight. Entries that tie for it
        // share the certain win equally.
        double rarest = all.Min(contents.WeightOf);
        int best = all.Count(entry => contents.WeightOf(entry) == rarest);
        return [.. all.Select(entry => (entry.Id, entry.Value * (draws is { } count ? count * ChanceOf(entry) : 1)))];

        // With weights 1 and 9 and a certain win every 20 openings, the rare entry has 0.95 * 0.1
        // + 0.05 = 0.145 and the other 0.95 * 0.9 = 0.855, so the chances still add up to 1.
        double ChanceOf(PlayerItem entry) =>
            ((1 - certain) * contents.WeightOf(entry) / sum) + (contents.WeightOf(entry) == rarest ? certain / best : 0);
    }
}
