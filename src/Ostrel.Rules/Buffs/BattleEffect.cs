using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>One effect of a battle item or a talent.</summary>
/// <param name="Effect">Null for a type that does nothing in battle, such as an experience book.</param>
public sealed record BattleEffect(BuffConfig? Effect, BuffParams EffectParams)
{
    /// <returns>What changed; null when the effect did not apply.</returns>
    public ShipChangedInfo? Run(BuffHook hook) => Effect?.Handler(new BuffCall(hook, EffectParams));

    /// <summary>The list "effects" of an item's or talent's JSON.</summary>
    /// <exception cref="FormatException">An entry is incomplete.</exception>
    public static List<BattleEffect> ParseEffects(JsonObject json)
    {
        var effects = new List<BattleEffect>();
        foreach (JsonNode? element in json["effects"] as JsonArray ?? [])
        {
            if (element is not JsonObject entry)
                throw new FormatException($"{json["effects"]!.GetPath()} holds no effect");
            if (entry["eff"] is JsonArray numbers)
                effects.Add(FromNumbers(numbers, entry));
            else if (FromMembers(entry) is { } effect)
                effects.Add(effect);
        }
        return effects;
    }

    /// <summary>[type, x, y, value type, value, s]</summary>
    private static BattleEffect FromNumbers(JsonArray numbers, JsonObject entry)
    {
        if (numbers.Count < 6)
            throw new FormatException($"{numbers.GetPath()} needs six numbers");
        double[] values = numbers.Select(n => n.Number()).ToArray();
        var parameters = new BuffParams((long)values[1], (long)values[2], (long)values[5]) { Buff = Buff(entry) };
        if (values[4] != 0)
            parameters = parameters with { Z = ValueInfo.Of(values[3], values[4]) };
        return new BattleEffect(BuffManager.GetEffect((BuffType)values[0]), parameters);
    }

    private static BattleEffect? FromMembers(JsonObject entry)
    {
        var type = (BuffType)entry.Required("effect");
        if (BuffManager.GetEffect(type) is not { } effect)
        {
            Log.Default.ErrorFormat("load error battle effect  {0}, failed:{1}", type, Environment.StackTrace);
            return null;
        }
        JsonObject json = entry.Object("params");
        var parameters = new BuffParams((long)json.NumberOr("x"), (long)json.NumberOr("y"), (long)json.NumberOr("s")) { Buff = Buff(json) };
        if (json["z"] is JsonObject z)
            parameters = parameters with { Z = ValueInfo.Of(z["type"]?.ToString() ?? "", z.Required("value")) };
        return new BattleEffect(effect, parameters);
    }

    private static double[] Buff(JsonObject json) => json["buff"] is JsonArray buff ? [.. buff.Select(n => n.Number())] : [];
}
