/*
 * Turns each accessory row into items, writing for each quality it comes in a catalogue entry with
 * its property, recovery and equip rows. Build drives the work: it takes the source table out of
 * the dataset, adds the generated tables, then walks accessories and qualities, leaving roll and
 * equip rows to AddRoll and AddEquips. The id computed in the inner loop links the rows of one
 * item across the tables. Slots, classes and properties are written as keys and become ids only
 * when cells are read, so Build has to run before the dataset is indexed.
 */
namespace Ostrel.Content.Tables;

/// <summary>
/// Makes an item for each quality of every accessory of accessories.tsv. Its first property grows with the quality;
/// the others are rolled from accessory_property_pool when it is made.
/// </summary>
public static class AccessoryBuilder
{
    private const int Qualities = 6;
    /// <summary>
    /// The single quality made for an accessory with a season; its item id is then the base id plus
    /// 4.
    /// </summary>
    private const int LentQuality = 5;

    private static readonly string[] s_allClasses = ["destroyer", "submarine", "cruiser", "battleship", "carrier"];

    public static void Build(Dataset data, Items items, Report report)
    {
        Table source = data.Take("accessories");
        Table equips = data.Add(
            Table.Define(
                "accessory_equip",
                "id:id accessory_id:>player_item ship_sub_family_id:>item_sub_family ship_level:int ship_family_nation_id:>ship_nation"
            )
        );
        Table properties = data.Add(
            Table.Define("accessory_property", "id:id accessory_id:>player_item property_id:>ship_property value:real value_type:int")
        );
        Table rolls = data.Add(
            Table.Define(
                "accessory_roll",
                "accessory_id:>player_item major_pool:[[int]] minor_pool:[[int]] first_minor_prop_counts:[[int]] major_upgrade_per_x_level:int"
                    + " minor_upgrade_per_x_level:int reset_consume:json"
            )
        );
        Table recoveries = data.Add(Table.Define("item_recovery", "id:id item_id:>player_item gain_item_id:>player_item value:int"));
        // These are ids kept as text, which works because a reference resolves by a row's number
        // as well as by its key.
        string[] allNations = data["ship_nation"].Rows.Select(r => data["ship_nation"].Get(r, "id")).ToArray();

        foreach (Row row in source.Rows)
        {
            var accessory = new Fields(source, row, report);
            // An empty cell means no restriction. A filled one is split at exactly a comma and a
            // blank, as in "cruiser, carrier".
            string[] classes = accessory.Text("classes") is { Length: > 0 } named ? named.Split(", ") : s_allClasses;
            string[] nations = accessory.Text("nations") is { Length: > 0 } some ? some.Split(", ") : allNations;
            int season = accessory.Int("season");
            int[] qualities = season > 0 ? [LentQuality] : [.. Enumerable.Range(1, Qualities)];
            foreach (int quality in qualities)
            {
                // Qualities take consecutive ids: a base of 1000 gives 1000 to 1005. Base ids must
                // therefore lie at least 6 apart, or two accessories would claim the same id.
                int id = accessory.Int("id") + quality - 1;
                string key = $"{accessory.Text("keyname")}_{quality}";
                items.Catalogue.Add(
                    row.At,
                    ("id", id),
                    ("keyname", key),
                    ("name", $"accessory_{accessory.Text("keyname")}"),
                    ("sub_family_id", accessory.Text("slot")),
                    ("quality_id", quality),
                    ("sort", id),
                    ("icon", accessory.Text("icon") is { Length: > 0 } icon ? icon : accessory.Text("keyname")),
                    ("detail", $"accessory_{accessory.Text("keyname")}_detail"),
                    ("attributes", season > 0 ? Lease(season) : "{}"),
                    ("extend", quality),
                    ("can_modify", season > 0 ? 0 : 1)
                );
                // The value grows linearly, so 1.5 in the source is 1.5 at quality 1 and 9 at
                // quality 6.
                properties.Add(
                    row.At,
                    ("id", id),
                    ("accessory_id", id),
                    ("property_id", accessory.Text("property")),
                    ("value", accessory.Real("value") * quality),
                    ("value_type", 0)
                );
                // The shift doubles the gain with each quality: 2 at quality 1, 8 at quality 3, 64
                // at quality 6.
                recoveries.Add(row.At, ("id", id), ("item_id", id), ("gain_item_id", "item_310001"), ("value", 1 << quality));
                // Qualities 1 and 2 get no roll row; a seasonal accessory does, as it is made at
                // 5.
                if (quality >= 3)
                    AddRoll(rolls, row.At, id, accessory, quality);
                AddEquips(equips, row.At, id, quality, classes, nations);
            }
        }
    }

    /// <summary>
    /// Season 3 gives id 203 and number 3. With two dollar signs only doubled braces insert a
    /// value, so the single ones remain part of the JSON.
    /// </summary>
    private static string Lease(int season) => $$"""{"type":"season_pass","id":{{200 + season}},"number":{{season}},"valid_days":30}""";

    /// <summary>The game reads which classes and which nations occur, so every one of each needs to stand in some row.</summary>
    private static void AddEquips(Table equips, Source at, int accessory, int quality, string[] classes, string[] nations)
    {
        // Runs over the longer list and wraps round the shorter: five classes and two nations give
        // five rows, not ten, with nations 0, 1, 0, 1, 0. Neither array may be empty, since the
        // remainder divides by its length.
        for (int i = 0; i < Math.Max(classes.Length, nations.Length); i++)
        {
            equips.Add(
                at,
                ("id", equips.Rows.Count + 1),
                ("accessory_id", accessory),
                ("ship_sub_family_id", classes[i % classes.Length]),
                ("ship_level", quality),
                ("ship_family_nation_id", nations[i % nations.Length])
            );
        }
    }

    /// <summary>
    /// The counts are stored as lists of lists: [[1,70],[2,30]] for qualities 3 and 4,
    /// [[2,70],[3,30]] from 5 up.
    /// </summary>
    private static void AddRoll(Table rolls, Source at, int id, Fields accessory, int quality) =>
        rolls.Add(
            at,
            ("accessory_id", id),
            ("major_pool", accessory.Text("major_pool")),
            ("minor_pool", accessory.Text("minor_pool")),
            ("first_minor_prop_counts", quality < 5 ? "1, 70; 2, 30" : "2, 70; 3, 30"),
            ("major_upgrade_per_x_level", 1),
            ("minor_upgrade_per_x_level", 3),
            ("reset_consume", "[[[11,20000],[47,5]],[[11,40000],[47,10]],[[11,80000],[47,20]]]")
        );
}
