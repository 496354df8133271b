/*
 * Game tables for accessories are read into dictionaries when the object is built, so later
 * lookups parse nothing. Each initializer turns rows into records or tuples, and list columns are
 * parsed from JSON text in their cells. ToDictionary throws on a repeated key, so two rows with
 * the same key stop the construction. The pool numbers in a roll are keys of Pools, which holds
 * the ranges for the values.
 */
using System.Text.Json.Nodes;
using Orvanta.Common.proto;
using Ostrel.Server.Tables;

namespace Ostrel.Server.Gear;

/// <summary>By which properties accessories roll, and what improving them costs.</summary>
public sealed class AccessoryTables(GameTables tables)
{
    public IReadOnlyDictionary<long, AccessoryRoll> Rolls { get; } =
        tables.Read("SelectAccessoryProperty", AccessoryRoll.Read).ToDictionary(roll => roll.Accessory);

    public IReadOnlyDictionary<long, PropertyPool> Pools { get; } =
        tables.Read("SelectAccessoryPropertyPool", PropertyPool.Read).ToDictionary(pool => pool.Id);

    /// <summary>By quality and level: the costs of the next level, and what a recycled accessory of the level gives.</summary>
    public IReadOnlyDictionary<(long Quality, long Level), (List<PlayerItem> Costs, List<PlayerItem> Gains)> Levels { get; } =
        tables
            .Read(
                "SelectAccessoryUpgrade",
                row =>
                    (
                        Quality: row.GetInt("quality"),
                        Level: row.GetInt("level"),
                        Costs: Util.DeserializeItems(row.GetString("use_items_for_upgrade")),
                        Gains: Util.DeserializeItems(row.GetString("get_items_when_sell"))
                    )
            )
            .ToDictionary(row => (row.Quality, row.Level), row => (row.Costs, row.Gains));

    /// <summary>By level: what the box for precision parts holds, and what the next level costs.</summary>
    public IReadOnlyDictionary<long, (long Capacity, List<PlayerItem> Costs)> PartsBox { get; } =
        tables
            .Read(
                "SelectPrecisionPartsUpgrade",
                row =>
                    (
                        Level: row.GetInt("level"),
                        Capacity: row.GetInt("maximum_capacity"),
                        Costs: Util.DeserializeItems(row.GetString("use_items_for_upgrade"))
                    )
            )
            .ToDictionary(row => row.Level, row => (row.Capacity, row.Costs));

    /// <summary>By quality: what merging five accessories needs and how likely it succeeds.</summary>
    public IReadOnlyDictionary<long, MergeRule> Merges { get; } =
        Json.Parse(tables.Options["accessory_config"]!)!["accessory_compose"]!
            .AsArray()
            .Select(rule => MergeRule.Read(rule!))
            .ToDictionary(rule => rule.Quality);

    /// <summary>
    /// Reads a cell of the form [[value, weight], ...]: [[101, 2], [102, 1]] becomes (101, 2.0) and
    /// (102, 1.0). JSON that is no array, such as null, gives an empty list, but an entry without
    /// two elements throws.
    /// </summary>
    internal static List<(long Value, double Weight)> Weighted(IRow row, string column) =>
        [.. (Json.Parse(row.GetString(column)!) as JsonArray ?? []).Select(pair => (pair![0]!.GetValue<long>(), (double)pair[1]!))];
}

/// <summary>What an accessory's values are drawn from.</summary>
public sealed record AccessoryRoll(
    long Accessory,
    List<(long Value, double Weight)> MajorPools,
    List<(long Value, double Weight)> MinorPools,
    List<(long Value, double Weight)> MinorCounts,
    long MajorEvery,
    long MinorEvery,
    List<List<PlayerItem>> ResetCosts
)
{
    /// <summary>
    /// The last column is a list of item lists. Each inner list is turned back into text because
    /// DeserializeItems parses text, and the order of the lists is kept. Unlike the weighted
    /// columns, this one has to be an array.
    /// </summary>
    internal static AccessoryRoll Read(IRow row) =>
        new(
            row.GetInt("accessory_id"),
            AccessoryTables.Weighted(row, "major_pool"),
            AccessoryTables.Weighted(row, "minor_pool"),
            AccessoryTables.Weighted(row, "first_minor_prop_counts"),
            row.GetInt("major_upgrade_per_x_level"),
            row.GetInt("minor_upgrade_per_x_level"),
            [.. Json.Parse(row.GetString("reset_consume")!)!.AsArray().Select(cost => Util.DeserializeItems(cost!.ToJsonString()))]
        );
}

/// <summary>The values that one property can take, as ranges with weights.</summary>
public sealed record PropertyPool(long Id, long Property, bool CanImprove, List<ValueRange> Made, List<ValueRange> Improved)
{
    /// <summary>
    /// Only a 1 in allow_upgrade makes CanImprove true; any other number makes it false.
    /// </summary>
    internal static PropertyPool Read(IRow row) =>
        new(
            row.GetInt("pool_id"),
            row.GetInt("property_id"),
            row.GetInt("allow_upgrade") == 1,
            ValueRange.Read(row, "create_weights"),
            ValueRange.Read(row, "upgrade_weights")
        );
}

public readonly record struct ValueRange(double Least, double Greatest, double Weight)
{
    /// <summary>
    /// Each entry is [least, greatest, weight], in that order: [[1, 2, 70], [2, 3, 30]] gives two
    /// ranges, with weights 70 and 30. A cell whose JSON is no array gives no ranges.
    /// </summary>
    internal static List<ValueRange> Read(IRow row, string column) =>
        [
            .. (Json.Parse(row.GetString(column)!) as JsonArray ?? []).Select(range => new ValueRange(
                (double)range![0]!,
                (double)range[1]!,
                (double)range[2]!
            )),
        ];
}

/// <summary>
/// Chance is the ratio as the options state it, without scaling. Cost and Consolation hold a single
/// item each, not a list.
/// </summary>
public sealed record MergeRule(long Quality, double Chance, PlayerItem Cost, PlayerItem Consolation)
{
    /// <summary>
    /// Whole numbers are read as double and then cast, so the options may write 3 or 3.0; a
    /// fraction would be cut off.
    /// </summary>
    internal static MergeRule Read(JsonNode rule) =>
        new((long)(double)rule["quality"]!, (double)rule["ratio"]!, Item(rule["cost_item"]!), Item(rule["failure_back"]!));

    private static PlayerItem Item(JsonNode item) =>
        new()
        {
            Id = (long)(double)item["Id"]!,
            Value = (long)(double)item["value"]!,
            Attributes = "",
        };
}
