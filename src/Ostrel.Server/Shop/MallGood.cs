using Ostrel.Rules.Shop;

namespace Ostrel.Server.Shop;

/// <summary>Something sold for real money.</summary>
/// <param name="Price">In hundredths.</param>
/// <param name="Begin">When its sale begins, in Unix milliseconds; 0 for always.</param>
/// <param name="End">When its sale ends; 0 for never.</param>
/// <param name="After">Goods that have to be bought first, each with how often.</param>
public sealed record MallGood(
    long Id,
    string Category,
    long Item,
    long Amount,
    long Bonus,
    long Price,
    long Limit,
    string StoreData,
    bool IsHidden,
    long Begin,
    long End,
    IReadOnlyList<(long Good, long Count)> After
)
{
    public bool IsOnSale(long now) => !IsHidden && now >= Begin && (End == 0 || now < End);

    internal static MallGood Read(IRow row)
    {
        long begin = row.GetInt("begin_time"),
            duration = Util.ParseDuration(row.GetString("duration") ?? "");
        return new MallGood(
            row.GetInt("id"),
            row.GetString("shop_category")!,
            row.GetInt("item_id"),
            row.GetInt("item_value"),
            row.GetInt("item_bonus_value"),
            row.GetInt("price_value") * 100 / row.GetInt("factor"),
            row.GetInt("buy_count"),
            row.GetString("data") ?? "",
            row.GetInt("hide") == 1,
            begin,
            duration == 0 ? 0 : begin + duration,
            NumberPairs.Read(row.GetString("pre_goods"))
        );
    }
}
