/*
 * Fills one berth offer with its count, price and discount, and buys it through ShopGoodManager by
 * the id that ShowData stored.
 */
using Keel;
using Ostrel.Client.Data;

namespace Ostrel.Client.Shop;

/// <summary>An offer of berths.</summary>
public sealed class SeatItemTemplate : Component
{
    private long _goodId;

    public Label labDesc = null!, labPrice = null!, DiscountLab = null!;
    public Sprite Currency = null!;

    public void ShowData(GoodData good)
    {
        _goodId = good.GoodId;
        labDesc.Text = GameUtil.Text("BuyShipSeatCountNew", good.ItemValue);
        labPrice.Text = $"{good.GetPrice():N0}";
        Currency.Name = GameUtil.GetCostIconName(ItemId.Get(good.GetCurrency()));
        // Discount is the percentage still to pay: 80 shows "-20%", and 100 or more shows nothing.
        DiscountLab.Text = good.Discount < 100 ? $"-{100 - good.Discount}%" : "";
    }

    private void ClickBuyBtn() => ShopGoodManager.Instance.FirstRequestBuyGood(_goodId);
}
