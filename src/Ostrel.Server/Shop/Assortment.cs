/*
 * Decides which goods a player sees and may buy, and keeps count of his purchases. Goods and
 * categories come from the tables, while the player's side lives in his Purchases: counts per
 * good, the drawn random goods, the number of refreshes and the time of the last draw. Offer
 * checks a purchase and Record counts it, so Record belongs after an Offer that went through.
 * Standing and Refresh report to the client. Looking at a random shop may itself change Purchases,
 * because GoodsOf makes the day's draw when it is due.
 */
using Orvanta.Common.proto;
using Ostrel.Server.Seasons;
using Ostrel.Server.World;

namespace Ostrel.Server.Shop;

/// <summary>What each player finds in the shop today, and how often he has bought it.</summary>
public sealed class Assortment(GameWorld world)
{
    private const int RandomGoodsShown = 8;

    /// <summary>
    /// Both tables are read once, when the object is built; later lookups work on these
    /// dictionaries.
    /// </summary>
    private readonly Dictionary<long, Category> _categories = world
        .Tables.Read("GetShopCategoryInfo", Category.Read)
        .ToDictionary(category => category.Id);

    private readonly Dictionary<long, Good> _goods = world.Tables.Read("SelectShopGoods", Good.Read).ToDictionary(good => good.Id);

    public IReadOnlyCollection<Good> All => _goods.Values;

    public Good? Find(long goodId) => _goods.GetValueOrDefault(goodId);

    public Category? FindCategory(long categoryId) => _categories.GetValueOrDefault(categoryId);

    /// <summary>A good that the player may buy so many times now.</summary>
    /// <exception cref="Refusal">He may not.</exception>
    public Good Offer(Player player, long goodId, long count)
    {
        if (Find(goodId) is not { IsHidden: false } good || _categories[good.Category] is not { IsClosed: false } category)
            throw new Refusal(Constants.InvalidGood);
        // The good must be among those this player sees now, so an undrawn random good or a VIP
        // gift already taken is refused even if its id is known. A good with a predecessor also
        // needs that one bought, as Bought counts it.
        if (!GoodsOf(player, category).Contains(good) || (good.After != 0 && Bought(player, _goods[good.After]) == 0))
            throw new Refusal(Constants.InvalidGood);
        if (!IsOnSale(good))
            throw new Refusal(Constants.OrderGoodExpired);
        // A negative limit means no limit. With a limit of 3 and 2 bought, a count of 1 passes and
        // 2 is refused, since 2 + 2 > 3.
        if (good.Limit >= 0 && Bought(player, good) + count > good.Limit)
            throw new Refusal(Constants.OrderBuyCountFull);
        world.Get<SeasonPassOffice>().CheckSale(player, good.Item);
        return HasForEver(player, good) ? throw new Refusal(Constants.ShipExist) : good;
    }

    /// <summary>How the player stands with the goods of some tabs.</summary>
    public PlayerMailGoods Standing(Player player, IEnumerable<long> categories)
    {
        var standing = new PlayerMailGoods();
        // Repeated ids are answered once, and unknown ones drop out because OfType skips null.
        foreach (Category category in categories.Distinct().Select(FindCategory).OfType<Category>())
        {
            List<Good> goods = GoodsOf(player, category);
            standing.MailGoods.AddRange(goods.Select(good => Standing(player, good)));
            // InfoOf takes the minimum over goods that aren't single, and Min throws on an empty
            // sequence of numbers, so a tab without such goods gets no info.
            if (goods.Exists(good => !good.Sale.IsSingle))
                standing.ShopInfos.Add(InfoOf(player, category, goods));
        }
        return standing;
    }

    /// <summary>It can be bought today, by whoever may have it.</summary>
    public bool IsOnSale(Good good) => good.Sale.IsAlways || SaleOf(good).From <= world.Calendar.Today;

    /// <summary>Purchases that count against the limit and decide the price: those since the current sale began.</summary>
    public long Bought(Player player, Good good) =>
        player.Get<Purchases>().Goods.TryGetValue(good.Id, out Purchases.Purchase? purchase)
        && (good.Sale.IsSingle || IsInSale(good, purchase.At))
            ? purchase.Count
            : 0;

    public void Record(Player player, Good good, long count)
    {
        // Read before the entry is overwritten, and through Bought, so that counts from an earlier
        // sale fall away: 2 bought in the last sale and 1 now is stored as 1, not 3. Goods with a
        // single sale keep adding up.
        long before = Bought(player, good);
        player.Get<Purchases>().Goods[good.Id] = new Purchases.Purchase { Count = before + count, At = world.Clock.UnixNow };
    }

    /// <summary>Puts other goods into a random shop.</summary>
    public RefreshRandomShopResponse Refresh(Player player, long categoryId)
    {
        if (FindCategory(categoryId) is not { } category)
            throw new Refusal(Constants.InvalidShopCategoryId);
        if (!category.IsRandom)
            throw new Refusal(Constants.NotRandomShop);
        // The daily draw comes first because it sets Refreshes back to 0; otherwise the first
        // refresh of a day would be charged at yesterday's step.
        DrawDaily(player, category);
        Purchases purchases = player.Get<Purchases>();
        // Each refresh moves one step along the costs and the last step repeats: with three costs,
        // the third refresh and those after it pay the third. The list must not be empty.
        PlayerItem cost = category.RefreshCosts[Math.Min(purchases.Refreshes, category.RefreshCosts.Count - 1)];
        player.Items.Take(cost.Id, cost.Value, ItemChangedReason.RefreshRandomShop);
        purchases.Refreshes++;
        Draw(player, category);
        List<Good> goods = GoodsOf(player, category);
        var reply = new RefreshRandomShopResponse { Success = true, Info = InfoOf(player, category, goods) };
        reply.MailGoods.AddRange(goods.Select(good => Standing(player, good)));
        return reply;
    }

