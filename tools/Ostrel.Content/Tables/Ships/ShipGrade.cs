/*
 * Holds the strength, costs and limits that ships of one grade share, keyed by the grade number.
 */
namespace Ostrel.Content.Tables.Ships;

/// <summary>A row of ship_grades.tsv.</summary>
public sealed record ShipGrade(
    int Grade,
    double Strength,
    int ShipExperience,
    int ShipGold,
    int PartExperience,
    int PartGold,
    int Accessories,
    int Stations,
    int RepairGold
)
{
    /// <summary>
    /// Ship.ReadAll reports a ship whose grade has no row here. Two rows with the same grade make
    /// ToDictionary throw.
    /// </summary>
    public static Dictionary<int, ShipGrade> ReadAll(Table table, Report report) =>
        table
            .Rows.Select(row => new Fields(table, row, report))
            .Select(f => new ShipGrade(
                f.Int("grade"),
                f.Real("strength"),
                f.Int("ship_experience"),
                f.Int("ship_gold"),
                f.Int("part_experience"),
                f.Int("part_gold"),
                f.Int("accessories"),
                f.Int("stations"),
                f.Int("repair_gold")
            ))
            .ToDictionary(g => g.Grade);
}
