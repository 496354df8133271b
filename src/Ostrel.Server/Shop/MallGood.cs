namespace Ostrel.Server.Shop;

/// <summary>Something sold for real money.</summary>
/// <param name="Price">In hundredths.</param>
public sealed record MallGood(
    long Id,
    string Category,
    long Item,
    long Amount,
    long Bonus,
    long Price,
    long Limit,
    string StoreData,
    bool IsHidden
)
{
    internal static MallGood Read(IRow row) =>
        new(
            row.GetInt("id"),
            row.GetString("shop_category")!,
            row.GetInt("item_id"),
            row.GetInt("item_value"),
            row.GetInt("item_bonus_value"),
            row.GetInt("price_value") * 100 / row.GetInt("factor"),
            row.GetInt("buy_count"),
            row.GetString("data") ?? "",
            row.GetInt("hide") == 1
        );
}
