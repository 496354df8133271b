/*
 * Decides which ratings and property keys are shown, from fixed lists and without reading any
 * ship's values. GetShipSynthesizedAttributeNames turns a class into ratings, and
 * PropertiesInInformationPanel turns a rating into keys; PropertiesInShipInfo goes straight from
 * class to five keys. A class without a case of its own gets the default list instead of an error,
 * as cruisers and battleships do in both class lookups, and destroyers in the compact one. Ratings
 * such as weapon, anti_gun and general have no keys and give an empty list, not null. The keys are
 * plain strings, so the compiler does not notice a misspelt one.
 */
using Ostrel.Rules.Ships;
using static Ostrel.Rules.Ships.SynthesizedAttributeName;

namespace Ostrel.Client.Ships;

/// <summary>The properties that screens show for each class of ship.</summary>
public static class ShipPropertyShowConfig
{
    /// <summary>
    /// The bare names are members of SynthesizedAttributeName, brought in by the static using. Each
    /// list starts with body and ends with general, but the middle differs: submarines have mine
    /// and no gun, carriers have vice_gun without gun or torpedo, and depth_charge comes fourth for
    /// destroyers but next to last in s_gunShip. That list is also the fallback, so "cruiser" gets
    /// its ten ratings. A new class with other ratings needs both a list here and a case in the
    /// lookup. The arrays are handed out themselves, not as copies, so a changed element would show
    /// up for all callers.
    /// </summary>
    private static readonly SynthesizedAttributeName[] s_destroyer =
        [body, gun, torpedo, depth_charge, weapon, anti_gun, detect, motor, general],
        s_submarine = [body, torpedo, mine, weapon, anti_gun, detect, motor, general],
        s_gunShip = [body, gun, vice_gun, torpedo, weapon, anti_gun, detect, motor, depth_charge, general],
        s_carrier =

        [
            body,
            vice_gun,
            weapon,
            airplane_controller,
            fighter_airplane,
            bomber_airplane,
            torpedo_airplane,
            anti_gun,
            detect,
            motor,
            general,
        ];

    /// <summary>What a class is rated by, in the order of the bars.</summary>
    public static IReadOnlyList<SynthesizedAttributeName> GetShipSynthesizedAttributeNames(string type) =>
        type switch
        {
            "destroyer" => s_destroyer,
            "submarine" => s_submarine,
            "carrier" => s_carrier,
            _ => s_gunShip,
        };

    /// <summary>The few properties of a compact panel.</summary>
    public static IReadOnlyList<string> PropertiesInShipInfo(string type) =>
        type switch
        {
            "submarine" => ["durability", "max_velocity", "torpedo_damage", "mine_damage", "oxygen_capability"],
            "carrier" => ["durability", "max_velocity", "airplane_count", "torpedo_airplane_damage", "bomber_airplane_damage"],
            _ => ["durability", "max_velocity", "gun_damage", "torpedo_damage", "depth_charge_damage"],
        };

    /// <summary>The most telling properties behind a rating; empty for a rating that has no such list.</summary>
    public static IReadOnlyList<string> PropertiesInInformationPanel(SynthesizedAttributeName attribute) =>
        attribute switch
        {
            body => ["durability", "armor_depth", "none_armor_depth", "bridge_armor_depth"],
            detect => ["radar_scan_range", "sonar_scan_range"],
            gun =>
            [
                "gun_count",
                "he_gun_damage",
                "he_gun_make_fire_probability",
                "he_gun_penetration",
                "ap_gun_damage",
                "ap_gun_make_fire_probability",
                "ap_gun_penetration",
                "gun_max_range",
                "gun_firing_rate",
                "turret_speed",
                "gun_spread_radius",
                "gun_bullet_velocity",
            ],
            vice_gun =>
            [
                "vice_gun_count",
                "vice_gun_damage",
                "vice_gun_max_range",
                "vice_gun_penetration",
                "vice_gun_firing_rate",
                "vice_turret_speed",
                "vice_gun_spread_radius",
            ],
            torpedo => ["torpedo_launcher_count", "torpedo_damage", "torpedo_range", "torpedo_long_loading", "torpedo_velocity"],
            depth_charge =>
            [
                "depth_charge_launcher_count",
                "depth_charge_count",
                "depth_charge_damage",
                "depth_charge_demission_rate",
                "depth_explosion_radius",
            ],
            mine => ["mine_ammo_count", "mine_damage", "mine_long_loading", "mine_collider_radius"],
            airplane_controller => ["airplane_count", "airplane_team_size", "torpedo_airplane_teams", "bomber_airplane_teams"],
            torpedo_airplane =>
            [
                "torpedo_airplane_damage",
                "torpedo_airplane_torpedo_velocity",
                "torpedo_airplane_durability",
                "torpedo_airplane_velocity",
                "torpedo_airplane_loading",
            ],
            bomber_airplane =>
            [
                "bomber_airplane_damage",
                "bomber_penetration",
                "bomber_airplane_range",
                "bomber_airplane_durability",
                "bomber_airplane_velocity",
                "bomber_airplane_loading",
            ],
            motor => ["max_velocity", "max_backup_velocity", "max_turning_velocity", "max_acceleration", "engine_power"],
            _ => [],
        };
}
