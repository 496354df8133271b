namespace Ostrel.Client.Shop;

/// <summary>A tab of the shop, or the goods of a panel of its own.</summary>
public sealed class ShopCategoryInfo(IRow row)
{
    public long ShopCategoryId { get; } = row.GetInt("id");

    public string KeyName { get; } = row.GetString("keyname") ?? "";

    /// <summary>It takes real money.</summary>
    public bool IsRechargeShop { get; } = row.GetInt("is_recharge_shop") != 0;

    /// <summary>Its goods can be bought only so often.</summary>
    public bool IsLimit { get; } = row.GetInt("is_limit") == 1;

    /// <summary>Its goods are drawn for each player.</summary>
    public bool IsRefresh { get; } = row.GetInt("is_random_shop") == 1;

    public bool Closed { get; } = row.GetInt("closed") == 1;

    /// <summary>1 is the main shop.</summary>
    public long ShopId { get; } = row.GetInt("shop_id");

    /// <summary>The currencies that the top bar shows with it: item ids in a JSON list.</summary>
    public string Toolbar { get; } = row.GetString("toolbar") ?? "";

    public string Group { get; } = row.GetString("group") ?? "";

    public List<GoodData> Goods { get; } = [];

    /// <summary>Nothing of it is sold before the server has told how the player stands.</summary>
    public bool NeedsServerData => IsLimit || IsRefresh;
}
