using Keel;
using Ostrel.Client.Hub;
using Ostrel.Client.Seasons;
using Ostrel.Client.Ships;

namespace Ostrel.Client.Shop;

/// <summary>The shop: its tabs at the left, the goods of one of them, and below these the good that the player looks at.</summary>
/// <remarks>To open it somewhere, call <see cref="ShopGoodManager.SwitchToShopPrefab"/>.</remarks>
[Single]
public sealed class ShopControl : Component
{
    private static readonly LoginValue<string> s_leftTagName = new("");
    private static readonly LoginValue<string> s_focusGoodId = new("");
    private static readonly LoginValue<string> s_currentTag = new("");
    private static readonly LoginValue<long> s_currentGood = new(0);

    /// <summary>By the key names of categories, the good that the player looked at last.</summary>
    private readonly Dictionary<string, long> _focused = [];

    public ShopLeftMenuView LeftMenuView = null!;
    public ShopScrollTemplate Goods = null!;
    public RecommendTemplate Recommended = null!;
    public ShopBottomPanel BottomPanel = null!;

    /// <summary>Where the shop opens the next time: the key name of a category; empty for the usual one.</summary>
    public static string LeftTagName
    {
        get => s_leftTagName.Value;
        set => s_leftTagName.Value = value;
    }

    /// <summary>The id of the good that is shown there; empty for none.</summary>
    public static string FocusGoodId
    {
        get => s_focusGoodId.Value;
        set => s_focusGoodId.Value = value;
    }

    /// <summary>The category that was shown last, also after the shop was closed.</summary>
    public static string CurrentFouceTag
    {
        get => s_currentTag.Value;
        private set => s_currentTag.Value = value;
    }

    /// <summary>The ids of the tabs, if they are those of a season pass: these are a shop of their own. None in the usual shop.</summary>
    public IReadOnlySet<long> OnlySeasonPassShops { get; private set; } = new HashSet<long>();

    /// <summary>Until he has the season pass, the player can only look at its shop.</summary>
    public bool CanBuyInShop =>
        GameTables.Catalogue.SeasonPasses.All(pass => pass.ShopCategoryGroup != Category?.Group || pass.Held is not null);

    /// <summary>The tabs that the shop has now.</summary>
    public IReadOnlyList<ShopCategoryInfo> ShopCategoryList { get; private set; } = [];

    /// <summary>The category that is shown.</summary>
    public ShopCategoryInfo? Category { get; private set; }

    private static ShopGoodManager Shop => ShopGoodManager.Instance;

    /// <summary>Whether the shop has anything to show under a tab.</summary>
    public static bool CheckDisplay(ShopCategoryInfo category) =>
        category.KeyName is not ("buy_season_card" or "buy_seat")
        && (
            category.ShowTemplate == ShopTemplate.Recommend
                ? Enum.GetValues<RecommendType>().Any(type => Shop.GetRecommended(type).Count > 0)
                : category.Goods.Exists(Shop.IsBuyable)
        );

    /// <summary>It is not about the points of a season pass.</summary>
    public static bool IsOfUsualShop(ShopCategoryInfo tab) => !ItemManager.GetSeasonPassShopList().Contains(tab.Group);

    /// <summary>Shows a tab in the shop that it belongs to, and brings one of its goods into view.</summary>
    public void Open(string category, string goodId = "")
    {
        if (ShopCategoryList.All(tab => tab.KeyName != category))
            ListTabs(category);
        SetShopCategoryFocus(category);
        if (long.TryParse(goodId, out long good) && Category?.Goods.Exists(offer => offer.GoodId == good) == true)
        {
            UpdataItemFouce(good);
            Goods.MoveTo(good);
        }
    }

    /// <param name="keyName">A category that the shop does not list leads to the usual one.</param>
    public void SetShopCategoryFocus(string keyName)
    {
        ShopCategoryInfo? category =
            ShopCategoryList.FirstOrDefault(tab => tab.KeyName == keyName)
            ?? ShopCategoryList.FirstOrDefault(tab => tab.DefaultShow)
            ?? ShopCategoryList.FirstOrDefault();
        if (category is null)
            return;
        Category = category;
        CurrentFouceTag = category.KeyName;
        ShopNews.SetShopBrowsed(category);
        LeftMenuView.SetLeftMenuFocus(category);
        Recommended.Node.Active = category.ShowTemplate == ShopTemplate.Recommend;
        Goods.Node.Active = !Recommended.Node.Active;
        if (Goods.Node.Active)
            Goods.ShowData(category);
        ShowFocused();
        NotificationCenter.DefaultCenter.PostNotification(CurrencyColumn.Topic, category.Toolbar);
        if (category.NeedsServerData)
            Shop.RefreshServerData(category.KeyName);
    }

