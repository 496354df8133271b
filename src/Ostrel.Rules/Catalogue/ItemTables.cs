/*
 * Builds the base of the catalogue: nations, qualities, families, sub-families, and the items by
 * id and by key. Read goes from the general to the particular, since a sub-family holds its family
 * object and an item holds its sub-family and quality. Items come from their own table first, then
 * each sailor row adds an item or replaces the one with the same id. ComponentTables later looks
 * items up here.
 */
using Orvanta.Common.Battle;

namespace Ostrel.Rules.Catalogue;

/// <summary>Reads the items and what classifies them.</summary>
internal static class ItemTables
{
    /// <summary>
    /// Must be the id of a row in the sub-family table. Item.IsSailor goes by key names instead of
    /// this number.
    /// </summary>
    private const long SailorSubFamily = 22;

    public static void Read(TableSource rows, ItemCatalogue catalogue)
    {
        catalogue.Nations = rows("SelectAllShipNation").Select(ShipNation.Read).ToDictionary(nation => nation.Id);
        catalogue.Qualities = rows("SelectAllQualities").Select(Qualitie.Read).ToDictionary(quality => quality.Id);
        catalogue.Families = rows("SelectAllFamilies").Select(Family.Read).ToDictionary(family => family.Id);
        catalogue.SubFamilies = rows("SelectAllSubFamilies")
            .Select(row => SubFamily.Read(row, catalogue.Families.Get(row.GetInt("FamilyId"))))
            .ToDictionary(subFamily => subFamily.Id);
        catalogue.SubFamiliesByKey = catalogue.SubFamilies.Values.ToDictionary(subFamily => subFamily.KeyName);
        // Closes the link in the other direction, so that a family also lists its sub-families.
        foreach (SubFamily subFamily in catalogue.SubFamilies.Values)
            subFamily.ParentFamily.SublFamilies.Add(subFamily);

        var items = rows("SelectAllItemProperties").Select(row => ReadItem(row, catalogue)).ToDictionary(item => item.Id);
        // Rewards and prices name a sailor by the key that his item has in the table.
        var keys = items.Values.Select(item => (item.KeyName, item.Id)).ToList();
        // Runs after the keys are copied, because a replaced item's table key would otherwise be
        // lost.
        foreach (Item sailor in rows("LoadSailorNewBieProtoTypes").Select(row => ReadSailor(row, catalogue)))
            items[sailor.Id] = sailor;
        catalogue.Items = items;
        var byKey = items.Values.ToDictionary(item => item.KeyName);
        // A sailor that replaced a table item is then found by two keys, its own "item_" key and
        // the table's, both leading to the same object. For other items this changes nothing.
        foreach ((string key, long id) in keys)
            byKey[key] = items[id];
        catalogue.ItemsByKey = byKey;
    }

    private static Item ReadItem(IRow row, ItemCatalogue catalogue)
    {
        SubFamily subFamily = catalogue.SubFamilies.Get(row.GetInt("sub_family_id"));
        // An unknown quality id gives null, not an error.
        Qualitie? quality = catalogue.Qualities.GetValueOrDefault(row.GetInt("QualityId"));
        return subFamily.ParentFamily.KeyName == "accessory" ? new Accessory(row, subFamily, quality) : new Item(row, subFamily, quality);
    }

    /// <summary>Each sailor has an item, so that it can be shown among rewards and costs.</summary>
    private static Item ReadSailor(IRow row, ItemCatalogue catalogue)
    {
        long sailor = row.GetInt("id");
        long quality = row.GetInt("quality");
        // The item's id is the sailor's number plus a fixed offset, and extend keeps the plain
        // number to lead back to the sailor.
        return new Item
        {
            Id = sailor + FixedItemIds.FirstSailor,
            Order = sailor,
            extend = sailor,
            KeyName = $"item_{sailor + FixedItemIds.FirstSailor}",
            SubFamilie = catalogue.SubFamilies.Get(SailorSubFamily),
            Name = row.Text("i18n_name"),
            NameKey = row.Text("i18n_name"),
            Detail = row.Text("i18n_detail"),
            QualityId = quality,
            Qualitie = catalogue.Qualities.GetValueOrDefault(quality),
            Icon = row.Text("born_icon"),
            AttributesText = row.Text("attributes"),
        };
    }
}
