using Orvanta.Common.proto;
using Ostrel.Client.App;
using Ostrel.Client.Data;

namespace Ostrel.Client.Shop;

/// <summary>What the server sells for the game's own currencies.</summary>
public sealed partial class ShopGoodManager
{
    private static readonly FromTables<Dictionary<long, string>> Categories = new(() =>
        GameTables.Rows("GetShopCategoryInfo").ToDictionary(row => row.GetInt("id"), row => row.GetString("keyname") ?? ""));

    private string _version = "0";
    private ILookup<string, ShopGood> _goods = Array.Empty<ShopGood>().ToLookup(_ => "");

    public static ShopGoodManager Instance { get; private set; } = new();

    /// <summary>The shop is on the screen.</summary>
    public bool ShopActiveInHierarchy { get; set; }

    /// <summary>The next login may be another player's, on another server.</summary>
    public static void Clear() => Instance = new ShopGoodManager();

    /// <summary>Asks for the goods.</summary>
    public void Init(Action? callback = null) => OnlineManager.ServiceConnection.RequestAsync<GetShopDatasResponse>("Player.GetClientShopDatas", _version, reply =>
    {
        if (reply.Config is { } config && config.Version != _version)
        {
            _version = config.Version ?? "0";
            _goods = config.ShopGoods.OrderBy(good => good.Order).ToLookup(good => Categories.Value.GetValueOrDefault(good.ShopCategoryId, ""));
        }
        callback?.Invoke();
    });

    /// <summary>What a category sells now, by the category's key name.</summary>
    public IEnumerable<ShopGood> GoodsOf(string category)
    {
        long now = Util.Clock.UnixNow;
        return _goods[category].Where(good => good.Hide == 0
            && (good.BeginTime == 0 || good.BeginTime <= now) && (good.Duration == 0 || now < good.BeginTime + good.Duration));
    }

    public List<ShopGood> GetAllSupplyBoxs() => [.. GoodsOf("buy_supply_box")];

    public List<ShopGood> GetRecruitTimeLimitGood() => [.. GoodsOf("recruit_time_limit")];

    public List<ShopGood> GetDailyTimeLimitGood() => [.. GoodsOf("daily_time_limit")];
}
