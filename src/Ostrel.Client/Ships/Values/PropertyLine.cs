/*
 * Turns ship properties into display text, with an optional comparison. Of for a component picks
 * its visible properties and calls Of for each key, which reads the values, or works out damage
 * per second for a gun count, and passes them to Compare. Compare formats both the value and the
 * difference through Format, so the two share one notation.
 */
using System.Globalization;
using Ostrel.Rules.Catalogue;
using Values = System.Collections.Generic.IReadOnlyDictionary<string, double>;

namespace Ostrel.Client.Ships;

/// <summary>One ship property as text.</summary>
/// <param name="Change">The difference from a compared value, with its sign; empty for none.</param>
public readonly record struct PropertyLine(string Name, string Value, string Change = "", bool IsBetter = false)
{
    /// <summary>The properties that a component sets. Those that differ come first.</summary>
    /// <param name="values">Of the whole ship, with the component fitted.</param>
    public static IEnumerable<PropertyLine> Of(Item component, Values values, Values? before = null) =>
        component
            .ComponentProperties.Values.Where(property =>
                property is { Property.Hide: 0, Value: > 0 } && !AntiAir.IsUnused(property.KeyName, values)
            )
            .Select(property => Of(property.KeyName, values, before))
            .OrderBy(line => line.Change.Length == 0);

    public static PropertyLine Of(string key, Values values, Values? before = null)
    {
        // Whether there is a result depends on the key alone, so the second call has one too.
        // Without a before, the values are compared with themselves and no change appears.
        if (AntiAir.PerSecond(key, values) is var (caption, damage))
            return Compare(
                Localized.Text(caption),
                key,
                damage,
                AntiAir.PerSecond(key, before ?? values)!.Value.Damage,
                lessIsBetter: false
            );
        ShipProperty? property = ItemManager.GetPropertyTypeByKeyName(key);
        string unit = string.IsNullOrWhiteSpace(property?.Unit) ? "" : $" ({Localized.Text(property.Unit)})";
        return Compare(property?.Name + unit, key, Read(values), Read(before ?? values), property?.CapacityFactor < 0);

        // Durability loses its fraction before the comparison, so 1499.2 against 1499.9 shows no
        // change.
        double Read(Values from) =>
            property?.Id == ItemManager.ShipDurabilityId ? Math.Truncate(from.GetValueOrDefault(key)) : from.GetValueOrDefault(key);
    }

    /// <summary>Marks a text up in the colour of a gain or of a loss.</summary>
    public static string Tint(string text, bool isBetter) => $"[{(isBetter ? "5ECB94" : "F0695E")}]{text}[-]";

    /// <summary>
    /// A share of 0.125 becomes "12.5%", 99.5 stays "99.5", and 12345.6 becomes "12,346".
    /// </summary>
    public static string Format(string key, double value)
    {
        bool isShare =
            key.Contains("probability") || key.EndsWith("_ratio") || key.EndsWith("_per_second") || key is "hide_rate" or "silence_rate";
        return value.ToString(
            isShare ? "0.##%"
                : Math.Abs(value) < 100 ? "0.##"
                : "#,0",
            CultureInfo.InvariantCulture
        );
    }

    private static PropertyLine Compare(string name, string key, double value, double before, bool lessIsBetter)
    {
        var line = new PropertyLine(name, Format(key, value));
        string difference = Format(key, Math.Abs(value - before));
        // Texts are compared, not numbers, so a difference that would print as zero, such as
        // 0.004, counts as none.
        return difference == Format(key, 0)
            ? line
            : line with
            {
                Change = (value > before ? "+" : "-") + difference,
                IsBetter = value > before != lessIsBetter,
            };
    }
}
