/*
 * Writes the ships, their component versions and the research links between them into the game's
 * tables. The constructor defines the tables, and Build then takes the ships in order: AddShip
 * writes the ship, AddComponents its parts, and the values of the first versions go on to the
 * robots and to ShipCheck. Robot variants and the property table come after the loop because they
 * need what it has gathered. One id per component version serves as the key of its item,
 * equipment, properties, level and unlock.
 */
namespace Ostrel.Content.Tables.Ships;

/// <summary>Makes the tables of ship types, their components and research from ships.tsv.</summary>
public sealed class ShipBuilder
{
    /// <summary>How much better each later version of a component is.</summary>
    private const double RefitStep = 0.06;

    /// <summary>
    /// Goes into both gain_rate and gold_gain_rate of a premium ship; other ships get 0.
    /// </summary>
    private const int PremiumGain = 300;

    /// <summary>Gold that a crystal stands for where a component can be paid in either. A diamond exchanges for more.</summary>
    private const int GoldPerCrystal = 400;

    private readonly Dataset _data;
    private readonly Items _items;
    private readonly Table _ships;
    private readonly Table _equips;
    private readonly Table _componentUnlocks;
    /// <summary>
    /// Links a ship to the last hull version of a ship before it, one row for each valid entry in
    /// After.
    /// </summary>
    private readonly Table _shipUnlocks;
    /// <summary>
    /// Holds versions from the second on, since the first comes with the ship and has no price.
    /// </summary>
    private readonly Table _componentLevels;
    private readonly Table _componentProperties;
    private readonly PropertyBook _properties;
    private readonly ShipTexts _texts;
    private readonly RobotShips _robots;

    public ShipBuilder(Dataset data, Items items, PropertyBook properties, Texts texts)
    {
        (_data, _items, _properties) = (data, items, properties);
        _ships = data.Add(
            Table.Define(
                "ship",
                "id:id keyname:key stars:int nation_id:>ship_nation family_nation_id:>ship_nation status can_show"
                    + " accessory_limit:int gain_rate:int"
                    + " gold_gain_rate:int sailor_exp_gain_rate:int sailor_prof_gain_rate:int min_room_level:int max_room_level:int repair_rate:int"
                    + " attributes:json minor_type:int features:label abstract:label price_bundle_id:>price_bundle allow_equipped_sailors:[int]"
                    + " consume_limit:[[player_item]] consume_init:[[player_item]]"
            )
        );
        _equips = data.Add(Table.Define("item_equip", "id:id ship_id:>ship item_id:>player_item sort:int status"));
        _componentUnlocks = data.Add(Table.Define("ship_component_unlock", "id:id equip_id:>item_equip unlock_by_equip_id:>item_equip"));
        _shipUnlocks = data.Add(Table.Define("ship_unlock", "id:id ship_id:>ship unlock_by_equip_id:>item_equip"));
        _componentLevels = data.Add(
            Table.Define("ship_component_level", "id:id ship_id:>ship component_id:>player_item level:int price_bundle_id:>price_bundle")
        );
        _componentProperties = data.Add(Table.Define("component_property", "item_id:id property_values"));
        _texts = new ShipTexts(texts);
        _robots = new RobotShips(data);
    }

