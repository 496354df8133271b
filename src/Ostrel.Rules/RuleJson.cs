/*
 * Turns JSON text into objects and numbers and reports content of the wrong kind as a
 * FormatException that says where it stands. ParseObject opens a whole text, and the extension
 * methods then pick members out of the result. The numeric readers all end in Number, so they
 * share one check and one conversion.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>Reads the JSON of options and effects. Its numbers count at single precision, on every peer alike.</summary>
internal static class RuleJson
{
    public static JsonObject ParseObject(string? text, string name)
    {
        try
        {
            // Null text and JSON of another kind, such as a list, end in this FormatException,
            // which the catch below lets through.
            return (text is null ? null : Json.Parse(text)) as JsonObject
                ?? throw new FormatException($"{name} is missing or no JSON object");
        }
        catch (JsonException error)
        {
            throw new FormatException($"{name}: {error.Message}", error);
        }
    }

    /// <summary>
    /// A quoted "5" is refused, not converted.
    /// </summary>
    public static double Number(this JsonNode? node) =>
        node is JsonValue value && value.GetValueKind() == JsonValueKind.Number
            ? Json.RuleNumber(value)
            : throw new FormatException($"{node?.GetPath() ?? "a number"} is missing or no number");

    /// <summary>A member that may be absent.</summary>
    public static double NumberOr(this JsonNode node, string member, double absent = 0) =>
        node[member] is { } value ? value.Number() : absent;

    public static JsonArray Array(this JsonNode node, string member) =>
        node[member] as JsonArray ?? throw new FormatException($"{node.GetPath()}.{member} is missing or no list");

    public static JsonObject Object(this JsonNode node, string member) =>
        node[member] as JsonObject ?? throw new FormatException($"{node.GetPath()}.{member} is missing");

    /// <summary>
    /// Where NumberOr falls back to a default, an absent member or a JSON null throws here.
    /// </summary>
    public static double Required(this JsonNode node, string member) =>
        (node[member] ?? throw new FormatException($"{node.GetPath()}.{member} is missing")).Number();
}
