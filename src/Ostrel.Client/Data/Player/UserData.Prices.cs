using Orvanta.Common.proto;

namespace Ostrel.Client.Data;

/// <remarks>What research costs.</remarks>
public sealed partial class UserData
{
    /// <summary>The prices of a researchable thing; 0 when it has none.</summary>
    /// <exception cref="ArgumentException">Nothing of the type is researched.</exception>
    public static long GetPriceBundleId(ResearchType type, long id)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne($"SELECT price_bundle_id FROM {TableOf(type)} WHERE id = ? LIMIT 1", id);
        return row?.GetInt("price_bundle_id") ?? 0;
    }

    /// <summary>The prices of a bundle by the key name of their type.</summary>
    public static Dictionary<string, PlayerItem> GetPrices(long priceBundleId)
    {
        var prices = new Dictionary<string, PlayerItem>();
        if (!ItemManager.BundleDictionary.TryGetValue(priceBundleId, out Rules.Catalogue.Bundle? bundle))
            return prices;
        foreach (Rules.Catalogue.Price price in bundle.Prices)
            prices[price.PriceType] = new PlayerItem { Id = price.ItemId, Value = price.PriceValue };
        return prices;
    }

    /// <summary>The usual price, or the one for experts where there is no other; the price's type with it.</summary>
    public static (PlayerItem Price, string Type)? GetResearchPrice(ResearchType type, long id)
    {
        Dictionary<string, PlayerItem> prices = GetPrices(GetPriceBundleId(type, id));
        foreach (string priceType in new[] { "normal", "advanced" })
            if (prices.TryGetValue(priceType, out PlayerItem? price))
                return (price, priceType);
        return null;
    }

    /// <summary>The price of having it at once.</summary>
    public static PlayerItem? GetResearchSnapPrice(ResearchType type, long id) => FindPrice(type, id, "snap");

    public static PlayerItem? GetResearchTime(ResearchType type, long id) => FindPrice(type, id, "time");

    private static PlayerItem? FindPrice(ResearchType type, long id, string priceType)
    {
        PlayerItem? price = GetPrices(GetPriceBundleId(type, id)).GetValueOrDefault(priceType);
        if (price is not null)
            Log.Default.InfoFormat("research {0}/{1} at price {2}/{3}", type, id, price.Id, price.Value);
        return price;
    }

    private static string TableOf(ResearchType type) =>
        type switch
        {
            ResearchType.ship => "ship_prototypes",
            ResearchType.component => "ship_component_level_prototypes",
            ResearchType.decoration => "ship_decoration_prototypes",
            ResearchType.skill => "skill_level_prototypes",
            _ => throw new ArgumentException("unknown research type " + type),
        };
}