    /// <returns>Each ship with the values that it is delivered with.</returns>
    public List<(Ship Ship, Values Values)> Build(IReadOnlyList<Ship> ships, Report report)
    {
        // The first ship with a key wins; without DistinctBy a repeated key would make
        // ToDictionary throw.
        var byKey = ships.DistinctBy(s => s.Key).ToDictionary(s => s.Key);
        var delivered = new List<(Ship, Values)>();
        foreach (Ship ship in ships)
        {
            // Counts the ships earlier in the list with the same nation, class and grade, so the
            // first gets 0 and the second 1. It becomes minor_type, which means that reordering
            // ships.tsv can change it.
            int rivals = ships.TakeWhile(s => s != ship).Count(s => (s.Nation, s.Class, s.Grade) == (ship.Nation, ship.Class, ship.Grade));
            AddShip(ship, rivals);
            Values values = AddComponents(ship);
            delivered.Add((ship, values));
            _robots.Add(ship, values, _properties);
            ShipCheck.Check(ship, values, report);
            foreach (string after in ship.After)
            {
                // A wrong entry is reported and gives no unlock row, while the ship itself and its
                // other links stay.
                if (!byKey.TryGetValue(after, out Ship? earlier))
                    report.Error(ship.At, $"after: there is no ship \"{after}\"");
                else if (earlier.Nation != ship.Nation || !IsBelow(earlier, ship))
                    report.Error(ship.At, $"after: {after} is no lower ship of the same nation");
                else
                    _shipUnlocks.Add(
                        ship.At,
                        ("id", _shipUnlocks.Rows.Count + 1),
                        ("ship_id", ship.Id),
                        ("unlock_by_equip_id", LastHull(earlier))
                    );
            }
        }

        // Variants look up their template in the ship table, so all ships must have been added
        // before.
        _robots.AddVariants(_data.Take("robot_ships"), _ships, _properties, report);
        // Comes last because the greatest values are complete only when the components of all
        // ships have been written.
        _properties.AddTable(_data);
        return delivered;
    }

    /// <summary>Research leads upwards; a line of another class may start at the same grade.</summary>
    private static bool IsBelow(Ship earlier, Ship later) =>
        earlier.Grade.Grade < later.Grade.Grade || (earlier.Grade == later.Grade && earlier.Class != later.Class && earlier.Id < later.Id);

    /// <summary>
    /// The next ship opens with the final version of the hull, not the first. The id fits
    /// item_equip because AddComponent takes its ids from IdOn too.
    /// </summary>
    private static long LastHull(Ship ship) => Component.All["body"].IdOn(ship, Component.All["body"].VersionsOn(ship));

    /// <summary>
    /// Writes the price, the catalogue item and the ship row under the same ship id. Research
    /// experience is charged only when the ship follows another one, so a first ship costs none.
    /// </summary>
    private void AddShip(Ship ship, int minorType)
    {
        (string currency, long amount) = ship.IsPremium ? ItemList.ParsePrice(ship.At, ship.Price) : ("gold", ship.Grade.ShipGold);
        long bundle = _items.AddPrice(ship.At, ship.Id, ship.Key, currency, amount);
        if (ship.After.Length > 0)
            _items.AddCost(ship.At, ship.Id, "battle_experience", ship.Grade.ShipExperience);
        // Whole-number division groups the grades by three for quality: 1 to 3 give 1, 4 to 6 give
        // 2, 7 to 9 give 3 and 10 gives 4. Premium ships stand above these with 5.
        _items.Catalogue.Add(
            ship.At,
            ("id", ship.Id),
            ("keyname", ship.Key),
            ("name", $"ship_{ship.Key}"),
            ("sub_family_id", ship.Class.Name),
            ("quality_id", ship.IsPremium ? 5 : (ship.Grade.Grade + 2) / 3),
            ("sort", ship.Grade.Grade),
            ("icon", ship.Key),
            ("detail", _texts.AddFacts(ship)),
            ("attributes", "{}")
        );
        // Entries are separated by "; " and their parts by ", ". The initial supplies keep the
        // first part of each entry behind a 0, so "a, b; c, d" becomes "0, a; 0, c".
        string supplies = ship.Class.Supplies;
        // Rooms reach one level above the grade but stop at 10, so grade 6 may enter 6 to 7 and
        // grade 10 only 10. Of the stations of the class, the grade opens the first few in their
        // written order, so that order matters.
        _ships.Add(
            ship.At,
            ("id", ship.Id),
            ("keyname", ship.Key),
            ("stars", ship.Grade.Grade),
            ("nation_id", ship.Nation),
            ("family_nation_id", ship.Nation),
            ("status", "enabled"),
            ("can_show", "yes"),
            ("accessory_limit", ship.Grade.Accessories),
            ("gain_rate", ship.IsPremium ? PremiumGain : 0),
            ("gold_gain_rate", ship.IsPremium ? PremiumGain : 0),
            ("sailor_exp_gain_rate", 1000),
            ("sailor_prof_gain_rate", 1000),
            ("min_room_level", ship.Grade.Grade),
            ("max_room_level", Math.Min(10, ship.Grade.Grade + 1)),
            ("repair_rate", ship.Grade.RepairGold),
            ("attributes", "{}"),
            ("minor_type", minorType),
            ("features", _texts.AddFeatures(ship)),
            ("abstract", $"role_{ship.Class.Name}"),
            ("price_bundle_id", bundle),
            ("allow_equipped_sailors", string.Join(", ", ship.Class.Stations.Split(", ").Take(ship.Grade.Stations))),
            ("consume_limit", supplies),
            ("consume_init", string.Join("; ", supplies.Split("; ").Select(s => "0, " + s.Split(", ")[0])))
        );
    }

