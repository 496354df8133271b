/*
 * Rates a ship per attribute from a dictionary of property values by key name. On construction,
 * each attribute is matched to the property names of one catalogue item, and that table then stays
 * fixed. Rate weighs those properties through Sum and Weigh, then adds the attribute's extras: a
 * base for defense, count times damage for weapons, and the additional properties. RateAll and
 * RatePlanes only add up results of Rate, so a property that several attributes list counts once
 * in each.
 */
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Ships;

/// <summary>What ships are rated by. Each is also the key name of a components' sub-family.</summary>
public enum SynthesizedAttributeName
{
    defense = 0,
    mobility = 1,
    detect = 2,
    gun = 3,
    vice_gun = 4,
    torpedo = 5,
    depth_charge = 6,
    mine = 7,
    weapon = 8,
    body = 9,
    motor = 10,
    airplane_controller = 11,
    anti_gun = 12,
    fighter_airplane = 13,
    bomber_airplane = 14,
    torpedo_airplane = 15,
    general = 16,
}

/// <summary>Turns a ship's properties, by key name, into the marks that players compare ships by.</summary>
public sealed class ShipRatings(ItemCatalogue catalogue)
{
    private const double BaseDefense = 10000;
    /// <summary>
    /// Scales count times damage down before it joins the weighted sum: 9 guns of 2000 damage add 9
    /// * 2000 * 0.01 = 180.
    /// </summary>
    private const double DamageWeight = 0.01;

    private static readonly SynthesizedAttributeName[] s_attributes = Enum.GetValues<SynthesizedAttributeName>();

    /// <summary>What counts besides the properties of an attribute's components. One that is among those, too, counts twice.</summary>
    private static readonly Dictionary<SynthesizedAttributeName, string[]> s_additional = new()
    {
        [SynthesizedAttributeName.body] =
        [
            "fire_time",
            "water_penetration_probability",
            "water_penetration_time",
            "rudder_damage_probability",
            "rudder_damage_time",
            "magazine_damage_probability",
            "torpedo_reduction_damage_ratio",
        ],
        [SynthesizedAttributeName.motor] = ["or_speed", "power_damage_probability", "power_damage_time", "hide_rate"],
        [SynthesizedAttributeName.gun] = ["gun_damage_probability", "gun_damage_time"],
        [SynthesizedAttributeName.torpedo] = ["torpedo_explosion_radius", "torpedo_damage_probability", "torpedo_damage_time"],
        [SynthesizedAttributeName.depth_charge] = ["depth_charge_damage_probability", "depth_charge_damage_time"],
        [SynthesizedAttributeName.mine] = ["mine_damage_probability", "mine_damage_time"],
        [SynthesizedAttributeName.vice_gun] = ["vice_gun_damage_probability", "vice_gun_damage_time"],
    };

    /// <summary>
    /// Keys of the two values that are multiplied for a weapon. The product is added without Weigh,
    /// so neither the capacity factor nor the hidden flag of these properties affects it.
    /// </summary>
    private static readonly Dictionary<SynthesizedAttributeName, (string Count, string Damage)> s_weapons = new()
    {
        [SynthesizedAttributeName.gun] = ("gun_count", "gun_damage"),
        [SynthesizedAttributeName.vice_gun] = ("vice_gun_count", "vice_gun_damage"),
        [SynthesizedAttributeName.torpedo] = ("torpedo_launcher_count", "torpedo_damage"),
        [SynthesizedAttributeName.depth_charge] = ("depth_charge_count", "depth_charge_damage"),
        [SynthesizedAttributeName.mine] = ("mine_ammo_count", "mine_damage"),
    };

    /// <summary>
    /// Filled once per instance with an entry for each enum member, so lookups by a declared
    /// attribute can't fail. The member's name is the search text, so renaming a member changes
    /// which components it finds.
    /// </summary>
    private readonly Dictionary<SynthesizedAttributeName, string[]> _properties = s_attributes.ToDictionary(
        attribute => attribute,
        attribute => PropertiesOf(catalogue, attribute.ToString())
    );

    /// <summary>The properties that the attribute's components give, by key name; none for an attribute without components.</summary>
    public IReadOnlyList<string> PropertiesOf(SynthesizedAttributeName attribute) => _properties[attribute];

    /// <summary>What a property adds to a ship's rating.</summary>
    public double Weigh(double value, string property) =>
        catalogue.PropertiesByKey.TryGetValue(property, out Catalogue.ShipProperty? type) && type.Hide == 0
            ? type.CapacityFactor * value
            : 0;

    /// <summary>
    /// Values that the ship lacks count as zero, so a partial dictionary gives a lower rating and
    /// no exception.
    /// </summary>
    public double Rate(SynthesizedAttributeName attribute, IReadOnlyDictionary<string, double> values)
    {
        string[] properties = _properties[attribute];
        // Without components the attribute is worth nothing at all: this return also skips the
        // defense base, the weapon product and the additional properties.
        if (properties.Length == 0)
            return 0;
        double rating = Sum(properties, values);
        if (attribute == SynthesizedAttributeName.defense)
            rating += BaseDefense;
        if (s_weapons.TryGetValue(attribute, out (string Count, string Damage) weapon))
            rating += values.GetValueOrDefault(weapon.Count) * values.GetValueOrDefault(weapon.Damage) * DamageWeight;
        if (s_additional.TryGetValue(attribute, out string[]? additional))
            rating += Sum(additional, values);
        return rating;
    }

    /// <summary>
    /// Covers each enum member, so a new member enters the total as soon as the catalogue has
    /// components for it.
    /// </summary>
    public double RateAll(IReadOnlyDictionary<string, double> values) => s_attributes.Sum(attribute => Rate(attribute, values));

    /// <summary>A carrier's planes of all kinds.</summary>
    public double RatePlanes(IReadOnlyDictionary<string, double> values) =>
        Rate(SynthesizedAttributeName.airplane_controller, values)
        + Rate(SynthesizedAttributeName.torpedo_airplane, values)
        + Rate(SynthesizedAttributeName.bomber_airplane, values);

    /// <summary>
    /// Only the first item of the sub-family is asked, so its property keys stand for all its
    /// siblings. The comparison is case-sensitive, and no match gives an empty array, which Rate
    /// takes as zero.
    /// </summary>
    private static string[] PropertiesOf(ItemCatalogue catalogue, string subFamily) =>
        [.. catalogue.Items.Values.FirstOrDefault(item => item.SubFamilie.KeyName == subFamily)?.ComponentProperties.Keys ?? []];

    /// <summary>
    /// Skips properties missing from the values; Weigh turns unknown and hidden ones into 0. A name
    /// listed twice is added twice.
    /// </summary>
    private double Sum(string[] properties, IReadOnlyDictionary<string, double> values)
    {
        double sum = 0.0;
        foreach (string property in properties)
            if (values.TryGetValue(property, out double value))
                sum += Weigh(value, property);
        return sum;
    }
}
