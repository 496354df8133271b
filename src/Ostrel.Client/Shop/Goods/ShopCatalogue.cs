using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>All categories and goods: those for the game's currencies come from the server, those for money from the tables.</summary>
internal sealed class ShopCatalogue
{
    public ShopCatalogue(IEnumerable<ShopGood> offers)
    {
        Categories = [.. GameTables.Rows("GetShopCategoryInfo").Select(row => new ShopCategoryInfo(row))];
        foreach (ShopGood offer in offers)
            Add(offer);
        foreach (IRow row in DB.Get().Rows(Sql.Client["GetAllMallGoodData"], new { id = ChannelManager.marketChannelId }))
            Add(MallGoodData.Read(row));
        foreach (GoodData good in Goods.Values)
        {
            if (good is ShopGoodData { PriceList.Count: 0 })
            {
                Log.Default.ErrorFormat("the good {0} has no price", good.GoodId);
                continue;
            }
            if (Find(good.shopCategory) is not { } category)
                continue;
            category.Goods.Add(good);
            good.IsRestricted = category.IsLimit;
        }
        GoodPictures.Tidy(Goods.Values.Select(good => good.Icon));
    }

    public List<ShopCategoryInfo> Categories { get; }

    public OrderedDictionary<long, GoodData> Goods { get; } = [];

    public ShopCategoryInfo? Find(string keyName) => Categories.Find(category => category.KeyName == keyName);

    /// <summary>A good that is offered again only gets more prices.</summary>
    private void Add(ShopGood offer)
    {
        if (!Goods.ContainsKey(offer.GoodId) && Categories.Find(category => category.ShopCategoryId == offer.ShopCategoryId) is { } found)
            Goods.Add(offer.GoodId, ShopGoodData.Of(offer, found.KeyName));
        (Goods.GetValueOrDefault(offer.GoodId) as ShopGoodData)?.AddPrices(offer.GoodPrice);
    }

    /// <summary>A good that is listed again only gets another sale.</summary>
    private void Add(MallGoodData listed)
    {
        Goods.TryAdd(listed.GoodId, listed);
        if (Goods[listed.GoodId] is MallGoodData good)
            good.GoodItemList.Add(good.GoodItem = listed.GoodItem);
    }
}
