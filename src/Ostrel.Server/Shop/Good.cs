using Orvanta.Common.proto;
using Ostrel.Rules.Shop;

namespace Ostrel.Server.Shop;

/// <summary>Something on sale for the game's own currencies.</summary>
/// <param name="Prices">One for each further purchase; the last holds for all after it.</param>
/// <param name="Limit">How often a player may buy it; -1 for no limit.</param>
public sealed record Good(
    long Id,
    string Key,
    long Category,
    long Item,
    long Amount,
    IReadOnlyList<PlayerItem> Prices,
    long Limit,
    long Hot,
    long New,
    bool IsHidden,
    long Duration
)
{
    public PlayerItem PriceAfter(long purchases) => Pricing.TierAfter(Prices.Index(), tier => tier.Index + 1, purchases).Item;

    internal static Good Read(IRow row) =>
        new(
            row.GetInt("id"),
            row.GetString("keyname")!,
            row.GetInt("shop_category_id"),
            row.GetInt("item_id"),
            row.GetInt("item_value"),
            Util.DeserializeItems(row.GetString("price")),
            row.GetInt("buy_count"),
            row.GetInt("hot_sale"),
            row.GetInt("new"),
            row.GetInt("hide") == 1,
            Util.ParseDuration(row.GetString("duration") ?? "")
        );
}

/// <summary>A tab of the shop.</summary>
public sealed record Category(long Id, string Key, bool IsRandom, IReadOnlyList<PlayerItem> RefreshCosts, bool IsClosed)
{
    /// <summary>Tabs where each day allows the purchases anew.</summary>
    private static readonly HashSet<string> Daily = ["random_shop", "pvp_energy", "daily_time_limit", "free_daily_time_limit"];

    public bool IsDaily => Daily.Contains(Key);

    /// <summary>Crates are taken home and opened there; packs of other tabs give what they hold at once.</summary>
    public bool SellsCrates => Key == "buy_supply_box";

    internal static Category Read(IRow row) =>
        new(
            row.GetInt("id"),
            row.GetString("keyname")!,
            row.GetInt("is_random_shop") == 1,
            Util.DeserializeItems(row.GetString("immediate_refresh_cost")),
            row.GetInt("closed") == 1
        );
}
