using System.Text.Json.Nodes;

namespace Orvanta.Common.Battle;

/// <summary>A battle item, or a sailor's talent, which acts like one. Each ship has copies that the battle may change.</summary>
public sealed record ConsumableItem
{
    public long ItemId { get; init; }

    public string ItemName { get; init; } = "";

    /// <summary>The item's sub-family, by which talents pick the items they change.</summary>
    public long ItemType { get; init; }

    /// <summary>Uses in one battle; -1 for any number.</summary>
    public long UsageTimes { get; set; }

    /// <summary>Seconds from one use to the next.</summary>
    public long CdTime { get; set; }

    public IReadOnlyList<BattleEffect> Effects { get; init; } = [];

    /// <summary>Where in a battle a talent acts: the position of its first effect.</summary>
    public BuffEffectPos EffectPos => Effects is [{ Effect: { } first }, ..] ? first.EffectPos : BuffEffectPos.BuffEffPosNone;

    /// <param name="effect">JSON with "cd", "usage-times" and the effects. Without a cooldown or a limit there is none.</param>
    /// <exception cref="FormatException">The effect cannot be read.</exception>
    public static ConsumableItem Parse(long id, string name, long type, string? effect)
    {
        JsonObject json = RuleJson.ParseObject(effect, $"the effect of {name}");
        return new ConsumableItem
        {
            ItemId = id,
            ItemName = name,
            ItemType = type,
            CdTime = (long)json.NumberOr("cd"),
            UsageTimes = (long)json.NumberOr("usage-times", absent: -1),
            Effects = BattleEffect.ParseEffects(json),
        };
    }
}
