/*
 * Turns each row of the skins table into a catalogue item, its cost and a ship_decoration row that
 * ties the item to its price bundle. The ship table and the currencies in the item catalogue must
 * be filled before Build runs, as it looks up ids in both. Modifiers makes the property bonuses
 * that go into the item's effect.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Ostrel.Content.Tables.Ships;

namespace Ostrel.Content.Tables;

/// <summary>Makes an item and a price for every paint scheme of skins.tsv.</summary>
public static class SkinBuilder
{
    public static void Build(Dataset data, Items items, PropertyBook properties, Report report)
    {
        Table source = data.Take("skins");
        Table decorations = data.Add(Table.Define("ship_decoration", "id:id price_bundle_id:>price_bundle"));
        foreach (Row row in source.Rows)
        {
            var skin = new Fields(source, row, report);
            (int id, string key, string only) = (skin.Int("id"), skin.Text("keyname"), skin.Text("ship"));
            // An empty ship name means a skin for all ships. An unknown name is reported, yet the
            // row goes on as a common skin, so that errors further down are found in the same run.
            long? ship = data["ship"].FindId(only);
            if (only.Length > 0 && ship is null)
                report.Error(row.At, $"there is no ship \"{only}\"");
            (string currency, long amount) = ItemList.ParsePrice(row.At, skin.Text("price"));
            // A second copy of a ship's own skin is of no use, and gives half its price back.
            JsonArray refund = ship is null ? [] : [new JsonArray(items.Catalogue.FindId(currency), amount / 2)];
            // Without a ship the exclusive id is 0 and the refund list empty. The refund is a
            // whole number rounded down: a price of 75 gives back 37.
            var effect = new JsonObject
            {
                ["type"] = ship is null ? "CommonDecoration" : "ExclusiveDecoration",
                ["exclusiveShipId"] = ship ?? 0,
                ["flat_type"] = 0,
                ["recycle_items"] = refund,
                ["properties"] = Modifiers(skin, properties),
            };
            // The effect is stored as JSON text because table cells are strings.
            items.Catalogue.Add(
                row.At,
                ("id", id),
                ("keyname", key),
                ("name", $"skin_{key}"),
                ("sub_family_id", "consumable_decoration"),
                ("quality_id", skin.Text("quality")),
                ("sort", id),
                ("icon", key),
                ("detail", "skin_detail"),
                ("effect", effect.ToJsonString()),
                ("attributes", "{}"),
                ("extend", skin.Int("material")),
                ("buy_limit", 1),
                ("resource", key)
            );
            items.AddCost(row.At, id, currency, amount);
            // AddPrice runs while the arguments are evaluated, so the bundle exists before the row
            // that refers to it.
            decorations.Add(row.At, ("id", id), ("price_bundle_id", items.AddPrice(row.At, id, key, currency, amount)));
        }
    }

    /// <summary>
    /// Modifiers are parted by blanks; an empty cell gives an empty array, not null.
    /// </summary>
    private static JsonArray Modifiers(Fields skin, PropertyBook properties)
    {
        var modifiers = new JsonArray();
        foreach (string modifier in skin.Text("modifiers").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            (string property, double percent) = Percent.Parse(skin.At, modifier);
            // IdOf gives the id as text while the effect holds a number, hence the parse, which
            // throws on anything but a whole number.
            modifiers.Add(
                new JsonObject
                {
                    ["type"] = "ratio",
                    ["value"] = percent,
                    ["propertyId"] = long.Parse(properties.IdOf(skin.At, property), CultureInfo.InvariantCulture),
                }
            );
        }

        return modifiers;
    }
}
