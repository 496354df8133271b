/*
 * Holds the factors by which ships of one class differ, read once and shared by the ships of that
 * class. Stations and Supplies stay as raw text, which ShipBuilder splits when it writes a ship.
 */
namespace Ostrel.Content.Tables.Ships;

/// <summary>A row of ship_classes.tsv.</summary>
public sealed record ShipClass(
    string Name,
    string[] Components,
    string Stations,
    double Durability,
    double Plating,
    double GunPower,
    double GunRange,
    double SecondaryPower,
    double TorpedoDamage,
    double AirDefence,
    double Radar,
    double Concealment,
    double Sonar,
    double Silence,
    double Turning,
    double Acceleration,
    double TorpedoProtection,
    double ProtectionGrowth,
    string Supplies
)
{
    /// <summary>
    /// The class name becomes the key by which Ship.ReadAll finds the class, and a repeated name
    /// makes ToDictionary throw. Components are split at single spaces, and their names must exist
    /// in Component.All, where ShipBuilder and RobotShips look them up.
    /// </summary>
    public static Dictionary<string, ShipClass> ReadAll(Table table, Report report) =>
        table
            .Rows.Select(row => new Fields(table, row, report))
            .Select(f => new ShipClass(
                f.Text("class"),
                f.Text("components").Split(' '),
                f.Text("stations"),
                f.Real("durability"),
                f.Real("plating"),
                f.Real("gun_power"),
                f.Real("gun_range"),
                f.Real("secondary_power"),
                f.Real("torpedo_damage"),
                f.Real("air_defence"),
                f.Real("radar"),
                f.Real("concealment"),
                f.Real("sonar"),
                f.Real("silence"),
                f.Real("turning"),
                f.Real("acceleration"),
                f.Real("torpedo_protection"),
                f.Real("protection_growth"),
                f.Text("supplies")
            ))
            .ToDictionary(c => c.Name);
}
