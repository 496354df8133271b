using System.Text.Json;
using System.Text.Json.Nodes;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Client.Shop;

/// <summary>What the game's tables know about goods.</summary>
internal static class ShopTables
{
    private static readonly FromTables<ILookup<long, ItemDetail>> s_contents = new(() =>
        GameTables
            .Rows("item_package_list")
            .ToLookup(
                row => row.GetInt("target_item_id"),
                row => new ItemDetail(row.GetInt("item_id"), row.GetInt("item_value"), row.GetString("item_duration") ?? "")
            )
    );

    private static readonly FromTables<Dictionary<long, long>> s_sailorNations = new(() =>
        GameTables
            .Rows("LoadSailorNewBieProtoTypes")
            .ToDictionary(row => row.GetInt("id") + ItemIds.FirstSailor, row => row.GetInt("born_nation"))
    );

    public static IReadOnlyList<ItemDetail> ContentsOf(long package) => [.. s_contents.Value[package]];

    /// <summary>Packs give what they hold when they are bought; crates are taken home and opened there.</summary>
    public static bool IsUnpackedAtOnce(GoodData good) =>
        ItemManager.GetItemProto(good.ItemId) is { IsPackage: true } && good.shopCategory != "buy_supply_box";

    /// <summary>Such sailors are hired by the handful.</summary>
    public static bool IsSailorOfNoNation(long item) => s_sailorNations.Value.GetValueOrDefault(item, -1) == 0;

    /// <summary>0 for a sailor who serves any nation, and for all other items.</summary>
    public static long NationOfSailor(long item) => s_sailorNations.Value.GetValueOrDefault(item);

    /// <summary>The pairs of <c>[[3,90],[5,80]]</c>; whatever else stands there is passed over.</summary>
    public static List<(long, long)> ReadPairs(string? text)
    {
        var pairs = new List<(long, long)>();
        try
        {
            foreach (JsonNode? pair in (string.IsNullOrWhiteSpace(text) ? null : Json.Parse(text) as JsonArray) ?? [])
                if (pair is JsonArray and [{ } first, { } second])
                    pairs.Add(((long)(double)first, (long)(double)second));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            Log.Default.ErrorFormat("no pairs of numbers: {0}", text);
        }
        return pairs;
    }
}
