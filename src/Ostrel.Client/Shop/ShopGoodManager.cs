using Keel;
using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Shop;

/// <summary>All that is sold, how the player stands with it, and the way to buy it. It lives for one login.</summary>
public sealed partial class ShopGoodManager
{
    private const string NoVersion = "0";
    private const long MainShop = 1;

    private ShopConfig _config = new() { Version = NoVersion };
    private ShopCatalogue? _catalogue;
    private bool _isWanted;

    public static ShopGoodManager Instance => Scope.Login.Get<ShopGoodManager>();

    /// <summary>The shop is on the screen.</summary>
    public bool ShopActiveInHierarchy { get; set; }

    public IReadOnlyList<ShopCategoryInfo> ShopCategoryInfoList => Catalogue.Categories;

    public IReadOnlyDictionary<long, GoodData> AllGoodData => Catalogue.Goods;

    private static ServiceConnectionProxy Server => OnlineManager.ServiceConnection;

    private static NotificationCenter Topics => NotificationCenter.DefaultCenter;

    private static string CacheKey => AccountState.Current.ServerId + "ShopConfig";

    private ShopCatalogue Catalogue => _catalogue ??= new ShopCatalogue(_config.ShopGoods);

    public static void Clear() => Scope.Login.Set(new ShopGoodManager());

    /// <summary>The id of a store by its key name; 0 for one that the tables lack.</summary>
    public static long GetMarketChannelId(string keyName)
    {
        using Orvanta.Db.DbQuery? row = DB.Get().ReadOne(Sql.Client["SelectMarketChannel"], keyName);
        return row?.GetInt("id") ?? 0;
    }

    /// <summary>Takes the goods that this machine remembers, and asks the server for newer ones.</summary>
    public void Init()
    {
        if (_isWanted)
            return;
        _isWanted = true;
        if (Remembered() is { } config)
            Take(config);
        AskForGoods();
    }

    /// <summary>Goods and what is left of them may have changed while there was no link, or never have come.</summary>
    public void CatchUp()
    {
        if (!_isWanted)
            return;
        AskForGoods();
        RefreshAllServerData();
    }

    public GoodData? GetGoodData(long goodId) => AllGoodData.GetValueOrDefault(goodId);

    public MallGoodData? GetGoodDataByCategoryGoodId(long categoryGoodId) =>
        AllGoodData.Values.OfType<MallGoodData>().FirstOrDefault(good => good.CategoryGoodId == categoryGoodId);

    /// <summary>The tabs of the main shop.</summary>
    public List<ShopCategoryInfo> GetOpenShopCategoryInfoList() =>
        Catalogue.Categories.FindAll(category => !category.Closed && category.ShopId == MainShop);

    /// <summary>The goods of a category, by its key name.</summary>
    public List<GoodData> GetGoodDataList(string keyname, bool checkBuyable) =>
        Catalogue.Find(keyname)?.Goods.FindAll(good => !checkBuyable || IsBuyable(good)) ?? [];

    public List<GoodData> GetAllSupplyBoxs() => GetGoodDataList("buy_supply_box", checkBuyable: true);

    public List<GoodData> GetMallPoint() => GetGoodDataList("mall_point", checkBuyable: true);

    public List<GoodData> GetShipSeatGoodItems() => GetGoodDataList("buy_seat", checkBuyable: true);

    public List<GoodData> GetRecruitTimeLimitGood() => GetGoodDataList("recruit_time_limit", checkBuyable: true);

    public List<GoodData> GetDailyTimeLimitGood() => GetGoodDataList("daily_time_limit", checkBuyable: true);

    /// <summary>Costs nothing, once a day.</summary>
    public List<GoodData> GetFreeDailyTimeLimit() => GetGoodDataList("free_daily_time_limit", checkBuyable: true);

    public List<GoodData> GetFirstRechargeGood() => GetGoodDataList("first_recharge", checkBuyable: true);

    public List<GoodData> GetPvpEnegryItems() => GetGoodDataList("pvp_energy", checkBuyable: false);

    public List<GoodData> GetFleetRoomCard() => GetGoodDataList("fleet_room_card", checkBuyable: false);

    /// <summary>The goods that the shop's first page points out, as long as they can be bought.</summary>
    public List<(GoodData Good, string Icon)> GetRecommended(RecommendType type) =>
        [
            .. from entry in RecommendInfo.All
            where entry.Type == type
            let good = GetGoodData(entry.GoodId)
            where good is not null && IsBuyable(good)
            select (good, entry.Icon),
        ];

    /// <summary>The first good that can be bought only after this one.</summary>
    public GoodData? GetUnlockedBy(GoodData good) =>
        AllGoodData.Values.FirstOrDefault(next => next.PreGoods.Any(condition => condition.GoodId == good.GoodId));

    private void AskForGoods() =>
        Server.RequestAsyncWithLoadIndicator(
            Commands.Player.GetClientShopDatas,
            _config.Version ?? NoVersion,
            reply =>
            {
                if (reply.Config is not { } newer || newer.Version == _config.Version)
                    return;
                Take(newer);
                Engine.Current.Preferences.Set(CacheKey, Util.ByteToHexStr(newer.ToBytes()));
                // The hub may have asked before there was anything to ask about.
                RefreshAllServerData();
            },
            OnlineManager.LogFailure
        );

    private static ShopConfig? Remembered()
    {
        string text = Engine.Current.Preferences.GetText(CacheKey);
        try
        {
            return text.Length == 0 ? null : WireMessage.Decode<ShopConfig>(Util.StrToHexByte(text));
        }
        catch (Exception error) when (error is FormatException or ProtoException)
        {
            Log.Default.Error("exception shop config deserialize");
            return null;
        }
    }

    /// <summary>Whoever looked at the goods before the server answered must not be left with the old ones.</summary>
    private void Take(ShopConfig config) => (_config, _catalogue) = (config, null);
}
