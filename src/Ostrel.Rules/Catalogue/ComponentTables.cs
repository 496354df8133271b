/*
 * Attaches options, prices, exchange costs, recovery yields and ship property values to items and
 * bundles that are looked up by id. Read runs the private readers and needs the catalogue's items
 * in place beforehand. Rows that name an unknown item or bundle are skipped, some with a log
 * entry, whereas a duplicate bundle or property id makes ToDictionary throw and ends the load.
 */
using System.Globalization;
using Orvanta.Common.Battle;

namespace Ostrel.Rules.Catalogue;

/// <summary>Reads prices, options, and what components do to ships.</summary>
internal static class ComponentTables
{
    public static void Read(TableSource rows, ItemCatalogue catalogue)
    {
        ReadOptions(rows, catalogue);
        ReadPrices(rows, catalogue);
        ReadExchanges(rows, catalogue);
        // Must be set before the loop below, because ReadValues looks up each property number in
        // it.
        catalogue.Properties = rows("SelectAllComponentPropertyType").Select(ShipProperty.Read).ToDictionary(property => property.Id);
        catalogue.PropertiesByKey = catalogue.Properties.Values.ToDictionary(property => property.KeyName);
        // Item.ComponentProperties is built from these values on first use and then kept, so
        // nothing may read it before this loop ends.
        foreach (IRow row in rows("SelectAllComponentProperties"))
        {
            if (catalogue.Items.TryGetValue(row.GetInt("id"), out Item? item))
                ReadValues(item, row.Text("property_values"), catalogue);
            else
                Log.Default.InfoFormat("Item Id not found: {0}", row.GetInt("id"));
        }
    }

    private static void ReadOptions(TableSource rows, ItemCatalogue catalogue)
    {
        var keys = rows("SelectAllItemOptionTypes").ToDictionary(row => row.GetInt("Id"), row => row.Text("KeyName"));
        // An unknown item is passed over without a log entry, but a second row for the same item
        // and option makes AddOption throw.
        foreach (IRow row in rows("SelectAllItemOptionProperties"))
            catalogue
                .Items.GetValueOrDefault(row.GetInt("ItemProtoId"))
                ?.AddOption(keys.Get(row.GetInt("OptionTypeId")), row.GetInt("Value"));
    }

    private static void ReadPrices(TableSource rows, ItemCatalogue catalogue)
    {
        catalogue.Bundles = rows("SelectAllBundles").Select(Bundle.Read).ToDictionary(bundle => bundle.Id);
        foreach (Price price in rows("SelectAllPrices").Select(Price.Read))
        {
            if (catalogue.Bundles.TryGetValue(price.BundleId, out Bundle? bundle))
                bundle.Prices.Add(price);
            else
                Log.Default.WarnFormat("no bundle {0} price id:{1}", price.BundleId, price.Id);
        }
    }

    /// <summary>What making an item costs, and what giving it back yields.</summary>
    private static void ReadExchanges(TableSource rows, ItemCatalogue catalogue)
    {
        // Each row is stored both ways: with target 10 and cost item 20, item 10 gets a price in
        // item 20, and item 20 lists 10 as a target. A missing target is logged, yet the cost item
        // still lists its id.
        foreach (IRow row in rows("SelectAllExchangeInfo"))
        {
            (long target, long cost) = (row.GetInt("TargetItemId"), row.GetInt("ItemId"));
            if (Find(target) is { } item)
                item.SyntheticPrices.Add(new Price { ItemId = cost, PriceValue = row.GetInt("Value") });
            Find(cost)?.AddExchangTarget(target);
        }
        // A later row for the same item and gain replaces the earlier one, while the prices above
        // pile up in a list.
        foreach (IRow row in rows("SelectAllRecoveryInfo"))
            if (catalogue.Items.TryGetValue(row.GetInt("ItemId"), out Item? item))
                item.RecoveryDictionary[row.GetInt("GainItemId")] = row.GetInt("Value");

        Item? Find(long id)
        {
            if (catalogue.Items.TryGetValue(id, out Item? item))
                return item;
            Log.Default.ErrorFormat("no Item  {0}", id);
            return null;
        }
    }

    /// <summary>Values are written as "3-12.5,7--2": property 3 gets 12.5, property 7 gets -2.</summary>
    private static void ReadValues(Item item, ReadOnlySpan<char> text, ItemCatalogue catalogue)
    {
        foreach (Range range in text.Split(','))
        {
            ReadOnlySpan<char> pair = text[range];
            // Only the first dash separates, so "7--2" is cut at index 1 and leaves "-2" as the
            // value.
            int dash = pair.IndexOf('-');
            // An empty piece gives -1 and a leading dash gives 0; both are skipped, so empty text
            // sets nothing.
            if (dash < 1)
                continue;
            ShipProperty property = catalogue.Properties.Get(long.Parse(pair[..dash], CultureInfo.InvariantCulture));
            item.ComponentPropertiesById[property.Id] = new ComponentProperty(
                property,
                item.Id,
                double.Parse(pair[(dash + 1)..], CultureInfo.InvariantCulture)
            );
        }
    }
}
