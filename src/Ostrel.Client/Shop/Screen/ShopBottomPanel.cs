using Keel;
using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Shop;

/// <summary>The good that the player looks at, with the way to buy it; and when the tab will have others.</summary>
public sealed class ShopBottomPanel : Component
{
    private GoodData? _good;
    private ShopCategoryInfo _category = null!;

    /// <summary>All that is about the good.</summary>
    public Node Offer = null!;
    public GoodHead Good = null!;
    public RewardShelf Contents = null!;
    public PriceLabel PriceLabel = null!;
    public Button BuyButton = null!;

    /// <summary>Until when the tab stays as it is.</summary>
    public CountDownLabel CountTime = null!;

    /// <summary>Other goods at once, for a price.</summary>
    public Node objRefresh = null!;
    public PriceLabel RefreshCost = null!;

    /// <summary>Sells a good in the way that suits it: with a choice of how many, where more than one may be bought.</summary>
    public static void Buy(GoodData good)
    {
        if (good is MallGoodData || good.SurplusBuyCount == 1 || ShopTables.IsSailorOfNoNation(good.ItemId))
            ShopGoodManager.Instance.FirstRequestBuyGood(good.GoodId);
        else
            GameUtil.LoadBatchBuyPanel()?.SetDisplayBuyGoods(good);
    }

    /// <param name="good">Null when the tab has nothing to sell.</param>
    public void ShowData(GoodData? good, ShopCategoryInfo category)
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
            Contents.Show([.. good.ItemList.Select(entry => new PlayerItem { Id = entry.Id, Value = entry.Value })]);
        PriceLabel.SetPrice(good);
        BuyButton.Node.Active = ShopControl.CanBuyInShop;
    }

    private void ShowRefresh()
    {
        ShopInfo? info = _category.Info;
        bool isForetold = info?.RefreshAt > OnlineManager.ServerNowTimestamp;
        CountTime.Node.Active = isForetold;
        if (isForetold)
            CountTime.CountTo(info!.RefreshAt);
        objRefresh.Active = RefreshPrice is not null;
        if (RefreshPrice is { } price)
            RefreshCost.SetPrice(ItemManager.GetItemProto(price.Id)!.KeyName, price.Value);
    }

    private PlayerItem? RefreshPrice =>
        _category.Info is { } info ? _category.ImmediateRefreshCost.Take(info.RefreshCount + 1).LastOrDefault() : null;

    private void ClickBuyBtn()
    {
        if (_good is { } good)
            Buy(good);
    }

    private void ClickRefreshBtn()
    {
        if (RefreshCost.CheckPurse())
            ShopGoodManager.Instance.RefreshGood(_category);
    }
}
