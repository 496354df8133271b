using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Shop;

/// <summary>A good that is paid with a currency of the game or another item. Later purchases may cost more.</summary>
public sealed class ShopGoodData : GoodData
{
    private long _itemDuration;
    private List<(long UpTo, long Percent)> _discounts = [];

    /// <param name="BuyTimes">The purchase that it is the price of; 0 for all.</param>
    public sealed record ShopGoodPrice(float PriceValue, long BuyTimes, long CostItemId, string PriceKeyname);

    public List<ShopGoodPrice> PriceList { get; } = [];

    protected override long OwnDiscount => GetDiscount(BuyCount);

    public override float GetPrice() => GetPrice(BuyCount);

    public override double GetTotalPrice(long count) => Pricing.Total(PriceStep, BuyCount, count);

    public override int CountFor(long purse, int most) => Pricing.CountFor(purse, PriceStep, BuyCount, most);

    /// <summary>What the purchase after so many others costs.</summary>
    public float GetPrice(long buyCount) => Pricing.Total(PriceStep, buyCount, count: 1);

    /// <summary>The percentage that the purchase after so many others is charged.</summary>
    public long GetDiscount(long buyCount) => Pricing.PercentAfter(_discounts, buyCount);

    public override string GetCurrency() => PriceList.FirstOrDefault()?.PriceKeyname ?? "";

    public override long GetItemDuration() => _itemDuration;

    /// <summary>A good as the server offers it, without its prices.</summary>
    public static ShopGoodData Of(ShopGood offer, string category) =>
        new()
        {
            GoodId = offer.GoodId,
            shopCategory = category,
            I18nName = offer.I18nName ?? "",
            I18nDetai = offer.I18nDetail ?? "",
            Icon = offer.Icon ?? "",
            GoodItem = new GoodItem
            {
                ItemId = offer.ItemId,
                ItemValue = offer.ItemValue,
                ItemBonus = offer.ItemBonusValue,
                HotSale = offer.IsSaleHot,
                BeginTime = offer.BeginTime,
                EndTime = offer.Duration == 0 ? 0 : offer.BeginTime + offer.Duration,
            },
            SurplusBuyCount = offer.BuyCount,
            NewSale = offer.IsNew,
            Hide = offer.Hide,
            PreGoods = [.. offer.PreGoods],
            AccumulateRewards = [.. offer.AccumulateRewards.OrderBy(reward => reward.BuyCount)],
            _itemDuration = offer.ItemDuration,
            _discounts = NumberPairs.Read(offer.Discount),
        };

    /// <summary>Prices in items that the catalogue lacks are left out.</summary>
    public void AddPrices(IEnumerable<PlayerItem> prices)
    {
        foreach (PlayerItem price in prices)
            if (ItemManager.GetItemProto(price.Id) is { } item)
                PriceList.Add(new ShopGoodPrice(price.Value, price.Order, item.Id, item.KeyName));
    }

    private (long Price, long Percent) PriceStep(long buyCount) =>
        (PriceAfter(buyCount), ActivityManager.Instance.GetGoodDiscount(GoodId, GetDiscount(buyCount)));

    private long PriceAfter(long buyCount) => (long)(Pricing.TierAfter(PriceList, price => price.BuyTimes, buyCount)?.PriceValue ?? 0);
}
