/*
 * Turns table rows into goods for real money. ShopCatalogue calls Read for each row: the first
 * with a given id becomes the good, while later ones only lend it their GoodItem, so name, price
 * and currency stay those of the first row. RefreshGoodItem then picks the sale that runs now.
 */
using Orvanta.Common.proto;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Shop;

/// <summary>A good that is paid with real money.</summary>
public sealed class MallGoodData : GoodData
{
    /// <summary>The price without any discount.</summary>
    public float PriceValue { get; init; }

    /// <summary>The code of the money: "CNY", "USD".</summary>
    public required string Currency { get; init; }

    /// <summary>Its id in the store; orders go by it.</summary>
    public long CategoryGoodId { get; init; }

    /// <summary>
    /// Discounts in whole hundredths, then turns back. Rounding matters: 9.99 as a float times 100
    /// is slightly below 999, and a bare cast would cut it to 998. HotSale plays no part here.
    /// </summary>
    public override float GetPrice() => Pricing.Discounted((long)Math.Round(PriceValue * 100.0), Discount) / 100f;

    public override string GetCurrency() => Currency;

    /// <summary>
    /// 0 means for ever, so IsOwnedShip can hold for a ship sold here.
    /// </summary>
    public override long GetItemDuration() => 0;

    /// <summary>A good has a row for each of its sales.</summary>
    internal static MallGoodData Read(IRow row) =>
        new()
        {
            GoodId = row.GetInt("id"),
            shopCategory = row.GetString("shop_category") ?? "",
            I18nName = row.GetString("i18n_name") ?? "",
            I18nDetai = row.GetString("i18n_detail") ?? "",
            Icon = row.GetString("icon") ?? "",
            GoodItem = ReadSale(row),
            SurplusBuyCount = row.GetInt("buy_count"),
            NewSale = row.GetInt("new"),
            Hide = row.GetInt("hide"),
            PreGoods =
            [
                .. NumberPairs
                    .Read(row.GetString("pre_goods"))
                    .Select(pair => new BuyGoodCondition { GoodId = pair.Item1, Count = pair.Item2 }),
            ],
            PriceValue = (float)row.GetInt("price_value") / row.GetInt("factor"),
            Currency = row.GetString("currency") ?? "",
            CategoryGoodId = row.GetInt("category_good_id"),
        };

    private static GoodItem ReadSale(IRow row)
    {
        long begin = row.GetInt("begin_time"),
            duration = Util.ParseDuration(row.GetString("duration") ?? "");
        // Without a duration the end stays 0, which the time checks read as open; otherwise a
        // begin of 1000 and a duration of 500 end at 1500.
        return new GoodItem
        {
            ItemId = row.GetInt("item_id"),
            ItemValue = row.GetInt("item_value"),
            ItemBonus = row.GetInt("item_bonus_value"),
            HotSale = row.GetInt("hot_sale"),
            BeginTime = begin,
            EndTime = duration == 0 ? 0 : begin + duration,
        };
    }
}
