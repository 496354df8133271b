/*
 * Collects modifiers in two sums per property id and then applies them to a ship's values. Skin,
 * accessories and crew can be added in any order, as nothing is worked out before ApplyTo.
 */
using Orvanta.Common.Battle;
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Ships;

/// <summary>Changes of a ship's properties, summed up: shares of its own value first, then amounts.</summary>
public sealed class PropertyChanges
{
    public PropertySums Ratios { get; } = [];

    public PropertySums Amounts { get; } = [];

    public void Add(IReadOnlyList<ShipPropertyModifier> modifiers)
    {
        foreach (ShipPropertyModifier modifier in modifiers)
            Add(modifier);
    }

    public void Add(ShipPropertyModifier modifier) =>
        (modifier.IsRatio ? Ratios : Amounts).Increase(modifier.ShipPropertyId, modifier.Value);

    public void Add(long propertyId, ValueInfo value) =>
        (value.Type == Orvanta.Common.Battle.ValueType.Ratio ? Ratios : Amounts).Increase(propertyId, value.Value);

    public void ApplyTo(PropertySums values)
    {
        // Shares of one property add up and do not compound: 100 with shares of 0.1 and 0.2 gives
        // 130, and an amount of 5 then makes 135. Amounts first would give 136.5.
        foreach ((long id, double ratio) in Ratios)
            values.Increase(id, ratio * values.GetValueOrDefault(id));
        foreach ((long id, double amount) in Amounts)
            values.Increase(id, amount);
    }
}
