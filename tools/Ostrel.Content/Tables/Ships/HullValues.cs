/*
 * Works out the values of three components from the ship's class, grade, traits and hull. Motor,
 * Body and Detect are independent, and each takes refit as a factor where 1 changes nothing:
 * useful values are mostly multiplied by it, while times and chances of damage are divided. Engine
 * power and mass both rest on the same floating mass of the hull, so they stay in step when a hull
 * changes.
 */
using Ostrel.Rules.Ships;

namespace Ostrel.Content.Tables.Ships;

/// <summary>Engine, hull and detection.</summary>
internal static class HullValues
{
    private const double SceneSpeedOfKnot = 0.0977;
    private const double ScenePowerOfHorsePower = 0.736;

    /// <summary>
    /// Enough that a 152 mm armour-piercing shell of the first grades ends inside the ship, not behind her: a new player's first battles
    /// begin with such shells.
    /// </summary>
    private const double LeastCitadel = 18.5;

    public static Values Motor(Ship ship, double refit)
    {
        // Speed gets half of the refit's gain: a refit of 1.1 makes a ship 5% faster.
        double speed = ship.Speed * (1 + ((refit - 1) / 2));
        // This is a time in seconds, so a smaller value is better. Power follows speed squared
        // over this time: a refit of 1.1 needs 1.05² × 1.1, about 21% more.
        double acceleration = ship.Class.Acceleration / refit;
        var values = new Values
        {
            ["max_velocity"] = speed,
            ["max_backup_velocity"] = speed * 0.4,
            ["max_acceleration"] = acceleration,
            ["max_turning_velocity"] = ship.Class.Turning * refit,
            ["max_turn_time"] = 1 + (ship.Hull.Z / 12),
            ["engine_power"] = HorsePower(ship, speed, acceleration),
            ["shift_time"] = 1,
            ["power_damage_probability"] = 0.06 / refit,
            ["power_damage_time"] = 12 / refit,
            ["rudder_damage_probability"] = 0.06 / refit,
            ["rudder_damage_time"] = 12 / refit,
        };
        if (ship.IsSubmarine)
        {
            // Under water the refit counts in full, not by half as on the surface.
            values["max_velocity_under_water"] = ship.DiveSpeed * refit;
            // Flooded, she has twice the mass.
            values["engine_power_under_water"] = 2 * HorsePower(ship, ship.DiveSpeed * refit, acceleration);
        }

        return values;
    }

    /// <summary>Enough power to bring the hull to its top speed in the given time, with a third to spare.</summary>
    private static double HorsePower(Ship ship, double knots, double seconds) =>
        1.33 * HullBox.FloatingMass(ship.Hull) * Math.Pow(knots * SceneSpeedOfKnot, 2) / (ScenePowerOfHorsePower * seconds);

    public static Values Body(Ship ship, double refit)
    {
        // Each grade adds 5% of the class's plating, so grade 6 has 1.3 times as much.
        double plating = ship.Class.Plating * (1 + (ship.Grade.Grade * 0.05));
        var values = new Values
        {
            ["durability"] = Math.Round(ship.Class.Durability * ship.Grade.Strength * ship.Trait("hull") * refit),
            ["mass"] = HullBox.FloatingMass(ship.Hull),
            ["armor"] = ship.Belt,
            ["armor_depth"] = Math.Max(Math.Max(ship.Belt, plating * 1.5), LeastCitadel),
            ["none_armor_depth"] = plating,
            ["bridge_armor_depth"] = plating * 0.8,
            ["fire_probability"] = 0.9 / refit,
            ["fire_time"] = 20 / refit,
            ["fire_damage_per_second"] = 0.003,
            ["water_penetration_probability"] = 0.35 / refit,
            ["water_penetration_time"] = 20 / refit,
            ["water_damage_per_second"] = 0.003,
            ["magazine_damage_probability"] = 0.01 / refit,
            ["torpedo_reduction_damage_ratio"] = ship.Class.TorpedoProtection + (ship.Grade.Grade * ship.Class.ProtectionGrowth),
        };
        if (ship.IsSubmarine)
        {
            // The refit scales only the part that comes from the grade: grade 5 with a refit of
            // 1.1 gets 900 + 330 = 1230.
            values["oxygen_capability"] = Math.Round(900 + (60 * ship.Grade.Grade * refit));
            values["oxygen_consumption"] = 10;
            values["oxygen_restoration"] = 30;
            values["store_water_time"] = 4;
            values["max_depth"] = 90 + (10 * ship.Grade.Grade);
        }

        return values;
    }

    /// <summary>
    /// A stealth trait of 1 leaves the class value as it is, and 1.2 adds 0.2 to it. The clamps
    /// keep both rates at 0.9 or less, and a refit improves only the scan ranges.
    /// </summary>
    public static Values Detect(Ship ship, double refit) =>
        new()
        {
            ["radar_scan_range"] = (ship.Class.Radar + (ship.Grade.Grade * 0.3)) * refit,
            ["sonar_scan_range"] = ship.Class.Sonar * refit,
            ["hide_rate"] = Math.Clamp(ship.Class.Concealment + ship.Trait("stealth") - 1, 0.05, 0.9),
            ["silence_rate"] = Math.Clamp(ship.Class.Silence + ship.Trait("stealth") - 1, 0, 0.9),
            ["torpedo_scan_range"] = 1.6 * refit,
            ["torpedo_hide_rate"] = 0.1,
            ["airplane_scan_range"] = 8 * refit,
        };
}
