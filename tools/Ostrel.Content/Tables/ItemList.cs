using System.Text.RegularExpressions;

namespace Ostrel.Content.Tables;

/// <summary>
/// Items with counts as people write them: "gold*500, supply_box*2, Wickes*1@7d" (the part after @ is how long it is kept).
/// The game reads them as [[id, count], [id, count, "7d"]].
/// </summary>
public static partial class ItemList
{
    [GeneratedRegex(@"^(?<item>.+)\*(?<count>\d+)(?:@(?<duration>(?:\d+(?:ms|[dhms]))+))?$")]
    private static partial Regex Entry();

    public readonly record struct Part(string Item, string Count, string Duration);

    /// <summary>A price: one item and its amount, "diamond*300".</summary>
    public static (string Item, long Amount) ParsePrice(Source at, string text) =>
        Parse(text) is [{ Duration.Length: 0 } price] && long.TryParse(price.Count, out long amount)
            ? (price.Item, amount)
            : throw new ContentException(at, $"\"{text}\" is no price like \"diamond*300\"");

    /// <summary>The parts of a list, or null when an entry cannot be read.</summary>
    public static List<Part>? Parse(string text)
    {
        var parts = new List<Part>();
        foreach (string entry in text.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            if (Entry().Match(entry) is not { Success: true } match)
                return null;
            parts.Add(new Part(match.Groups["item"].Value, match.Groups["count"].Value, match.Groups["duration"].Value));
        }

        return parts;
    }
}
