/*
 * Sells goods for real money in two steps. Place checks the good and stores an unpaid order with
 * its price, and Paid later finds that order by its id, marks it and delivers. Only paid orders
 * count towards a good's limit and as prerequisites for other goods, so the limit is checked in
 * both steps.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;
using Ostrel.Server.Live;
using Ostrel.Server.Tasks;
using Ostrel.Server.World;

namespace Ostrel.Server.Shop;

/// <summary>Takes orders for real money, and delivers each once when it is paid.</summary>
/// <remarks>Without play money nobody can confirm a payment, and no order is taken.</remarks>
public sealed class OrderOffice(GameWorld world, ServerSettings settings, ActivityOffice events)
{
    private const long FirstChannel = 1;
    private const int MostUnpaid = 20;
    private static readonly TimeSpan s_orderLasts = TimeSpan.FromHours(1);

    /// <summary>
    /// Read once, when the office is created, and keyed by id; a duplicate id would throw here.
    /// </summary>
    private readonly Dictionary<long, MallGood> _goods = world
        .Tables.Read("GetAllMallGoodData", MallGood.Read, new { id = FirstChannel })
        .ToDictionary(good => good.Id);

    /// <summary>
    /// Remaining purchases are -1 for a good without limit and otherwise stop at 0: a limit of 3
    /// with 2 paid orders leaves 1.
    /// </summary>
    public PlayerMailGoods Standing(Player player, IReadOnlyList<string> categories)
    {
        var standing = new PlayerMailGoods();
        standing.MailGoods.AddRange(
            _goods
                .Values.Where(good => categories.Contains(good.Category))
                .Select(good => new PlayerMailGood
                {
                    GoodId = good.Id,
                    BuyRestricted = true,
                    BuyCnt = Bought(player, good),
                    SurplusBuyCnt = good.Limit < 0 ? -1 : Math.Max(0, good.Limit - Bought(player, good)),
                    BeginAt = good.Begin,
                    EndAt = good.End,
                    IsGoodEnough = settings.PlayMoney,
                })
        );
        return standing;
    }

    public PlaceOrderResponse Place(Player player, long goodId)
    {
        if (!settings.PlayMoney)
            throw new Refusal(Constants.PaidOrderDisabled);
        if (!_goods.TryGetValue(goodId, out MallGood? good) || !good.IsOnSale(world.Clock.UnixNow))
            throw new Refusal(Constants.InvalidGood);
        // A prerequisite asks for a number of paid orders: one of 2 refuses a player who has paid
        // for 1. Prerequisites that are not in the table are passed over.
        if (good.After.Any(first => _goods.TryGetValue(first.Good, out MallGood? earlier) && Bought(player, earlier) < first.Count))
            throw new Refusal(Constants.InvalidGood);
        RefuseBeyondLimit(player, good);
        // Sorting buffers the orders before the first is removed, so the loop can change the
        // dictionary. Up to 20 unpaid orders stay, and the new one comes on top.
        Orders orders = player.Get<Orders>();
        // Of the orders that were never paid only the newest are kept.
        foreach (
            (string old, _) in orders.All.Where(order => !order.Value.IsPaid).OrderBy(order => order.Value.PlacedAt).SkipLast(MostUnpaid)
        )
            orders.All.Remove(old);
        string id;
        // Drawn again while the player already has an order of that id, which would otherwise be
        // overwritten.
        do id = new UID.UniqueOrderId(settings.ServerId, world.Clock.Time).NextOrderId;
        while (orders.All.ContainsKey(id));
        // The discounted price is fixed now, so an offer that ends before the payment does not
        // change what is due.
        orders.All[id] = new Orders.Order
        {
            Good = goodId,
            PlacedAt = world.Clock.UnixNow,
            Price = Pricing.Discounted(good.Price, events.OffersTo(player).PercentOf(goodId)),
        };
        return new PlaceOrderResponse
        {
            Success = true,
            OrderId = id,
            GoodData = good.StoreData,
            ExpiredAt = world.Clock.UnixNow + (long)s_orderLasts.TotalMilliseconds,
        };
    }

    /// <summary>The store says that an order is paid. It may say so again.</summary>
    /// <param name="price">What was paid, in hundredths; null when the store does not say.</param>
    public void Paid(Player player, string? orderId, long? price = null)
    {
        if (!settings.PlayMoney)
            throw new Refusal(Constants.PaidOrderDisabled);
        if (orderId is null || !player.Get<Orders>().All.TryGetValue(orderId, out Orders.Order? order))
            throw new Refusal(Constants.InvalidOrder);
        // A repeated message ends here, before the age check and without a second delivery.
        if (order.IsPaid)
            return;
        // Exactly one hour, 3,600,000 milliseconds, is still in time.
        if (world.Clock.UnixNow - order.PlacedAt > s_orderLasts.TotalMilliseconds)
            throw new Refusal("shop_order_expired");
        MallGood good = _goods[order.Good];
        // An order without a stored price falls back on the table's price, without discount.
        long due = order.Price ?? good.Price;
        if (price is { } paid && paid != due)
            throw new Refusal(Constants.OrderVerifyFailed);

        // Several orders may have been placed while none was paid.
        RefuseBeyondLimit(player, good);
        // Set only after all the checks above; from here on the order counts in Bought.
        order.IsPaid = true;
        // The event's percentage applies to the amount but not to the bonus: 60 at 150 percent
        // with a bonus of 10 gives 100. Fractions are dropped.
        long amount = (good.Amount * events.TakeTopUp(player, good.Id, order.PlacedAt) / 100) + good.Bonus;
        List<PlayerItem> items = world
            .Get<ShopOffice>()
            .Deliver(player, good.Item, amount, duration: 0, ItemChangedReason.ReasonBuyMallGood);
        // Hundredths are cut to whole units before multiplying, so 499 counts as 4 times the
        // ratio.
        long paidFor = due / 100 * Constants.RechargeGainVipExpRatio;
        world.Vip.AddExperience(player, paidFor);
        world.Get<RebateOffice>().CountPayment(player, paidFor);
        world.Count(player, GoalKind.Payment);
        var push = new PlayerOrder
        {
            OrderId = orderId,
            GoodId = good.Id.ToString(),
            PayResult = "successed",
            CreateAt = order.PlacedAt,
        };
        push.Items.AddRange(items);
        player.Report(Commands.Order.OrderChanged, push);
    }

    private static void RefuseBeyondLimit(Player player, MallGood good)
    {
        // A limit of 0 refuses every purchase, a negative one none.
        if (good.Limit >= 0 && Bought(player, good) >= good.Limit)
            throw new Refusal(Constants.OrderBuyCountFull);
    }

    private static long Bought(Player player, MallGood good) =>
        player.Get<Orders>().All.Values.Count(order => order.IsPaid && order.Good == good.Id);
}
