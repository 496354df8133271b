using Keel;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>The good that the player looks at, with the way to buy it; and when the tab will have others.</summary>
public sealed class ShopBottomPanel : Component
{
    private GoodData? _good;
    private ShopCategoryInfo _category = null!;
    private PlayerItem? _refreshPrice;

    /// <summary>All that is about the good.</summary>
    public Node Offer = null!;
    public GoodHead Good = null!;
    public RewardShelf Contents = null!;
    public PriceLabel PriceLabel = null!;
    public Button BuyButton = null!;

    /// <summary>Until when the tab stays as it is.</summary>
    public CountDownLabel CountTime = null!;

    /// <summary>Other goods at once, for a price.</summary>
    public Node Refresh = null!;
    public PriceLabel RefreshCost = null!;

    /// <param name="good">Null when the tab has nothing to sell.</param>
    public void ShowData(GoodData? good, ShopCategoryInfo category, bool canBuy)
    {
        (_good, _category) = (good, category);
        ShowRefresh();
        Offer.Active = good is not null;
        if (good is null)
            return;
        Good.Show(good);
        bool showsContents = category.ShowTemplate == ShopTemplate.Package && good.ItemList.Count > 0;
        Contents.Node.Active = showsContents;
        Good.Detail.Node.Active = !showsContents;
        if (showsContents)
            Contents.Show(good.Contents());
        PriceLabel.SetPrice(good);
        BuyButton.Node.Active = canBuy;
    }

    private void ShowRefresh()
    {
        ShopInfo? info = _category.Info;
        bool isForetold = info?.RefreshAt > OnlineManager.ServerNowTimestamp;
        CountTime.Node.Active = isForetold;
        if (isForetold)
            CountTime.CountTo(info!.RefreshAt);
        _refreshPrice = _category.ImmediateRefreshCost.Take((info?.RefreshCount ?? 0) + 1).LastOrDefault();
        Refresh.Active = _refreshPrice is not null;
        if (_refreshPrice is { } price)
            RefreshCost.SetPrice(ItemManager.GetItemProto(price.Id)!.KeyName, price.Value);
    }

    private void ClickBuyBtn()
    {
        if (_good is { } good)
            ShopGoodManager.Instance.Offer(good);
    }

    /// <summary>The question also keeps a double click from paying twice.</summary>
    private void ClickRefreshBtn()
    {
        if (_refreshPrice is not { } price || !RefreshCost.CheckPurse())
            return;
        ShopCategoryInfo category = _category;
        GameUtil
            .LoadGoodsBuyComfrimPanel()
            ?.ComfirmCostTip(
                Localized.Text("shop_refresh_ask"),
                ItemManager.GetItemProto(price.Id)!,
                price.Value,
                () => ShopGoodManager.Instance.RefreshGood(category)
            );
    }
}
