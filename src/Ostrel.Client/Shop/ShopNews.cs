using Keel;

namespace Ostrel.Client.Shop;

/// <summary>Remembers which new goods the player has looked at.</summary>
public static class ShopNews
{
    /// <summary>Something in the usual shop, whichever is open.</summary>
    public static bool HasUnseenGoods() =>
        ShopGoodManager
            .Instance.GetOpenShopCategoryInfoList()
            .Exists(tab => ShopControl.IsOfUsualShop(tab) && ShopHasNewSale(tab) && ShopControl.CheckDisplay(tab));

    public static bool ShopHasNewSale(ShopCategoryInfo category) =>
        category.Goods.Exists(good => good.NewSale >= 1 && !Engine.Current.Preferences.Has(BrowsingKey(category, good)));

    /// <summary>The player looks at a tab.</summary>
    public static void SetShopBrowsed(ShopCategoryInfo category)
    {
        if (!ShopHasNewSale(category))
            return;
        foreach (GoodData good in category.Goods.Where(good => good.NewSale >= 1))
            Engine.Current.Preferences.Set(BrowsingKey(category, good), "");
        TipsManager.Instance.RefreshShopTips();
    }

    private static string BrowsingKey(ShopCategoryInfo category, GoodData good) =>
        OwnPreferences.Key($"ShopGoodBrowsing{category.KeyName}{good.GoodId}");
}
