using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Rules.Shop;

/// <summary>Discounts and conditions, as tables and messages write them: <c>[[3,90],[5,80]]</c>.</summary>
public static class NumberPairs
{
    /// <summary>Whatever else stands there is passed over, so that one bad good does not close the shop.</summary>
    public static List<(long, long)> Read(string? text)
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
