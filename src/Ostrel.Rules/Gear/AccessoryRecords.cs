using System.Text.Json.Nodes;

namespace Ostrel.Rules.Gear;

/// <param name="UpgradeItems">The cost of the next level.</param>
/// <param name="DecomposeItems">What recycling an accessory of this level gives.</param>
public sealed record AccessoryUpgradeConfig(long Quality, long Level, List<PlayerItem> UpgradeItems, List<PlayerItem> DecomposeItems)
{
    internal static AccessoryUpgradeConfig Read(IRow row) =>
        new(
            row.GetInt("quality"),
            row.GetInt("level"),
            Util.DeserializeItems(row.GetString("use_items_for_upgrade")),
            Util.DeserializeItems(row.GetString("get_items_when_sell"))
        );
}

/// <summary>One level of the box for precision parts.</summary>
/// <param name="UpgradeItems">The cost of the next level.</param>
public sealed record PrecisionPartsConfig(long Level, long MaximumCapacity, List<PlayerItem> UpgradeItems)
{
    internal static PrecisionPartsConfig Read(IRow row) =>
        new(row.GetInt("level"), row.GetInt("maximum_capacity"), Util.DeserializeItems(row.GetString("use_items_for_upgrade")));
}

/// <summary>What an accessory's values are drawn from.</summary>
/// <param name="MajorUpgradePerLevel">The main property gains every so many levels.</param>
/// <param name="ResetConsumes">The cost of the first reset, the second and so on; the last serves for all later ones.</param>
public sealed record UpgradeableAccessoryProperty(
    long AccessoryId,
    List<(long Value, double Weight)> MajorPool,
    List<(long Value, double Weight)> MinorPool,
    List<(long Value, double Weight)> MinorCounts,
    long MajorUpgradePerLevel,
    long MinorUpgradePerLevel,
    List<List<PlayerItem>> ResetConsumes
)
{
    internal static UpgradeableAccessoryProperty Read(IRow row) =>
        new(
            row.GetInt("accessory_id"),
            Weighted(row, "major_pool"),
            Weighted(row, "minor_pool"),
            Weighted(row, "first_minor_prop_counts"),
            row.GetInt("major_upgrade_per_x_level"),
            row.GetInt("minor_upgrade_per_x_level"),
            [.. Json.Parse(row.GetString("reset_consume")!)!.AsArray().Select(cost => Util.DeserializeItems(cost!.ToJsonString()))]
        );

    private static List<(long Value, double Weight)> Weighted(IRow row, string column) =>
        [.. (Json.Parse(row.GetString(column)!) as JsonArray ?? []).Select(pair => (pair![0]!.GetValue<long>(), (double)pair[1]!))];
}

/// <summary>The values that one property can take, as ranges with weights.</summary>
public sealed record AccessoryPropertyPool(
    long PoolId,
    long PropertyId,
    bool AllowUpgrade,
    List<PropertyValueWeight> CreateWeights,
    List<PropertyValueWeight> UpgradeWeights
)
{
    internal static AccessoryPropertyPool Read(IRow row) =>
        new(
            row.GetInt("pool_id"),
            row.GetInt("property_id"),
            row.GetInt("allow_upgrade") != 0,
            PropertyValueWeight.Read(row, "create_weights"),
            PropertyValueWeight.Read(row, "upgrade_weights")
        );
}

public readonly record struct PropertyValueWeight(double MinValue, double MaxValue, double Weight)
{
    internal static List<PropertyValueWeight> Read(IRow row, string column) =>
        [
            .. (Json.Parse(row.GetString(column)!) as JsonArray ?? []).Select(range => new PropertyValueWeight(
                (double)range![0]!,
                (double)range[1]!,
                (double)range[2]!
            )),
        ];
}

/// <summary>What merging five accessories of a quality costs, and how likely it succeeds.</summary>
/// <param name="FailureBack">What a failed merge leaves.</param>
public sealed record AccessoryComposeConfig(long Quality, double Ratio, PlayerItem Cost, PlayerItem FailureBack)
{
    internal static AccessoryComposeConfig Read(JsonNode rule) =>
        new((long)(double)rule["quality"]!, (double)rule["ratio"]!, Item(rule["cost_item"]!), Item(rule["failure_back"]!));

    private static PlayerItem Item(JsonNode item) =>
        new()
        {
            Id = (long)(double)item["Id"]!,
            Value = (long)(double)item["value"]!,
            Attributes = "",
        };
}
