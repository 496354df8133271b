/*
 * Writes a price with either a money sign or an item's icon, and marks whether the player can
 * afford it.
 */
using System.Globalization;
using Keel;

namespace Ostrel.Client.Shop;

/// <summary>An amount with the sign of its currency.</summary>
public sealed class PriceLabel : Component
{
    public Sprite Icon = null!;
    public Label Price = null!;

    /// <param name="currency">The key name of an item, or the code of real money.</param>
    public void SetPrice(string currency, double price)
    {
        string? money = currency switch
        {
            "CNY" => "¥",
            "USD" => "$",
            "KRW" => "₩",
            _ => null,
        };
        string? icon = ItemManager.ItemDictionaryByKey.GetValueOrDefault(currency)?.Icon;
        // A currency that is neither is logged, and leaves both icon and text empty.
        if (money is null && icon is null)
            Log.Default.Error("Wrong Currency:" + currency);
        Icon.Node.Active = icon is not null;
        Icon.Name = icon ?? "";
        // At most two decimals, whatever the device's language: 1234.5 in USD reads $1,234.5.
        Price.Text = (money ?? icon) is null ? "" : money + price.ToString("#,0.##", CultureInfo.InvariantCulture);
        // Real money is not in the purse, so it counts as affordable.
        GameUtil.ShowAffordable(Price, icon is null || UserData.Instance.GetItem(currency) >= price);
    }

    public void SetPrice(GoodData good, long count = 1) => SetPrice(good.GetCurrency(), good.GetTotalPrice(count));
}
