namespace Ostrel.Client.Shop;

/// <summary>A good as a preview shows it: what is in it, and what it costs.</summary>
public sealed record GiftInfoPrototype(long GoodId, IReadOnlyList<ItemDetail> ItemsList, IReadOnlyList<ShopGoodCostItem> CostList)
{
    public const string NoDuration = "0h";

    /// <summary>The ship among the items; -1 for none.</summary>
    public long ShipId { get; init; } = ItemsList.FirstOrDefault(entry => ItemManager.GetItemProto(entry.Id) is { IsShip: true })?.Id ?? -1;

    /// <summary>For how long it is on offer.</summary>
    public string Duration { get; init; } = NoDuration;

    /// <summary>How many more the player may buy; below 1 without a limit.</summary>
    public long RestrictCount { get; init; }

    /// <summary>A good that is no package holds itself.</summary>
    public static GiftInfoPrototype Of(GoodData good) =>
        new(good.GoodId, good.ItemList.Count > 0 ? good.ItemList : [new ItemDetail(good.ItemId, good.ItemValue, "")], [good.GetCostItem()])
        {
            RestrictCount = good.SurplusBuyCount,
        };
}
