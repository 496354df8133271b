using Keel;

namespace Ostrel.Client.Shop;

/// <summary>What the shop lists, and where it opens the next time: set that, then change to the shop's menu.</summary>
public static class ShopControl
{
    private static readonly LoginValue<string> s_leftTagName = new("");
    private static readonly LoginValue<string> s_focusGoodId = new("");

    /// <summary>The key name of a category; empty for the first.</summary>
    public static string LeftTagName
    {
        get => s_leftTagName.Value;
        set => s_leftTagName.Value = value;
    }

    /// <summary>The id of a good; empty for none.</summary>
    public static string FocusGoodId
    {
        get => s_focusGoodId.Value;
        set => s_focusGoodId.Value = value;
    }

    /// <summary>Whether the shop lists a category.</summary>
    public static bool CheckDisplay(ShopCategoryInfo category) =>
        category is { KeyName: not "buy_season_card", Closed: false } && category.Goods.Exists(ShopGoodManager.Instance.IsBuyable);

    /// <summary>The shop has a new good at which the player has not looked yet. Categories that only group others don't count.</summary>
    public static bool HasUnseenGoods()
    {
        List<ShopCategoryInfo> open = ShopGoodManager.Instance.GetOpenShopCategoryInfoList().FindAll(tab => tab.KeyName != "buy_seat");
        return open.Exists(tab =>
            CheckDisplay(tab)
            && !open.Exists(other => other.Group == tab.KeyName)
            && tab.Goods.Exists(good => good.NewSale >= 1 && !Engine.Current.Preferences.Has(BrowsingKey(tab, good)))
        );
    }

    private static string BrowsingKey(ShopCategoryInfo category, GoodData good) =>
        OwnPreferences.Key($"ShopGoodBrowsing{category.KeyName}{good.GoodId}");
}
