using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Rules.Catalogue;

public enum DecorationType
{
    /// <summary>Any ship can wear the skin.</summary>
    CommonDecoration = 0,

    /// <summary>The skin is made for one ship.</summary>
    ExclusiveDecoration = 1,
}

/// <summary>A skin of ships: it repaints them and may change their properties.</summary>
public sealed class Pattern
{
    /// <summary>So many battles one coat of a common skin lasts.</summary>
    public const int BattlesPerCoat = 100;

    /// <summary>What the player's item of a skin remembers.</summary>
    public const string Recycled = "accumulate_recycle_count",
        Battles = "battles";

    /// <summary>The skin's item.</summary>
    public long Id { get; init; }

    public string KeyName { get; init; } = "";

    /// <summary>Key of the name's text.</summary>
    public string PatternName { get; init; } = "";

    public string Detail { get; init; } = "";

    /// <summary>The item that the skin is paid with; 0 when it has no price.</summary>
    public long Priceid { get; init; }

    public long PriceValue { get; init; }

    public DecorationType Type { get; private init; }

    public long ExclusiveShipId { get; private init; }

    public long Material { get; init; }

    public string Origin { get; init; } = "";

    /// <summary>0 for a skin that is not sold.</summary>
    public long BuyLimit { get; init; }

    /// <summary>What one more of an exclusive skin gives back, by the recycling's step.</summary>
    public IReadOnlyList<PlayerItem> RecycleItems { get; private init; } = [];

    /// <summary>How the ship's colours and the skin's texture are blended.</summary>
    public int FlatType { get; private init; }

    public IReadOnlyList<ShipPropertyModifier> Modifiers { get; private init; } = [];

    public bool WearsOff => Type == DecorationType.CommonDecoration;

    /// <summary>The model's textures of this skin have names that end so.</summary>
    public string Postfix => Material is 2 or 3 ? "02" : "";

    /// <summary>What so many spare copies give: each climbs one step of the list, and the last step repeats.</summary>
    /// <param name="held">The player's item of this skin, which remembers how many he has recycled.</param>
    public IEnumerable<PlayerItem> RecycleYield(PlayerItem held, long count)
    {
        long done = RecycledSoFar(held);
        return Enumerable
            .Range(0, RecycleItems.Count == 0 ? 0 : (int)count)
            .Select(step => RecycleItems[(int)Math.Min(done + step, RecycleItems.Count - 1)]);
    }

    public static long RecycledSoFar(PlayerItem held) => Remembered(held, Recycled);

    /// <summary>Battles fought in the coat that is in use.</summary>
    public static long BattlesWorn(PlayerItem held) => Remembered(held, Battles);

    public static void Remember(PlayerItem held, string what, long number)
    {
        JsonObject all = Json.TryParse(held.ExtraData) as JsonObject ?? [];
        all[what] = number;
        held.ExtraData = all.ToJsonString();
    }

    private static long Remembered(PlayerItem held, string what) =>
        (long)((double?)(Json.TryParse(held.ExtraData) as JsonObject)?[what] ?? 0);

    internal static Pattern Of(Item item)
    {
        JsonNode? effect = ParseEffect(item);
        var details = effect as JsonObject;
        DecorationType type = Enum.TryParse<DecorationType>((string?)details?["type"], out DecorationType known)
            ? known
            : DecorationType.CommonDecoration;
        return new Pattern
        {
            Id = item.Id,
            KeyName = item.KeyName,
            PatternName = item.NameKey,
            Priceid = item.SyntheticPrices.FirstOrDefault()?.ItemId ?? 0,
            PriceValue = item.SyntheticPrices.FirstOrDefault()?.PriceValue ?? 0,
            Material = item.extend,
            Origin = item.origin,
            BuyLimit = item.buyLimit,
            Type = type,
            ExclusiveShipId = (long)Number(details?["exclusiveShipId"]),
            FlatType = (int)Number(details?["flat_type"]),
            RecycleItems =
                type == DecorationType.ExclusiveDecoration ? Util.DeserializeItems(details?["recycle_items"]?.ToJsonString()) : [],
            Modifiers = [.. (effect as JsonArray ?? details?["properties"] as JsonArray ?? []).Select(Modifier)],
        };
    }

    /// <summary>A skin whose effect cannot be read still paints ships.</summary>
    private static JsonNode? ParseEffect(Item item)
    {
        try
        {
            return item.effect.Length == 0 ? null : Json.Parse(item.effect);
        }
        catch (JsonException error)
        {
            Log.Default.ErrorFormat("effect of skin {0}: {1}", item.KeyName, error.Message);
            return null;
        }
    }

    private static ShipPropertyModifier Modifier(JsonNode? json) =>
        new()
        {
            Type = (string?)json?["type"] ?? "",
            ShipPropertyId = (long)Number(json?["propertyId"]),
            Value = Number(json?["value"]),
        };

    private static double Number(JsonNode? json) => json is null ? 0 : Json.RuleNumber(json);
}
