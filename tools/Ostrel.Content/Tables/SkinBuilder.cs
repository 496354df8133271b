using System.Globalization;
using System.Text.Json.Nodes;
using Ostrel.Content.Tables.Ships;

namespace Ostrel.Content.Tables;

/// <summary>Makes an item and a price for every paint scheme of skins.tsv.</summary>
public static class SkinBuilder
{
    public static void Build(Dataset data, Items items, PropertyBook properties, Report report)
    {
        var source = data.Take("skins");
        var ships = data["ship"];
        var decorations = data.Add(Table.Define("ship_decoration", "id:id price_bundle_id:>price_bundle"));
        foreach (var row in source.Rows)
        {
            var skin = new Fields(source, row, report);
            var (id, key, only) = (skin.Int("id"), skin.Text("keyname"), skin.Text("ship"));
            var ship = ships.Rows.Find(r => ships.Get(r, "keyname") == only);
            if (only.Length > 0 && ship is null) report.Error(row.At, $"there is no ship \"{only}\"");
            var effect = new JsonObject
            {
                ["type"] = ship is null ? "CommonDecoration" : "ExclusiveDecoration",
                ["exclusiveShipId"] = ship is null ? 0 : long.Parse(ships.Get(ship, "id"), CultureInfo.InvariantCulture),
                ["flat_type"] = 0,
                ["recycle_items"] = new JsonArray(),
                ["properties"] = Modifiers(skin, properties),
            };
            items.Catalogue.Add(
                row.At, ("id", id), ("keyname", key), ("name", $"skin_{key}"), ("sub_family_id", "consumable_decoration"), ("quality_id", skin.Text("quality")),
                ("sort", id), ("icon", key), ("detail", "skin_detail"), ("effect", effect.ToJsonString()), ("attributes", "{}"), ("extend", skin.Int("material")),
                ("buy_limit", 1), ("resource", key));
            var price = skin.Text("price").Split('*');
            items.AddCost(row.At, id, price[0], long.Parse(price[^1], CultureInfo.InvariantCulture));
            decorations.Add(row.At, ("id", id), ("price_bundle_id", items.AddPrice(row.At, id, key, price[0], long.Parse(price[^1], CultureInfo.InvariantCulture))));
        }
    }

    private static JsonArray Modifiers(Fields skin, PropertyBook properties)
    {
        var modifiers = new JsonArray();
        foreach (var modifier in skin.Text("modifiers").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var sign = modifier.IndexOfAny(['+', '-']);
            modifiers.Add(new JsonObject
            {
                ["type"] = "ratio",
                ["value"] = int.Parse(modifier[sign..], CultureInfo.InvariantCulture) / 100.0,
                ["propertyId"] = long.Parse(properties.IdOf(skin.At, modifier[..sign]), CultureInfo.InvariantCulture),
            });
        }

        return modifiers;
    }
}
