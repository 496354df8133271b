/*
 * Computes the torpedo, depth charge and mine numbers of one ship from its grade and refit, and
 * for torpedoes also from its tubes, class and trait. ShipValues lists the three public methods by
 * component name and calls them through that table, so they share one signature. Each call fills a
 * new Values and keeps no state.
 */
namespace Ostrel.Content.Tables.Ships;

/// <summary>Torpedoes, depth charges and mines. Loading and laying are counted in rounds a minute.</summary>
internal static class UnderwaterValues
{
    public static Values Torpedoes(Ship ship, double refit)
    {
        // Counts barrels, not launchers: two launchers of four give 8 tubes. Zero tubes do no harm
        // below, as TorpedoShare divides by at least 4.
        int tubes = ship.Tubes.Sum(t => t.Barrels);
        // In seconds: 8 tubes at refit 1 give 35 + 24 = 59, which becomes 60 / 59, about 1.02
        // rounds a minute. Tubes beyond 15 add no more time, so 80 is the most at refit 1.
        double reload = (35 + (3 * Math.Min(tubes, 15))) / refit;
        double trait = ship.Trait("torpedo");
        // Speed gets half of the refit's gain (refit 1.2 gives a factor of 1.1), range the whole,
        // and damage none.
        return new Values
        {
            ["torpedo_launcher_count"] = ship.Tubes.Length,
            ["torpedo_launcher_number"] = tubes,
            ["torpedo_damage"] = Math.Round(ship.Class.TorpedoDamage * ship.Grade.Strength * trait * TorpedoShare(tubes)),
            ["torpedo_damage_deviation"] = 0.08,
            ["torpedo_long_loading"] = 60 / reload,
            ["torpedo_short_loading"] = 0.5,
            ["torpedo_velocity"] = (46 + ship.Grade.Grade) * (1 + ((refit - 1) / 2)),
            ["torpedo_range"] = (4.5 + (0.45 * ship.Grade.Grade)) * trait * refit,
            ["torpedo_protection_distance"] = 0.5,
            ["torpedo_explosion_radius"] = 10,
            ["torpedo_turret_speed"] = 30,
            ["torpedo_float_velocity"] = 20,
            ["ai_fire_torpedo_probability"] = 0.5,
            ["torpedo_damage_probability"] = 0.05 / refit,
            ["torpedo_damage_time"] = 12 / refit,
        };
    }

    /// <summary>Beyond four tubes each torpedo is weaker: a salvo of sixteen does twice the damage of one of four, not four times.</summary>
    private static double TorpedoShare(int tubes) => Math.Sqrt(4.0 / Math.Max(tubes, 4));

    /// <summary>
    /// Refit raises damage and radius but not the count, which follows grade alone: grade 3 gives
    /// 16 + 6 = 22.
    /// </summary>
    public static Values DepthCharges(Ship ship, double refit) =>
        new()
        {
            ["depth_charge_launcher_count"] = 2,
            ["depth_charge_count"] = 16 + (2 * ship.Grade.Grade),
            ["depth_charge_damage"] = Math.Round(700 * ship.Grade.Strength * refit),
            ["depth_charge_damage_deviation"] = 0.1,
            ["depth_charge_demission_rate"] = 20,
            ["depth_charge_flying_speed"] = 8,
            ["depth_charge_max_depth"] = 12,
            ["depth_explosion_radius"] = 60 * refit,
            ["depth_charge_damage_probability"] = 0.05,
            ["depth_charge_damage_time"] = 12,
        };

    /// <summary>
    /// As with depth charges, refit scales the damage and grade alone sets the count: grade 3
    /// carries 7.
    /// </summary>
    public static Values Mines(Ship ship, double refit) =>
        new()
        {
            ["mine_ammo_count"] = 4 + ship.Grade.Grade,
            ["mine_damage"] = Math.Round(2000 * ship.Grade.Strength * refit),
            ["mine_damage_deviation"] = 0.1,
            ["mine_long_loading"] = 10,
            ["mine_short_loading"] = 6,
            ["mine_velocity"] = 2,
            ["mine_collider_radius"] = 4.1,
            ["mine_explosion_radius"] = 8,
            ["mine_prepare_time"] = 4,
            ["mine_damage_probability"] = 0.05,
            ["mine_damage_time"] = 12,
        };
}
