using Orvanta.Common.Battle;

namespace Ostrel.Rules.Catalogue;

/// <summary>Reads the ship types, the components they can carry, and what has to be researched before what.</summary>
internal static class ShipTables
{
    private static readonly string[] Destroyer = ["motor", "detect", "body", "gun", "torpedo", "depth_charge", "anti_gun"];
    private static readonly string[] Submarine = ["motor", "detect", "body", "gun", "torpedo", "mine", "anti_gun"];
    private static readonly string[] Cruiser = ["motor", "detect", "body", "gun", "vice_gun", "torpedo", "anti_gun"];
    private static readonly string[] Carrier =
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
        foreach (var row in rows("SelectShips"))
        {
            var id = row.GetInt("piShipId");
            if (!catalogue.Items.TryGetValue(id, out var item))
                Log.Default.ErrorFormat("no ship item{0}", id);
            else if (item.KeyName.Length > 0)
                ships.Add(new ShipProto(catalogue, item, row));
        }
        catalogue.Ships = [.. ships.Order(ShipOrder.Instance)];
        catalogue.MaxStars = ships.Where(ship => ship.IsEnabled).Select(ship => ship.Stars).DefaultIfEmpty().Max();
        catalogue.ShipsById = ships.ToDictionary(ship => ship.ShipProtoId);
        catalogue.ComponentTypes = ReadComponentTypes(catalogue);
        ReadComponents(rows, catalogue);
        ReadShipUnlocks(rows, catalogue);
        ReadComponentUnlocks(rows, catalogue);
    }

    private static Dictionary<long, IReadOnlyList<SubFamily>> ReadComponentTypes(ItemCatalogue catalogue)
    {
        (string Class, string[] Places)[] classes =
        [
            ("destroyer", Destroyer),
            ("submarine", Submarine),
            ("battleship", Cruiser),
            ("cruiser", Cruiser),
            ("carrier", Carrier),
        ];
        return classes.ToDictionary(c => Find(c.Class).Id, c => (IReadOnlyList<SubFamily>)[.. c.Places.Select(Find)]);

        SubFamily Find(string key) =>
            catalogue.SubFamiliesByKey.TryGetValue(key, out var subFamily)
                ? subFamily
                : throw new FormatException($"no sub-family is named {key}");
    }

    private static void ReadComponents(TableSource rows, ItemCatalogue catalogue)
    {
        catalogue.EquipInfos = rows("SelectAllItemEquipInfo").Select(ItemEquipInfo.Read).ToDictionary(info => info.Id);
        foreach (var info in catalogue.EquipInfos.Values)
        {
            if (!catalogue.ShipsById.TryGetValue(info.ShipProtoId, out var ship))
                continue;
            if (catalogue.Items.TryGetValue(info.ItemProtoId, out var item))
            {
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
        foreach (var row in rows("SelecShipUnlokInfo"))
        {
            var ship = catalogue.ShipsById.Get(row.GetInt("ShipProtoId"));
            var component = row.GetInt("UnlockByComponentId");
            if (
                !catalogue.EquipInfos.TryGetValue(component, out var info)
                || !catalogue.ShipsById.TryGetValue(info.ShipProtoId, out var earlier)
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
        foreach (var row in rows("SelecComponentUnlokInfo"))
        {
            var id = row.GetInt("Id");
            var component = catalogue.EquipInfos.Get(row.GetInt("ComponentId"));
            var item = catalogue.Items.Get(component.ItemProtoId);
            if (!catalogue.EquipInfos.TryGetValue(row.GetInt("UnlockByComponentId"), out var earlier))
                Log.Default.ErrorFormat("{0}  itemid :{1}:no equipInfo:{2}", id, item.Id, row.GetInt("UnlockByComponentId"));
            else if (earlier.ShipProtoId != component.ShipProtoId)
                Log.Default.ErrorFormat("data error ,table ship_component_unlock_prototypes,id {0},  not the same ship", id);
            else
                item.UnlockInfos.Add(new ComponentUnlockInfo(id, component.ShipProtoId, item, catalogue.Items.Get(earlier.ItemProtoId)));
        }
    }
}
