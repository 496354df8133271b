using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
using Ostrel.Rules.Shop;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Packages;

/// <summary>What is in each box, and how its contents are drawn.</summary>
public sealed class PackageContents(GameTables tables)
{
    /// <summary>Each quality is that much rarer than the one below it.</summary>
    private const double Rarity = 0.45;

    private readonly ILookup<long, PlayerItem> _contents = tables
        .Read(
            "item_package_list",
            row =>
                (
                    Box: row.GetInt("target_item_id"),
                    Item: new PlayerItem
                    {
                        Id = row.GetInt("item_id"),
                        Value = row.GetInt("item_value"),
                        Duration = Util.ParseDuration(row.GetString("item_duration") ?? ""),
                        Attributes = "",
                    }
                )
        )
        .ToLookup(entry => entry.Box, entry => entry.Item);

    public IReadOnlyList<PlayerItem> Of(long box) => [.. _contents[box]];

    /// <summary>How many of its entries a box gives; null when it gives all.</summary>
    public static int? Draws(Item box) => (int?)(double?)box.Attributes["draw"] ?? (IsLimited(box) || IsWheel(box) ? 1 : null);

    public static bool IsLimited(Item box) => box.SubFamilie.KeyName == "package_limited";

    public static bool IsWheel(Item box) => box.SubFamilie.KeyName == "package_accumulate";

    /// <summary>How often an entry of a limited box can come before the box is full again.</summary>
    public long StockOf(Item box) =>
        IsLimited(box) ? Math.Max(1, (long)(double)(Json.Parse(box.effect)!["reset-count"] ?? 1) / Math.Max(1, Of(box.Id).Count)) : 0;

    public double WeightOf(PlayerItem entry) => Math.Pow(Rarity, tables.Catalogue.Items[entry.Id].QualityId);

    /// <summary>What it costs to refill a limited box before it is empty; null where that is not offered.</summary>
    public static PlayerItem? RefillCost(Item box) =>
        IsLimited(box) && (long?)(double?)box.Attributes["refill_diamonds"] is { } price
            ? new PlayerItem
            {
                Id = FixedItemIds.Diamond,
                Value = price,
                Attributes = "",
            }
            : null;

    /// <summary>The numbers, from 1, of the entries that the next draw can give.</summary>
    public int[] InStock(OpenPackageInfo record)
    {
        IReadOnlyList<PlayerItem> contents = Of(record.PackageId);
        int[] all = [.. Enumerable.Range(1, contents.Count)];
        if (all.Length == 0)
            return all;
        Item box = tables.Catalogue.Items[record.PackageId];
        if (PackageRules.OpeningsToBest(box, record.OpenCount) == 1)
        {
            double least = contents.Min(WeightOf);
            return Array.FindAll(all, order => WeightOf(contents[order - 1]) == least);
        }
        long stock = StockOf(box);
        return stock == 0 ? all : Array.FindAll(all, order => PackageRules.Drawn(record, order) < stock);
    }

    /// <summary>The pool as a player sees it, with the chances of his next draw.</summary>
    public LotteriesConfigResponse PoolOf(OpenPackageInfo record)
    {
        long box = record.PackageId;
        var pool = new LotteriesConfigResponse();
        IReadOnlyList<PlayerItem> contents = Of(box);
        int[] inStock = InStock(record);
        double sum = inStock.Sum(order => WeightOf(contents[order - 1]));
        if (contents.Count > 0 && RefillCost(tables.Catalogue.Items[box]) is { } cost)
            pool.ForceResetCost.Add(cost);
        pool.Items.AddRange(
            contents.Select(
                (entry, index) =>
                    new LotteriesConfigItem
                    {
                        Amount = entry.Value,
                        BaseConfig = new PackageItemInfo
                        {
                            ItemId = entry.Id,
                            Order = index + 1,
                            ItemOpenCount = StockOf(tables.Catalogue.Items[box]),
                            Weight = inStock.Contains(index + 1) ? (float)(WeightOf(entry) / sum) : 0,
                            RewardMark = tables.Catalogue.Items[entry.Id].IsShip ? 1 : 0,
                        },
                    }
            )
        );
        return pool;
    }
}
