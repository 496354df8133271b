using System.Security.Cryptography;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Server.World;

namespace Ostrel.Server.Shop;

/// <summary>The goods as clients know them, sent once for each version.</summary>
public sealed class ShopCatalogue(GameWorld world, Assortment assortment, ShopOffice shop)
{
    private ShopConfig Whole => field ??= MakeConfig();

    /// <summary>All goods, unless the client has them already.</summary>
    public ShopConfig Read(string? heldVersion) => heldVersion == Whole.Version ? new ShopConfig { Version = Whole.Version } : Whole;

    private ShopConfig MakeConfig()
    {
        var config = new ShopConfig();
        config.ShopGoods.AddRange(assortment.All.Select(Describe));
        config.Version = Convert.ToHexString(MD5.HashData(config.ToBytes()))[..12];
        return config;
    }

    /// <summary>When it is on sale is sent with each player's remaining purchases.</summary>
    private ShopGood Describe(Good good)
    {
        Item item = world.Tables.Catalogue.Items[good.Item];
        var entry = new ShopGood
        {
            GoodId = good.Id,
            Name = good.Key,
            ShopCategoryId = good.Category,
            BuyCount = good.Limit,
            Order = good.Id,
            I18nName = item.NameKey,
            I18nDetail = item.Detail,
            Icon = item.Icon,
            ItemId = good.Item,
            ItemValue = good.Amount,
            ItemDuration = good.Duration,
            IsSaleHot = good.Hot,
            IsNew = good.New,
            Hide = good.IsHidden ? 1 : 0,
            Discount = good.DiscountText,
        };
        // A single price is for every purchase, others are for the purchase of their number.
        entry.GoodPrice.AddRange(
            good.Prices.Select(
                (price, index) =>
                    new PlayerItem
                    {
                        Id = price.Id,
                        Value = price.Value,
                        Order = good.Prices.Count == 1 ? 0 : index + 1,
                        Attributes = "",
                    }
            )
        );
        if (good.After != 0)
            entry.PreGoods.Add(new BuyGoodCondition { GoodId = good.After, Count = 1 });
        entry.AccumulateRewards.AddRange(shop.RewardsOf(good));
        return entry;
    }
}
