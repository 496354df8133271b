using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>How a tab of the shop shows its goods, by the name that the tables give it.</summary>
public enum ShopTemplate
{
    Normal = 0,
    ShipPreview = 1,
    PreviewItem = 2,
    Diamond = 3,
    Recommend = 4,
    Package = 5,
    Sailor = 6,
    ShipSeat = 7,
    ShowQuality = 8,
    Accessory = 9,
    None = 10,
}

/// <summary>A tab of the shop, or the goods of a panel of its own.</summary>
public sealed class ShopCategoryInfo(IRow row)
{
    public long ShopCategoryId { get; } = row.GetInt("id");

    public string KeyName { get; } = row.GetString("keyname") ?? "";

    /// <summary>Key of its name.</summary>
    public string I18nName { get; } = row.GetString("i18n_name") ?? "";

    public string Icon { get; } = row.GetString("icon") ?? "";

    public ShopTemplate ShowTemplate { get; } = ReadTemplate(row.GetString("show_template") ?? "");

    /// <summary>It takes real money.</summary>
    public bool IsRechargeShop { get; } = row.GetInt("is_recharge_shop") != 0;

    /// <summary>Its goods can be bought only so often.</summary>
    public bool IsLimit { get; } = row.GetInt("is_limit") == 1;

    /// <summary>Its goods are drawn for each player.</summary>
    public bool IsRefresh { get; } = row.GetInt("is_random_shop") == 1;

    /// <summary>What other goods cost, by how often the player has asked for them since the last draw. The last price repeats.</summary>
    public IReadOnlyList<PlayerItem> ImmediateRefreshCost { get; } = Util.DeserializeItems(row.GetString("immediate_refresh_cost"));

    public bool Closed { get; } = row.GetInt("closed") == 1;

    /// <summary>1 is the main shop.</summary>
    public long ShopId { get; } = row.GetInt("shop_id");

    /// <summary>The currencies that the top bar shows with it: item ids in a JSON list.</summary>
    public string Toolbar { get; } = row.GetString("toolbar") ?? "";

    /// <summary>The shop opens here.</summary>
    public bool DefaultShow { get; } = row.GetString("default_show") == "1";

    /// <summary>Key of the heading under which it folds away with others; or the season pass whose shop it belongs to.</summary>
    public string Group { get; } = row.GetString("group") ?? "";

    public List<GoodData> Goods { get; } = [];

    /// <summary>When it will have other goods, as the server last sent it.</summary>
    public ShopInfo? Info { get; set; }

    /// <summary>Nothing of it is sold before the server has sent what the player may still buy.</summary>
    public bool NeedsServerData => IsLimit || IsRefresh;

    private static ShopTemplate ReadTemplate(string name)
    {
        if (name.Length == 0)
            return ShopTemplate.None;
        if (Enum.TryParse(name, out ShopTemplate template))
            return template;
        Log.Default.Error($"ShopTemplate{name} Can't Find!");
        return ShopTemplate.Normal;
    }
}
