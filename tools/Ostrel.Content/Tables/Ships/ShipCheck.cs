/*
 * Compares the finished values of a ship with what its hull, deck and shells can do, and reports
 * each breach as an error without changing anything. ShipBuilder passes the values of the first
 * component versions, so refitted ones are not examined here.
 */
using Ostrel.Rules.Ships;

namespace Ostrel.Content.Tables.Ships;

/// <summary>Refuses a ship that its model could not carry: one that sinks, or whose shells fall short of the range it promises.</summary>
public static class ShipCheck
{
    /// <summary>Of each kind: the carrier's panel has room for no more.</summary>
    private const int MostSquadronsOnDeck = 2;

    /// <summary>
    /// A missing value counts as 0, so a property that no component supplies is reported too.
    /// </summary>
    private static readonly string[] s_neverZero =
    [
        "durability",
        "max_velocity",
        "max_backup_velocity",
        "max_acceleration",
        "max_turn_time",
        "engine_power",
        "armor_depth",
        "none_armor_depth",
        "bridge_armor_depth",
    ];
    /// <summary>
    /// Each range is paired with the shell speed that must reach it.
    /// </summary>
    private static readonly (string Range, string Speed)[] s_guns =
    [
        ("gun_max_range", "gun_bullet_velocity"),
        ("vice_gun_max_range", "vice_gun_bullet_velocity"),
    ];
    private static readonly (string All, string OnDeck)[] s_squadrons =
    [
        ("torpedo_airplane_teams", "airplane_array_torpedo"),
        ("bomber_airplane_teams", "airplane_array_bomber"),
    ];

    public static void Check(Ship ship, Values values, Report report)
    {
        foreach (string property in s_neverZero.Where(p => values.GetValueOrDefault(p) <= 0))
            report.Error(ship.At, $"{ship.Key}: {property} must be above 0");
        // The limit is twice the floating mass of the hull box, and a mass equal to it already
        // sinks.
        double sinking = HullBox.FloatingMass(ship.Hull) * 2;
        if (values["mass"] >= sinking)
            report.Error(ship.At, $"{ship.Key} sinks: its hull carries less than {sinking:0}, its mass is {values["mass"]:0}");
        foreach (
            (string all, string onDeck) in s_squadrons.Where(s => values.GetValueOrDefault(s.OnDeck) > values.GetValueOrDefault(s.All))
        )
            report.Error(ship.At, $"{ship.Key} has a negative garage: {onDeck} counts squadrons and must not exceed {all}");
        // Separate from the garage check above: three on deck out of five in all passes that one
        // and fails here.
        foreach ((_, string onDeck) in s_squadrons.Where(s => values.GetValueOrDefault(s.OnDeck) > MostSquadronsOnDeck))
            report.Error(ship.At, $"{ship.Key}: {onDeck} must not exceed {MostSquadronsOnDeck}");
        foreach ((string range, string speed) in s_guns)
        {
            // A ship without this kind of gun has no range to keep.
            if (!values.TryGetValue(range, out double kilometres))
                continue;
            double reach = GunValues.Reach(values[speed]);
            if (reach < kilometres)
                report.Error(ship.At, $"{ship.Key}: {range} is {kilometres:0.0} km, its shells fly {reach:0.0} km");
        }
    }
}