    /// <summary>Shows a good of the current tab below the others.</summary>
    public void UpdataItemFouce(long goodId)
    {
        _focused[CurrentFouceTag] = goodId;
        ShowFocused();
    }

    /// <summary>Shows the ship of a good in the harbour. From the shop there is a way back to it.</summary>
    public static void PreviewShopGood(GoodData good)
    {
        bool isFromShop = Shop.ShopActiveInHierarchy;
        if (good.ShipItem is not { } ship || PreviewShipView.Open(ship) is not { } view)
            return;
        view.InitView(GiftInfoPrototype.Of(good), ship, showContent: true);
        view.EnableBackToShop(isFromShop);
    }

    protected override void OnCreated()
    {
        Shop.ShopActiveInHierarchy = true;
        AtEnd(() =>
        {
            Shop.ShopActiveInHierarchy = false;
            NotificationCenter.DefaultCenter.PostNotification(CurrencyColumn.Topic);
        });
        this.Observe(ShopGoodManager.CategoryChanged, Refresh);
    }

    protected override void OnStarted()
    {
        (string category, string good) = (LeftTagName, FocusGoodId);
        LeftTagName = FocusGoodId = "";
        if (category.Length == 0 && MainUISwitchContrller.Instance.HasComeBack)
            (category, good) = (CurrentFouceTag, $"{s_currentGood.Value}");
        Open(category, good);
    }

    private void OnLanguageChanged() => SetShopCategoryFocus(CurrentFouceTag);

    private void ListTabs(string wanted)
    {
        List<ShopCategoryInfo> open = Shop.GetOpenShopCategoryInfoList();
        string? pass = open.Find(tab => tab.KeyName == wanted && !IsOfUsualShop(tab))?.Group;
        OnlySeasonPassShops = open.Where(tab => tab.Group == pass).Select(static tab => tab.ShopCategoryId).ToHashSet();
        ShopCategoryList = open.FindAll(tab => IsOfThisShop(tab) && CheckDisplay(tab));
        if (ShopCategoryList.Count == 0)
            Log.Default.Error("没有可用商城");
        LeftMenuView.CreatLeftMenu(ShopCategoryList);
    }

    private bool IsOfThisShop(ShopCategoryInfo tab) =>
        OnlySeasonPassShops.Count > 0 ? OnlySeasonPassShops.Contains(tab.ShopCategoryId) : IsOfUsualShop(tab);

    /// <summary>Tabs come and go with what the player may still buy. The one that he looks at stays.</summary>
    private void Refresh()
    {
        if (Category is null)
            return;
        List<ShopCategoryInfo> tabs = Shop.GetOpenShopCategoryInfoList()
            .FindAll(tab => IsOfThisShop(tab) && (tab.KeyName == Category.KeyName || CheckDisplay(tab)));
        if (!tabs.SequenceEqual(ShopCategoryList))
        {
            LeftMenuView.CreatLeftMenu(ShopCategoryList = tabs);
            if (!tabs.Contains(Category))
            {
                // The server has sent new tables.
                SetShopCategoryFocus(Category.KeyName);
                return;
            }
            LeftMenuView.SetLeftMenuFocus(Category);
        }
        ShowFocused();
    }

    private void ShowFocused()
    {
        if (Category is not { } category)
            return;
        List<GoodData> goods = category.Goods.FindAll(Shop.IsBuyable);
        GoodData? good = goods.Find(offer => offer.GoodId == _focused.GetValueOrDefault(category.KeyName)) ?? goods.FirstOrDefault();
        s_currentGood.Value = good?.GoodId ?? 0;
        BottomPanel.Node.Active = category.ShowTemplate != ShopTemplate.Recommend;
        BottomPanel.ShowData(good, category, CanBuyInShop);
        Goods.SetFocus(good?.GoodId ?? 0);
    }
}
