/*
 * Holds the rows of a tiny catalogue as text, with the headings in the first line of each table
 * and bars between the cells, and loads them through CatalogueLoader. Tables are found by the name
 * of the statement that would read them, so the names must match those the loader asks for, odd
 * spelling included. Tests change single tables from Tables and pass them to Load.
 */
using Ostrel.Rules.Catalogue;

namespace Ostrel.Rules.Tests.Catalogue;

/// <summary>A destroyer of two nations each, an engine in two qualities, a skin and an accessory; a test changes what it needs.</summary>
internal static class SmallCatalogue
{
    /// <summary>
    /// Has the plain engine from the start and the better one by research, and costs 250 diamonds.
    /// </summary>
    public const long Albany = 100;
    /// <summary>
    /// The counterpart to Albany: another nation, no price and no better engine, so that a test can
    /// show what must not apply to it.
    /// </summary>
    public const long Bristol = 101;
    public const long Engine = 200;
    /// <summary>
    /// Gives 36.5 of max_velocity against 30 of the plain engine. It is the one item with exchange
    /// rows, 700 of item 9 and 40 of item 11.
    /// </summary>
    public const long BetterEngine = 201;
    /// <summary>
    /// Exclusive to Albany, with a share of 0.5 on property 2. The other skin, 301, has no constant
    /// and is open to both ships.
    /// </summary>
    public const long Skin = 300;
    /// <summary>
    /// Has two rows for property 2: a share of 0.1 with value type 0 and an amount of 5 with value
    /// type 1.
    /// </summary>
    public const long Periscope = 400;

    /// <summary>
    /// Makes new tables at each call, so a test may change them freely. The ids tie the rows
    /// together: an item names its sub-family, a ship its price bundle, and an unlock row two equip
    /// rows. A changed id must be followed through all of them.
    /// </summary>
    public static TextTables Tables() =>
        new()
        {
            ["SelectAllShipNation"] = "Id|KeyName|Name\n1|US|nation_US\n4|GB|nation_GB",
            ["SelectAllFamilies"] = "Id|KeyName\n1|etc\n3|component\n5|accessory\n6|ship\n8|sailor_package",
            ["SelectAllSubFamilies"] = """
                Id|FamilyId|KeyName
                13|6|destroyer
                14|6|submarine
                15|6|cruiser
                16|6|battleship
                32|6|carrier
                1|3|motor
                2|3|detect
                5|3|body
                6|3|mine
                7|3|gun
                8|3|torpedo
                9|3|depth_charge
                10|3|anti_gun
                11|3|vice_gun
                28|3|torpedo_airplane
                29|3|fighter_airplane
                30|3|bomber_airplane
                42|3|airplane_controller
                22|8|sailor
                23|1|normal
                43|1|consumable_decoration
                50|5|accessories_power
                """,
            ["SelectAllItemProperties"] = """
                id|sub_family_id|KeyName|effect|extend
                9|23|battle_experience||
                11|23|gold||
                12|23|diamond||
                100|13|Albany||
                101|13|Bristol||
                200|1|engine||
                201|1|better_engine||
                300|43|stripes|{"type":"ExclusiveDecoration","exclusiveShipId":100,"recycle_items":[[11,50]],"properties":[{"type":"ratio","propertyId":2,"value":0.5}]}|2
                301|43|dots|[{"type":"ratio","propertyId":2,"value":0.25},{"type":"numerical","propertyId":30,"value":4}]|1
                400|50|scope||
                """,
            ["SelectAllBundles"] = "Id\n100",
            ["SelectAllPrices"] = "Id|BundleId|TypeId|ItemId|PriceValue\n1|100|1|12|250",
            ["SelectAllExchangeInfo"] = "TargetItemId|ItemId|Value\n201|9|700\n201|11|40",
            ["SelectAllComponentPropertyType"] = "Id|KeyName|CapacityFactor\n2|max_velocity|1\n30|or_speed|-1",
            ["SelectAllComponentProperties"] = "id|property_values\n200|2-30,30-0\n201|2-36.5,30-9",
            ["SelectShips"] = """
                piShipId|stars|shipNationId|familyNationId|Status|CanShow|priceBundleId|gainrate
                100|1|1|1|enabled|yes|100|5
                101|2|4|4|enabled|yes||0
                """,
            ["SelectAllItemEquipInfo"] = "Id|ShipProtoId|ItemProtoId|Status\n1|100|200|initial\n2|100|201|research\n3|101|200|initial",
            ["SelecComponentUnlokInfo"] = "Id|ComponentId|UnlockByComponentId\n1|2|1",
            ["SelectAccessoryProperties"] = "Id|AccessoryProtoId|PropertyId|Value|ValueType\n1|400|2|0.1|0\n2|400|2|5|1",
        };

    /// <summary>
    /// Without tables it loads a fresh set. Changes to given tables must be made before the call,
    /// since the catalogue is read here.
    /// </summary>
    public static ItemCatalogue Load(TextTables? tables = null) => CatalogueLoader.Load((tables ?? Tables()).Rows);
}
