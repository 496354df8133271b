using System.Security.Cryptography;
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;
using Ostrel.Server.Live;
using Ostrel.Server.Packages;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Shop;

/// <summary>Sells goods for the game's own currencies, at the prices of the tables.</summary>
public sealed class ShopOffice(GameWorld world, ActivityOffice events)
{
    private const int MostAtOnce = 999;
    private const int RandomGoodsShown = 4;

    private readonly Dictionary<long, Good> _goods = world.Tables.Read("SelectShopGoods", Good.Read).ToDictionary(good => good.Id);

    private readonly Dictionary<long, Category> _categories = world
        .Tables.Read("GetShopCategoryInfo", Category.Read)
        .ToDictionary(category => category.Id);

    /// <summary>All goods, unless the client has them already.</summary>
    public ShopConfig Catalogue(string? heldVersion)
    {
        ShopConfig all = Whole;
        return heldVersion == all.Version ? new ShopConfig { Version = all.Version } : all;
    }

    private ShopConfig Whole => field ??= MakeCatalogue();

    /// <summary>How the player stands with the goods of some tabs.</summary>
    public PlayerMailGoods Standing(Player player, IEnumerable<long> categories)
    {
        var standing = new PlayerMailGoods();
        foreach (Category category in categories.Distinct().Select(id => _categories.GetValueOrDefault(id)).OfType<Category>())
        {
            if (category.IsRandom)
                standing.ShopInfos.Add(RandomShop(player, category));
            standing.MailGoods.AddRange(GoodsOf(player, category).Select(good => Standing(player, good)));
        }
        return standing;
    }

    /// <exception cref="Refusal">It is not for sale, not to this player, or he cannot pay.</exception>
    public void Buy(Player player, long goodId, long count)
    {
        if (!_goods.TryGetValue(goodId, out Good? good) || good.IsHidden)
            throw new Refusal(Constants.InvalidGood);
        Category category = _categories[good.Category];
        if (category.IsClosed || !GoodsOf(player, category).Contains(good))
            throw new Refusal(Constants.InvalidGood);
        if (count is < 1 or > MostAtOnce)
            throw new Refusal(Constants.InvalidGoodCount);
        long bought = Bought(player, good);
        if (good.Limit >= 0 && bought + count > good.Limit)
            throw new Refusal(Constants.OrderBuyCountFull);

        PlayerItem price = PriceOf(player, good, count);
        player.Items.Take(price.Id, price.Value, ItemChangedReason.ReasonBuyGood);
        Record(player, good, count);
        if (category.Key == "buy_seat")
            player.Items.Add(world.Tables.ItemId("ship_seat_boughts"), count, ItemChangedReason.ReasonBuyGood);
        Deliver(player, good.Item, good.Amount * count, good.Duration, category.SellsCrates, ItemChangedReason.ReasonBuyGood);
        if (good.Item == world.Tables.ItemId("ship_seats"))
            world.Count(player, Deed.BerthBought, good.Amount * count);
    }

    /// <summary>What the player's next purchases of a good cost together, with the discount of any running event.</summary>
    public PlayerItem PriceOf(Player player, Good good, long count)
    {
        long bought = Bought(player, good),
            percent = events.OffersTo(player).PercentOf(good.Id);
        return new PlayerItem
        {
            Id = good.PriceAfter(bought).Id,
            Value = Pricing.Total(purchases => good.PriceAfter(purchases).Value, bought, count, percent),
        };
    }

    /// <summary>Gives what was paid for, and returns it for the player to see.</summary>
    public List<PlayerItem> Deliver(Player player, long item, long amount, long duration, bool unopened, ItemChangedReason reason)
    {
        var bought = new PlayerItem
        {
            Id = item,
            Value = amount,
            Duration = duration,
        };
        bool isPack = world.Tables.Catalogue.Items[item].SubFamilie.KeyName == "package";
        return isPack && !unopened
            ? world.Get<PackageOffice>().Unpack(player, item, amount, reason)
            : [world.Grants.Give(player, bought, reason)];
    }

    /// <summary>Puts other goods into a random shop.</summary>
    public RefreshRandomShopResponse Refresh(Player player, long categoryId)
    {
        if (_categories.GetValueOrDefault(categoryId) is not { } category)
            throw new Refusal(Constants.InvalidShopCategoryId);
        if (!category.IsRandom)
            throw new Refusal(Constants.NotRandomShop);
        RandomShop(player, category);
        var purchases = player.Get<Purchases>();
        PlayerItem cost = category.RefreshCosts[Math.Min(purchases.Refreshes, category.RefreshCosts.Count - 1)];
        player.Items.Take(cost.Id, cost.Value, ItemChangedReason.RefreshRandomShop);
        purchases.Refreshes++;
        Draw(player, category);
        var reply = new RefreshRandomShopResponse { Success = true, Info = RandomShop(player, category) };
        reply.MailGoods.AddRange(GoodsOf(player, category).Select(good => Standing(player, good)));
        return reply;
    }

