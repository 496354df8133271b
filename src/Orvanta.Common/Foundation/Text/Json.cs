using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvanta.Common;

/// <summary>Reads the JSON of options, tables and web services, which people also write by hand.</summary>
public static class Json
{
    private static readonly JsonDocumentOptions s_lenient = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
        MaxDepth = 256,
    };

    /// <summary>Objects keep the order of their members, whole numbers all their digits.</summary>
    public static JsonNode? Parse(string text) => JsonNode.Parse(text, documentOptions: s_lenient);

    /// <summary>Null for a text that is empty or broken.</summary>
    public static JsonNode? TryParse(string? text)
    {
        try
        {
            return string.IsNullOrEmpty(text) ? null : Parse(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// For what comes from another machine. Nodes read their members and texts lazily, so a repeated name or broken Unicode would otherwise
    /// throw wherever somebody first looks at it.
    /// </summary>
    /// <exception cref="ArgumentException">An object has two members of one name.</exception>
    /// <exception cref="InvalidOperationException">A text is no valid Unicode.</exception>
    public static void ReadThrough(JsonNode? node)
    {
        if (node is JsonValue value)
            value.TryGetValue(out string? _);
        foreach (JsonNode? child in (node as JsonObject)?.Select(member => member.Value) ?? node as JsonArray ?? [])
            ReadThrough(child);
    }

    /// <summary>A number of the game's rules: fractions count at single precision on every peer alike, whole numbers exactly.</summary>
    public static double RuleNumber(JsonNode number) =>
        number.GetValue<double>() is var value && double.IsInteger(value) ? value : (float)value;
}
