/*
 * Works out a carrier's deck and aircraft figures as property values, from the ship's grade, its
 * "planes" trait and a refit factor. Deck counts squadrons and planes, while TorpedoPlanes,
 * Bombers and Fighters describe one kind of plane and pass through Plane, which adds the
 * properties that the kinds share. A refit of 1 leaves the base figures; a higher one multiplies
 * damage and durability and divides supply and loading times.
 */
namespace Ostrel.Content.Tables.Ships;

/// <summary>A carrier's deck and squadrons. The grade says how many are on deck, and how many wait in the garage.</summary>
internal static class PlaneValues
{
    private const int PlanesInSquadron = 4;

    /// <summary>
    /// ShipCheck reports more than two squadrons of a kind on deck, so a further step here needs
    /// that limit raised too.
    /// </summary>
    private static int TorpedoSquadrons(Ship ship) => ship.Grade.Grade >= 7 ? 2 : 1;

    /// <summary>
    /// Bombers get their second squadron earlier: grades 5 and 6 have two of bombers and one of
    /// torpedo planes.
    /// </summary>
    private static int BomberSquadrons(Ship ship) => ship.Grade.Grade >= 5 ? 2 : 1;

    /// <summary>Of each kind.</summary>
    private static int Reserve(Ship ship) => ship.Grade.Grade >= 7 ? 3 : 2;

    /// <summary>
    /// The teams count deck and reserve together, the arrays only the deck, so the garage is the
    /// difference. Grade 5 has 1 + 2 torpedo and 2 + 2 bomber teams, which makes 7 * 4 = 28 planes.
    /// </summary>
    public static Values Deck(Ship ship, double refit) =>
        new()
        {
            ["torpedo_airplane_teams"] = TorpedoSquadrons(ship) + Reserve(ship),
            ["bomber_airplane_teams"] = BomberSquadrons(ship) + Reserve(ship),
            ["fighter_airplane_teams"] = 0,
            ["airplane_team_size"] = PlanesInSquadron,
            ["airplane_count"] = (TorpedoSquadrons(ship) + BomberSquadrons(ship) + (2 * Reserve(ship))) * PlanesInSquadron,
            ["airplane_array_torpedo"] = TorpedoSquadrons(ship),
            ["airplane_array_bomber"] = BomberSquadrons(ship),
            ["torpedo_supply_time"] = 30 / refit,
            ["bomber_supply_time"] = 30 / refit,
            ["fighter_supply_time"] = 30 / refit,
        };

    public static Values TorpedoPlanes(Ship ship, double refit) =>
        Plane(
            "torpedo_airplane",
            ship,
            refit,
            new Values
            {
                ["torpedo_airplane_damage"] = Math.Round(1500 * ship.Grade.Strength * ship.Trait("planes") * refit),
                ["torpedo_airplane_damage_deviation"] = 0.08,
                ["torpedo_airplane_torpedo_velocity"] = 38 + ship.Grade.Grade,
                ["torpedo_airplane_range"] = 3.2,
                ["torpedo_airplane_drop_distance"] = 1.6,
                ["torpedo_airplane_bullets"] = 1,
            }
        );

    /// <summary>
    /// Penetration follows the grade alone, 70 at grade 5; a refit raises only the damage here.
    /// </summary>
    public static Values Bombers(Ship ship, double refit) =>
        Plane(
            "bomber_airplane",
            ship,
            refit,
            new Values
            {
                ["bomber_airplane_damage"] = Math.Round(1100 * ship.Grade.Strength * ship.Trait("planes") * refit),
                ["bomber_airplane_damage_deviation"] = 0.1,
                ["bomber_airplane_range"] = 60,
                ["bomber_airplane_bullets"] = 1,
                ["bomber_penetration"] = 40 + (ship.Grade.Grade * 6),
                ["bomber_fire_probability"] = 0.4,
            }
        );

    public static Values Fighters(Ship ship, double refit) => Plane("fighter_airplane", ship, refit, []);

    /// <summary>
    /// Fills the dictionary it is handed and returns that same one, so a caller must pass a fresh
    /// one. The kind becomes the prefix of the property names.
    /// </summary>
    private static Values Plane(string kind, Ship ship, double refit, Values values)
    {
        values[$"{kind}_level"] = ship.Grade.Grade;
        // Bursts of flak count in whole points: planes have so many that those of small guns don't round to nothing.
        values[$"{kind}_durability"] = Math.Round(2400 * ship.Grade.Strength * refit);
        values[$"{kind}_dodge_rate"] = 0.05;
        values[$"{kind}_velocity"] = 110 + (5 * ship.Grade.Grade);
        values[$"{kind}_turning_velocity"] = 40;
        values[$"{kind}_launch_time"] = 4;
        // Fighters get no land_time property at all, rather than a zero.
        if (kind != "fighter_airplane")
            values[$"{kind}_land_time"] = 4;
        values[$"{kind}_loading"] = 20 / refit;
        values[$"{kind}_detect_distance"] = 4;
        values[$"{kind}_hide_rate"] = 0.2;
        values[$"{kind}_attack_distance"] = kind == "torpedo_airplane" ? 3 : 0.6;
        return values;
    }
}
