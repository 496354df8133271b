using Orvanta.Common.proto;
using Ostrel.Client.Live;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;

namespace Ostrel.Client.Shop;

/// <summary>One offer of the shop: what it brings, when and how often it can be bought, and what it costs.</summary>
public abstract class GoodData
{
    /// <summary>The <see cref="SurplusBuyCount"/> of a good that never runs out.</summary>
    public const long Unlimited = -1;

    /// <summary>The <see cref="Discount"/> of a good at its usual price.</summary>
    public const long FullPrice = Pricing.FullPrice;

    public long GoodId { get; init; }

    /// <summary>The key name of its category.</summary>
    public required string shopCategory { get; init; }

    /// <summary>Key of its name.</summary>
    public required string I18nName { get; init; }

    /// <summary>Its name, with how many one purchase brings.</summary>
    public string Title => ItemValue > 1 ? $"{Localized.Text(I18nName)} × {ItemValue}" : Localized.Text(I18nName);

    /// <summary>Key of its description.</summary>
    public required string I18nDetai { get; init; }

    public required string Icon { get; init; }

    /// <summary>The sale that counts now.</summary>
    public required GoodItem GoodItem { get; set; }

    /// <summary>All its sales, where there are several.</summary>
    public List<GoodItem> GoodItemList { get; } = [];

    public long NewSale { get; init; }

    public long Hide { get; init; }

    /// <summary>Goods that have to be bought first.</summary>
    public IReadOnlyList<BuyGoodCondition> PreGoods { get; init; } = [];

    /// <summary>Rewards for buying it many times.</summary>
    public IReadOnlyList<BuyGoodReward> AccumulateRewards { get; init; } = [];

    /// <summary>Purchases left to the player.</summary>
    public long SurplusBuyCount { get; set; }

    /// <summary>It has a limit of count or of time.</summary>
    public bool IsRestricted { get; set; }

    /// <summary>What the server last sent about the player and this good.</summary>
    public PlayerMailGood? ServerInfo { get; private set; }

    public bool IsServerGoodEnough { get; private set; } = true;

    public long BeginTime => GoodItem.BeginTime;

    public long EndTime => GoodItem.EndTime;

    public long BuyCount => GoodItem.BuyCount;

    public long ItemId => GoodItem.ItemId;

    public long ItemValue => GoodItem.ItemValue;

    public long HotSale => GoodItem.HotSale;

    /// <summary>All that it gives, if it is a pack. What a crate gives is not known yet.</summary>
    public IReadOnlyList<ItemDetail> ItemList =>
        ItemManager.GetItemProto(ItemId) is { } item && PackageRules.IsPack(item) ? ShopTables.ContentsOf(ItemId) : [];

    /// <summary>The ship that it is, or the first that it holds.</summary>
    public ShipProto? ShipItem =>
        ItemList
            .Select(entry => entry.Id)
            .Prepend(ItemId)
            .Where(id => ItemManager.GetItemProto(id) is { IsShip: true })
            .Select(GameDataManager.ShareManager.GetShipProto)
            .FirstOrDefault();

    /// <summary>The percentage of the price that is charged.</summary>
    public long Discount => ActivityManager.Instance.GetGoodDiscount(GoodId, OwnDiscount);

    protected virtual long OwnDiscount => FullPrice;

    private static long Now => OnlineManager.ServerNowTimestamp;

    /// <summary>What the next purchase costs.</summary>
    public abstract float GetPrice();

    /// <summary>What so many purchases cost together.</summary>
    public virtual double GetTotalPrice(long count) => (double)GetPrice() * count;

    /// <summary>How many purchases the player can pay with so much.</summary>
    public virtual int CountFor(long purse, int most) => most;

    /// <summary>The key name of the item that pays for it, or the code of real money.</summary>
    public abstract string GetCurrency();

    /// <summary>Milliseconds for which the item stays; 0 for ever.</summary>
    public abstract long GetItemDuration();

    public ShopGoodCostItem GetCostItem() =>
        new(
            GetCurrency() is "gold" or "diamond" or "point" or "crystal" or "precision_parts" ? Data.ItemId.Get(GetCurrency()) : -1,
            GetPrice()
        );

    public long GetPlayerHaveCount() => UserData.Instance.GetItem(ItemId);

    /// <summary>Turns to the sale that runs now.</summary>
    public void RefreshGoodItem()
    {
        if (GoodItemList.Count > 1)
            GoodItem = GoodItemList.FindLast(sale => sale.BeginTime < Now && Now < sale.EndTime) ?? GoodItem;
    }

    public int MostToBuy(int atOnce) => SurplusBuyCount == Unlimited ? atOnce : (int)Math.Min(atOnce, SurplusBuyCount);

    public bool IsRestrictedByCount() => SurplusBuyCount is < 1 and not Unlimited;

    public bool IsRestrictedByTime() => EndTime != 0 && (Now >= EndTime || BeginTime >= Now);

    /// <summary>Its sale is over, or has not begun.</summary>
    public bool IsExpire() => (BeginTime != 0 && Now < BeginTime) || (EndTime != 0 && EndTime < Now);

    /// <summary>The good itself, for an icon.</summary>
    public PlayerItem Item =>
        new()
        {
            Id = ItemId,
            Value = ItemValue,
            Duration = GetItemDuration(),
            IsReplacedSilver = Replacement.IsOwned(ItemId),
        };

    /// <summary>What the player gets for his next purchases. Ask before he buys: what he owns by then is paid out in its place.</summary>
    public List<PlayerItem> Delivery(long count)
    {
        IEnumerable<PlayerItem> items =
            ShopTables.PassOf(ItemId) is { } pass ? pass.GiftsFrom(GameTables.Catalogue)
            : ItemList.Count > 0 ? ItemList.Select(static entry => entry.ToItem())
            : [Item];
        IEnumerable<PlayerItem> rewards = AccumulateRewards
            .Where(reward => reward.BuyCount > BuyCount && reward.BuyCount <= BuyCount + count)
            .Select(reward => reward.Reward)
            .OfType<PlayerItem>();
        return Replacement.MarkReplaced([.. items.Where(item => item.Value > 0).Select(Times), .. rewards]);

        PlayerItem Times(PlayerItem item) =>
            new()
            {
                Id = item.Id,
                Value = item.Value * count,
                Duration = item.Duration,
            };
    }

    /// <summary>What is in a pack, for the player to see before he buys it; nothing for any other good.</summary>
    public List<PlayerItem> Contents() => ItemList.Count > 0 ? Delivery(1) : [];

    /// <summary>A ship that the player has: another would only be turned into experience.</summary>
    public bool IsOwnedShip() =>
        ItemManager.GetItemProto(ItemId) is { IsShip: true } && GetItemDuration() == 0 && Replacement.IsOwned(ItemId);

    /// <summary>Where the server's data is needed, the good is not sold until it has sent them again.</summary>
    internal void ForgetServerData()
    {
        ServerInfo = null;
        if (IsRestricted)
            SurplusBuyCount = 0;
    }

    internal void SetServerData(PlayerMailGood standing)
    {
        ServerInfo = standing;
        if (!standing.BuyRestricted)
            return;
        (GoodItem.BeginTime, GoodItem.EndTime, GoodItem.BuyCount) = (standing.BeginAt, standing.EndAt, standing.BuyCnt);
        (IsRestricted, SurplusBuyCount, IsServerGoodEnough) = (true, standing.SurplusBuyCnt, standing.IsGoodEnough);
    }
}
