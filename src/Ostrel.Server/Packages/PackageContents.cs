using Orvanta.Common.proto;
using Ostrel.Rules.Catalogue;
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

    /// <summary>The pool as players may see it, with its chances.</summary>
    public LotteriesConfigResponse PoolOf(long box)
    {
        var pool = new LotteriesConfigResponse();
        IReadOnlyList<PlayerItem> contents = Of(box);
        double sum = contents.Sum(WeightOf);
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
                            Weight = (float)(WeightOf(entry) / sum),
                            RewardMark = tables.Catalogue.Items[entry.Id].IsShip ? 1 : 0,
                        },
                    }
            )
        );
        return pool;
    }
}
