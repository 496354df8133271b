using System.Collections.Frozen;

namespace Orvanta.Common.Battle;

/// <summary>What an effect of a talent or item does.</summary>
public delegate ShipChangedInfo? BuffEffectHandler(BuffCall call);

public sealed record BuffConfig(BuffType Type, BuffEffectPos EffectPos, BuffEffectHandler Handler);

/// <param name="EffectPos">When the status acts by itself, beside its start, its end and its periodic work.</param>
public sealed record BuffStatusConfig(BuffStatus Status, BuffStatusPileType PileType, BuffEffectPos EffectPos, BuffStatusHandler Handler);

/// <summary>Finds the rules of effects and statuses, which are the same in every battle.</summary>
public static class BuffManager
{
    private static readonly FrozenDictionary<BuffType, BuffConfig> s_allBuffConfigs = BuffTypes.All.ToFrozenDictionary(config =>
        config.Type
    );

    private static readonly FrozenDictionary<BuffStatus, BuffStatusConfig> s_allBuffStatusConfigs = BuffStatuses.All.ToFrozenDictionary(
        config => config.Status
    );

    private static readonly FrozenDictionary<long, BuffStatus> s_immunities = NamedAfter(
        BuffStatus.buff_immune_debuff,
        BuffStatus.buff_immune_debuff_max
    );

    private static readonly FrozenDictionary<long, BuffStatus> s_propertyChanges = NamedAfter(
        BuffStatus.buff_change_ship_property_min,
        BuffStatus.buff_change_ship_property_max
    );

    public static BuffConfig? GetEffect(BuffType type) => s_allBuffConfigs.GetValueOrDefault(type);

    public static BuffStatusConfig? GetBuffConfig(BuffStatus status) => s_allBuffStatusConfigs.GetValueOrDefault(status);

    public static BuffStatusPileType GetBuffPileType(BuffStatus status) =>
        GetBuffConfig(status)?.PileType ?? BuffStatusPileType.NoneOverlappingNotReset;

    /// <summary>A collision is none: it ends by itself when the ships part.</summary>
    public static bool IsDebuff(BuffStatus status) =>
        status is > BuffStatus.debuff_min and < BuffStatus.debuff_max and not BuffStatus.debuff_collision;

    /// <summary>The status that protects from one debuff; null when there is none.</summary>
    public static BuffStatus? ImmunityTo(long debuff) => s_immunities.TryGetValue(debuff, out BuffStatus status) ? status : null;

    /// <summary>The status that changes one ship property; null when there is none.</summary>
    public static BuffStatus? ChangeOf(long propertyId) => s_propertyChanges.TryGetValue(propertyId, out BuffStatus status) ? status : null;

    /// <summary>The statuses between two markers, by what their numbers add to the first.</summary>
    private static FrozenDictionary<long, BuffStatus> NamedAfter(BuffStatus first, BuffStatus last) =>
        Enum.GetValues<BuffStatus>().Where(s => s > first && s < last).ToFrozenDictionary(s => (long)s - (long)first);
}
