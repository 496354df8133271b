using System.Text.Json;
using System.Text.Json.Nodes;
using Orvanta.Common.proto;

namespace Orvanta.Common;

/// <summary>Lists of items as the game's tables and options write them, and what ships are worth in exchange.</summary>
public static partial class Util
{
    private const long BattleExperience = 9;
    private const long Gold = 11;

    /// <summary>The items of a text such as <c>[[1,100],[9,5000,"3d"]]</c>: item id, amount, and how long it lasts.</summary>
    public static List<PlayerItem> DeserializeItems(string? content) =>
        ParseArray(content) is { } items
            ?
            [
                .. items.Select(item =>
                    item is JsonArray parts ? ReadItem(parts) : throw new FormatException($"{content} is no list of items")
                ),
            ]
            : [];

    /// <summary>The item of a text such as <c>[9,5000,"3d"]</c>, or null with a log line for any other form.</summary>
    public static PlayerItem? ParsePlayerItem(string content)
    {
        if (ParseArray(content) is { Count: 3 } item)
            return ReadItem(item);
        Log.Default.ErrorFormat("{0} failed", content);
        return null;
    }

    /// <summary>The numbers of a text such as <c>[3,7,12]</c>, each at most once.</summary>
    public static List<long> ParseIntegerJsonList(string? content)
    {
        var numbers = new List<long>();
        foreach (JsonNode? one in ParseArray(content) ?? [])
        {
            if (one?.GetValueKind() != JsonValueKind.Number)
                throw new FormatException($"ParseIntegerJsonList Faild. content:{content} one:{one?.ToJsonString()} Is Not Number");
            long number = one.AsValue().TryGetValue<long>(out long whole) ? whole : 0;
            if (numbers.Contains(number))
                throw new FormatException($"ParseIntegerJsonList Faild. content:{content} number:{number} Duplicate Error");
            numbers.Add(number);
        }
        return numbers;
    }

    /// <summary>What selling a ship gives, in the currency of its price; a lent ship gives less.</summary>
    /// <param name="duration">Milliseconds that the ship still lasts, 0 for one that stays.</param>
    public static PlayerItem ShipExchangeToGold(PlayerItem shipPricce, double shipSellRate, long duration)
    {
        int days = duration == 0 ? 30 : (int)(duration / Constants.DayMilliSeconds);
        double factor = days switch
        {
            1 => 0.1,
            2 or 3 => 0.15,
            4 or 5 => 0.18,
            6 or 7 => 0.2,
            > 7 => 1.0,
            _ => 0,
        };
        return NewItem(shipPricce.Id, (long)(factor * shipSellRate * shipPricce.Value));
    }

    /// <summary>The battle experience that exchanging a ship gives.</summary>
    public static PlayerItem ShipExchangeToBtlExp(PlayerItem shipPrice, double exgRate, long duration)
    {
        int days = (int)(duration / Constants.DayMilliSeconds);
        double factor = days == 0 ? 1 : Math.Min(days * 0.01, 1);
        if (shipPrice.Id == Gold)
            factor *= 0.0001;
        return NewItem(BattleExperience, (long)(factor * shipPrice.Value * exgRate));
    }

    /// <summary>The battle experience that exchanging a research component gives.</summary>
    public static PlayerItem ShipComponentToBtlExp(PlayerItem itemPrice, double exgRate, long duration) =>
        ShipExchangeToBtlExp(itemPrice, exgRate, duration);

    /// <summary>The key name of the ship that a season's variant is made from.</summary>
    public static string? GetSeasonShipKeyname(string? keyname) => keyname?.StartsWith('@') == true ? keyname[1..] : keyname;

    private static JsonArray? ParseArray(string? content) => string.IsNullOrEmpty(content) ? null : Json.Parse(content) as JsonArray;

    private static PlayerItem ReadItem(JsonArray item) =>
        NewItem(WholeNumber(item[0]), WholeNumber(item[1]), item.Count > 2 ? ParseDuration((string)item[2]!) : 0);

    private static long WholeNumber(JsonNode? number) => number!.AsValue().TryGetValue<long>(out long whole) ? whole : (long)(double)number;

    private static PlayerItem NewItem(long id, long value, long duration = 0) =>
        new()
        {
            Id = id,
            Value = value,
            Duration = duration,
            Attributes = "",
        };
}