    /// <summary>Purchases that count against the limit and decide the price.</summary>
    public long Bought(Player player, long goodId) => Bought(player, _goods[goodId]);

    public Good? Find(long goodId) => _goods.GetValueOrDefault(goodId);

    public void Record(Player player, Good good, long count)
    {
        long before = Bought(player, good);
        player.Get<Purchases>().Goods[good.Id] = new Purchases.Purchase { Count = before + count, At = world.Clock.UnixNow };
    }

    private long Bought(Player player, Good good) =>
        player.Get<Purchases>().Goods.TryGetValue(good.Id, out var purchase)
        && (!_categories[good.Category].IsDaily || world.Calendar.IsToday(purchase.At))
            ? purchase.Count
            : 0;

    /// <summary>What the player finds under a tab: of random shops only what was drawn, of gifts for VIP levels those not taken.</summary>
    private IEnumerable<Good> GoodsOf(Player player, Category category)
    {
        IEnumerable<Good> goods = _goods.Values.Where(good => good.Category == category.Id);
        if (category.IsRandom)
        {
            RandomShop(player, category);
            return goods.Where(good => player.Get<Purchases>().RandomGoods.Contains(good.Id));
        }
        return category.Key == "vip_goods"
            ? goods.Where(good =>
                Bought(player, good) == 0
                && world.Vip.Levels.FirstOrDefault(level => level.Good == good.Id)?.Level <= world.Vip.LevelOf(player)
            )
            : goods;
    }

    private PlayerMailGood Standing(Player player, Good good)
    {
        long bought = Bought(player, good);
        return new PlayerMailGood
        {
            GoodId = good.Id,
            BuyRestricted = true,
            BuyCnt = bought,
            SurplusBuyCnt = good.Limit < 0 ? -1 : Math.Max(0, good.Limit - bought),
            IsGoodEnough = true,
        };
    }

    private ShopInfo RandomShop(Player player, Category category)
    {
        var purchases = player.Get<Purchases>();
        if (!world.Calendar.IsToday(purchases.RandomDrawnAt))
        {
            purchases.Refreshes = 0;
            Draw(player, category);
        }
        return new ShopInfo
        {
            ShopCategoryId = category.Id,
            RefreshAt = world.Calendar.NextDay,
            RefreshCount = purchases.Refreshes,
        };
    }

    private void Draw(Player player, Category category)
    {
        var purchases = player.Get<Purchases>();
        long[] all = [.. _goods.Values.Where(good => good.Category == category.Id).Select(good => good.Id)];
        world.Random.Shuffle(all);
        purchases.RandomGoods = [.. all.Take(RandomGoodsShown)];
        foreach (long good in all)
            purchases.Goods.Remove(good);
        purchases.RandomDrawnAt = world.Clock.UnixNow;
    }

    private ShopConfig MakeCatalogue()
    {
        var catalogue = new ShopConfig();
        foreach (Good good in _goods.Values)
        {
            string name = world.Tables.Catalogue.Items[good.Item].NameKey;
            var entry = new ShopGood
            {
                GoodId = good.Id,
                Name = good.Key,
                ShopCategoryId = good.Category,
                BuyCount = good.Limit,
                Order = good.Id,
                I18nName = name,
                I18nDetail = world.Tables.Catalogue.Items[good.Item].Detail,
                Icon = world.Tables.Catalogue.Items[good.Item].Icon,
                ItemId = good.Item,
                ItemValue = good.Amount,
                ItemDuration = good.Duration,
                IsSaleHot = good.Hot,
                IsNew = good.New,
                Hide = good.IsHidden ? 1 : 0,
                Discount = "[]",
            };
            // A single price is for every purchase, others are for the purchase of their number.
            entry.GoodPrice.AddRange(
                good.Prices.Select(
                    (price, index) =>
                        new PlayerItem
                        {
                            Id = price.Id,
                            Value = price.Value,
                            Order = good.Prices.Count == 1 ? 0 : index + 1,
                            Attributes = "",
                        }
                )
            );
            catalogue.ShopGoods.Add(entry);
        }
        catalogue.Version = Convert.ToHexString(MD5.HashData(catalogue.ToBytes()))[..12];
        return catalogue;
    }
}
