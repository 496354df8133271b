/*
 * Fills one gift pack's widgets from a GoodData and passes clicks on to the shop. SetData has to
 * come first: it stores the good that ShowPrice and the click handlers read. Each visibility
 * switch is set both on and off, so the same item can later be given another good.
 */
using Keel;

namespace Ostrel.Client.Shop;

/// <summary>A gift pack: what is in it, how much cheaper it is, and for how long.</summary>
public sealed class TimeLimitGoodItem : Component
{
    private GoodData _good = null!;

    public GoodPicture Picture = null!;
    public Widget Light = null!;
    public Label Name = null!,
        Detail = null!;
    public RewardShelf Goods = null!;
    public Label Discount = null!,
        OriginalPrice = null!;
    public PriceLabel PriceLabel = null!;
    public Node Free = null!;
    public CountDownLabel Timer = null!;
    public Node ButtonBuy = null!,
        ButtonRecive = null!;

    /// <summary>Leads to the ship in the pack.</summary>
    public Node Look = null!;

    public void SetData(GoodData good)
    {
        _good = good;
        Node.Name = $"{good.GoodId}";
        Picture.Show(good.Icon);
        Light.Color = QualityStyle.ColorOf(good.ItemId).WithAlpha(0.5f);
        (Name.Key, Detail.Key) = (good.I18nName, good.I18nDetai);
        // Works out one purchase, with any reward for the purchase count it reaches; the list is
        // empty for a good that is no pack.
        Goods.Show(good.Contents());
        ShowPrice();
        Look.Active = good.ShipItem is not null;
        // An EndTime of 0 is an open end, with nothing to count down to.
        Timer.Node.Active = good.EndTime > 0;
        if (good.EndTime > 0)
            Timer.CountTo(good.EndTime);
    }

    /// <summary>The "hot sale" of a gift pack is the percentage of the usual price that is charged.</summary>
    private void ShowPrice()
    {
        float price = _good.GetPrice();
        // A HotSale of 0 must not pass as a sale, because it is the divisor below.
        bool isFree = price == 0,
            isCheaper = !isFree && _good.HotSale is > 0 and < GoodData.FullPrice;
        ButtonBuy.Active = PriceLabel.Node.Active = !isFree;
        ButtonRecive.Active = Free.Active = isFree;
        Discount.Node.Parent!.Active = OriginalPrice.Node.Active = isCheaper;
        Discount.Text = $"-{GoodData.FullPrice - _good.HotSale}%";
        // The usual price is worked back from the one charged: with FullPrice at 100, a price of 8
        // and a HotSale of 80 give 8 * 100 / 80 = 10, beside a badge of -20%.
        if (isCheaper)
            OriginalPrice.Text = Localized.Text("gift_usual_price", Math.Ceiling(price * GoodData.FullPrice / _good.HotSale));
        PriceLabel.SetPrice(_good);
    }

    private void BuyGift() => ShopGoodManager.Instance.FirstRequestBuyGood(_good.GoodId);

    private void OnPreviewClick() => ShopControl.PreviewShopGood(_good);

    private void BuyGiftFree() => ShopGoodManager.Instance.BuyGoodWithoutConfir(_good.GoodId, 1);
}
