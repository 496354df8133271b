/*
 * Shows one berth good in a row and starts its purchase by the id kept from ShowData.
 */
using Keel;

namespace Ostrel.Client.Shop;

/// <summary>An offer of berths.</summary>
public sealed class SeatItemTemplate : Component
{
    private long _goodId;

    public Label Detail = null!,
        Discount = null!;
    public PriceLabel Price = null!;

    public void ShowData(GoodData good)
    {
        _goodId = good.GoodId;
        Detail.Text = Localized.Text("BuyShipSeatCountNew", good.ItemValue);
        Price.SetPrice(good);
        // Discount is the part still to pay: 80 against a full price of 100 would read -20%.
        Discount.Text = good.Discount < GoodData.FullPrice ? $"-{GoodData.FullPrice - good.Discount}%" : "";
    }

    private void ClickBuyBtn() => ShopGoodManager.Instance.FirstRequestBuyGood(_goodId);
}
