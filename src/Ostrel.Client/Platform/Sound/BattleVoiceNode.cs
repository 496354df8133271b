using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Client.Platform;

/// <summary>The spoken line of a battle event.</summary>
/// <param name="Chance">How likely an event is heard at all, 0 to 1.</param>
/// <param name="Priority">The larger wins when the queue is full.</param>
/// <param name="Voices">Clips with the line's variants.</param>
public sealed record BattleVoiceNode(string Name, float Chance, float Priority, IReadOnlyList<string> Voices)
{
    /// <summary>The lines by event of the option "battle_voice"; an incomplete event has none.</summary>
    public static IReadOnlyDictionary<string, BattleVoiceNode> ReadAll(string? option)
    {
        var nodes = new Dictionary<string, BattleVoiceNode>();
        foreach ((string name, JsonNode? value) in option is null ? [] : Json.Parse(option)!.AsObject())
        {
            if (value is JsonObject line && Read(name, line) is { } node)
                nodes.Add(name, node);
            else
                Log.Console.Warn($"battle_voice: {name} needs voice_name, chance and priority");
        }
        return nodes;
    }

    private static BattleVoiceNode? Read(string name, JsonObject line)
    {
        if (line["voice_name"] is not JsonArray { Count: > 0 } voices)
            return null;
        if (line["chance"]?.GetValueKind() != JsonValueKind.Number || line["priority"]?.GetValueKind() != JsonValueKind.Number)
            return null;
        return new BattleVoiceNode(name, (float)line["chance"]!, (float)line["priority"]!, [.. voices.Select(v => (string)v!)]);
    }
}
