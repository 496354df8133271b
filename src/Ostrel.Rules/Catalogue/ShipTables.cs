/*
 * Builds the ship types from rows and links them to components and to the research that unlocks
 * them. Items, price bundles and sub-families must already be in the catalogue, because the ships
 * and their component places are made from them. Read then works in stages that lean on each
 * other: ships first, then the records that fit a component to a ship, then the unlocks that refer
 * to those records by id. Some broken references are skipped or logged, while others throw a
 * FormatException and end the load.
 */
using Orvanta.Common.Battle;

namespace Ostrel.Rules.Catalogue;

/// <summary>Reads the ship types, the components they can carry, and what has to be researched before what.</summary>
internal static class ShipTables
{
    private static readonly string[] s_destroyer = ["motor", "detect", "body", "gun", "torpedo", "depth_charge", "anti_gun"];
    private static readonly string[] s_submarine = ["motor", "detect", "body", "gun", "torpedo", "mine", "anti_gun"];
    private static readonly string[] s_cruiser = ["motor", "detect", "body", "gun", "vice_gun", "torpedo", "anti_gun"];
    private static readonly string[] s_carrier =
    [
        "motor",
        "torpedo_airplane",
        "bomber_airplane",
        "fighter_airplane",
        "detect",
        "body",
        "vice_gun",
        "anti_gun",
        "airplane_controller",
    ];

    public static void Read(TableSource rows, ItemCatalogue catalogue)
    {
        var ships = new List<ShipProto>();
        // A ship takes its names from the item of the same id. Without that item the row is logged
        // and skipped; with an item that has no key name it is skipped silently.
        foreach (IRow row in rows("SelectShips"))
        {
            long id = row.GetInt("piShipId");
            if (!catalogue.Items.TryGetValue(id, out Item? item))
                Log.Default.ErrorFormat("no ship item{0}", id);
            else if (item.KeyName.Length > 0)
                ships.Add(new ShipProto(catalogue, item, row));
        }
        catalogue.Ships = [.. ships.Order(ShipOrder.Instance)];
        // Only enabled ships count, and with none of them the maximum is 0 instead of an
        // exception.
        catalogue.MaxStars = ships.Where(ship => ship.IsEnabled).Select(ship => ship.Stars).DefaultIfEmpty().Max();
        catalogue.ShipsById = ships.ToDictionary(ship => ship.ShipProtoId);
        catalogue.ComponentTypes = ReadComponentTypes(catalogue);
        // This fills EquipInfos, which both unlock readers search, so it has to run before them
        // and after ShipsById is set.
        ReadComponents(rows, catalogue);
        ReadShipUnlocks(rows, catalogue);
        ReadComponentUnlocks(rows, catalogue);
    }

    private static Dictionary<long, IReadOnlyList<SubFamily>> ReadComponentTypes(ItemCatalogue catalogue)
    {
        (string Class, string[] Places)[] classes =
        [
            ("destroyer", s_destroyer),
            ("submarine", s_submarine),
            ("battleship", s_cruiser),
            ("cruiser", s_cruiser),
            ("carrier", s_carrier),
        ];
        // Keyed by the sub-family id of the ship class, with the places in the order of the
        // arrays. Battleships share the cruiser's places. One missing key name stops the whole
        // load.
        return classes.ToDictionary(c => Find(c.Class).Id, c => (IReadOnlyList<SubFamily>)[.. c.Places.Select(Find)]);

        SubFamily Find(string key) =>
            catalogue.SubFamiliesByKey.TryGetValue(key, out SubFamily? subFamily)
                ? subFamily
                : throw new FormatException($"no sub-family is named {key}");
    }

    private static void ReadComponents(TableSource rows, ItemCatalogue catalogue)
    {
        // Records stay here even when their ship or item is unknown, so later lookups have to
        // check those again.
        catalogue.EquipInfos = rows("SelectAllItemEquipInfo").Select(ItemEquipInfo.Read).ToDictionary(info => info.Id);
        foreach (ItemEquipInfo info in catalogue.EquipInfos.Values)
        {
            if (!catalogue.ShipsById.TryGetValue(info.ShipProtoId, out ShipProto? ship))
                continue;
            if (catalogue.Items.TryGetValue(info.ItemProtoId, out Item? item))
            {
                // AddComponent widens the ship's best and worst values from the item's properties
                // at this moment, so the properties must be loaded by now.
                ship.AddComponent(item, info.IsInitial);
                item.EquipTargetShips.Add(ship.ShipProtoId);
            }
            else
            {
                Log.Default.ErrorFormat("ItemEquipInfo.ItemProtoId is not found: {0}", info.ItemProtoId);
            }
        }
    }

    private static void ReadShipUnlocks(TableSource rows, ItemCatalogue catalogue)
    {
        foreach (IRow row in rows("SelecShipUnlokInfo"))
        {
            ShipProto ship = catalogue.ShipsById.Get(row.GetInt("ShipProtoId"));
            // This is the id of a fitting record, not of an item. If record 900 fits item 40 to
            // ship 3, a row for ship 5 with 900 means that ship 5 needs item 40 researched on ship
            // 3.
            long component = row.GetInt("UnlockByComponentId");
            // An unlock is kept only if the record and its ship exist and both ships stand in the
            // same nation's research line.
            if (
                !catalogue.EquipInfos.TryGetValue(component, out ItemEquipInfo? info)
                || !catalogue.ShipsById.TryGetValue(info.ShipProtoId, out ShipProto? earlier)
            )
                Log.Default.ErrorFormat("{0} {1}", ship.KeyName, component);
            else if (earlier.FamilyNationId != ship.FamilyNationId)
                Log.Default.ErrorFormat("not same famil {0}  {1}", ship.KeyName, earlier.KeyName);
            else
                ship.UnlockInfos.Add(new ShipUnlockInfo(ship, earlier, component, info.ItemProtoId));
        }
    }

    private static void ReadComponentUnlocks(TableSource rows, ItemCatalogue catalogue)
    {
        foreach (IRow row in rows("SelecComponentUnlokInfo"))
        {
            long id = row.GetInt("Id");
            // Both ids in the row name fitting records. The later component must resolve to a
            // record and an item, or Get throws; an unknown earlier record is only logged.
            ItemEquipInfo component = catalogue.EquipInfos.Get(row.GetInt("ComponentId"));
            Item item = catalogue.Items.Get(component.ItemProtoId);
            if (!catalogue.EquipInfos.TryGetValue(row.GetInt("UnlockByComponentId"), out ItemEquipInfo? earlier))
                Log.Default.ErrorFormat("{0}  itemid :{1}:no equipInfo:{2}", id, item.Id, row.GetInt("UnlockByComponentId"));
            else if (earlier.ShipProtoId != component.ShipProtoId)
                Log.Default.ErrorFormat("data error ,table ship_component_unlock_prototypes,id {0},  not the same ship", id);
            else
                item.UnlockInfos.Add(new ComponentUnlockInfo(id, component.ShipProtoId, item, catalogue.Items.Get(earlier.ItemProtoId)));
        }
    }
}
