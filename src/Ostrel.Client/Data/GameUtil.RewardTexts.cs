using System.Globalization;
using System.Text.Json.Nodes;
using Orvanta.Common.proto;

namespace Ostrel.Client;

/// <remarks>Parses the forms in which tables and the server write rewards and prices.</remarks>
public static partial class GameUtil
{
    /// <summary>
    /// The items of <c>gold=100&amp;720001=2</c>, <c>{"item":"gold","count":"100","duration":"7d"}</c> or a list of such objects.
    /// Items are named by their keys or ids. What no item has ends the plain form; in the others it is left out.
    /// </summary>
    public static List<PlayerItem> ParseToPlayerItems(string itemStr) =>
        Json.TryParse(itemStr) switch
        {
            null => ParsePairs(itemStr),
            JsonArray list => [.. list.OfType<JsonObject>().Select(ReadNamed).OfType<PlayerItem>()],
            JsonObject one when ReadNamed(one) is { } item => [item],
            _ => [],
        };

    /// <summary>The items of <c>[[11,100,"7d"],[12,5,""]]</c>.</summary>
    public static List<PlayerItem> ParserAwardOption(string option) =>
        Json.TryParse(option) is JsonArray list ? [.. list.OfType<JsonArray>().Where(item => item.Count >= 3).Select(ReadTriple)] : [];

    /// <summary>The items of <c>[{"itemid":11,"value":100,"duration":0}]</c>.</summary>
    public static List<PlayerItem> ParseItems(string jsontext) =>
        Json.TryParse(jsontext) is JsonArray list
            ?
            [
                .. list.OfType<JsonObject>()
                    .Select(item => NewItem(Number(item["itemid"]), Number(item["value"]), Number(item["duration"]))),
            ]
            : [];

    /// <summary>The item of <c>[11,100,"7d"]</c>; null for an empty text.</summary>
    public static PlayerItem? ParserShowAwardOption(string option) => option.Length == 0 ? null : ReadTriple(Json.Parse(option)!.AsArray());

    /// <summary>How many of an item a list holds, by its key name.</summary>
    public static long GetValueByKeyName(List<PlayerItem> items, [ItemKey] string keyname)
    {
        long id = ItemManager.GetItemIdByKeyName(keyname);
        return items.Find(item => item.Id == id)?.Value ?? 0;
    }

    public static bool IsNumber(string str, out long num) => long.TryParse(str, CultureInfo.InvariantCulture, out num);

    /// <summary>Nothing but digits.</summary>
    public static bool isNumeric(string str) => str.All(char.IsAsciiDigit);

    private static List<PlayerItem> ParsePairs(string text)
    {
        var items = new List<PlayerItem>();
        foreach (string pair in text.Split('&'))
        {
            if (pair.Split('=') is not [var name, var amount])
                continue;
            long count = long.Parse(amount, CultureInfo.InvariantCulture);
            if (FindItem(name) is not { } id)
            {
                Log.Default.ErrorFormat("invaild reward item{0}-{1} ", name, amount);
                break;
            }
            items.Add(NewItem(id, count));
        }
        return items;
    }

    private static PlayerItem? ReadNamed(JsonObject item) =>
        FindItem((string)item["item"]!) is { } id
            ? NewItem(id, long.Parse((string)item["count"]!, CultureInfo.InvariantCulture), Util.ParseDuration((string)item["duration"]!))
            : null;

    private static PlayerItem ReadTriple(JsonArray item) =>
        NewItem(Number(item[0]), Number(item[1]), Util.ParseDuration(item[2]?.ToString() ?? ""));

    private static long? FindItem(string name)
    {
        if (!IsNumber(name, out long id))
            id = ItemManager.GetItemIdByKeyName(name);
        return ItemManager.ItemDictionary.ContainsKey(id) ? id : null;
    }

    /// <summary>Whole numbers keep all their digits, others lose what is behind the point.</summary>
    private static long Number(JsonNode? number) =>
        number is not JsonValue value ? 0
        : value.TryGetValue(out long whole) ? whole
        : (long)value.GetValue<double>();

    private static PlayerItem NewItem(long id, long value, long duration = 0) =>
        new()
        {
            Id = id,
            Value = value,
            Duration = duration,
            Attributes = "",
        };
}
