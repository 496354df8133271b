using Orvanta.Common.proto;
using Ostrel.Rules.Shop;

namespace Ostrel.Server.Shop;

/// <summary>Something on sale for the game's own currencies.</summary>
/// <param name="Prices">One for each further purchase; the last holds for all after it.</param>
/// <param name="DiscountText">As <see cref="Pricing.PercentAfter"/> takes them.</param>
/// <param name="Limit">How often a player may buy it while it is on sale; -1 for no limit.</param>
/// <param name="After">The good that has to be bought first; 0 for none.</param>
public sealed record Good(
    long Id,
    string Key,
    long Category,
    long Item,
    long Amount,
    IReadOnlyList<PlayerItem> Prices,
    string DiscountText,
    long Limit,
    long Hot,
    long New,
    bool IsHidden,
    long Duration,
    SaleCycle Sale,
    long After
)
{
    public IReadOnlyList<(long UpTo, long Percent)> Discounts { get; } = NumberPairs.Read(DiscountText);

    public PlayerItem PriceAfter(long purchases) => Pricing.TierAfter(Prices.Index(), tier => tier.Index + 1, purchases).Item;

    internal static Good Read(IRow row) =>
        new(
            row.GetInt("id"),
            row.GetString("keyname")!,
            row.GetInt("shop_category_id"),
            row.GetInt("item_id"),
            row.GetInt("item_value"),
            Util.DeserializeItems(row.GetString("price")),
            row.GetString("discount") ?? "",
            row.GetInt("buy_count"),
            row.GetInt("hot_sale"),
            row.GetInt("new"),
            row.GetInt("hide") == 1,
            Util.ParseDuration(row.GetString("duration") ?? ""),
            new SaleCycle((int)row.GetInt("sale_cycle"), (int)row.GetInt("sale_from"), (int)row.GetInt("sale_days")),
            row.GetInt("after")
        );
}

/// <summary>A tab of the shop.</summary>
public sealed record Category(long Id, string Key, bool IsRandom, IReadOnlyList<PlayerItem> RefreshCosts, bool IsClosed)
{
    internal static Category Read(IRow row) =>
        new(
            row.GetInt("id"),
            row.GetString("keyname")!,
            row.GetInt("is_random_shop") == 1,
            Util.DeserializeItems(row.GetString("immediate_refresh_cost")),
            row.GetInt("closed") == 1
        );
}