    /// <summary>Adds all versions of the ship's components and gives the values of the ship as it is delivered.</summary>
    private Values AddComponents(Ship ship)
    {
        var delivered = new Values();
        foreach (Component component in ship.Class.Components.Select(name => Component.All[name]).Where(c => c.FitsOn(ship)))
        {
            for (int version = 1; version <= component.VersionsOn(ship); version++)
            {
                // The first version has factor 1 and the third 1 + 0.06 * 2 = 1.12; the steps add
                // up and do not compound.
                Values values = ShipValues.Of(component.Name, ship, 1 + (RefitStep * (version - 1)));
                AddComponent(ship, component, version, values);
                // Later versions are written to the tables but must not reach the delivered
                // values, which describe the ship before any research.
                if (version > 1)
                    continue;
                foreach ((string property, double value) in values)
                    delivered.Add(property, value);
            }
        }

        return delivered;
    }

    private void AddComponent(Ship ship, Component component, int version, Values values)
    {
        long id = component.IdOn(ship, version);
        string key = $"{ship.Key}_{component.Name}_{version}";
        // The name's ending decides this, so a new kind of plane needs the same ending to get a
        // prefab. The grade picks the model by whole-number division: 2 to 5 give 1, 6 to 9 give 2
        // and 10 gives 3.
        bool isPlane = component.Name.EndsWith("_airplane", StringComparison.Ordinal);
        _items.Catalogue.Add(
            ship.At,
            ("id", id),
            ("keyname", key),
            ("name", $"component_{component.Name}_{version}"),
            ("sub_family_id", component.Name),
            ("quality_id", version),
            ("sort", component.Code),
            ("icon", component.Name),
            ("detail", $"component_{component.Name}_detail"),
            ("attributes", "{}"),
            ("prefab", isPlane ? $"{component.Name}_{(ship.Grade.Grade + 2) / 4}" : "")
        );
        // Write also records the greatest values, so the rating bars take in refitted versions as
        // well as delivered ones.
        _componentProperties.Add(ship.At, ("item_id", id), ("property_values", _properties.Write(ship.At, values)));
        // The sort keeps the versions of a component together while there are fewer than ten: code
        // 3 in version 2 sorts as 32.
        _equips.Add(
            ship.At,
            ("id", id),
            ("ship_id", ship.Id),
            ("item_id", id),
            ("sort", (component.Code * 10) + version),
            ("status", version == 1 ? "initial" : "research")
        );
        // The first version is fitted from the start and needs no cost, level or unlock.
        if (version == 1)
            return;

        _items.AddCost(ship.At, id, "battle_experience", ship.Grade.PartExperience * (version - 1));
        _items.AddCost(ship.At, id, "gold", ship.Grade.PartGold * (version - 1));
        // The division drops the remainder: 1000 gold makes 2 crystals. Max keeps a part that
        // costs less than 400 gold from being free in crystals.
        _items.AddCost(ship.At, id, "crystal", Math.Max(1, ship.Grade.PartGold * (version - 1) / GoldPerCrystal));
        long bundle = _items.AddPrice(ship.At, id, key, "gold", ship.Grade.PartGold * (version - 1));
        _componentLevels.Add(ship.At, ("id", id), ("ship_id", ship.Id), ("component_id", id), ("level", 1), ("price_bundle_id", bundle));
        // Each version is unlocked by the one before it. Taking id - 1 relies on IdOn giving
        // successive ids to successive versions.
        _componentUnlocks.Add(ship.At, ("id", id), ("equip_id", id), ("unlock_by_equip_id", id - 1));
    }
}
