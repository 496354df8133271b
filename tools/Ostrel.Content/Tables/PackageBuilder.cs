/*
 * Writes one item_package row for each item in a package. Build reads the item list of a row with
 * ItemList.Parse and adds the components that ComponentsFor picks by the grades in the row. The
 * ship and ship_component_level tables must therefore be filled before Build runs.
 */
namespace Ostrel.Content.Tables;

/// <summary>Spreads the contents of item_packages.tsv over a row for each item.</summary>
public static class PackageBuilder
{
    public static void Build(Dataset data, Report report)
    {
        Table source = data.Take("item_packages");
        Table contents = data.Add(
            Table.Define("item_package", "id:id target_item_id:>player_item item_id:>player_item item_value:int item_duration")
        );
        foreach (Row row in source.Rows)
        {
            // Null means an entry that cannot be read, and the whole package is then left out. An
            // empty cell gives an empty list, so a package may consist of components alone.
            if (ItemList.Parse(source.Get(row, "items")) is not { } parts)
            {
                report.Error(row.At, $"\"{source.Get(row, "items")}\" is no item list");
                continue;
            }

            parts.AddRange(ComponentsFor(data, source.Get(row, "components")));
            foreach (ItemList.Part part in parts)
            {
                // The ids run on through the whole table and do not start again with each package.
                contents.Add(
                    row.At,
                    ("id", contents.Rows.Count + 1),
                    ("target_item_id", source.Get(row, "package")),
                    ("item_id", part.Item),
                    ("item_value", part.Count),
                    ("item_duration", part.Duration)
                );
            }
        }
    }

    /// <summary>All components that are researched for ships of some grades.</summary>
    private static IEnumerable<ItemList.Part> ComponentsFor(Dataset data, string grades)
    {
        // Grades are compared as text with the "stars" cell, parted by a comma and a space: "4, 5"
        // picks ships of either grade. An empty cell matches no ship that has a grade.
        Table ships = data["ship"];
        string[] chosen = grades.Split(", ");
        var ids = ships.Rows.Where(ship => chosen.Contains(ships.Get(ship, "stars"))).Select(ship => ships.Get(ship, "id")).ToHashSet();
        Table components = data["ship_component_level"];
        // Each matching row counts as one piece, with no duration.
        return components
            .Rows.Where(component => ids.Contains(components.Get(component, "ship_id")))
            .Select(component => new ItemList.Part(components.Get(component, "component_id"), "1", ""));
    }
}
