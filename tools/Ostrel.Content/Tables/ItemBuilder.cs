/*
 * Fills the item catalogue from the rows of the "items" table. For each row Build adds a catalogue
 * entry, an item_option row if the item has a value, and a cost through Items.AddCost if it has a
 * price. AddRatings then appends one hidden item for each row of "ship_ratings" and writes its
 * properties to "component_property", a table that is looked up here and not defined.
 */
using Ostrel.Content.Tables.Ships;

namespace Ostrel.Content.Tables;

/// <summary>
/// Adds the items of items.tsv. An item that is shown has the texts "item_KEY" and "item_KEY_detail" and, unless its row says
/// otherwise, the icon KEY. Rating items list the properties behind the rated attributes of a ship.
/// </summary>
public static class ItemBuilder
{
    /// <summary>
    /// Rating ids are this number plus the row's position in ship_ratings, so the third row gets
    /// 903. Moving or removing a row changes the ids of those after it, and an id in items.tsv must
    /// not fall in the same range.
    /// </summary>
    private const int FirstRatingItem = 901;

    public static void Build(Dataset data, Items items, PropertyBook properties, Report report)
    {
        Table source = data.Take("items");
        Table options = data.Add(Table.Define("item_option", "id:id item_id:>player_item option_type_id:>item_option_type value:int"));
        foreach (Row row in source.Rows)
        {
            var item = new Fields(source, row, report);
            string key = item.Text("keyname");
            // An empty cell reads as 0, so an item is shown unless its row says otherwise.
            bool shown = item.Int("hide") == 0;
            items.Catalogue.Add(
                row.At,
                ("id", item.Text("id")),
                ("keyname", key),
                ("name", shown ? $"item_{key}" : ""),
                ("sub_family_id", item.Text("sub_family")),
                ("quality_id", item.Text("quality")),
                ("sort", item.Text("id")),
                ("icon", item.Text("icon") is { Length: > 0 } icon ? icon : key),
                ("detail", shown ? $"item_{key}_detail" : ""),
                ("effect", item.Text("effect")),
                ("attributes", item.Text("attributes") is { Length: > 0 } attributes ? attributes : "{}"),
                ("hide", item.Int("hide"))
            );
            // An empty or zero value gives no option. The option borrows the item's id, which
            // works because an item gets at most one.
            if (item.Int("value") > 0)
                options.Add(row.At, ("id", item.Text("id")), ("item_id", key), ("option_type_id", "value"), ("value", item.Int("value")));
            // ParsePrice takes exactly one entry without a duration. Anything else throws a
            // ContentException, while a bad number cell goes to the report and reading goes on.
            if (item.Text("price") is { Length: > 0 } price)
            {
                (string currency, long amount) = ItemList.ParsePrice(row.At, price);
                items.AddCost(row.At, key, currency, amount);
            }
        }

        AddRatings(data, items, properties);
    }

    private static void AddRatings(Dataset data, Items items, PropertyBook properties)
    {
        Table ratings = data.Take("ship_ratings");
        foreach (Row row in ratings.Rows)
        {
            (int id, string attribute) = (FirstRatingItem + ratings.Rows.IndexOf(row), ratings.Get(row, "attribute"));
            items.Catalogue.Add(
                row.At,
                ("id", id),
                ("keyname", $"rating_{attribute}"),
                ("sub_family_id", attribute),
                ("attributes", "{}"),
                ("hide", 1)
            );
            var keys = new Values();
            // Only the names come from the row; each gets the value 0. They must be parted by
            // single spaces, because Split keeps empty parts and would make a key of them.
            foreach (string property in ratings.Get(row, "properties").Split(' '))
                keys[property] = 0;
            data["component_property"].Add(row.At, ("item_id", id), ("property_values", properties.Write(row.At, keys)));
        }
    }
}