    /// <summary>What the player finds under a tab: of random shops only what was drawn, of gifts for VIP levels those not taken.</summary>
    private List<Good> GoodsOf(Player player, Category category)
    {
        // This has to precede the filter, which reads the RandomGoods that the draw writes.
        if (category.IsRandom)
            DrawDaily(player, category);
        return
        [
            .. All.Where(good =>
                good.Category == category.Id
                && (!category.IsRandom || player.Get<Purchases>().RandomGoods.Contains(good.Id))
                && (category.Key != "vip_goods" || IsGiftFor(player, good))
            ),
        ];
    }

    /// <summary>
    /// A gift that no VIP level names gives null, and comparing null with a level is false, so it
    /// stays hidden.
    /// </summary>
    private bool IsGiftFor(Player player, Good gift) =>
        Bought(player, gift) == 0 && world.Vip.Levels.FirstOrDefault(level => level.Good == gift.Id)?.Level <= world.Vip.LevelOf(player);

    /// <summary>A ship that the player has would only be turned into experience.</summary>
    private bool HasForEver(Player player, Good good) =>
        world.Tables.Catalogue.Items[good.Item].IsShip
        && good.Duration == 0
        && player.Ships.Exists(ship => ship.IsPermanent && ship.PiShipId == good.Item);

    /// <summary>The next berths get dearer one by one, so a pack of them becomes a bargain only then.</summary>
    private bool IsBargain(Player player, Good good)
    {
        // Goods outside the berth packs always pass. A pack must be strictly cheaper than the same
        // number of single berths at the player's present price: a pack at 400 is a bargain
        // against 401, but not against 400.
        if (_categories[good.Category].Key != "berth_packs")
            return true;
        ShopOffice shop = world.Get<ShopOffice>();
        Good single = All.First(other => _categories[other.Category].Key == "buy_seat");
        return shop.PriceOf(player, good, 1).Value < shop.PriceOf(player, single, good.Amount).Value;
    }

    /// <summary>
    /// The sale may lie ahead: IsOnSale tests whether From has come, and InfoOf then shows the
    /// beginning instead of the end.
    /// </summary>
    private (DateOnly From, DateOnly Until) SaleOf(Good good) => good.Sale.SaleOn(world.Calendar.Today);

    /// <summary>
    /// The start belongs to the sale and the end doesn't: from the 3rd until the 5th covers the 3rd
    /// and 4th, and a purchase at the first moment of the 5th no longer counts.
    /// </summary>
    private bool IsInSale(Good good, long time) =>
        SaleOf(good) is var (from, until) && time >= world.Calendar.BeginOf(from) && time < world.Calendar.BeginOf(until);

    private PlayerMailGood Standing(Player player, Good good)
    {
        // The remaining count is -1 for a good without a limit, and never below 0 otherwise, even
        // if more was bought than the limit allows.
        long bought = Bought(player, good);
        var standing = new PlayerMailGood
        {
            GoodId = good.Id,
            BuyRestricted = true,
            BuyCnt = bought,
            SurplusBuyCnt = good.Limit < 0 ? -1 : Math.Max(0, good.Limit - bought),
            IsGoodEnough = !HasForEver(player, good) && IsBargain(player, good),
        };
        // Goods that are always on sale leave both times at their default.
        if (!good.Sale.IsAlways)
            (standing.BeginAt, standing.EndAt) = (world.Calendar.BeginOf(SaleOf(good).From), world.Calendar.BeginOf(SaleOf(good).Until));
        return standing;
    }

    /// <summary>When a tab will next have other goods.</summary>
    private ShopInfo InfoOf(Player player, Category category, IEnumerable<Good> goods) =>
        new()
        {
            ShopCategoryId = category.Id,
            RefreshAt = goods
                .Where(good => !good.Sale.IsSingle)
                .Min(good => world.Calendar.BeginOf(IsOnSale(good) ? SaleOf(good).Until : SaleOf(good).From)),
            RefreshCount = category.IsRandom ? player.Get<Purchases>().Refreshes : 0,
        };

    private void DrawDaily(Player player, Category category)
    {
        Purchases purchases = player.Get<Purchases>();
        // One draw holds for the calendar day. A draw made by Refresh counts too, since Draw sets
        // the same time.
        if (world.Calendar.IsToday(purchases.RandomDrawnAt))
            return;
        purchases.Refreshes = 0;
        Draw(player, category);
    }

    private void Draw(Player player, Category category)
    {
        Purchases purchases = player.Get<Purchases>();
        long[] all = [.. All.Where(good => good.Category == category.Id).Select(good => good.Id)];
        world.Random.Shuffle(all);
        // Taking the head of the shuffled ids draws without repeats; a category with fewer than 8
        // goods shows all of them.
        purchases.RandomGoods = [.. all.Take(RandomGoodsShown)];
        // Purchase counts are dropped for the whole category, drawn or not, so limits and prices
        // that depend on them start afresh. Refreshes is left alone here, so its costs keep
        // climbing through the day.
        foreach (long good in all)
            purchases.Goods.Remove(good);
        purchases.RandomDrawnAt = world.Clock.UnixNow;
    }
}
