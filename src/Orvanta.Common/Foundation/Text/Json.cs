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

    /// <summary>A number of the game's rules: fractions count at single precision on every peer alike, whole numbers exactly.</summary>
    public static double RuleNumber(JsonNode number) =>
        number.GetValue<double>() is var value && double.IsInteger(value) ? value : (float)value;
}
